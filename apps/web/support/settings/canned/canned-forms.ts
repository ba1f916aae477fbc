/*
 * Converts a canned reply between its stored shape and the flat text values of its form. Missing
 * choices are empty strings in the form and are left out of the actions again on the way back.
 */
import type { CannedReply } from '#contracts/support/desk-setup.ts';
import type { CannedInput } from '#contracts/support/rule-calls.ts';
import type { Priority } from '#contracts/support/tickets.ts';
import { tagAction } from '#support/settings/field-rules.ts';

export interface CannedReplyForm extends Pick<CannedReply, 'name' | 'body' | 'language'> {
  shortcut: string;
  status: NonNullable<CannedReply['actions']['status']> | '';
  priority: Priority | '';
  tags: string;
}

/**
 * A null reply gives the starting values of a new one, with the language set to any.
 */
export function cannedToForm(reply: CannedReply | null): CannedReplyForm {
  return {
    name: reply?.name ?? '',
    shortcut: reply?.shortcut ?? '',
    body: reply?.body ?? '',
    language: reply?.language ?? 'any',
    status: reply?.actions.status ?? '',
    priority: reply?.actions.priority ?? '',
    tags: reply?.actions.addTags?.join(', ') ?? '',
  };
}

export function cannedInput(form: CannedReplyForm): CannedInput {
  const { status, priority } = form;
  // Trims before removing one leading slash, so " /Refund " becomes "refund", while "/" alone
  // becomes null. An empty status or priority spreads to nothing, leaving its key out.
  return {
    name: form.name.trim(),
    shortcut: form.shortcut.trim().replace(/^\//, '').toLowerCase() || null,
    body: form.body.trim(),
    language: form.language,
    actions: { ...(status && { status }), ...(priority && { priority }), ...tagAction(form.tags) },
  };
}

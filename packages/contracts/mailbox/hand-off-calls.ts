/*
 * Describes what can be made out of an email: a task, a ticket, a customer, a log entry, a saved
 * attachment or an assistant's answer. The path names the mailbox, and mostly the message too, so
 * the bodies hold just the choices made by hand. They are strict, so a misspelt field is refused
 * instead of dropped.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { NewCustomer } from '#contracts/customers/customer-calls.ts';
import { visibleName } from '#contracts/names.ts';
import { TICKET_PRIORITIES, USUAL_TICKET_PRIORITY } from '#contracts/support/tickets.ts';
import { mailAddressRule } from './mailbox-fields.ts';
import { MAILBOX_LENGTHS } from './mailbox-limits.ts';

const Name = visibleName({ max: MAILBOX_LENGTHS.recordName });
/**
 * May be left out, but null and an empty string are refused.
 */
const OptionalId = z.guid().optional();
/**
 * Left out, it counts as false, so the excerpt has to be asked for.
 */
const includeExcerpt = z.boolean().default(false);

const TaskFromMessage = z.strictObject({
  name: Name,
  description: z.string().max(5000).default(''),
  includeExcerpt,
  projectId: OptionalId,
  assigneeMemberId: OptionalId,
  dueOn: z.iso.date().optional(),
});

const TicketFromMessage = z.strictObject({
  subject: Name,
  includeExcerpt,
  priority: z.enum(TICKET_PRIORITIES).default(USUAL_TICKET_PRIORITY),
  queueId: OptionalId,
});

/**
 * Name and kind borrow their rules from NewCustomer, so a change there applies here as well.
 */
const CustomerFromMessage = z.strictObject({
  name: NewCustomer.shape.name,
  kind: NewCustomer.shape.kind.default('individual'),
  address: mailAddressRule,
});

/**
 * An empty text counts as none, because the check goes by truthiness: an action with text "" and
 * no id is refused, and one with only a threadId passes.
 */
export const MailAssistantRequest = z
  .strictObject({
    action: z.enum([
      'summarize',
      'explain',
      'draft_reply',
      'improve',
      'translate',
      'action_items',
      'follow_up',
    ]),
    threadId: OptionalId,
    messageId: OptionalId,
    text: z.string().max(20_000).optional(),
    language: z.enum(['en', 'ar']).default('en'),
    targetLanguage: z.string().max(40).optional(),
    instructions: z.string().max(1000).optional(),
  })
  .refine(
    ({ threadId, messageId, text }) => !!(threadId || messageId || text),
    'Choose an email or provide text',
  );

export interface MailAssistantAnswer {
  text: string;
  items?: { title: string; dueHint?: string }[];
}

/**
 * One address can belong to several customers, hence the list.
 */
interface CustomerMatch {
  address: string;
  customers: { id: string; name: string }[];
}

export const HAND_OFF_CALLS = {
  'POST mailboxes/:mailboxId/messages/:messageId/task': takes(TaskFromMessage).gives<{
    taskId: string;
  }>(),
  'POST mailboxes/:mailboxId/messages/:messageId/ticket': takes(TicketFromMessage).gives<{
    ticketId: string;
    number: number;
  }>(),
  'GET mailboxes/:mailboxId/messages/:messageId/crm': gives<{ matches: CustomerMatch[] }>(),
  'POST mailboxes/:mailboxId/messages/:messageId/crm/customer': takes(CustomerFromMessage).gives<{
    customerId: string;
  }>(),
  'POST mailboxes/:mailboxId/messages/:messageId/crm/log': takes(
    z.strictObject({ customerId: z.guid() }),
  ).gives<Unread>(),
  'POST mailboxes/:mailboxId/messages/:messageId/attachments/:attachmentId/save': takes(
    z.strictObject({ folderId: OptionalId }),
  ).gives<Unread>(),
  'POST mailboxes/:mailboxId/ai': takes(MailAssistantRequest).gives<MailAssistantAnswer>(),
};
export type HandOffCalls = typeof HAND_OFF_CALLS;

/*
 * Tells drafts by the folder they lie in, checks whether one is among those the api lists for the
 * mailbox, and loads it as a seed for composing.
 */
import type { MailFolder, MailMessage } from '#contracts/mailbox/mail.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import type { ComposeSeed } from '#mailbox/compose/compose-seed.ts';
import { useMailboxResource } from '#mailbox/kit/use-mailbox-resource.ts';
import { type MailboxApi, useMailboxApi } from '#mailbox/mailbox-api.ts';

export function isDraft({ folderIds }: MailMessage, folders: readonly MailFolder[]): boolean {
  return folders.some(({ id, specialUse }) => specialUse === 'drafts' && folderIds.includes(id));
}

/** In a shared mailbox everybody reads a draft, but only its author goes on with it. */
export function useIsOwnDraft(mailbox: Mailbox, draft: MailMessage | undefined): boolean {
  const api = useMailboxApi();
  // Without the right to send there is no id, so the loader gives an empty list instead of asking
  // the api.
  const id = mailbox.access.send ? draft?.id : undefined;
  const own = useMailboxResource(
    async () => (id ? (await api.drafts(mailbox.id)).items : []),
    [api, mailbox.id, id],
  );
  // False as well while no list has been loaded.
  return !!own.data?.some((one) => one.id === id);
}

/**
 * Both requests run side by side; if either fails, the whole call rejects.
 */
export async function fetchDraft(
  api: MailboxApi,
  mailboxId: string,
  id: string,
): Promise<ComposeSeed> {
  // The draft itself does not name its files.
  const [draft, body] = await Promise.all([api.draft(mailboxId, id), api.body(mailboxId, id)]);
  // Inline files are left out, so the seed lists only the others.
  const attachments = body.attachments.filter(({ inline }) => !inline);
  return { kind: draft.kind, mailboxId, draft, attachments };
}

import type { FolderSpecialUse, MailFolder, MailMessage } from '#contracts/mailbox/mail.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { useMailboxResource } from '#mailbox/kit/use-mailbox-resource.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';

/**
 * Its own record says that a mail is still being written, wherever it was filed. In a shared mailbox
 * everybody reads a draft, but only its author goes on with it.
 */
export function useDrafts(
  mailbox: Mailbox,
  newest: MailMessage | undefined,
  folders: MailFolder[],
) {
  const api = useMailboxApi();
  const liesIn = ({ folderIds }: MailMessage, use: FolderSpecialUse) =>
    folders.some(({ id, specialUse }) => specialUse === use && folderIds.includes(id));
  const mayBeOwn =
    mailbox.access.send && folders.length > 0 && newest?.outgoing && !liesIn(newest, 'sent');
  const id = mayBeOwn ? newest.id : undefined;
  const own = useMailboxResource(
    async () => (id ? (await api.drafts(mailbox.id)).items : []),
    [api, mailbox.id, id],
  );
  const ownDraft = own.data?.some((one) => one.id === id) ? newest : undefined;
  const isDraft = (message: MailMessage) =>
    liesIn(message, 'drafts') || (message.id === id && (!!ownDraft || own.state === 'loading'));
  return { isDraft, ownDraft };
}

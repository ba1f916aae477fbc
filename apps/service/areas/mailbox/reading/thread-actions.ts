import type { output } from 'zod';
import type { FolderSpecialUse, MailAction } from '#contracts/mailbox/mail.ts';
import type { MailActionRequest } from '#contracts/mailbox/requests.ts';
import { folderFor, mailFoldersOf } from '#service/areas/mailbox/mailboxes.ts';
import {
  contentsOf,
  type StoredMessage,
  saveThread,
  threadsOf,
} from '#service/areas/mailbox/threads.ts';
import { draftsOf } from '#service/areas/mailbox/writing/drafts.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';

type Request = output<typeof MailActionRequest>;
type Change = (message: StoredMessage) => Partial<StoredMessage>;

/** What is not yet sent lies among the drafts or in the trash. */
const FILING: readonly MailAction[] = ['archive', 'move', 'spam', 'not_spam'];

/**
 * Answers how many threads it reached; ids that the mailbox does not have are passed over, and so are
 * drafts that would leave their folder, and messages that came after the newest which the page had
 * shown.
 */
export function applyAction(
  company: CompanyContext,
  mailboxId: string,
  request: Request,
  newestShownAt?: string,
): number {
  const { action, threadIds, messageIds } = request;
  const change = changeFor(company, mailboxId, request);
  const holding = messageIds.flatMap((id) => contentsOf(company).find(id)?.threadId ?? []);
  const threads = [...new Set([...threadIds, ...holding])]
    .flatMap((id) => threadsOf(company).find(id) ?? [])
    .filter((thread) => thread.mailboxId === mailboxId);

  let reached = 0;
  for (const thread of threads) {
    // A thread is unread again by its newest received message alone.
    const newest = thread.messages.findLast(({ outgoing }) => !outgoing) ?? thread.messages.at(-1);
    const isMeant = ({ id, receivedAt }: StoredMessage) =>
      !(FILING.includes(action) && draftsOf(company).find(id)?.hasLeft === false) &&
      (messageIds.includes(id) ||
        (threadIds.includes(thread.id) &&
          (!newestShownAt || receivedAt <= newestShownAt) &&
          (action !== 'unread' || id === newest?.id)));
    if (!thread.messages.some(isMeant)) continue;
    reached += 1;
    saveThread(
      company,
      thread,
      thread.messages.map((one) => (isMeant(one) ? { ...one, ...change(one) } : one)),
    );
  }
  return reached;
}

/** A message lies in one folder and wears any number of labels, of which the star is one. */
function changeFor(
  company: CompanyContext,
  mailboxId: string,
  { action, folderId }: Request,
): Change {
  const folders = mailFoldersOf(company).where({ mailboxId });
  const idOf = (use: FolderSpecialUse) => folderFor(company, mailboxId, use).id;
  const isLabel = (id: string) => folders.some((one) => one.id === id && one.kind === 'label');
  const liesIn = ({ folderIds }: StoredMessage, use: FolderSpecialUse) =>
    folders.some(({ id, specialUse }) => specialUse === use && folderIds.includes(id));
  const putIn = (places: string[], { folderIds }: StoredMessage) => ({
    folderIds: [...new Set([...places, ...folderIds.filter(isLabel)])],
  });
  const label = (id: string, { folderIds }: StoredMessage) => ({
    folderIds: [...new Set([...folderIds, id])],
  });
  // One's own answers stay among the sent mail.
  const moveTo =
    (id: string): Change =>
    (message) =>
      putIn(message.outgoing ? [id, idOf('sent')] : [id], message);

  switch (action) {
    case 'read':
    case 'unread':
      return () => ({ unread: action === 'unread' });
    case 'star':
      return (message) => label(idOf('starred'), message);
    case 'unstar':
      return ({ folderIds }) => ({ folderIds: folderIds.filter((id) => id !== idOf('starred')) });
    case 'archive':
      return moveTo(idOf('archive'));
    case 'trash':
    case 'spam':
      return (message) => {
        if (liesIn(message, action)) return {};
        const formerFolderIds = message.folderIds.filter((id) => !isLabel(id));
        return { ...putIn([idOf(action)], message), formerFolderIds };
      };
    case 'restore':
      return (message) =>
        liesIn(message, 'trash')
          ? putIn(
              message.formerFolderIds?.filter((id) => id !== idOf('trash')) ?? [idOf('inbox')],
              message,
            )
          : {};
    case 'not_spam':
      return (message) =>
        liesIn(message, 'spam') ? putIn([idOf(message.outgoing ? 'sent' : 'inbox')], message) : {};
    case 'move': {
      const target = folders.find(({ id, selectable }) => id === folderId && selectable);
      if (!target) throw notFound();
      if (target.kind === 'folder') return moveTo(target.id);
      return (message) => label(target.id, { ...message, ...moveTo(idOf('archive'))(message) });
    }
  }
}

import type { MailMessage } from '#contracts/mailbox/mail.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { findFolder, type StoredFolder } from './mailboxes.ts';

/** A thread in one of the lists that show it, so that a list reads no more than its page. */
export interface ThreadPlace {
  id: string;
  mailboxId: string;
  threadId: string;
  /** A folder's id; `all` leaves out trash and spam, `everything` does not. */
  listId: string;
  lastMessageAt: string;
  /** Both tell of the whole thread, as its row does. */
  isUnread: boolean;
  hasAttachments: boolean;
  /** One of the messages in this very list is unread. */
  holdsUnread: boolean;
}

interface PlacedThread {
  id: string;
  mailboxId: string;
  /** Oldest first. */
  messages: Pick<MailMessage, 'folderIds' | 'receivedAt' | 'unread' | 'hasAttachments'>[];
}

export const threadPlacesOf = companyCollection<ThreadPlace>('mail-thread-places', {
  indexes: [
    ['threadId'],
    ['mailboxId', 'listId', 'lastMessageAt'],
    ['mailboxId', 'listId', 'holdsUnread'],
  ],
});

function placesOf(
  { id: threadId, mailboxId, messages }: PlacedThread,
  hidingIds: readonly string[],
): ThreadPlace[] {
  const listIdsOf = ({ folderIds }: PlacedThread['messages'][number]) => {
    const hiding = folderIds.filter((id) => hidingIds.includes(id));
    return ['everything', ...(hiding.length > 0 ? hiding : ['all', ...folderIds])];
  };
  const unread = messages.filter((message) => message.unread);
  const unreadListIds = unread.flatMap(listIdsOf);
  return [...new Set(messages.flatMap(listIdsOf))].map((listId) => ({
    id: `${threadId} ${listId}`,
    mailboxId,
    threadId,
    listId,
    lastMessageAt: messages.at(-1)?.receivedAt ?? '',
    isUnread: unread.length > 0,
    hasAttachments: messages.some((message) => message.hasAttachments),
    holdsUnread: unreadListIds.includes(listId),
  }));
}

/** Puts it into the lists that show it now, and out of all others. */
export function placeThread(company: CompanyContext, thread: PlacedThread): void {
  const stored = threadPlacesOf(company);
  // Trash and spam show in no other folder, whatever their labels.
  const hiding = (['trash', 'spam'] as const).flatMap(
    (use) => findFolder(company, thread.mailboxId, use)?.id ?? [],
  );
  const places = placesOf(thread, hiding);
  for (const { id } of stored.where({ threadId: thread.id }))
    if (!places.some((place) => place.id === id)) stored.remove(id);
  for (const place of places) stored.save(place);
}

/** How many threads have an unread message in this folder. */
export function countUnread(company: CompanyContext, folder: StoredFolder): number {
  const { id: listId, mailboxId } = folder;
  return threadPlacesOf(company).count({ mailboxId, listId, holdsUnread: true });
}

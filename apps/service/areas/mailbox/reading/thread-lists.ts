/*
 * Turns stored threads into the rows of a mailbox list. A query becomes a filter on thread places,
 * the places are ordered and cut into a page, and only the threads of that page are loaded and
 * made into rows. A search over several mailboxes goes the same way once for each of them and then
 * merges the rows. Nothing here changes stored data.
 */
import type { output } from 'zod';
import type {
  MailAddress,
  MailSearchHit,
  MailThread,
  MailThreadPage,
} from '#contracts/mailbox/mail.ts';
import type { ThreadListQuery } from '#contracts/mailbox/requests.ts';
import { foldSpelling } from '#rules/texts/search-matching.ts';
import { findFolder, mailboxesOf, type StoredMailbox } from '#service/areas/mailbox/mailboxes.ts';
import { type ThreadPlace, threadPlacesOf } from '#service/areas/mailbox/thread-places.ts';
import { messageWordsOf, type StoredThread, threadsOf } from '#service/areas/mailbox/threads.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { newestFirst } from '#service/records/listing.ts';

type Query = output<typeof ThreadListQuery>;

/**
 * Shared by both branches of `listThreads`, so a search keeps the order of the plain list.
 */
const NEWEST = { orderBy: 'lastMessageAt', descending: true } as const;

/** Newest first. Only a search reads more of the mailbox than the page that it answers. */
export function listThreads(
  company: CompanyContext,
  mailboxId: string,
  { q, unread, hasAttachments, limit, cursor = '', ...scope }: Query,
): MailThreadPage {
  // The two flags keep three cases apart: left out stays undefined, '1' becomes true, and '0'
  // becomes false, which asks for the opposite.
  const wanted = {
    mailboxId,
    listId: listIdFor(company, mailboxId, scope),
    isUnread: unread && unread === '1',
    hasAttachments: hasAttachments && hasAttachments === '1',
  };
  const page = { limit: `${limit}`, cursor };
  const places = threadPlacesOf(company);
  // The words are tested before the page is cut. The other way round, a page of 50 could come back
  // with two hits while more waited behind it.
  const { items, nextCursor } = q
    ? pageOf(places.where(wanted, NEWEST).filter(wordTest(company, mailboxId, q)), page)
    : places.page(wanted, NEWEST, page);
  // Made once for the page, so the folders are looked up once and not again for each row.
  const toRow = rowMaker(company, mailboxId);
  const rows = items.map(({ threadId }) => toRow(threadsOf(company).get(threadId)));
  return { items: rows, nextCursor };
}

/**
 * Takes up to `limit` rows from each mailbox, because the newest hits may all lie in one. With a
 * limit of 5 and three mailboxes, up to 15 rows are merged and the newest 5 stay.
 */
export function hitsIn(
  company: CompanyContext,
  mailboxes: StoredMailbox[],
  { q, limit }: { q: string; limit: number },
): MailSearchHit[] {
  const rows = mailboxes.flatMap(({ id: mailboxId }) =>
    listThreads(company, mailboxId, { q, limit, view: 'all' }).items.map((row) => ({
      ...row,
      mailboxId,
    })),
  );
  return newestFirst(rows, ({ lastMessageAt }) => lastMessageAt ?? '')
    .slice(0, limit)
    .map(({ mailboxId, id, subject, participants: [first] }) => ({
      mailboxId,
      threadId: id,
      subject,
      from: first?.name || first?.address || '',
    }));
}

/**
 * Looks up the mailbox's folders first and returns a function for its threads; use it for threads
 * of this mailbox only. A mailbox without an owner counts as shared, and `draftsId` is set just
 * for those, so the rule for drafts below is skipped in personal ones.
 */
export function rowMaker(company: CompanyContext, mailboxId: string) {
  const starId = findFolder(company, mailboxId, 'starred')?.id ?? '';
  const isShared = !mailboxesOf(company).get(mailboxId).ownerId;
  const draftsId = isShared && findFolder(company, mailboxId, 'drafts')?.id;
  return ({ id, messages, unreadCount, lastMessageAt }: StoredThread): MailThread => {
    // The other side: who wrote to the mailbox, and whom it wrote to. A draft may not know yet.
    const others = messages.flatMap(({ outgoing, from, to, folderIds }) => {
      // Nobody clears away a colleague's unawares.
      if (draftsId && folderIds.includes(draftsId)) return [from, ...to];
      // An outgoing message without recipients falls back to its sender, so the row still has a
      // participant.
      return outgoing && to.length > 0 ? to : [from];
    });
    // Whoever was written to by address alone may have answered with a name.
    const people = new Map<string, MailAddress>();
    // The first entry with a name stays; one without is replaced. If the mailbox wrote to a bare
    // address and the answer came with a name, the result is one participant with that name, still
    // in the first place.
    for (const one of others) if (!people.get(one.address)?.name) people.set(one.address, one);
    return {
      id,
      unreadCount,
      lastMessageAt,
      subject: messages[0]?.subject ?? '',
      snippet: messages.at(-1)?.snippet ?? '',
      participants: [...people.values()],
      messageCount: messages.length,
      starred: messages.some(({ folderIds }) => folderIds.includes(starId)),
      hasAttachments: messages.some((message) => message.hasAttachments),
    };
  };
}

/**
 * A folder wins over a view. A view other than `all` stands for the folder with that special use;
 * with neither given, the list is `everything`, which is kept apart from `all`.
 */
function listIdFor(
  company: CompanyContext,
  mailboxId: string,
  { folderId, view }: Pick<Query, 'folderId' | 'view'>,
): string {
  if (folderId) return folderId;
  if (!view) return 'everything';
  return view === 'all' ? view : (findFolder(company, mailboxId, view)?.id ?? '');
}

/** Holds for threads with a message that has all the words. */
function wordTest(company: CompanyContext, mailboxId: string, q: string) {
  // Neither a comma that was copied along nor the name of a field is part of a word.
  const wanted = foldSpelling(q)
    .replace(/(?<!\S)(?:from|to|subject):\s*(?=\S)/g, '')
    .split(/\s+/)
    .map((word) => word.replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}]+$/gu, '') || word);
  // Gathered once for each search, so testing a place is a mere lookup.
  const found = new Set(
    messageWordsOf(company)
      .where({ mailboxId })
      .filter(({ words }) => wanted.every((word) => words.includes(word)))
      .map(({ threadId }) => threadId),
  );
  return ({ threadId }: ThreadPlace) => found.has(threadId);
}

import type { output } from 'zod';
import type { MailSearchHit, MailThread, MailThreadPage } from '#contracts/mailbox/mail.ts';
import type { ThreadListQuery } from '#contracts/mailbox/requests.ts';
import { findFolder, type StoredMailbox } from '#service/areas/mailbox/mailboxes.ts';
import {
  contentsOf,
  type StoredMessage,
  type StoredThread,
  threadsOf,
} from '#service/areas/mailbox/threads.ts';
import type { CompanyContext } from '#service/frame/context.ts';

type Query = output<typeof ThreadListQuery>;

/** Newest first. A cursor is a place in that order, so mail that arrives shifts no page. */
export function listThreads(
  company: CompanyContext,
  mailboxId: string,
  query: Query,
): MailThreadPage {
  const { cursor, limit, unread, hasAttachments } = query;
  const isInScope = scopeTest(company, mailboxId, query);
  const isFound = wordTest(company, mailboxId, query.q);
  const fits = (flag: string | undefined, value: boolean) => !flag || value === (flag === '1');
  const rows = threadsOf(company)
    .where({ mailboxId })
    .filter(({ messages }) => messages.some((message) => isInScope(message) && isFound(message)))
    .map(rowMaker(company, mailboxId))
    .filter((row) => fits(unread, row.unreadCount > 0) && fits(hasAttachments, row.hasAttachments))
    .filter((row) => !cursor || placeOf(row) < cursor)
    .sort(newestFirst);
  const last = rows.length > limit ? rows[limit - 1] : undefined;
  return { items: rows.slice(0, limit), nextCursor: last ? placeOf(last) : null };
}

export function hitsIn(
  company: CompanyContext,
  mailboxes: StoredMailbox[],
  { q, limit }: { q: string; limit: number },
): MailSearchHit[] {
  return mailboxes
    .flatMap(({ id }) =>
      listThreads(company, id, { q, limit, view: 'all' }).items.map((row) => ({
        ...row,
        mailboxId: id,
      })),
    )
    .sort(newestFirst)
    .slice(0, limit)
    .map(({ mailboxId, id, subject, participants: [first] }) => ({
      mailboxId,
      threadId: id,
      subject,
      from: first?.name || first?.address || '',
    }));
}

export function rowMaker(company: CompanyContext, mailboxId: string) {
  const starId = findFolder(company, mailboxId, 'starred')?.id ?? '';
  return ({ id, messages, unreadCount, lastMessageAt }: StoredThread): MailThread => {
    // The other side: who wrote to the mailbox, and whom it wrote to.
    const others = messages.flatMap(({ outgoing, from, to }) => (outgoing ? to : [from]));
    return {
      id,
      unreadCount,
      lastMessageAt,
      subject: messages[0]?.subject ?? '',
      snippet: messages.at(-1)?.snippet ?? '',
      participants: others.filter(
        (one, index) => others.findIndex(({ address }) => address === one.address) === index,
      ),
      messageCount: messages.length,
      starred: messages.some(({ folderIds }) => folderIds.includes(starId)),
      hasAttachments: messages.some((message) => message.hasAttachments),
    };
  };
}

function placeOf({ lastMessageAt, id }: MailThread): string {
  return `${lastMessageAt}_${id}`;
}

function newestFirst(a: MailThread, b: MailThread): number {
  return placeOf(a) < placeOf(b) ? 1 : -1;
}

/** Without a scope everything. Trash and spam show nowhere else, whatever their labels. */
function scopeTest(company: CompanyContext, mailboxId: string, { folderId, view }: Query) {
  if (!folderId && !view) return () => true;
  const idOf = (use: NonNullable<Query['view']>) => findFolder(company, mailboxId, use)?.id ?? '';
  const wanted = folderId ?? idOf(view ?? 'inbox');
  const hiding = [idOf('trash'), idOf('spam')].filter((id) => id !== wanted);
  const showsAll = !folderId && view === 'all';
  return ({ folderIds }: StoredMessage) =>
    (showsAll || folderIds.includes(wanted)) && !hiding.some((id) => folderIds.includes(id));
}

function wordTest(company: CompanyContext, mailboxId: string, q: string | undefined) {
  if (!q) return () => true;
  const words = q.toLowerCase().split(/\s+/);
  const texts = new Map(
    contentsOf(company)
      .where({ mailboxId })
      .map(({ id, text }) => [id, text]),
  );
  return ({ id, subject, from, to, cc }: StoredMessage) => {
    const people = [from, ...to, ...cc].map(({ name, address }) => `${name} ${address}`);
    const haystack = [subject, ...people, texts.get(id)].join(' ').toLowerCase();
    return words.every((word) => haystack.includes(word));
  };
}

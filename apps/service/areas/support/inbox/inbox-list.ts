/*
 * Lists and searches the conversations a member may read, without changing anything stored.
 * `listInbox` narrows the rows step by step, by view and filter, then by bucket, then to one page,
 * and takes its counters from different steps on the way. Search goes through the same readable
 * rows and shares the text matching with the filter.
 */
import {
  INBOX_BUCKETS,
  INBOX_VIEWS,
  type InboxAnswer,
  type InboxBucket,
  type InboxSort,
  type InboxView,
} from '#contracts/support/conversations.ts';
import { SUPPORT_CHANNELS } from '#contracts/support/support.ts';
import type { InboxFilter } from '#contracts/support/support-calls.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { conversationFor } from '#service/areas/support/conversations.ts';
import {
  identitiesOf,
  messagesOf,
  type StoredConversation,
  ticketsOf,
} from '#service/areas/support/desk-records.ts';
import { conversationsFor } from '#service/areas/support/inbox-readers.ts';
import { hasPassed } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { matchesQuery } from '#service/records/listing.ts';

/**
 * Search has no further pages; what lies beyond the newest 20 hits is not returned.
 */
const MOST_HITS = 20;

type Row = StoredConversation;

const IS_IN_VIEW: Record<InboxView, (row: Row, userId: string) => boolean> = {
  mine: (row, userId) => row.assignee?.userId === userId,
  mentions: (row, userId) => row.mentionedIds.includes(userId),
  // Looks for any assignee at all, so a conversation that an AI Employee has is not unassigned.
  unassigned: (row) => !row.assignee,
  all: () => true,
};

/**
 * Compares timestamps as text, which gives the order in time as long as they share one sortable
 * format.
 */
const byActivity = (one: Row, other: Row) => one.lastMessageAt.localeCompare(other.lastMessageAt);

const ORDERS: Record<InboxSort, (one: Row, other: Row) => number> = {
  oldest: byActivity,
  recent: (one, other) => byActivity(other, one),
  // The first term is 0 for a waiting customer and 1 otherwise, so 0 - 1 puts the waiting ones in
  // front. Among them the longest wait leads; the rest, equal up to here, follow by latest
  // activity.
  waiting: (one, other) =>
    Number(!one.waitingSince) - Number(!other.waitingSince) ||
    (one.waitingSince ?? '').localeCompare(other.waitingSince ?? '') ||
    byActivity(other, one),
};

export function listInbox(
  reader: MemberContext,
  filter: InboxFilter,
  paging: Record<string, string>,
): InboxAnswer {
  const all = conversationsFor(reader);
  const isIn = (row: Row, view: InboxView) => IS_IN_VIEW[view](row, reader.account.id);
  const lies = (row: Row, bucket: InboxBucket) => bucketOf(reader, row) === bucket;
  const open = all.filter((row) => lies(row, 'open'));
  // Kept apart from `shown` because the bucket counters need the rows before a bucket is chosen;
  // otherwise the other buckets would all show 0.
  const matching = all.filter((row) => isIn(row, filter.view) && matches(reader, row, filter));
  const shown = matching.filter((row) => !filter.bucket || lies(row, filter.bucket));
  // `sort` works in place, which is harmless as `filter` has just made this array.
  const { items, nextCursor } = pageOf(shown.sort(ORDERS[filter.sort]), paging);

  // Counted over all open conversations, whatever filter is set, so the sidebar stays the same
  // while somebody filters.
  const counts = countBy(INBOX_VIEWS, open, isIn);
  const channels = countBy(SUPPORT_CHANNELS, open, (row, type) => row.channelType === type);
  return {
    items: items.map((row) => conversationFor(reader, row)),
    nextCursor,
    counts,
    buckets: countBy(INBOX_BUCKETS, matching, lies),
    sidebar: {
      mine: counts.mine,
      mentions: counts.mentions,
      unassigned: counts.unassigned,
      channels,
    },
  };
}

export function searchConversations(reader: MemberContext, text: string) {
  // A blank search finds nothing instead of everything.
  if (!text.trim()) return [];
  return conversationsFor(reader)
    .filter((row) => hasText(reader, row, text))
    .sort(ORDERS.recent)
    .slice(0, MOST_HITS)
    .map((row) => conversationFor(reader, row));
}

/**
 * The order decides: a finished conversation is closed even if snoozed, and a snooze whose time
 * has passed no longer counts.
 */
function bucketOf({ clock }: MemberContext, row: Row): InboxBucket {
  if (isFinished(row)) return 'closed';
  if (row.snoozedUntil && !hasPassed(clock, row.snoozedUntil)) return 'snoozed';
  return row.status === 'waiting_customer' ? 'waiting' : 'open';
}

function matches(reader: MemberContext, row: Row, filter: InboxFilter): boolean {
  const { channel, inboxId, queueId, priority, sla, tag, unread, q } = filter;
  // A function, so that the ticket is looked up just for filters that need it.
  const ticket = () => ticketsOf(reader).get(row.ticketId);
  // A filter that is not set lets the row pass. Tests on the row come first and the text search
  // last, as it may go through all messages.
  return (
    (!channel || row.channelType === channel) &&
    (!inboxId || row.inboxId === inboxId) &&
    (!queueId || row.queueId === queueId) &&
    (!unread || row.inboundCount > (row.readCounts[reader.account.id] ?? 0)) &&
    (!priority || ticket().priority === priority) &&
    (!sla || ticket().sla.state === sla) &&
    (!tag || ticket().tags.includes(tag)) &&
    (!q || hasText(reader, row, q))
  );
}

/**
 * The number is matched with its `#`. Messages, notes included, are read when none of the other
 * fields match.
 */
function hasText(reader: MemberContext, row: Row, text: string): boolean {
  const { displayName, email, phone, username, company } = identitiesOf(reader).get(row.identityId);
  const number = `#${ticketsOf(reader).get(row.ticketId).number}`;
  return (
    matchesQuery([row.subject, number, displayName, email, phone, username, company], text) ||
    messagesOf(reader)
      .where({ conversationId: row.id })
      .some(({ body }) => matchesQuery([body], text))
  );
}

/**
 * Each key is counted on its own, so a row can count for several, such as `mine` and `all`; a key
 * without rows gets 0.
 */
function countBy<Key extends string>(
  keys: readonly Key[],
  rows: readonly Row[],
  counts: (row: Row, key: Key) => boolean,
) {
  const entries = keys.map((key) => [key, rows.filter((row) => counts(row, key)).length]);
  return Object.fromEntries(entries) as Record<Key, number>;
}

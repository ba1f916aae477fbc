/*
 * Turns messages into what a thread draws: days, groups of one sender and the place where the
 * unread ones begin. groupMessages walks the list once, oldest first, and gives a flat list, which
 * splitIntoDays gathers by day. The second step relies on the order of the first: a day comes
 * before its groups, and the divider right before its group.
 */
import { todayIso } from '#contracts/calendar-days.ts';
import type { ChatMessage } from '#contracts/communications/chat.ts';

/**
 * Measured from the previous message, not the group's first: 10:00, 10:04 and 10:08 make one
 * group.
 */
const GROUP_WINDOW_MS = 300_000;

export interface MessageGroup {
  kind: 'group';
  key: string;
  mine: boolean;
  senderUserId: ChatMessage['senderUserId'];
  name: string;
  messages: ChatMessage[];
}

export type ThreadItem =
  { kind: 'day'; key: string; at: string } | { kind: 'unread'; key: 'unread' } | MessageGroup;

/** `readMark` is null without anything unread, and empty when all is. */
export function groupMessages(
  messages: readonly ChatMessage[],
  userId: string,
  readMark: string | null,
): ThreadItem[] {
  const items: ThreadItem[] = [];
  let unreadAfter = readMark;
  let before: Moment | undefined;
  for (const message of messages) {
    const { id, sentAt, senderUserId, name } = message;
    // An empty userId owns no message.
    const mine = userId !== '' && senderUserId === userId;
    const now = momentOf(message);
    if (now.day !== before?.day) items.push({ kind: 'day', key: `day:${id}`, at: sentAt });
    // ISO times in one form sort as text, and an empty mark is less than each of them. Null
    // afterwards keeps a second divider out.
    if (unreadAfter !== null && !mine && !message.pending && sentAt > unreadAfter) {
      items.push({ kind: 'unread', key: 'unread' });
      unreadAfter = null;
    }
    // A day or divider pushed just now is the last item, so it ends the running group even within
    // the window.
    const last = items.at(-1);
    const isSoonAfter = before !== undefined && now.ms - before.ms < GROUP_WINDOW_MS;
    if (last?.kind === 'group' && last.senderUserId === senderUserId && isSoonAfter) {
      last.messages.push(message);
    } else {
      items.push({
        kind: 'group',
        key: `group:${id}`,
        mine,
        senderUserId,
        name,
        messages: [message],
      });
    }
    before = now;
  }
  return items;
}

export interface ThreadDay {
  /** The date: unlike an item's key, it stays when older messages of the day arrive. */
  day: string;
  at: string;
  groups: MessageGroup[];
  /** The group before which the unread messages begin. */
  unreadKey: string | null;
}

export function splitIntoDays(items: readonly ThreadItem[]): ThreadDay[] {
  const days: ThreadDay[] = [];
  items.forEach((item, index) => {
    const current = days.at(-1);
    if (item.kind === 'day') {
      days.push({ day: todayIso(new Date(item.at)), at: item.at, groups: [], unreadKey: null });
    } else if (item.kind === 'group' && current) {
      current.groups.push(item);
      // For the items day, group:0, unread, group:1 the unreadKey is "group:1".
      if (items[index - 1]?.kind === 'unread') current.unreadKey = item.key;
    }
  });
  return days;
}

interface Moment {
  ms: number;
  day: string;
}

/** Thousands of messages are grouped again for each one that arrives. */
const moments = new WeakMap<ChatMessage, Moment>();

function momentOf(message: ChatMessage): Moment {
  // Kept by object, so sentAt must not be changed in place.
  const known = moments.get(message);
  if (known) return known;
  const time = new Date(message.sentAt);
  const moment = { ms: time.getTime(), day: time.toDateString() };
  moments.set(message, moment);
  return moment;
}

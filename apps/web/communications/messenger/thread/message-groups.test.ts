/*
 * Checks groupMessages with short lines of sender and time. Each line becomes a message whose id
 * is its index, and the result is written back as words: "day", "unread", or the ids of a group
 * run together.
 */
import { expect, test } from 'vitest';
import { messageWith } from '#communications/messenger/testing/chat-fixtures.ts';
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { groupMessages } from './message-groups.ts';

/**
 * Without a zone the text is read as local time. Days also change at local midnight, so that case
 * does not depend on the machine's zone.
 */
const at = (time: string) => new Date(`2026-03-${time}`).toISOString();

/** "me 02T10:00:00", optionally followed by "pending". */
function messageOf(line: string, index: number): ChatMessage {
  const [senderUserId = '', time = '', pending] = line.split(' ');
  return messageWith({ id: String(index), senderUserId, sentAt: at(time), pending: !!pending });
}

// In "day 01 2", message 1 comes 4:59 after 0 and joins it, while 2 comes exactly 5:00 after 1 and
// starts a new group.
test.each([
  {
    when: 'a sender pauses for 4:59, and then for 5:00',
    lines: ['a 02T10:00:00', 'a 02T10:04:59', 'a 02T10:09:59'],
    items: 'day 01 2',
  },
  { when: 'midnight passes', lines: ['a 02T23:59', 'a 03T00:01'], items: 'day 0 day 1' },
  {
    when: 'senders take turns',
    lines: ['a 02T10:00', 'me 02T10:01', 'b 02T10:02'],
    items: 'day 0 1 2',
  },
  {
    when: 'nothing was ever read',
    lines: ['me 02T10:00', 'a 02T10:01 pending', 'a 02T10:02', 'b 02T10:03'],
    readMark: '',
    items: 'day 0 1 unread 2 3',
  },
  {
    when: 'reading ended inside a run',
    lines: ['a 02T10:00', 'a 02T10:01'],
    readMark: at('02T10:00'),
    items: 'day 0 unread 1',
  },
])('when $when, the thread shows $items', ({ lines, readMark = null, items }) => {
  const shown = groupMessages(lines.map(messageOf), 'me', readMark).map((item) =>
    item.kind === 'group' ? item.messages.map(({ id }) => id).join('') : item.kind,
  );
  expect(shown.join(' ')).toBe(items);
});

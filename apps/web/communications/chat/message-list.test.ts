/*
 * Checks the list functions for messages and conversations with small fixtures whose times differ
 * only in their second. Several tests compare by identity and not just by content, because skipped
 * drawing depends on unchanged objects staying the same ones.
 */
import { expect, test } from 'vitest';
import { TEAM } from '#communications/messenger/testing/chat-fixtures.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import {
  addPendingMessage,
  attachmentDownloadUrl,
  isNewsFor,
  markMessageFailed,
  mergeMessages,
  unreadTotal,
  updateConversation,
  upsertConversation,
} from './message-list.ts';

/**
 * Takes a single digit: 10 would give `:010`, which is no valid time and sorts before `:02`.
 */
const at = (second: number) => `2026-05-01T09:30:0${second}.000Z`;
const message = (id: string, second: number, more = {}) => ({
  id,
  conversationId: 'c',
  body: id,
  name: 'Omar',
  sentAt: at(second),
  ...more,
});
const conversation = (id: string, second: number, more = {}) =>
  ({ id, createdAt: at(second), unreadCount: 0, ...more }) as Conversation;
const draft = { conversationId: 'c', clientId: 'c1', body: 'Hi', name: 'Omar' };
const idsOf = (list: readonly { id: string }[]) => list.map(({ id }) => id);

test('messages are ordered by time, then id, and unchanged ones keep their identity', () => {
  // Second 1 puts `c` first; `a` and `b` share second 2, so their ids decide.
  const page = [message('b', 2), message('a', 2), message('c', 1)];
  const held = mergeMessages([], page);
  expect(idsOf(held)).toEqual(['c', 'a', 'b']);
  expect(mergeMessages(held, page)).toBe(held);
  const changed = mergeMessages(held, [message('a', 2, { pinned: true }), message('b', 2)]);
  // Only `a` in the middle differs, by its pin. `b` arrived again unchanged, and `c` did not
  // arrive at all.
  expect(changed.map((one, index) => one === held[index])).toEqual([true, false, true]);
});

test('a local copy is added once and gives way to the confirmed one, which never fails', () => {
  // The same draft is added twice on purpose, and one copy must come of it.
  const pending = addPendingMessage(addPendingMessage([], draft), draft);
  const failed = markMessageFailed(pending, 'c1');
  expect(failed).toMatchObject([{ id: 'local:c1', pending: false, failed: true }]);
  for (const held of [pending, failed]) {
    const confirmed = mergeMessages(held, [message('m1', 1, { clientId: 'c1' })]);
    expect(idsOf(confirmed)).toEqual(['m1']);
    // The confirmed message carries the client id too but is not pending, so a late failure leaves
    // its object as it is.
    expect(markMessageFailed(confirmed, 'c1')[0]).toBe(confirmed[0]);
  }
});

test('nobody can push a message off the screen by using its client id', () => {
  // `m1` is confirmed and not a local copy, so a second message with its client id stands beside
  // it.
  const held = mergeMessages([], [message('m1', 1, { clientId: 'c1' })]);
  expect(idsOf(mergeMessages(held, [message('m2', 2, { clientId: 'c1' })]))).toEqual(['m1', 'm2']);
});

test('conversations stand by their latest activity, and quiet ones are not counted', () => {
  const list = [
    conversation('busy', 1, { lastMessage: { sentAt: at(5) }, unreadCount: 3 }),
    conversation('muted', 3, { mutedUntil: at(0), unreadCount: 2 }),
    conversation('archived', 2, { archivedAt: at(0), unreadCount: 4 }),
  ];
  // Only the 3 of `busy` count; with the muted and the archived one it would be 9.
  expect(unreadTotal(list)).toBe(3);
  // Created at second 3, `archived` now ties with `muted`, and the one just put in goes first.
  expect(idsOf(upsertConversation(list, conversation('archived', 3)))).toEqual([
    'busy',
    'archived',
    'muted',
  ]);
});

test('news of a conversation replaces only the participants it names, and never what is newer', () => {
  const held = {
    ...TEAM,
    lastMessage: { id: 'm', body: '', sentAt: at(2), name: '', mine: false },
  };
  const [me, omar, ines] = TEAM.participants;
  const read = { personId: 'omar', name: 'Omar Haddad', lastReadAt: at(3) };
  const news = { ...held, unreadCount: 1, participants: [read] };
  expect(updateConversation([held], news)).toMatchObject([
    { unreadCount: 1, participants: [me, read, ines] },
  ]);
  // The shared fixture keeps its own entry: a participant is replaced, not changed in place.
  expect(omar).not.toHaveProperty('lastReadAt');
  // Second 1 is older than the held second 2, so even the unread count of this news is dropped.
  const late = { ...news, lastMessage: { ...held.lastMessage, sentAt: at(1) } };
  expect(updateConversation([held], late)).toEqual([held]);
});

test('an id stays one segment of the download address', () => {
  expect(attachmentDownloadUrl('o', 'c', '../f')).toContain(
    '/conversations/c/attachments/..%2Ff/download',
  );
});

test.each([
  ['all', 'Hello', true],
  ['none', '@Lena Brandt @everyone', false],
  ['mentions', 'Hello all, mail@all.test', false],
  ['mentions', '@Lena Brandt, look', true],
  ['mentions', 'to @الكل: lunch', true],
] as const)(
  'who wants to hear of %s in a chat is told of "%s": %s',
  (notifyLevel, body, expected) => {
    const lastMessage = { id: 'm', body, sentAt: '', name: 'Omar', mine: false };
    expect(isNewsFor('me', { ...TEAM, notifyLevel, lastMessage })).toBe(expected);
  },
);

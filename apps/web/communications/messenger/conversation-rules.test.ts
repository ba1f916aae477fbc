/*
 * Checks how chats are listed, titled, previewed, dated and called, by running the plain rules on
 * small invented conversations without drawing anything. `room` builds a conversation from the
 * shared TEAM fixture and `last` adds a last message, so a case states just the fields it depends
 * on. The rest of TEAM shows through in the results, such as the member count of the bare preview.
 * Expected texts come from the real English and Arabic tables.
 */
import { expect, test, vi } from 'vitest';
import type { Conversation, LastMessageSummary } from '#contracts/communications/chat.ts';
import { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import { callInvitation } from './call-invitation.ts';
import {
  canBeCalled,
  conversationTitle,
  huddleOf,
  lastMessagePreview,
  messageContent,
} from './conversation-rules.ts';
import { visibleConversations } from './conversations/conversation-list-rules.ts';
import { dayLabel, listTimeLabel } from './day-labels.ts';
import { messengerTextIn } from './messenger-texts.ts';
import { TEAM } from './testing/chat-fixtures.ts';

const t = messengerTextIn.en;

/**
 * `more` is spread last, so a case can override the name that is otherwise the id.
 */
const room = (id: string, more: Partial<Conversation> = {}): Conversation => ({
  ...TEAM,
  id,
  name: id,
  ...more,
});

const last = (more: Partial<LastMessageSummary>) => ({
  lastMessage: { id: 'm', body: '', sentAt: '', name: 'Omar', mine: false, ...more },
});

/**
 * The id `muted` stands twice to show that a repeated chat gets one row. `all` and `old star` come
 * after unstarred chats, so the expected lists also prove that starred ones move up.
 */
const LIST = [
  room('omar', { kind: 'direct', ...last({ body: 'The *Marble* is late' }) }),
  room('muted', { unreadCount: 3, mutedUntil: '2099' }),
  room('all', { kind: 'channel', channelKey: 'general', starred: true }),
  room('old', { archivedAt: '2020' }),
  room('old star', { archivedAt: '2020', starred: true }),
  room('muted'),
];

test.each([
  ['all', '  ', ['all', 'omar', 'muted']],
  ['unread', '', ['muted']],
  ['rooms', '', ['all', 'muted']],
  ['starred', '', ['all']],
  ['archived', '', ['old star', 'old']],
  ['all', ' marble ', ['omar']],
  ['all', 'عام', ['all']],
] as const)('the filter %s with the text "%s" lists %j', (filter, query, ids) => {
  // Titles are Arabic here, which is why "عام" finds the general channel although its own name is
  // "all".
  const nameOf = (one: Conversation) => conversationTitle(one, messengerTextIn.ar);
  expect(visibleConversations(LIST, filter, query, nameOf).map(({ id }) => id)).toEqual(ids);
});

test('what was opened among the unread keeps its row', () => {
  const nameOf = ({ name }: Conversation) => name ?? '';
  // `omar` has nothing unread and is listed just because its id is among the opened ones.
  const rows = visibleConversations(LIST, 'unread', '', nameOf, ['omar']);
  expect(rows.map(({ id }) => id)).toEqual(['omar', 'muted']);
});

test.each<[Partial<Conversation>, string]>([
  [{}, '3 members'],
  [{ topic: 'Site news' }, 'Site news'],
  [last({ body: 'secret', deleted: true, mine: true }), 'This message was deleted'],
  [last({ kind: 'voice' }), 'Omar: 🎤 Voice message'],
  [last({ kind: 'poll', mine: true }), 'You: 📊 Poll'],
  [{ kind: 'direct', ...last({}) }, '📎 Attachment'],
  [{ kind: 'direct', ...last({ body: '`late`' }) }, 'late'],
])('%j is previewed as "%s"', (conversation, preview) => {
  const { author, text } = lastMessagePreview(room('a', conversation), t);
  // Author and text come back apart and are joined here only to compare them in one string.
  expect(author ? `${author}: ${text}` : text).toBe(preview);
});

test.each([
  ['2026-03-30T00:10', /^(12|00):10/, /^Today$/],
  ['2026-03-29T23:50', /^Yesterday$/, /^Yesterday$/],
  ['2026-03-24T00:00', /^Tue$/, /Tuesday.*24/],
  ['2026-03-23T23:59', /Mar 23|23 Mar/, /Monday.*23/],
])('half an hour after midnight, %s is labelled by the calendar', (time, inList, inThread) => {
  // With the clock at 00:30, 23:50 is forty minutes ago and still yesterday. Six days back gets a
  // weekday, but seven days back is a Monday like today, so the list needs a date. Times without a
  // zone are read as local, so the machine's zone doesn't matter.
  vi.setSystemTime(new Date('2026-03-30T00:30'));
  expect(listTimeLabel(time, 'en', 'Yesterday')).toMatch(inList);
  expect(dayLabel(time, 'en', t)).toMatch(inThread);
});

test('an invitation to a call that was sent in Arabic is read in English', () => {
  // The stored body keeps the sender's language; the wording is swapped when it is read.
  const sent = callInvitation('https://a.test/app/us/meetings?meeting=7', messengerTextIn.ar);
  expect(sent).toContain('انضم');
  expect(messageContent({ kind: 'text', body: sent }, messengerTextIn.en)).toBe('📞 Join the call');
});

test('a call in a chat of hundreds invites as many as a meeting takes', () => {
  const participants = Array.from({ length: 300 }, (_, index) => {
    const id = `member ${index}`;
    return { userId: id, personId: id, name: id };
  });
  // The caller, `member 0`, is removed before the cut to 100, so the invitees run from `member 1`
  // to `member 100`. Cutting first would leave 99.
  const huddle = huddleOf(room('all', { participants }), 'member 0');
  const { invitees } = MeetingInput.parse(huddle);
  expect([invitees.length, invitees[0]]).toEqual([100, 'member 1']);
});

test.each([
  ['direct', 'omar', true],
  ['direct', undefined, false],
  ['group', undefined, true],
] as const)('a %s chat with %s can be called: %s', (kind, userId, expected) => {
  const me = { userId: 'me', personId: 'me', name: 'Lena' };
  // Without a `userId` the other person is a visitor, which rules out a direct call but not one in
  // a group.
  const other = { userId, personId: 'other', name: 'Other' };
  expect(canBeCalled(room('a', { kind, participants: [me, other] }), 'me')).toBe(expected);
});

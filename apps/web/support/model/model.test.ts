/*
 * Pins down the rules behind the support pages as small tables of input and expected result:
 * ticket actions, timeline order, links, formats, typing signals and addresses. The functions take
 * the current time as an argument where it matters, so no test here waits or fakes a clock.
 */
import { expect, test } from 'vitest';
import type { SupportMessage } from '#contracts/support/conversations.ts';
import type { TicketEvent } from '#contracts/support/tickets.ts';
import { handlerState } from '#rules/support/agent-rules.ts';
import { ticketActions } from '#rules/support/ticket-status-rules.ts';
import {
  buildTimeline,
  findReturnAgent,
  mergeSupportMessages,
} from '#rules/support/timeline-rules.ts';
import { contrastRatio, readableForeground } from '#rules/texts/colour.ts';
import { splitLinks } from './split-links.ts';
import { formatDue, formatSupportFileSize, formatSupportRelativeTime } from './support-formats.ts';
import { parseSupportSection } from './support-section.ts';
import { IDLE_AGENT_TYPING, mergeVisitorDraft, nextAgentTyping } from './typing-rules.ts';

const author = { kind: 'ai_agent', name: null, userId: null, agentId: 'writer' } as const;
const message = (id: string, sentAt: string, body = '') =>
  ({ id, sentAt, body, author }) as SupportMessage;
const event = (
  id: string,
  at: string,
  type: TicketEvent['type'] = 'created',
  payload = {},
): TicketEvent => ({ id, at, type, actor: author, payload });

test.each([
  ['in_progress', false, 'resolve waiting'],
  ['waiting', true, 'resolve resume close'],
  ['resolved', false, 'reopen close'],
  ['closed', true, ''],
])('a ticket that is %s, for a manager %s, offers “%s”', (status, canManage, actions) => {
  expect(ticketActions(status, canManage).join(' ')).toBe(actions);
});

test('what the AI handed off waits for the team until it is resolved', () => {
  const handedOff = { assignee: null, aiState: 'handed_off' } as const;
  expect(handlerState({ ...handedOff, status: 'open' })).toBe('waiting_after_ai');
  expect(handlerState({ ...handedOff, status: 'resolved' })).toBe('none');
});

// Message b comes in both pages and the later copy wins; a and b share a time, so the id decides.
// `note_added` never shows. With earlier messages still to load, event x at '1' is held back
// because it precedes the oldest message at '2', while y at '2' stays and stands before the
// messages of the same time.
test('pages merge to one order, and early events wait for the early messages', () => {
  const messages = mergeSupportMessages(
    [message('b', '2', 'old')],
    [message('b', '2', 'new'), message('a', '2')],
  );
  expect(messages.map(({ id, body }) => id + body)).toEqual(['a', 'bnew']);
  const events = [event('x', '1'), event('y', '2'), event('z', '3', 'note_added')];
  const ids = (hasEarlier: boolean) =>
    buildTimeline(messages, events, hasEarlier).map(({ id }) => id);
  expect(ids(false)).toEqual(['e:x', 'e:y', 'm:a', 'm:b']);
  expect(ids(true)).toEqual(['e:y', 'm:a', 'm:b']);
});

// The newest event names the agent the conversation was taken from, and that beats the older
// event's target. Without events, the `agentId` of the message's author is used.
test('a conversation returns to the AI Employee of the newest assignment, else to the last writer', () => {
  const events = [
    event('1', '1', 'assigned', { toKind: 'ai_agent', to: 'first' }),
    event('2', '2', 'assigned', { fromKind: 'ai_agent', from: 'second' }),
  ];
  expect(findReturnAgent(null, events, [message('m', '3')])).toBe('second');
  expect(findReturnAgent(null, [], [message('m', '3')])).toBe('writer');
});

// The brackets mark what became a link, by its normalized `href`: the host turns to lower case and
// a bare host gains a slash. Text that matches the pattern but does not parse, as in the last row,
// stays text.
test.each([
  ['See HTTPS://A.example/b).', 'See [https://a.example/b]).'],
  ['<http://a.example> ftp://b.example', '<[http://a.example/]> ftp://b.example'],
  ['javascript:alert(1) http://[', 'javascript:alert(1) http://['],
])('links in %s', (text, marked) => {
  const shown = splitLinks(text).map((part) =>
    part.kind === 'link' ? `[${part.href}]` : part.text,
  );
  expect(shown.join('')).toBe(marked);
});

test('sizes and times', () => {
  // Units step by 1024: 1023 stays in bytes, 1536 is 1.5 KB, and 15,000 / 1024 = 14.6 is rounded
  // to 15 KB.
  const sizes = [null, 0, 1023, 1536, 15_000, 10_485_760].map((size) =>
    formatSupportFileSize(size, 'en'),
  );
  expect(sizes).toEqual(['', '0 B', '1,023 B', '1.5 KB', '15 KB', '10 MB']);
  const now = Date.parse('2030-01-15T12:00:00Z');
  expect(formatDue('2030-01-15T11:59:50Z', 'en', now)).toBe('this minute');
  // This is 59 days ahead, beyond the 45 days up to which a distance is shown, so the full date
  // with its year appears.
  expect(formatDue('2030-03-15T12:00:00Z', 'en', now)).toContain('2030');
  expect(formatDue('soon', 'en', now)).toBe('—');
  expect(formatSupportRelativeTime('2030-01-15T07:00:00Z', 'ar', now)).toContain('5');
});

test('steady typing signals every three seconds, and stops once', () => {
  let state = IDLE_AGENT_TYPING;
  const signal = (kind: 'keystroke' | 'stop', second: number) => {
    const next = nextAgentTyping(state, kind, second * 1000);
    state = next.state;
    return next.send;
  };
  // `filter` keeps the seconds at which `send` was true; the null of the seconds between drops
  // out.
  expect([...Array(10).keys()].filter((second) => signal('keystroke', second))).toEqual([
    0, 3, 6, 9,
  ]);
  expect([signal('stop', 14), signal('stop', 15)]).toEqual([false, null]);
});

const shown = { body: 'shown', seq: 5, expiresAt: 100 };

// The clock stands at 0, so the shown draft, which expires at 100, is still valid and beats the
// older seq 4. A draft without any lifetime is not shown, and 99,000 ms is cut to the cap.
test.each([
  [{ body: 'older', seq: 4, ttlMs: 50 }, shown],
  [{ body: ' ', seq: 6, ttlMs: 50 }, null],
  [{ body: 'timeless', seq: 6 }, null],
  [
    { body: 'long', seq: 6, ttlMs: 99_000 },
    { body: 'long', seq: 6, expiresAt: 10_000 },
  ],
])('the fetched draft %o shows as %o', (fetched, result) => {
  expect(mergeVisitorDraft(shown, fetched, 0)).toEqual(result);
});

test.each([
  ['', '', { section: 'inbox', view: 'all' }],
  ['/inbox', '?view=odd&channel=whatsapp', { view: null, channel: 'whatsapp' }],
  ['/settings/queues', '', { section: 'settings', page: 'queues' }],
])('the section of %s%s', (path, search, section) => {
  expect(parseSupportSection(`/app/acme/support${path}`, search)).toMatchObject(section);
});

// White on #777777 reaches only about 4.48, so this row passes only with a dark foreground.
test.each(['#0f7a52', '#777777', '#ffd400'])('a launcher of %s stays readable', (background) => {
  expect(contrastRatio(readableForeground(background), background)).toBeGreaterThanOrEqual(4.5);
});

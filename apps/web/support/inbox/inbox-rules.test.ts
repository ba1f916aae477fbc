/*
 * Checks the inbox's plain rules without rendering anything: how the address is written, which
 * drafts are kept, what counts as a mention, which link buttons are refused, how assignees are
 * sorted and when a snooze ends. Each test calls the functions directly with small made-up data.
 */
import { expect, test } from 'vitest';
import type { ReplyAddition } from '#contracts/support/conversations.ts';
import type { SupportAgent } from '#contracts/support/support.ts';
import { richProblemOf } from '#rules/support/rich-content-rules.ts';
import { afterSending, mentionsIn, ReplyDraftStore } from './composer/reply-drafts.ts';
import { normalizeInboxQuery, serializeInboxQuery } from './data/inbox-query.ts';
import { assigneeOptions, SNOOZE_CHOICES } from './header/assignee-and-snooze-rules.ts';

// Defaults and unknown values are left out, and the order of the parts is fixed. `constructor` is
// there because every plain object inherits that name, so a careless lookup would accept it as a
// view.
test.each([
  ['view=all&status=open&sort=waiting', ''],
  ['view=resolved', 'status=closed'],
  ['view=resolved&status=snoozed', 'status=snoozed'],
  ['sort=recent&view=mine', 'view=mine&sort=recent'],
  ['queue=7&sla=met&unread=true&view=constructor&tag=a+b', ''],
  ['tag=+VIP+&unread=1', 'tag=vip&unread=1'],
  [`q=${'x'.repeat(200)}`, `q=${'x'.repeat(120)}`],
])('the address %s is written as "%s"', (given, written) => {
  expect(serializeInboxQuery(normalizeInboxQuery(new URLSearchParams(given))).toString()).toBe(
    written,
  );
});

const draftOf = (reply: string) => ({ reply, note: '', content: null, files: [], unconfirmed: {} });

test('the 101st draft pushes out the one written least recently', () => {
  const store = new ReplyDraftStore();
  // Writes 0 to 99, then 0 again, then 100: 102 writes but 101 keys. The second write makes 0
  // recent, so 1 is the oldest and reads as empty.
  for (const key of [...Array(100).keys(), 0, 100]) store.put(String(key), draftOf('Hello'));
  expect(['0', '1', '2'].map((key) => store.read(key).reply)).toEqual(['Hello', '', 'Hello']);
});

// What was typed while the reply was being sent must survive; a text that does not begin with the
// sent one stays whole.
test.each([
  [' Hello ', ''],
  ['Hello And now', 'And now'],
  ['Something else', 'Something else'],
])('once "Hello" is sent, "%s" leaves "%s"', (typed, left) => {
  expect(afterSending(draftOf(typed), 'reply', 'Hello').reply).toBe(left);
});

test('a mention counts once, and only while it stands in the text', () => {
  const [omar, lina] = [
    { userId: '1', name: 'Omar' },
    { userId: '2', name: 'Lina' },
  ];
  // Omar is doubled in the text and in the list, yet counts once; Lina is named without the @ and
  // does not count.
  expect(mentionsIn('@Omar @Omar Lina', [omar, omar, lina])).toEqual(['1']);
});

test.each([
  [['https://a.example'], null],
  [['javascript:alert(1)'], 'url_https'],
  [['https://a.example/"x'], 'url_invalid'],
  [['https://a.example', 'https://a.example'], 'duplicate'],
  [['a', 'b', 'c', 'd'].map((host) => `https://${host}.example`), 'full'],
])('link buttons to %o: %s', (urls, problem) => {
  const content: ReplyAddition = {
    kind: 'links',
    items: urls.map((url) => ({ label: 'Open', url })),
  };
  expect(richProblemOf(content)).toBe(problem);
});

test('who works the queue and is free comes first, an AI Employee that cannot last', () => {
  // The base agent is online, in the queue and without a limit. Each override changes little, so
  // an agent's place in the result can be traced to it.
  const agent = (name: string, more: Partial<SupportAgent>) =>
    ({
      kind: 'human',
      id: name,
      userId: name,
      name,
      status: 'online',
      activeCount: 1,
      capacity: null,
      queues: ['q'],
      ...more,
    }) as SupportAgent;
  // Listed in exactly the reverse of the expected order, so a missing sort cannot pass. The first
  // has one active conversation and a capacity of one, hence full.
  const agents = [
    agent('Full · AI', { kind: 'ai_agent', capacity: 1 }),
    agent('Outside', { queues: [] }),
    agent('Away', { status: 'away' }),
    agent('Busy', { status: 'busy' }),
    agent('Loaded', { activeCount: 4 }),
    agent('Zaid', {}),
  ];
  const options = assigneeOptions(agents, 'q', null);
  expect(options.map(({ name }) => name)).toEqual([
    'Zaid',
    'Loaded',
    'Busy',
    'Away',
    'Outside',
    'Full',
  ]);
  expect(options.at(-1)?.blocked).toBe('ai_at_capacity');
});

// June 1 and 8, 2026 are Mondays: on a Monday the choice skips to the following one, on Sunday the
// 7th it is the next day.
test.each([
  [1, 8],
  [7, 8],
  [8, 15],
])('next week, on June %i, is Monday the %ith', (day, monday) => {
  // Months count from zero, so 5 is June. The times are local: from 14:00 to 9:00.
  expect(SNOOZE_CHOICES[2].until(new Date(2026, 5, day, 14))).toEqual(new Date(2026, 5, monday, 9));
});

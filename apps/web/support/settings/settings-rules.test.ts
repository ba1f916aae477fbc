/*
 * Tests the plain rules behind the settings pages: text and file checks, durations, opening hours,
 * time zones, queue members and the accounts of a channel grant. The functions are called directly
 * with small values, without rendering anything. Many cases sit right at a limit, so a change of a
 * limit or of the order of checks shows up here.
 */
import { expect, test } from 'vitest';
import { isEmailAddress } from '#contracts/email-address.ts';
import type { SupportAgent } from '#contracts/support/support.ts';
import { assetSections, isAuthorizationAddress } from './channels/channel-rules.ts';
import { checkImageFile, isSecureLink, isShortcut, isTag, parseTags } from './field-rules.ts';
import { scheduleRuns, zoneChoices } from './hours/schedule-rules.ts';
import { aiEmployeesOf, hasNoRecipient, withMembers } from './queues/queue-rules.ts';
import { splitDuration, toMinutes } from './slas/duration-rules.ts';

test.each([
  {
    rule: isSecureLink,
    good: ['https://a.example/x'],
    bad: ['http://a.example', 'https://a b', `https://${'a'.repeat(493)}`],
  },
  { rule: isEmailAddress, good: [' care@a.example '], bad: ['care@example', 'ca re@a.example'] },
  { rule: isShortcut, good: ['thank-you2'], bad: ['Hello', 'a'.repeat(41), ' hi'] },
  { rule: isTag, good: ['ضمان'], bad: ['-late', ''] },
  {
    rule: isAuthorizationAddress,
    good: ['https://provider.example/dialog', 'http://localhost:5000/local/consent'],
    bad: [
      'http://provider.example',
      'http://localhost.evil.example',
      'javascript:alert(1)',
      'https://me:pw@a.example',
      '/x',
    ],
  },
])('$rule.name', ({ rule, good, bad }) => {
  expect([...good, ...bad].filter((text) => rule(text))).toEqual(good);
});

test('tags are split at either comma and at spaces, and kept once', () => {
  // The second separator is the Arabic comma. Lower case is applied before doubles are dropped, so
  // VIP and vip become one tag, and the comma at the end adds no empty one.
  expect(parseTags(' VIP, late،vip   ضمان,')).toEqual(['vip', 'late', 'ضمان']);
});

test.each([
  ['image/gif', 0, 'type'],
  ['image/png', 0, 'empty'],
  ['image/jpeg', 1_048_577, 'size'],
  ['image/webp', 1_048_576, null],
])('%s of %i bytes gives %s', (type, size, problem) => {
  // An empty file of the wrong type is reported for its type, so that check comes first. 1,048,576
  // bytes still pass, and one more does not.
  expect(checkImageFile({ type, size })).toBe(problem);
});

test.each([
  [1440, 1, 'days'],
  [120, 2, 'hours'],
  [90, 90, 'minutes'],
  [0, 0, 'minutes'],
] as const)('%i minutes are %i %s', (minutes, amount, unit) => {
  // 90 would leave a rest of 30 in hours and so stays in minutes, as does 0.
  expect(splitDuration(minutes)).toEqual({ amount, unit });
  // The way back must give the same minutes.
  expect(toMinutes({ amount, unit })).toBe(minutes);
});

test('a closed day parts two runs of the same hours', () => {
  const day: [string, string][] = [['09:00', '17:00']];
  // Tuesday is absent and Thursday has an empty list; both count as closed.
  const runs = scheduleRuns({ sun: day, mon: day, wed: day, thu: [] });
  expect(runs.map(({ first, last }) => `${first}-${last}`)).toEqual(['sun-mon', 'wed-wed']);
});

test('searching for a zone keeps the present one', () => {
  const zones = ['UTC', 'America/New_York', 'Asia/Dubai'];
  // The present zone stays although it does not match, and a typed space finds the underscore in
  // the zone's name.
  expect(zoneChoices(zones, 'new york', 'UTC')).toEqual(['UTC', 'America/New_York']);
});

test('a queue lacks a recipient only when the agents are known', () => {
  const agents = [
    { kind: 'ai_agent', queues: ['night'] },
    { kind: 'human', queues: ['day'] },
  ] as SupportAgent[];
  const lacks = (known: SupportAgent[] | null, id?: string) =>
    hasNoRecipient([], aiEmployeesOf(known, id));
  // Only an AI agent in the queue counts here, so 'day' with its human lacks one. Without an id,
  // as for a new queue, no agent can be found. Null means the agents are unknown, and then no lack
  // is claimed.
  expect([lacks(agents, 'night'), lacks(agents, 'day'), lacks(agents), lacks(null, 'day')]).toEqual(
    [false, true, true, false],
  );
});

test('members keep their roles, and newcomers are agents', () => {
  expect(
    withMembers([{ userId: 'a', role: 'manager' }], ['a', 'b']).map(({ role }) => role),
  ).toEqual(['manager', 'agent']);
});

test('accounts of a grant without names of their own are still told apart', () => {
  const sections = assetSections(
    {
      whatsapp: [{ phoneNumberId: '1', displayPhoneNumber: '+971 4', connected: true }],
      pages: [{ pageId: '2', name: 'Jobs', canMessage: false, connected: false }],
      instagram: [{ igId: '3', pageName: 'Shop', connected: false }],
    },
    'Quality',
  );
  // `toMatchObject` compares only the fields named here, so rows may carry more.
  expect(sections.flatMap(({ rows }) => rows)).toMatchObject([
    { title: '+971 4', line: '+971 4', obstacle: 'alreadyConnected' },
    { title: 'Jobs', line: '2', obstacle: 'pageCannotMessage' },
    { title: 'Shop', line: 'Shop · 3', obstacle: null },
  ]);
});

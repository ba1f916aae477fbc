/*
 * Pins down when smart timing lets a mail go, how a test finds its winner and how a sample is
 * divided. The functions take plain values, so no company or store is set up. The present is
 * passed in as a fixed moment, which keeps the results the same on any day.
 */
import { expect, test } from 'vitest';
import { defaultSmartWindow } from '#rules/mail/campaign-draft-rules.ts';
import { chooseWinner, drawSample } from './ab-test-rules.ts';
import { habitOf, sendTimeOf } from './send-times.ts';

const UNSURE = habitOf([]);
/**
 * Four readings of the same hour make a habit, while the single one in the second row does not.
 */
const EVENINGS = habitOf([20, 20, 20, 20]);
/** A Wednesday, 15:00 in Riyadh. */
const NOW = '2026-03-04T12:00:00.000Z';
const FRIDAY = '2026-03-06T12:00:00.000Z';

// Expected times are in UTC, three hours behind Riyadh: 17:00 is 20:00 there, and 06:00 is 09:00.
// From Friday 15:00 the Monday morning lies 66 hours ahead, so a horizon of 72 reaches it. A row
// without `by` expects `default_window`.
test.each([
  { when: 'their own habit is sure', own: EVENINGS, at: '2026-03-04T17:00', by: 'contact_history' },
  { when: 'one reading proves nothing', own: habitOf([20]), at: '2026-03-05T06:00' },
  { when: 'the company knows', company: EVENINGS, at: '2026-03-04T17:00', by: 'campaign_history' },
  { when: 'nothing is known', at: '2026-03-05T06:00' },
  { when: 'the window is open', window: { startHour: 14, endHour: 16 }, at: '2026-03-04T12:00' },
  { when: 'the weekend is longer than the horizon', now: FRIDAY, at: '2026-03-07T06:00' },
  {
    when: 'the horizon may be long',
    now: FRIDAY,
    window: { horizonHours: 72 },
    at: '2026-03-09T06:00',
  },
  {
    when: 'no hour is near enough',
    window: { horizonHours: 2 },
    at: '2026-03-04T12:00',
    by: 'immediate',
  },
])(
  'when $when, the mail leaves at $at',
  ({ now = NOW, own = UNSURE, company = UNSURE, ...row }) => {
    // A row names just the parts of the window that it changes.
    const window = { ...defaultSmartWindow(), ...row.window };
    const facts = { now: Date.parse(now), zone: 'Asia/Riyadh', window, own, company };
    const { at, reason } = sendTimeOf(facts);
    expect(new Date(at).toISOString().slice(0, 16)).toBe(row.at);
    expect(reason).toBe(row.by ?? 'default_window');
  },
);

// Pairs are mails sent and successes, with a minimum of 10 sent. In the second row 2 of 10 beats 2
// of 11, as 2 × 11 − 2 × 10 is above zero; in the last, nine sent are too few, even if all
// succeeded.
test.each([
  { a: [10, 2], b: [10, 3], winner: 'b', reason: 'metric' },
  { a: [11, 2], b: [10, 2], winner: 'b', reason: 'metric' },
  { a: [10, 2], b: [10, 2], winner: 'a', reason: 'tie' },
  { a: [10, 2], b: [9, 9], winner: 'a', reason: 'insufficient_sample' },
] as const)('$a against $b: $winner by $reason', ({ a, b, ...expected }) => {
  const result = (key: 'a' | 'b', [sent, successes]: readonly [number, number]) => {
    return { key, sent, successes };
  };
  expect(chooseWinner([result('a', a), result('b', b)], 10)).toEqual(expected);
});

test('a sample is halved, and the smallest still has a reader for each variant', () => {
  const ids = Array.from({ length: 101 }, (_, number) => `contact ${number}`);
  // 20 percent of 101 is 20.2, rounded to 20, so ten each. Sorting makes the order of the draw
  // irrelevant.
  const keys = [...drawSample('spring', ids, 20).values()].sort().join('');
  expect(keys).toBe('a'.repeat(10) + 'b'.repeat(10));
  // 10 percent of three rounds to zero and is raised to two.
  expect([...drawSample('spring', ids.slice(0, 3), 10).values()].sort()).toEqual(['a', 'b']);
});

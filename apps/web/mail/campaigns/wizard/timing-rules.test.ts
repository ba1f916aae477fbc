/*
 * Checks with small tables how a start time is derived, when a schedule counts as the same time,
 * and how a short brief is filled up.
 */
import { expect, test } from 'vitest';
import { isScheduledFor, sendInstant, subjectBrief } from './timing-rules.ts';

const NOON = { date: '2026-07-01', time: '12:00' };
/**
 * Riyadh is three hours ahead of UTC all year, so noon there is 09:00Z.
 */
const AT_NOON = '2026-07-01T09:00:00.000Z';

// Sending now ignores a complete time. An empty date gives null for both other timings, but smart
// stops before the conversion, while scheduled relies on the conversion to return null.
test.each([
  { sendTiming: 'now', when: NOON, instant: null },
  { sendTiming: 'scheduled', when: NOON, instant: AT_NOON },
  { sendTiming: 'scheduled', when: { date: '', time: '12:00' }, instant: null },
  { sendTiming: 'smart', when: NOON, instant: AT_NOON },
  { sendTiming: 'smart', when: { date: '', time: '12:00' }, instant: null },
] as const)('$sendTiming on "$when.date" starts at $instant', ({ sendTiming, when, instant }) => {
  expect(sendInstant({ sendTiming, timezone: 'Asia/Riyadh' }, when)).toBe(instant);
});

// Times are cut to the minute: 09:00:42 still matches 09:00, 09:01:00 does not. The draft row has
// the right time and fails on status alone.
test.each([
  ['scheduled', '2026-07-01T09:00:42.000Z', true],
  ['scheduled', '2026-07-01T09:01:00.000Z', false],
  ['draft', AT_NOON, false],
] as const)('a %s campaign of %s is scheduled for noon: %s', (status, scheduledAt, expected) => {
  expect(isScheduledFor({ status, scheduledAt }, AT_NOON)).toBe(expected);
});

// "Hi" has two characters and gets one dot to reach three. With a subject the joined text is long
// enough, and an empty subject leaves no dash behind.
test.each([
  [{ name: 'Hi', subject: '' }, 'Hi.'],
  [{ name: 'Hi', subject: 'Sale' }, 'Hi — Sale'],
  [{ name: 'Spring', subject: '' }, 'Spring'],
])('the brief of %j is "%s"', (draft, brief) => {
  expect(subjectBrief(draft)).toBe(brief);
});

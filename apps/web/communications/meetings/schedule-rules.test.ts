/*
 * Checks how `splitSchedule` divides and orders meetings around a fixed `NOW`, with starts given
 * in minutes from it.
 */
import { expect, test } from 'vitest';
import type { MeetingStatus } from '#contracts/communications/meetings.ts';
import { splitSchedule } from './schedule-rules.ts';

const NOW = Date.parse('2026-03-02T12:00:00Z');
const at = (status: MeetingStatus, minutes?: number) => ({
  status,
  startsAt: minutes === undefined ? null : new Date(NOW + minutes * 60_000).toISOString(),
});

test('live meetings come first, then what is awaited; the rest is recent, the latest first', () => {
  // The hour's grace includes its limit: -60 is still coming, -61 is recent. Without a start, a
  // waiting meeting sorts last among the coming, a draft last among the recent.
  const coming = [at('active', -600), at('scheduled', -60), at('waiting', 5), at('waiting')];
  const recent = [at('cancelled', 30), at('scheduled', -61), at('ended', -90), at('draft')];
  expect(splitSchedule([...coming, ...recent].reverse(), NOW)).toEqual({ coming, recent });
});

test('a call that all have left is not coming up', () => {
  const left = { ...at('waiting', -5), type: 'huddle' as const };
  expect(splitSchedule([left], NOW)).toEqual({ coming: [], recent: [left] });
});

test('after live meetings, however many, an upcoming one is still to come', () => {
  // These start after `next`, so sorting by start alone would put them behind it.
  const live = Array.from({ length: 10 }, () => at('active', 10));
  const next = at('scheduled', 1);
  expect(splitSchedule([next, ...live], NOW)).toEqual({ coming: [...live, next], recent: [] });
});

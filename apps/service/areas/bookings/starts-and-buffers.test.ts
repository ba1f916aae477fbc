/*
 * Checks freeStarts against one Monday, table row by table row. A row changes the type, the
 * bookings, the hours or the zone, and names the UTC hours that should stay free.
 */
import { expect, test } from 'vitest';
import type { HoursInterval } from '#contracts/weekly-hours.ts';
import { freeStarts, type Taken } from './starts-and-buffers.ts';

/**
 * Has to be a Monday, since the week below has hours on that day alone.
 */
const MONDAY = '2030-01-07';
const NO_BUFFERS = { bufferBeforeMinutes: 0, bufferAfterMinutes: 0 };
const TYPE = {
  id: 't',
  durationMinutes: 60,
  slotStepMinutes: 60,
  capacity: 1,
  ...NO_BUFFERS,
} as const;
const TEN: Taken = {
  typeId: 't',
  startsAt: `${MONDAY}T10:00Z`,
  endsAt: `${MONDAY}T11:00Z`,
  ...NO_BUFFERS,
};
/**
 * Gives plain arrays the type of interval pairs; called with nothing, it is a day without hours.
 */
const hours = (...pairs: HoursInterval[]) => pairs;

test.each([
  { when: 'nothing is booked', free: [9, 10, 11] },
  { when: 'ten is taken', taken: [TEN], free: [9, 11] },
  {
    when: 'that booking wants a pause after it',
    taken: [{ ...TEN, bufferAfterMinutes: 5 }],
    free: [9],
  },
  { when: 'the type wants one', type: { bufferAfterMinutes: 5 }, taken: [TEN], free: [11] },
  { when: 'the group has room', type: { capacity: 2 }, taken: [TEN], free: [9, 10, 11] },
  { when: 'the group is full', type: { capacity: 2 }, taken: [TEN, TEN], free: [9, 11] },
  {
    when: 'it is another type',
    type: { capacity: 2 },
    taken: [{ ...TEN, typeId: 'u' }],
    free: [9, 11],
  },
  { when: 'the day is off', instead: hours(), free: [] },
  {
    when: 'hours overlap',
    instead: hours(['22:30', '24:00'], ['21:00', '22:45']),
    free: [21, 22, 23],
  },
  { when: 'the host lives further east', timezone: 'Asia/Baghdad', free: [6, 7, 8] },
])('when $when', ({ type, taken = [], instead, timezone = 'UTC', free }) => {
  // An empty list is truthy, so a day off still becomes an override.
  const overrides = instead ? [{ day: MONDAY, intervals: instead }] : [];
  // A start at 12:00 would end at 13:00, past closing, so 11 is the last. In Baghdad, three hours
  // ahead, 9 to 11 become 6 to 8 UTC.
  const week = { timezone, weekly: { mon: hours(['09:00', '12:30']) }, overrides };
  const starts = freeStarts({ ...TYPE, ...type }, week, taken, [
    Date.parse(MONDAY),
    Date.parse('2030-01-08'),
  ]);
  expect(starts.map((start) => new Date(start).getUTCHours())).toEqual(free);
});

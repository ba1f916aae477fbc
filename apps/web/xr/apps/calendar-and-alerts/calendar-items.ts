/*
 * Flattens a calendar answer into one list of rows that a panel can draw from top to bottom. The
 * caller decides through dayOf what counts as a day.
 */
import type { CalendarEvents } from '#contracts/work/work.ts';

export type CalendarItem =
  | { kind: 'day'; day: string }
  | { kind: 'meeting'; meeting: CalendarEvents['meetings'][number] }
  | { kind: 'leave'; leave: CalendarEvents['leave'][number] };

/** Meetings under their days, then who is away. */
export function calendarItems(
  { meetings, leave }: CalendarEvents,
  dayOf: (time: string) => string,
): CalendarItem[] {
  const items: CalendarItem[] = [];
  let lastDay = '';
  // filter makes a new array, so the sort below leaves the caller's meetings in their own order.
  const held = meetings.filter(({ status }) => status !== 'cancelled');
  for (const meeting of held.sort((one, other) => (one.startsAt < other.startsAt ? -1 : 1))) {
    const day = dayOf(meeting.startsAt);
    // Comparing with the previous day is enough because the meetings are sorted; unsorted input
    // would repeat headings.
    if (day !== lastDay) items.push({ kind: 'day', day });
    lastDay = day;
    items.push({ kind: 'meeting', meeting });
  }
  return [...items, ...leave.map((entry) => ({ kind: 'leave' as const, leave: entry }))];
}

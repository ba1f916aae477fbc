/*
 * Finds the moment when a number of working minutes has passed, and tells whether an instant lies
 * in opening hours. Open spans are produced day by day, the stops are cut out of them, and what
 * remains is used up until the target is reached.
 */
import { addDays } from '#contracts/calendar-days.ts';
import type { BusinessHours, SlaPolicy } from '#contracts/support/desk-setup.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { intervalsOn, type Span, sortSchedule, spansOn } from '#contracts/weekly-hours.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';

/** Hours that leave too little time for a target give no due time. */
const HORIZON_DAYS = 5 * 366;

export type OpeningHours = Pick<BusinessHours, 'timezone' | 'schedule' | 'closedDates'>;

export interface SlaTargets
  extends Pick<
    SlaPolicy,
    'id' | 'responseMinutes' | 'resolutionMinutes' | 'warningPercent' | 'pauseWhenWaiting'
  > {
  /** Null counts around the clock. */
  hours: BusinessHours | null;
}

/** When so many minutes of opening hours have passed. `stops`, in their order, do not count. */
export function dueAfter(
  start: number,
  minutes: number,
  hours: OpeningHours | null,
  stops: readonly Span[] = [],
): number | null {
  let left = Math.round(minutes * MINUTE_MS);
  for (const span of openSpans(start, hours)) {
    for (const [from, to] of without(span, stops)) {
      // Two hours from 17:00, with hours from 9:00 to 18:00, use one hour today and end at 10:00
      // on the next open day. A target used up exactly at closing is due then.
      if (to - from >= left) return from + left;
      left -= to - from;
    }
  }
  return null;
}

export function isOpenAt(instant: number, hours: OpeningHours): boolean {
  return openOn(dayInZone(instant, hours.timezone), hours).some(
    ([from, to]) => from <= instant && instant < to,
  );
}

function* openSpans(start: number, hours: OpeningHours | null): Generator<Span> {
  // One endless span, so the minutes run around the clock.
  if (!hours) return yield [start, Number.POSITIVE_INFINITY];
  const firstDay = dayInZone(start, hours.timezone);
  for (let days = 0; days < HORIZON_DAYS; days++) {
    for (const [from, to] of openOn(addDays(firstDay, days), hours))
      yield [Math.max(start, from), to];
  }
}

function openOn(day: string, { timezone, schedule, closedDates }: OpeningHours): Span[] {
  if (closedDates.includes(day)) return [];
  return spansOn(day, intervalsOn(day, sortSchedule(schedule)), timezone);
}

function* without([start, end]: Span, stops: readonly Span[]): Generator<Span> {
  let from = start;
  for (const [stopFrom, stopTo] of stops) {
    const to = Math.min(stopFrom, end);
    if (to > from) yield [from, to];
    // The larger value matters when stops overlap, or else time already skipped would count again.
    from = Math.max(from, stopTo);
  }
  if (end > from) yield [from, end];
}

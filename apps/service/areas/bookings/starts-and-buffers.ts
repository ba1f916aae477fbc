import type { AvailabilityView } from '#contracts/bookings/bookings.ts';
import { addDays } from '#contracts/calendar-days.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { intervalsOn, type Span, spansOn } from '#contracts/weekly-hours.ts';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '#service/frame/clock.ts';
import type { StoredBooking, StoredType } from './booking-records.ts';

/** How far clocks are ahead of UTC, and behind it, at most. */
export const FURTHEST_EAST_MS = 14 * HOUR_MS;
export const FURTHEST_WEST_MS = 12 * HOUR_MS;

export type Hours = Pick<AvailabilityView, 'timezone' | 'weekly'> & {
  overrides: Pick<AvailabilityView['overrides'][number], 'day' | 'intervals'>[];
  /** Beside the hours. */
  further?: Span[];
};

type Buffers = 'bufferBeforeMinutes' | 'bufferAfterMinutes';
type SlotType = Pick<
  StoredType,
  'id' | 'durationMinutes' | 'slotStepMinutes' | 'capacity' | Buffers
>;
export type Taken = Pick<StoredBooking, 'typeId' | 'startsAt' | 'endsAt' | Buffers>;
type TimedTaken = Taken & { from: number; to: number };

/** The starts within `window` at which one host can take one more visitor of the type. */
export function freeStarts(type: SlotType, hours: Hours, taken: Taken[], window: Span): number[] {
  const [length, step] = [type.durationMinutes * MINUTE_MS, type.slotStepMinutes * MINUTE_MS];
  const starts: number[] = [];
  const timed = taken.map((other) => ({
    ...other,
    from: Date.parse(other.startsAt),
    to: Date.parse(other.endsAt),
  }));
  for (const [opens, closes] of [...openSpans(hours, window), ...(hours.further ?? [])]) {
    // Months hold thousands of starts. No buffer is as long as a day.
    const near = timed.filter(({ from, to }) => opens - DAY_MS < to && from < closes + DAY_MS);
    for (let start = opens; start + length <= closes; start += step) {
      const isWanted = window[0] <= start && start < window[1];
      if (isWanted && hasRoom(type, near, start)) starts.push(start);
    }
  }
  return starts;
}

/** Day by day, so that the steps begin at the same times whichever window is asked for. */
function openSpans({ timezone, weekly, overrides }: Hours, [from, to]: Span): Span[] {
  const spans: Span[] = [];
  const last = dayInZone(to, timezone);
  for (let day = dayInZone(from, timezone); day <= last; day = addDays(day, 1)) {
    const override = overrides.find((one) => one.day === day);
    const intervals = override?.intervals ?? intervalsOn(day, weekly);
    spans.push(...joined(spansOn(day, intervals, timezone)));
  }
  return spans;
}

function joined(spans: Span[]): Span[] {
  const all: Span[] = [];
  for (const [from, to] of spans.toSorted(([one], [other]) => one - other)) {
    const last = all.at(-1);
    if (last && from <= last[1]) last[1] = Math.max(last[1], to);
    else all.push([from, to]);
  }
  return all;
}

/** Two buffers may share their time; visitors of one type and start share the host. */
function hasRoom(type: SlotType, taken: TimedTaken[], start: number): boolean {
  const end = start + type.durationMinutes * MINUTE_MS;
  const near = taken.filter((other) => {
    const before = Math.max(type.bufferBeforeMinutes, other.bufferAfterMinutes) * MINUTE_MS;
    const after = Math.max(type.bufferAfterMinutes, other.bufferBeforeMinutes) * MINUTE_MS;
    return start - before < other.to && other.from < end + after;
  });
  const isOneGroup = near.every((other) => other.typeId === type.id && other.from === start);
  return isOneGroup && near.length < type.capacity;
}

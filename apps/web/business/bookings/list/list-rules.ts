import type { Booking } from '#contracts/bookings/bookings.ts';
import { addDays } from '#contracts/calendar-days.ts';
import { dayOfIso } from '#rules/bookings/booking-rules.ts';

export const BOOKING_VIEWS = ['upcoming', 'pending', 'past', 'cancelled'] as const;

export type BookingView = (typeof BOOKING_VIEWS)[number];

export function listQueryForView(view: BookingView, today: string) {
  const queries = {
    upcoming: { from: today },
    pending: { status: 'pending', from: today },
    past: { to: addDays(today, -1) },
    cancelled: { status: 'cancelled' },
  } as const;
  return queries[view];
}

/** The service's days may begin elsewhere: past and ahead are parted by the reader's own. */
export function isInView(
  { startsAt, status }: Pick<Booking, 'startsAt' | 'status'>,
  view: BookingView,
  today: string,
) {
  if (view === 'cancelled') return true;
  if (view === 'upcoming' && status === 'cancelled') return false;
  return dayOfIso(startsAt) < today === (view === 'past');
}

/**
 * Where a full page is gone on from. The list has no cursor, but days: the next page begins with
 * the last one's last day, without the bookings that are `known` by then.
 */
export interface NextDay {
  from?: string;
  to?: string;
  known: string[];
}

export function nextDayAfter(bookings: readonly Booking[], before?: NextDay): NextDay | null {
  const [first, last] = [bookings[0], bookings.at(-1)];
  if (!first || !last) return null;
  const isAhead = first.startsAt <= last.startsAt;
  const side = isAhead ? 'from' : 'to';
  const day = dayOfIso(last.startsAt);
  // A day that fills a whole page by itself must not be asked for again and again.
  const next = before?.[side] === day ? addDays(day, isAhead ? 1 : -1) : day;
  return { [side]: next, known: [...(before?.known ?? []), ...bookings.map(({ id }) => id)] };
}

/** Runs of one local day, in the order in which the bookings came. */
export function runsByDay<Item extends { startsAt: string }>(bookings: readonly Item[]) {
  const runs: { day: string; bookings: Item[] }[] = [];
  for (const booking of bookings) {
    const [day, last] = [dayOfIso(booking.startsAt), runs.at(-1)];
    if (last?.day === day) last.bookings.push(booking);
    else runs.push({ day, bookings: [booking] });
  }
  return runs;
}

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

import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import type { Booking } from '#contracts/bookings/bookings.ts';
import { isOpenBooking } from '#rules/bookings/booking-rules.ts';

/** Their host has left or hosts no more. Told to those who can hand the booking to a colleague. */
export function needsOtherHost(
  { status, host }: Pick<Booking, 'status' | 'host'>,
  { can, members }: Pick<BookingsOverview, 'can' | 'members'>,
): boolean {
  const isPresent = members.some(({ userId }) => userId === host.userId);
  return can.manage && isOpenBooking({ status }) && Boolean(host.userId) && !isPresent;
}

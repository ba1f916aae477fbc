import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import type { Booking, BookingHost } from '#contracts/bookings/bookings.ts';
import { isOpenBooking } from '#rules/bookings/booking-rules.ts';

/** Their host has left or hosts no more. Told to those who can hand the booking to a colleague. */
export function needsOtherHost(
  { status, host }: Pick<Booking, 'status' | 'host'>,
  { can, members }: Pick<BookingsOverview, 'can' | 'members'>,
): boolean {
  const isPresent = members.some(({ userId }) => userId === host.userId);
  return can.manage && isOpenBooking({ status }) && Boolean(host.userId) && !isPresent;
}

/** A service may not say by id who has the booking: another name then tells that one can choose. */
export function mayChooseHost({ host }: Pick<Booking, 'host'>, hosts: readonly BookingHost[]) {
  return hosts.length > 1 || (!host.userId && hosts.some(({ name }) => name !== host.name));
}

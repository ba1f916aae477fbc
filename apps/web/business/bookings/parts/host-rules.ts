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

type Hosted = Pick<Booking, 'host'>;

/** A service may not say by id who has the booking: another name then tells that one can choose. */
export function mayChooseHost({ host }: Hosted, hosts: readonly BookingHost[]): boolean {
  return hosts.length > 1 || (!host.userId && hosts.some(({ name }) => name !== host.name));
}

/** Whose times are free for a booking that keeps its host. Of two with one name, it is neither. */
export function keptHostId({ host }: Hosted, hosts: readonly BookingHost[]): string | undefined {
  const [named, ...others] = hosts.filter(({ name }) => name === host.name);
  return host.userId ?? (others.length > 0 ? undefined : named?.userId);
}

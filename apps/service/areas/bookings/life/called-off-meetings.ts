/*
 * Connects a meeting with the open bookings that are held in it. One function lists them for
 * whoever is about to remove the meeting, the other cancels them through `actOn`, so that they
 * take the same path as a single cancellation.
 */
import type { RelyingRecord } from '#contracts/error-envelope.ts';
import { isOpenBooking } from '#rules/bookings/booking-rules.ts';
import { bookingsOf, type StoredBooking } from '#service/areas/bookings/booking-records.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import type { RecordToGo } from '#service/records/relying-records.ts';
import { actOn } from './booking-actions.ts';

/** Customers who would stand before a closed door. */
export function bookingsRelyingOn(company: CompanyContext, record: RecordToGo): RelyingRecord[] {
  if (record.kind !== 'meeting') return [];
  return openBookingsIn(company, record.id).map(({ id, title, guest }) => ({
    name: [title, guest.name].filter(Boolean).join(' · '),
    link: `bookings?booking=${id}`,
  }));
}

/** Whoever calls a booked call off, calls off the appointment: its customer is told. */
export function cancelBookingsIn(actor: ActorContext, meetingId: string): void {
  // The list is complete before the first cancellation clears a `meetingId`. In a group,
  // `releaseMeeting` leaves the meeting alone until the last open booking goes.
  for (const booking of openBookingsIn(actor, meetingId))
    actOn(actor, booking, { action: 'cancel', reason: '' });
}

function openBookingsIn(company: CompanyContext, meetingId: string): StoredBooking[] {
  return bookingsOf(company).where({ meetingId }).filter(isOpenBooking);
}

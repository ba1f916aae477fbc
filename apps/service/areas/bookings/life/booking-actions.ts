/*
 * Carries out one requested step on a stored booking and brings along what hangs on it.
 * Confirming, cancelling and rescheduling end in `change`, which gives up the old meeting, saves
 * the booking with its new one and announces the news with the earlier record beside it.
 * Attendance, customer links and meeting retries are saved without an announcement. Where a step
 * depends on the booking's state, `demandState` refuses it before the first write.
 */
import type { BookingAction } from '#contracts/bookings/booking-forms.ts';
import { isOpenBooking, mayMarkAttendance } from '#rules/bookings/booking-rules.ts';
import {
  bookingsOf,
  canHost,
  findType,
  type StoredBooking,
  typesOf,
} from '#service/areas/bookings/booking-records.ts';
import { pickHost } from '#service/areas/bookings/choosing-host.ts';
import { demandHostFree } from '#service/areas/bookings/free-slots.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ActorContext } from '#service/frame/context.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { announce } from './booking-mails-and-reminders.ts';
import { closeEntrance, releaseMeeting, withMeeting } from './booking-places.ts';
import { saveBooking } from './new-bookings.ts';

/** Checks the booking's state and no rights. Without an account, the visitor acts. */
export function actOn(
  actor: ActorContext,
  booking: StoredBooking,
  step: BookingAction,
): StoredBooking {
  switch (step.action) {
    case 'confirm':
      demandState(booking.status === 'pending');
      // Comes before `change`, so that a refusal leaves the request pending and its meeting state
      // untouched.
      demandHostFree(actor, booking);
      return change(actor, booking, 'confirmed', { status: 'confirmed' });
    case 'cancel':
      demandState(isOpenBooking(booking));
      // The office link is stored under the booking's id, apart from the meeting, so
      // `releaseMeeting` would leave it working.
      closeEntrance(actor, booking);
      return change(actor, booking, 'cancelled', {
        status: 'cancelled',
        cancelledBy: actor.account ? 'member' : 'visitor',
        cancelReason: step.reason || null,
      });
    case 'reschedule':
      demandState(isOpenBooking(booking));
      // A step that names no host keeps the present one.
      return move(actor, booking, step.startsAt, step.hostUserId ?? booking.hostUserId);
    case 'attendance': {
      demandState(mayMarkAttendance(booking, step.attended, actor.clock.now()));
      const status = step.attended ? 'completed' : 'no_show';
      return saveBooking(actor, { ...booking, status }, status);
    }
    case 'link_customer':
      // Touches this one field, so neither the meeting nor the reminder has to be looked at again.
      return bookingsOf(actor).update(booking.id, { customerId: step.customerId });
    case 'retry_meeting':
      demandState(booking.meetingState === 'failed');
      // A second failure is stored as well, with its new message, and the step can be asked for
      // again.
      return bookingsOf(actor).save(withMeeting(actor, booking));
  }
}

function move(
  actor: ActorContext,
  booking: StoredBooking,
  startsAt: string,
  hostUserId: string,
): StoredBooking {
  const isSameHost = hostUserId === booking.hostUserId;
  // Asked again after a lost answer, it has not moved twice.
  if (isSameHost && startsAt === booking.startsAt) return booking;
  const type = findType(actor, booking.typeId);
  // While the type is found, its list decides who may take over. The present host is exempt below,
  // so a booking can still change its time after they have left that list.
  const mayTakeIt = type ? type.hostUserIds.includes(hostUserId) : canHost(actor, hostUserId);
  if (!isSameHost && !mayTakeIt) throw invalid('hostUserId: not a host of this booking');
  // The type's present length wins over the booked one. A booking from 10:00 to 10:30, moved to
  // 14:00 when the type now says 45 minutes, ends at 14:45; without a type it keeps its 30 minutes
  // and ends at 14:30.
  const length = type
    ? type.durationMinutes * MINUTE_MS
    : Date.parse(booking.endsAt) - Date.parse(booking.startsAt);
  const endsAt = new Date(Date.parse(startsAt) + length).toISOString();
  if (type) {
    const wish = { hostIds: [hostUserId], movingId: booking.id, isOwnTeam: !!actor.account };
    // With one candidate this serves as a check: the answer is not needed, and a refusal stops the
    // move before anything is saved.
    pickHost(actor, type, startsAt, wish);
  } else if (booking.kind === 'booking') {
    const places = typesOf(actor).find(booking.typeId ?? '')?.capacity;
    demandHostFree(actor, { ...booking, startsAt, endsAt, hostUserId }, places);
  }
  // A handover at the same start adds 0 to the count; a new start adds 1.
  return change(actor, booking, 'rescheduled', {
    startsAt,
    endsAt,
    hostUserId,
    rescheduleCount: booking.rescheduleCount + (startsAt === booking.startsAt ? 0 : 1),
  });
}

function change(
  actor: ActorContext,
  before: StoredBooking,
  news: 'confirmed' | 'cancelled' | 'rescheduled',
  changes: Partial<StoredBooking>,
): StoredBooking {
  // `before` still knows the old meeting. `withMeeting` then clears `meetingId` and joins the
  // group's meeting or plans one for the new time.
  releaseMeeting(actor, before);
  const booking = saveBooking(actor, withMeeting(actor, { ...before, ...changes }), news);
  // The activity log says `rescheduled` either way; people are told `handed_over` when the start
  // has stayed.
  const isSameTime = news === 'rescheduled' && before.startsAt === booking.startsAt;
  announce(actor, booking, isSameTime ? 'handed_over' : news, before);
  return booking;
}

function demandState(isAllowed: boolean): void {
  if (!isAllowed) throw conflict('BOOKING_STATE', 'The booking’s state does not allow this.');
}

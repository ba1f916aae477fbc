/*
 * Builds bookings in memory and stores them. `draftBooking` fills in defaults, and `draftOnType`
 * lays a type's values over them; neither writes anything. `addBooking` gives a draft its meeting,
 * saves it and then announces it, so that mails and jobs refer to a booking that can be found.
 * Later changes share `saveBooking`, which ties a save to its entry in the activity log.
 */
import { randomBytes, randomUUID } from 'node:crypto';
import {
  bookingsOf,
  type StoredBooking,
  type StoredType,
} from '#service/areas/bookings/booking-records.ts';
import { MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { logActivity } from '#service/records/activity.ts';
import { announce } from './booking-mails-and-reminders.ts';
import { withMeeting } from './booking-places.ts';

/**
 * Makes the named fields compulsory and leaves the others to the defaults.
 */
type Details<Needed extends keyof StoredBooking> = Pick<StoredBooking, Needed> &
  Partial<StoredBooking>;

/** A confirmed appointment of the team's, where the details say nothing else. Not saved yet. */
export function draftBooking(
  company: CompanyContext,
  details: Details<'title' | 'startsAt' | 'endsAt' | 'hostUserId'>,
): StoredBooking {
  // `details` is spread last and wins over the defaults. A key that is present but undefined wins
  // too and wipes its default out.
  return {
    id: randomUUID(),
    kind: 'appointment',
    reference: `BK-${randomBytes(4).toString('hex').toUpperCase()}`,
    status: 'confirmed',
    color: null,
    guest: {},
    locale: 'en',
    source: 'member',
    createdAt: timestamp(company.clock),
    createdBy: null,
    rescheduleCount: 0,
    locationKind: 'custom',
    locationText: '',
    worldId: null,
    roomId: null,
    bufferBeforeMinutes: 0,
    bufferAfterMinutes: 0,
    meetingState: null,
    meetingId: null,
    meetingError: null,
    cancelledBy: null,
    cancelReason: null,
    customerId: null,
    ...details,
  };
}

/** The booking keeps what the type says now, whatever becomes of the type. */
export function draftOnType(
  company: CompanyContext,
  type: StoredType,
  details: Details<'startsAt' | 'hostUserId' | 'guest'>,
): StoredBooking {
  const {
    color,
    locationKind,
    locationText,
    worldId,
    roomId,
    bufferBeforeMinutes,
    bufferAfterMinutes,
  } = type;
  // The end follows from the type's length: a 10:00 start with 45 minutes ends at 10:45. An
  // `endsAt` in the details would replace it, as they are spread last.
  return draftBooking(company, {
    kind: 'booking',
    title: type.name,
    typeId: type.id,
    typeName: type.name,
    endsAt: new Date(Date.parse(details.startsAt) + type.durationMinutes * MINUTE_MS).toISOString(),
    ...{ color, locationKind, locationText, worldId, roomId },
    ...{ bufferBeforeMinutes, bufferAfterMinutes },
    ...details,
  });
}

export function addBooking(actor: ActorContext, draft: StoredBooking): StoredBooking {
  // A refused meeting does not stop the booking: it comes back with `meetingState` set to `failed`
  // and is saved like that.
  const booking = saveBooking(actor, withMeeting(actor, draft), 'created');
  announce(actor, booking, 'new');
  return booking;
}

export function saveBooking(
  actor: ActorContext,
  booking: StoredBooking,
  verb: string,
): StoredBooking {
  // The verb becomes part of the logged name, as in `booking.created`.
  logActivity(actor, `booking.${verb}`, { id: booking.id, name: booking.title });
  return bookingsOf(actor).save(booking);
}

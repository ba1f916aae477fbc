/*
 * Answers small questions about bookings: how a status is coloured, what may be done with a
 * booking now, and how instants map to days and times on this device. The functions keep no state,
 * and those that depend on the present take it as a last argument that defaults to the clock.
 */
import type {
  Booking,
  BookingStatus,
  BookingTypeStatus,
  LocationKind,
} from '#contracts/bookings/bookings.ts';
import { addDays, isDay, todayIso } from '#contracts/calendar-days.ts';
import { deviceTimeZone } from '#contracts/time-zones.ts';
import { TIME_PATTERN } from '#contracts/times-of-day.ts';

/**
 * `satisfies` demands a tone for every status, while `as const` keeps the exact tone names in the
 * type.
 */
export const BOOKING_STATUS_TONES = {
  pending: 'warning',
  confirmed: 'info',
  cancelled: 'muted',
  completed: 'success',
  no_show: 'danger',
} as const satisfies Record<BookingStatus, string>;

export const BOOKING_TYPE_STATUS_TONES = {
  draft: 'outline',
  published: 'success',
  disabled: 'muted',
} as const satisfies Record<BookingTypeStatus, string>;

export function isOpenBooking({ status }: Pick<Booking, 'status'>): boolean {
  return status === 'pending' || status === 'confirmed';
}

export function hasStarted({ startsAt }: Pick<Booking, 'startsAt'>, now = Date.now()): boolean {
  // The starting instant itself counts as started. An unreadable timestamp parses to NaN, which
  // compares as false.
  return Date.parse(startsAt) <= now;
}

/** Once it has started; a wrong mark can be turned into the other. */
export function mayMarkAttendance(
  booking: Pick<Booking, 'status' | 'startsAt'>,
  attended: boolean,
  now = Date.now(),
): boolean {
  // Attended may follow 'confirmed' or 'no_show', and missed may follow 'confirmed' or
  // 'completed'. Setting the same mark twice is refused, as are pending and cancelled bookings.
  const from = ['confirmed', attended ? 'no_show' : 'completed'];
  return hasStarted(booking, now) && from.includes(booking.status);
}

export function hasVisitor({ kind, guest }: Pick<Booking, 'kind' | 'guest'>): boolean {
  return kind === 'booking' || Boolean(guest?.email);
}

export function isVelkariLocation(kind: LocationKind): boolean {
  return kind === 'velkari_meeting' || kind === 'velkari_world';
}

/** On this device's calendar. */
export function dayOfIso(timestamp: string): string {
  return todayIso(new Date(timestamp));
}

export function timeOfIso(timestamp: string): string {
  // toTimeString starts with the local time as HH:MM:SS, so five characters give hours and
  // minutes.
  return new Date(timestamp).toTimeString().slice(0, 5);
}

/** The instant at which this device's clock shows that day and time. */
export function localIso(day: string, time: string): string | null {
  // Without an offset the string is read as local time: 09:00 on a device at UTC+3 becomes 06:00Z.
  // Both parts are checked first because toISOString throws on an invalid date.
  return isDay(day) && TIME_PATTERN.test(time) ? new Date(`${day}T${time}:00`).toISOString() : null;
}

export function isFiveMinuteTime(time: string): boolean {
  // The pattern is tested first, so the minutes can be cut out by position: '09:35' passes,
  // '09:37' leaves 2 and fails.
  return TIME_PATTERN.test(time) && Number(time.slice(3)) % 5 === 0;
}

export function browserTimeZone(): string {
  try {
    return deviceTimeZone();
  } catch {
    return 'UTC';
  }
}

/** That day; where it is missing or past, the one `daysAhead` of today. */
export function dayFromToday(
  day: string | undefined,
  daysAhead: number,
  today = todayIso(),
): string {
  // Days in ISO form sort as text in calendar order, so plain comparison works. Today itself is
  // kept.
  return day && day >= today ? day : addDays(today, daysAhead);
}

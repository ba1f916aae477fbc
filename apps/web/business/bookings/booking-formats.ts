/*
 * Turns booking timestamps into text for the given language. A time range runs each end through
 * the single-time formatter and joins the two, while a day is first cut out of the timestamp.
 */
import type { Booking } from '#contracts/bookings/bookings.ts';
import type { Language } from '#contracts/language.ts';
import { dayOfIso } from '#rules/bookings/booking-rules.ts';
import { formatDateTime, formatWorkDate, formatWorkDateTime } from '#rules/texts/formats.ts';

export const formatBookingDateTime = formatWorkDateTime;

export function formatBookingTime(timestamp: string, language: Language): string {
  return formatDateTime(timestamp, language, { hour: '2-digit', minute: '2-digit' });
}

export function formatBookingTimes(
  booking: Pick<Booking, 'startsAt' | 'endsAt'>,
  language: Language,
): string {
  return [booking.startsAt, booking.endsAt]
    .map((time) => formatBookingTime(time, language))
    .join(' – ');
}

export function formatBookingDay(timestamp: string, language: Language): string {
  // The formatter gets the day that dayOfIso takes from the timestamp, not the timestamp itself,
  // so the choice of calendar day is made there.
  return formatWorkDate(dayOfIso(timestamp), language, {
    weekday: 'short',
    day: 'numeric',
    month: 'short',
    year: 'numeric',
  });
}

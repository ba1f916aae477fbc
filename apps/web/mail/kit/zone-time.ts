import { HOUR_MS } from '#contracts/durations.ts';
import type { Language } from '#contracts/language.ts';
import { isoToZonedLocal, isValidTimeZone, zonedLocalToIso } from '#contracts/time-zones.ts';
import { formatDateTime } from '#rules/texts/formats.ts';

const CAMPAIGN_TIME_ZONES = [
  'UTC',
  'Asia/Riyadh',
  'Asia/Dubai',
  'Asia/Qatar',
  'Asia/Kuwait',
  'Asia/Bahrain',
  'Asia/Muscat',
  'Asia/Amman',
  'Africa/Cairo',
  'Europe/London',
  'Europe/Paris',
  'Europe/Berlin',
  'Europe/Istanbul',
  'Asia/Karachi',
  'Asia/Kolkata',
  'Asia/Singapore',
  'Asia/Tokyo',
  'Australia/Sydney',
  'America/New_York',
  'America/Chicago',
  'America/Denver',
  'America/Los_Angeles',
  'America/Sao_Paulo',
];

/** The given zones first, such as the record's own and the device's. */
export function zoneChoices(...first: (string | null | undefined)[]): string[] {
  return [...new Set([...first.filter((zone) => !!zone), ...CAMPAIGN_TIME_ZONES])] as string[];
}

/** Null until date and time are complete, and for a zone that this device does not know. */
export function zoneLocalToUtc(date: string, time: string, zone: string): string | null {
  return isValidTimeZone(zone) ? zonedLocalToIso(`${date}T${time}`, zone) : null;
}

/** What date and time fields show for an instant. Without one, an hour from now. */
export function utcToZoneLocal(instant: string | null | undefined, zone: string) {
  const shown = instant ?? new Date(Date.now() + HOUR_MS).toISOString();
  const isKnown = isValidTimeZone(zone);
  const [date = '', time = ''] = isoToZonedLocal(shown, isKnown ? zone : 'UTC').split('T');
  return { date, time: isKnown ? time : '09:00' };
}

export function formatInZone(instant: string, zone: string, language: Language): string {
  if (!isValidTimeZone(zone)) return instant;
  const options = { dateStyle: 'full', timeStyle: 'short', timeZone: zone } as const;
  return formatDateTime(instant, language, options) || instant;
}

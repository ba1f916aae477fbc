import { addDays } from '#contracts/calendar-days.ts';
import { MINUTE_MS } from '#contracts/durations.ts';

const WALL_TIME = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}$/;
const PREFERRED_ZONES = ['Asia/Baghdad', 'Asia/Riyadh', 'Asia/Dubai', 'Asia/Kuwait', 'UTC'];
const FALLBACK_ZONES = ['UTC', 'Asia/Baghdad', 'Asia/Riyadh', 'Asia/Dubai', 'Europe/London'];

/** What a clock on the wall shows in that zone. */
export function zonedParts(instant: Date, zone: string) {
  const parts = wallClock(zone).formatToParts(instant);
  const read = (type: Intl.DateTimeFormatPartTypes) =>
    Number(parts.find((part) => part.type === type)?.value);
  return {
    year: read('year'),
    month: read('month'),
    day: read('day'),
    hour: read('hour'),
    minute: read('minute'),
    second: read('second'),
  };
}

/** Positive east of Greenwich. */
export function zoneOffsetMinutes(instant: Date, zone: string): number {
  const { year, month, day, hour, minute, second } = zonedParts(instant, zone);
  const wallMs = Date.UTC(year, month - 1, day, hour, minute, second);
  return Math.round((wallMs - Math.floor(instant.getTime() / 1000) * 1000) / MINUTE_MS);
}

export function isValidTimeZone(zone: string): boolean {
  try {
    wallClock(zone);
    return true;
  } catch {
    return false;
  }
}

/**
 * The instant of a wall time (YYYY-MM-DDThh:mm); an unknown zone counts as UTC. One that a change of
 * clocks skips moves by the gap, but never to the day before.
 */
export function zonedLocalToIso(local: string, zone: string): string | null {
  const asUtc = WALL_TIME.test(local) ? Date.parse(`${local}:00Z`) : Number.NaN;
  if (Number.isNaN(asUtc) || wallTimeAt(asUtc) !== local) return null;
  const withOffsetAt = (ms: number) => asUtc - offsetMs(ms, zone);
  // Twice, because the first guess may lie on the other side of a change of clocks.
  const guess = withOffsetAt(asUtc);
  const instant = withOffsetAt(guess);
  const isDayBefore = dayInZone(instant, zone) < local.slice(0, 10);
  return new Date(isDayBefore ? guess : instant).toISOString();
}

/** The wall time of an instant; empty when the instant cannot be read. */
export function isoToZonedLocal(iso: string, zone: string): string {
  const ms = Date.parse(iso);
  return Number.isNaN(ms) ? '' : wallTimeAt(ms + offsetMs(ms, zone));
}

/** The calendar day (YYYY-MM-DD) of an instant; empty when the instant cannot be read. */
export function dayInZone(instant: string | number | Date, zone: string): string {
  const ms = new Date(instant).getTime();
  return Number.isNaN(ms) ? '' : wallTimeAt(ms + offsetMs(ms, zone)).slice(0, 10);
}

/** The last moment of a day that is named as a deadline. It still lies on that day. */
export function endOfDay(day: string, zone: string): string {
  const midnight = zonedLocalToIso(`${addDays(day, 1)}T00:00`, zone) ?? '';
  return new Date(Date.parse(midnight) - 1).toISOString();
}

/** Empty where the browser is too old to list them. */
export function supportedTimeZones(): string[] {
  return 'supportedValuesOf' in Intl ? Intl.supportedValuesOf('timeZone') : [];
}

/** The zones on offer for opening hours, the usual ones first. Platforms leave UTC out. */
export function supportTimeZones(): string[] {
  const listed = supportedTimeZones();
  const zones = listed.length > 0 ? listed : FALLBACK_ZONES;
  const preferred = PREFERRED_ZONES.filter((zone) => zone === 'UTC' || zones.includes(zone));
  return [...new Set([...preferred, ...zones])];
}

function offsetMs(ms: number, zone: string): number {
  return isValidTimeZone(zone) ? zoneOffsetMinutes(new Date(ms), zone) * MINUTE_MS : 0;
}

function wallTimeAt(ms: number): string {
  return new Date(ms).toISOString().slice(0, 16);
}

/** Making one is slow, and the same zone is usually asked many times in a row. */
let lastClock: { timeZone: string; format: Intl.DateTimeFormat } | undefined;

function wallClock(timeZone: string): Intl.DateTimeFormat {
  if (lastClock?.timeZone !== timeZone) lastClock = { timeZone, format: newWallClock(timeZone) };
  return lastClock.format;
}

function newWallClock(timeZone: string): Intl.DateTimeFormat {
  return new Intl.DateTimeFormat('en-US', {
    timeZone,
    hourCycle: 'h23',
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
    second: '2-digit',
  });
}

export function deviceTimeZone(): string {
  return new Intl.DateTimeFormat().resolvedOptions().timeZone || 'UTC';
}

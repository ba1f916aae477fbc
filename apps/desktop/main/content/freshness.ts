import { DAY_MS } from '#contracts/durations.ts';

const LONGEST_MS = 365 * DAY_MS;

export const NOT_TO_BE_STORED = -1;

/** For how many milliseconds an answer may be served without asking the service again. */
export function freshness(headers: Headers, now: number): number {
  const control = headers.get('cache-control')?.toLowerCase() ?? '';
  if (/\b(?:no-store|private)\b/.test(control)) return NOT_TO_BE_STORED;
  if (control.includes('no-cache')) return 0;
  if (control.includes('immutable')) return LONGEST_MS;
  const maxAge = control.match(/max-age=(\d+)/)?.[1];
  if (maxAge) return Math.min(Number(maxAge) * 1000, LONGEST_MS);

  const expires = Date.parse(headers.get('expires') ?? '');
  if (!Number.isNaN(expires)) return Math.max(0, expires - now);
  // What has not changed for long will hardly change soon.
  const age = now - Date.parse(headers.get('last-modified') ?? '');
  return Number.isNaN(age) ? 0 : Math.min(Math.max(0, age / 10), DAY_MS);
}

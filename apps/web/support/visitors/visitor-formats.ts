/*
 * Turns raw visitor data into short texts for the table, the drawer and the banner. The functions
 * keep no state, and a missing country, address or time gives a placeholder or an empty result
 * instead of an error.
 */
import type { WebsiteVisitor } from '#contracts/support/website-visitors.ts';
import { parseUrl } from '#core/browser/safe-address.ts';
import type { SupportText, SupportTextKey } from '#support/support-texts.ts';

/**
 * The distance from a capital letter to its regional indicator symbol. D is three after A, so it
 * becomes U+1F1E9, and two such symbols in a row display as a flag.
 */
const FLAG_LETTER_OFFSET = 0x1f1e6 - 'A'.charCodeAt(0);

export const DEVICE_TEXTS = {
  mobile: 'viMobile',
  tablet: 'viTablet',
  desktop: 'viDesktop',
} as const;

export function flagOf(code: string | null): string {
  // Other input, lower case included, would be shifted to unrelated characters.
  if (!code || !/^[A-Z]{2}$/.test(code)) return '🌐';
  return String.fromCodePoint(
    ...[...code].map((letter) => letter.charCodeAt(0) + FLAG_LETTER_OFFSET),
  );
}

export function visitLabel({ visitNumber: n }: WebsiteVisitor, s: SupportText): string {
  return n === 1 ? s('viFirst') : s('viVisit', { n });
}

export function webAddress(address: string | null): URL | null {
  const url = address ? parseUrl(address) : null;
  // Other schemes are refused because the result is used as a link target.
  return url?.protocol === 'https:' || url?.protocol === 'http:' ? url : null;
}

/** Host and path; empty for what is no web address. */
export function shortAddress(address: string | null): string {
  // Query and fragment are dropped along with one closing slash, so the path `/shop/?a=1` becomes
  // `/shop` and a bare `/` leaves just the host.
  const url = webAddress(address);
  return url ? url.host + url.pathname.replace(/\/$/, '') : '';
}

export function formatVisitClock(totalSeconds: number): string {
  // An unreadable or missing date arrives here as NaN.
  if (Number.isNaN(totalSeconds)) return '—';
  // Negative times, as from clocks that disagree, count as zero. 3725.9 becomes 3725 and gives
  // 1:02:05, while 65 gives 1:05.
  const seconds = Math.max(0, Math.floor(totalSeconds));
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60];
  const two = (value: number) => String(value).padStart(2, '0');
  return `${hours > 0 ? `${hours}:${two(minutes)}` : minutes}:${two(seconds % 60)}`;
}

/** By Arabic's count forms, which English follows without harm. */
export function visitorCountKey(count: number): SupportTextKey {
  if (count === 0 || count === 1 || count === 2) return `viNow_${count}`;
  // The last two digits decide: 100 and 202 take the hundred form, 103 few, 111 many.
  const end = count % 100;
  if (end < 3) return 'viNow_hundred';
  return end <= 10 ? 'viNow_few' : 'viNow_many';
}

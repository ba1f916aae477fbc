/*
 * Gathers the rules of the integration screens that need no React: tones for states, keys for
 * GitHub items, and the forms in which sizes, times and addresses are shown. Apart from the two
 * date formats made at load, nothing is kept between calls.
 */
import type { GithubSearchHit } from '#contracts/integrations/github.ts';
import type { AccessStatus, ConnectionState } from '#contracts/integrations/integrations.ts';
import type { Language } from '#contracts/language.ts';
import { parseUrl } from '#core/browser/safe-address.ts';
import type { Tone } from '#core/kit/styles/tone.ts';

export const SEARCH_DELAY_MS = 350;

/**
 * The `Record` type makes a connection state without a tone a compile error.
 */
export const CONNECTION_STATE_TONES: Record<ConnectionState, Tone> = {
  available: 'outline',
  needs_platform_setup: 'muted',
  needs_consent: 'info',
  connecting: 'info',
  connected: 'success',
  reauth_required: 'warning',
  sync_delayed: 'warning',
  error: 'danger',
  paused_by_company: 'muted',
  paused_by_platform: 'muted',
};

export const ACCESS_STATUS_TONES: Record<AccessStatus, Tone> = {
  available: 'success',
  no_access: 'warning',
  deleted: 'danger',
  reauth_required: 'warning',
  disconnected: 'muted',
};

/**
 * Whatever is not `google_drive` reads as OneDrive, so pass storage providers only.
 */
export function storageProviderName(provider: string): string {
  return provider === 'google_drive' ? 'Google Drive' : 'OneDrive';
}

/**
 * The order matters: a draft has a state as well, usually open, and would turn green if the state
 * were tested first.
 */
export function githubItemTone({ draft, state }: Pick<GithubSearchHit, 'draft' | 'state'>): Tone {
  if (draft) return 'muted';
  if (state === 'open') return 'success';
  return state === 'merged' ? 'purple' : 'outline';
}

/**
 * Numbers repeat across repositories, so the key needs both parts. Lists of linked items and
 * search hits must both be keyed here to match.
 */
export function githubItemKey(item: Pick<GithubSearchHit, 'repositoryId' | 'number'>): string {
  return `${item.repositoryId}#${item.number}`;
}

/**
 * A missing size gives an empty text, but zero is a size and reads `0 B`. 1,572,864 is past the KB
 * limit and is divided by 1,048,576, giving `1.5 MB`.
 */
export function formatBytes(size: number | null | undefined): string {
  if (typeof size !== 'number') return '';
  if (size < 1024) return `${size} B`;
  if (size < 1024 ** 2) return `${(size / 1024).toFixed(0)} KB`;
  if (size < 1024 ** 3) return `${(size / 1024 ** 2).toFixed(1)} MB`;
  return `${(size / 1024 ** 3).toFixed(1)} GB`;
}

const DATE_TIME = { dateStyle: 'medium', timeStyle: 'short' } as const;
// Made once: making a format costs far more than using it, and there may be thousands of rows.
const DATE_TIME_FORMATS: Record<Language, Intl.DateTimeFormat> = {
  en: new Intl.DateTimeFormat('en-GB', DATE_TIME),
  ar: new Intl.DateTimeFormat('ar-u-nu-latn', DATE_TIME),
};

export function formatIntegrationTime(
  value: string | null | undefined,
  language: Language,
  fallback = '—',
): string {
  // `Date.parse` gives NaN for an empty text, so null, undefined, empty and unreadable values all
  // end in the fallback. `format` would throw on an invalid date.
  const time = Date.parse(value ?? '');
  return Number.isNaN(time) ? fallback : DATE_TIME_FORMATS[language].format(time);
}

/** A provider's address is shown as a link only when this gives it back. */
export function httpsOnly(text: string | null | undefined): string | undefined {
  const url = parseUrl(text ?? '');
  return url?.protocol === 'https:' ? url.href : undefined;
}

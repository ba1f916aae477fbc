/*
 * Turns status values, counts, sizes and durations into text in the reader's language. A value is
 * looked up in its group of COMMS_LABELS, which gives a dictionary key, and commsText turns that
 * key into words. Counts choose between two keys by the plural rules of the language, then have
 * their number filled in. Sizes and durations need no dictionary, since Intl supplies the units.
 */
import type { Language } from '#contracts/language.ts';
import { type DictionaryKey, WORLD_TEXTS } from '#core/texts/dictionary.ts';
import { localeOf } from '#rules/texts/formats.ts';
import { fillPlaceholders } from '#rules/texts/text-table.ts';

/**
 * The outer keys are groups and the inner keys are values as the service writes them, such as
 * direct_call. The same value can read differently by group: 'active' is cmStatusActive for a
 * meeting but cmCallActive for a call.
 */
const COMMS_LABELS = {
  status: {
    draft: 'cmStatusDraft',
    scheduled: 'cmStatusScheduled',
    waiting: 'cmStatusWaiting',
    active: 'cmStatusActive',
    ended: 'cmStatusEnded',
    cancelled: 'cmStatusCancelled',
    failed: 'cmStatusFailed',
  },
  call: {
    ringing: 'cmCallRinging',
    accepted: 'cmCallAccepted',
    connecting: 'cmConnConnecting',
    active: 'cmCallActive',
    declined: 'cmCallDeclined',
    missed: 'cmCallMissed',
    ended: 'cmCallEnded',
    cancelled: 'cmCallCancelled',
  },
  type: {
    instant: 'cmTypeInstant',
    scheduled: 'cmTypeScheduled',
    huddle: 'cmTypeHuddle',
    direct_call: 'cmTypeDirectCall',
    team: 'cmTypeTeam',
    customer: 'cmTypeCustomer',
    support: 'cmTypeSupport',
  },
  role: {
    host: 'cmRoleHost',
    co_host: 'cmRoleCoHost',
    presenter: 'cmRolePresenter',
    participant: 'cmRoleParticipant',
    guest: 'cmRoleGuest',
    observer: 'cmRoleObserver',
  },
  admission: {
    invited: 'cmAdmInvited',
    waiting: 'cmAdmWaiting',
    admitted: 'cmAdmAdmitted',
    denied: 'cmAdmDenied',
    removed: 'cmAdmRemoved',
  },
  connection: {
    idle: 'cmConnIdle',
    connecting: 'cmConnConnecting',
    connected: 'cmConnConnected',
    reconnecting: 'cmConnReconnecting',
    failed: 'cmConnFailed',
  },
  /** Of recordings, transcripts and support sessions. */
  state: {
    requested: 'cmStateRequested',
    starting: 'cmStateStarting',
    recording: 'cmStateRecording',
    stopping: 'cmStateStopping',
    processing: 'cmStateProcessing',
    ready: 'cmStateReady',
    failed: 'cmStatusFailed',
    deleted: 'cmStateDeleted',
    queued: 'cmStateQueued',
    assigned: 'cmStateAssigned',
    waiting: 'cmStatusWaiting',
    active: 'cmStatusActive',
    ended: 'cmStatusEnded',
    cancelled: 'cmStatusCancelled',
  },
  rsvp: { accepted: 'cmRsvpAccepted', tentative: 'cmRsvpTentative', declined: 'cmRsvpDeclined' },
} as const satisfies Record<string, Record<string, DictionaryKey>>;

/**
 * Follows the table, so a new group there can be used by callers without another change.
 */
export type LabelGroup = keyof typeof COMMS_LABELS;

export function commsText(language: Language, key: DictionaryKey): string {
  // A key without a text in this language gives an empty string, not the key.
  return WORLD_TEXTS[language][key] ?? '';
}

/** A value that the service has added since is shown in its own words. */
export function communicationsLabel(
  group: LabelGroup,
  value: string | null | undefined,
  language: Language,
): string {
  // Null, undefined and an empty string have no label.
  if (!value) return '';
  // The wider type allows a lookup by any string, where the literal type would accept known values
  // alone.
  const keys: Record<string, DictionaryKey> = COMMS_LABELS[group];
  // The own-property check keeps a value such as 'constructor' from finding something inherited
  // from Object.prototype.
  const key = Object.hasOwn(keys, value) && keys[value];
  // An unknown 'on_hold' would be shown as 'on hold', untranslated.
  return key ? commsText(language, key) : value.replaceAll('_', ' ');
}

export function pluralLabel(
  n: number,
  language: Language,
  oneKey: DictionaryKey,
  otherKey: DictionaryKey,
): string {
  // Every category but 'one' shares the other key. Arabic also has zero, two, few and many, so its
  // text for the other key must read well with all of those.
  const key = new Intl.PluralRules(language).select(n) === 'one' ? oneKey : otherKey;
  // Formatted before it is filled in, so digits and separators follow the locale.
  const values = { n: n.toLocaleString(localeOf(language)) };
  return fillPlaceholders(language, commsText(language, key), values, 'keep');
}

export function connectedCountLabel(n: number, language: Language): string {
  return pluralLabel(n, language, 'cmConnectedOne', 'cmConnectedOther');
}

export function formatFileSize(bytes: number, language: Language): string {
  // Rounded up, so that a file of 1 byte shows as 1 kilobyte and not as 0; 1536 bytes show as 2.
  const options = { style: 'unit', unit: 'kilobyte', unitDisplay: 'short' } as const;
  return Math.ceil(bytes / 1024).toLocaleString(localeOf(language), options);
}

export function formatDurationSeconds(ms: number, language: Language): string {
  const options = { style: 'unit', unit: 'second', unitDisplay: 'long' } as const;
  // Rounded to the nearest second: 1499 ms gives 1 and 1500 ms gives 2.
  return Math.round(ms / 1000).toLocaleString(localeOf(language), options);
}

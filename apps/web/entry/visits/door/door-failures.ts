/*
 * Turns a failed attempt to enter the office into words for the visitor. The error's code is
 * looked up among the door's own texts first, and a code without one falls through to the general
 * API description.
 */
import type { Language } from '#contracts/language.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { codeOf } from '#core/service/api-error.ts';
import type { DOOR_WORDS } from '#entry/visits/texts/door-words.ts';
import { OFFICE_ENTRY_TEXTS } from '#entry/visits/world-texts.ts';

/**
 * Keyed by the reason for a closed office, not by error code; the codes have their own map below.
 */
export const OFFICE_CLOSED_REASON_KEYS = {
  hours: 'officeClosedHours',
  paused: 'officeClosedPaused',
  full: 'officeClosedFull',
  unavailable: 'officeClosedUnavailable',
} as const;

/**
 * Several codes share their text with a closing reason, so rewording one of those changes both
 * places.
 */
export const OFFICE_ERROR_KEYS = new Map<string, keyof typeof DOOR_WORDS>([
  ['OFFICE_NOT_FOUND', 'officeNotFound'],
  ['OFFICE_CLOSED', 'officeClosedHours'],
  ['VISITORS_PAUSED', 'officeClosedPaused'],
  ['OFFICE_FULL', 'officeClosedFull'],
  ['GUESTS_DISABLED', 'officeClosedUnavailable'],
  ['VISITOR_BANNED', 'officeBanned'],
  ['CHALLENGE_FAILED', 'officeTryAgainNow'],
]);

export function describeDoorError(failure: unknown, language: Language): DisplayableError {
  const key = OFFICE_ERROR_KEYS.get(codeOf(failure));
  return key
    ? { message: OFFICE_ENTRY_TEXTS.text(language, key) }
    : describeApiError(failure, language);
}

/*
 * Sorts failures of visit requests by what they mean for the guest: which text to show, whether
 * the token was refused, and whether a later try may succeed. Service codes lead through one map
 * to text keys, and the refusal check combines that lookup with the HTTP status. A failure that is
 * no ApiError counts as passing, never as a refusal.
 */
import type { Language } from '#contracts/language.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { ApiError, codeOf } from '#core/service/api-error.ts';
import { VISIT_TEXTS, type VisitTextKey } from './visit-texts.ts';

const VISIT_ERROR_KEYS = new Map<string, VisitTextKey>([
  ['VISITORS_PAUSED', 'visitorsPaused'],
  ['EVENT_NOT_OPEN', 'eventNotOpen'],
  ['EVENT_FULL', 'eventFull'],
  ['EVENT_INVITATION_REQUIRED', 'invitationRequired'],
  ['TERMS_REQUIRED', 'termsRequired'],
  ['GUEST_VISIT_DENIED', 'denied'],
  ['EVENT_REGISTRATION_CLOSED', 'registrationClosed'],
  ['EVENT_BOOKED_OUT', 'eventBookedOut'],
  ['GUEST_LINK_EXHAUSTED', 'linkExhausted'],
  ['GUEST_LINK_EXPIRED', 'invalidLink'],
  ['GUEST_AUTH_REQUIRED', 'invalidLink'],
  ['GUESTS_DISABLED', 'guestsDisabled'],
]);

/** Nothing in the form could change these. */
export const VISIT_BLOCKING_CODES = [
  'VISITORS_PAUSED',
  'EVENT_INVITATION_REQUIRED',
  'GUEST_LINK_EXHAUSTED',
  'GUESTS_DISABLED',
];

/**
 * Null means that the visit has no text of its own for this code, and describeVisitError then
 * falls back to the general API error.
 */
export function visitErrorKey(failure: unknown): VisitTextKey | null {
  return VISIT_ERROR_KEYS.get(codeOf(failure)) ?? null;
}

function isVisitAuthFailure(failure: unknown): boolean {
  if (!(failure instanceof ApiError)) return false;
  return failure.status === 401 || visitErrorKey(failure) === 'invalidLink';
}

export function isRefusedToken(failure: unknown): boolean {
  // False for anything but an ApiError, so neither comparison below can match.
  const status = failure instanceof ApiError && failure.status;
  return isVisitAuthFailure(failure) || status === 403 || status === 404;
}

/** No answer, or one that says nothing about the visit. */
export function isPassingFailure(failure: unknown): boolean {
  return !(failure instanceof ApiError) || failure.status === 429 || failure.status >= 500;
}

export function describeVisitError(failure: unknown, language: Language): DisplayableError {
  const key = visitErrorKey(failure);
  return key ? { message: VISIT_TEXTS.text(language, key) } : describeApiError(failure, language);
}

/** The fields that the service found missing. */
export function validationFields(failure: unknown): string[] {
  if (!(failure instanceof ApiError) || failure.code !== 'VALIDATION_ERROR') return [];
  // "Complete: email, phone" gives ['email', 'phone']. Without that marker the empty text splits
  // into one blank name, which the flatMap drops, leaving [].
  const named = /Complete:\s*(.+)/.exec(failure.message)?.[1] ?? '';
  return named.split(',').flatMap((field) => field.trim() || []);
}

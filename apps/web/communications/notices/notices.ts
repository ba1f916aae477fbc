/*
 * Turns a failure or a service status into a notice that a view can show: text, tone, hint and
 * whether calls are out of reach. An error is first reduced to a code, which selects a row of
 * wording; the audience then selects the hint and the language the words. Rows that name a reason
 * share `reasonNotice` with the status route, so both word the same cause alike. A code without a
 * row ends in a generic text with the request id as reference.
 */
import {
  type CaptureFailure,
  classifyCaptureFailure,
  failureField,
} from '#communications/media/devices/capture-failure.ts';
import type { CommunicationsStatus } from '#contracts/communications/meetings.ts';
import type { Language } from '#contracts/language.ts';
import { doubtAbout } from '#core/errors/errors.tsx';
import { ApiError } from '#core/service/api-error.ts';
import { commsText } from './labels.ts';
import {
  COMMS_ERRORS,
  COMMS_REASON_NOTICES,
  COMMS_STATUS_REASONS,
  HINT_SETS,
  type NoticeTone,
  type NoticeWording,
  type StatusReason,
  type UnusableReason,
} from './notice-tables.ts';

export type CommunicationsAudience = 'admin' | 'member' | 'guest';

export interface CommunicationsNotice {
  code: string;
  tone: NoticeTone;
  text: string;
  hint: string | null;
  /** The request id to quote to support, for failures without an explanation. */
  reference: string | null;
  /**
   * True for a notice built from a reason and for the code 'MEDIA_CONNECTION'; false for other
   * errors.
   */
  callsUnavailable: boolean;
}

/**
 * Both fields may be absent, and so may the status itself; without a known reason that reads as
 * 'provider_unavailable'.
 */
type StatusSigns = Partial<Pick<CommunicationsStatus, 'reason' | 'health'>> | null | undefined;

const COMMS_ADMIN_PERMISSIONS: readonly string[] = [
  'communications.admin',
  'organization.manage',
  'organization.update',
  'organization.capabilities.update',
];

const ACCESS_CODES = [
  'FORBIDDEN',
  'FOUNDATION_DISABLED',
  'MODULE_UNAVAILABLE',
  'CLASSIFICATION_DENIED',
];

/**
 * Keyed by `CaptureFailure`, so a new kind of capture failure does not compile until it has a code
 * here.
 */
const DEVICE_CODES: Record<CaptureFailure, string> = {
  denied: 'DEVICE_DENIED',
  missing: 'DEVICE_NOT_FOUND',
  busy: 'DEVICE_BUSY',
  insecure: 'DEVICE_INSECURE',
};

/** The meeting's media client keeps its failures as sentences. */
const MEDIA_PHRASES = [
  { phrase: /permission was denied/i, code: DEVICE_CODES.denied },
  { phrase: /no matching device/i, code: DEVICE_CODES.missing },
  { phrase: /busy or unavailable/i, code: DEVICE_CODES.busy },
  { phrase: /require https/i, code: DEVICE_CODES.insecure },
];

/** A view's own failure, before any request. */
export class CommunicationsUiError extends Error {
  override readonly name = 'CommunicationsUiError';
  /**
   * `communicationsErrorCode` picks this field up before it looks at anything else of the error.
   */
  readonly code: string;

  constructor(code: string) {
    super(code);
    this.code = code;
  }
}

/**
 * The guest flag outranks permissions. Otherwise one permission from the list is enough for
 * 'admin', and null or an empty list gives 'member'.
 */
export function communicationsAudience(
  permissions: readonly string[] | null | undefined,
  guest = false,
): CommunicationsAudience {
  if (guest) return 'guest';
  return permissions?.some((held) => COMMS_ADMIN_PERMISSIONS.includes(held)) ? 'admin' : 'member';
}

/**
 * Tries the most specific sign first: a sentence of the media client, then the error's own code,
 * then a capture failure, then the error's name. A string that matches no phrase counts as
 * 'MEDIA_CONNECTION', any other value without a sign as 'UNKNOWN'.
 */
export function communicationsErrorCode(error: unknown): string {
  if (typeof error === 'string') {
    return MEDIA_PHRASES.find(({ phrase }) => phrase.test(error))?.code ?? 'MEDIA_CONNECTION';
  }
  const code = failureField(error, 'code');
  // Browser `DOMException`s carry a numeric `code`; the string check lets them pass on to the
  // capture check below.
  if (typeof code === 'string' && code) return code;
  const capture = classifyCaptureFailure(error);
  if (capture) return DEVICE_CODES[capture];
  // `fetch` rejects with a `TypeError` when the request fails on the network.
  return failureField(error, 'name') === 'TypeError' ? 'NETWORK' : 'UNKNOWN';
}

/** Views treat the area as not offered, rather than as failed. */
export function isCommunicationsAccessError(error: unknown): boolean {
  return ACCESS_CODES.includes(communicationsErrorCode(error));
}

export function describeCommunicationsError(
  error: unknown,
  audience: CommunicationsAudience,
  language: Language,
): CommunicationsNotice {
  const code = communicationsErrorCode(error);
  // An error that can explain itself skips the tables: its own text is shown as information,
  // without hint or reference.
  if (error instanceof ApiError && error.explain) {
    const text = error.explain(language);
    return { code, tone: 'info', text, hint: null, reference: null, callsUnavailable: false };
  }
  // The own-property check keeps inherited names such as 'constructor' from passing as a row.
  const row = Object.hasOwn(COMMS_ERRORS, code) && COMMS_ERRORS[code];
  if (!row) return unexplainedNotice(error, language);
  // The notice keeps the error's code but takes the reason's words: 'CALLS_DISABLED' comes out as
  // a warning with `callsUnavailable` set.
  if ('reason' in row) return reasonNotice(row.reason, code, audience, language);
  const words = worded(row, audience, language);
  // Doubt whether a change was carried out takes precedence over the usual hint, even a guest's.
  // It has to follow the spread below to replace `words.hint`.
  const hint = doubtAbout(error, language) ?? words.hint;
  return { code, ...words, hint, callsUnavailable: code === 'MEDIA_CONNECTION' };
}

function communicationsStatusReason(status: StatusSigns): StatusReason {
  // A known reason wins over the health: 'encryption_policy' gives a notice even while the health
  // is 'available'.
  const known = COMMS_STATUS_REASONS.find((reason) => reason === status?.reason);
  return known ?? (status?.health === 'available' ? 'ok' : 'provider_unavailable');
}

export function communicationsStatusNotice(
  status: StatusSigns,
  audience: CommunicationsAudience,
  language: Language,
): CommunicationsNotice | null {
  const reason = communicationsStatusReason(status);
  return reason === 'ok' ? null : reasonNotice(reason, reason, audience, language);
}

function reasonNotice(
  reason: UnusableReason,
  code: string,
  audience: CommunicationsAudience,
  language: Language,
): CommunicationsNotice {
  // The tone comes after the spread, so it holds whatever the row contains.
  const wording = { ...COMMS_REASON_NOTICES[reason], tone: 'warning' } as const;
  return { code, ...worded(wording, audience, language), callsUnavailable: true };
}

function unexplainedNotice(error: unknown, language: Language): CommunicationsNotice {
  // The id is passed on just when it is a string with content, so `reference` is never an empty
  // string.
  const requestId = failureField(error, 'requestId');
  return {
    code: 'UNKNOWN',
    tone: 'error',
    text: commsText(language, 'cmErrGeneric'),
    hint: doubtAbout(error, language),
    reference: typeof requestId === 'string' && requestId ? requestId : null,
    callsUnavailable: false,
  };
}

function worded(
  { text, tone = 'error', hints }: NoticeWording,
  audience: CommunicationsAudience,
  language: Language,
) {
  // A guest gets one fixed hint, whatever the row says. For the others the row's hint set has an
  // entry per audience; without a set the hint is null.
  const hintKey = audience === 'guest' ? 'cmHintGuest' : hints && HINT_SETS[hints][audience];
  const hint = hintKey ? commsText(language, hintKey) : null;
  return { tone, text: commsText(language, text), hint, reference: null };
}

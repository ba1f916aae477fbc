/*
 * Decides which words, tone and hint belong to a failure, without holding any text itself. An
 * error code in COMMS_ERRORS leads either straight to a wording or to a reason, whose wording is
 * in COMMS_REASON_NOTICES. A wording names dictionary keys and may name a hint set, in which
 * administrators and members can have different advice. The types tie the tables together, so a
 * misspelt reason, hint set or dictionary key does not compile.
 */
import type { DictionaryKey } from '#core/texts/dictionary.ts';

/**
 * Wordings name 'warning' and 'info' explicitly; 'error' is not written out in these tables, where
 * such entries leave the tone unset.
 */
export type NoticeTone = 'error' | 'warning' | 'info';

/** Guests get one hint for everything. */
export const HINT_SETS = {
  support: { admin: 'cmHintContactSupport', member: 'cmHintTryLater' },
  settings: { admin: 'cmHintCheckSettings', member: 'cmHintAskAdmin' },
  roles: { admin: 'cmHintCheckRoles', member: 'cmHintAskAdmin' },
  later: { admin: 'cmHintTryLater', member: 'cmHintTryLater' },
} as const satisfies Record<string, Record<string, DictionaryKey>>;

/**
 * The text is required, the rest is optional. Code that shows a notice must therefore cope with a
 * missing tone and with missing hints.
 */
export interface NoticeWording {
  text: DictionaryKey;
  tone?: NoticeTone;
  hints?: keyof typeof HINT_SETS;
}

/**
 * Kept as a runtime list from which the types below are derived, so a reason is added here first.
 */
export const COMMS_STATUS_REASONS = [
  'ok',
  'platform_not_configured',
  'disabled_by_organization',
  'provider_unavailable',
  'encryption_policy',
  'service_error',
] as const;

export type StatusReason = (typeof COMMS_STATUS_REASONS)[number];
/**
 * 'ok' is left out, because a service that works needs no notice.
 */
export type UnusableReason = Exclude<StatusReason, 'ok'>;

/**
 * The Record type demands an entry for every reason but 'ok', so a new reason in the list does not
 * compile until it has a wording here.
 */
export const COMMS_REASON_NOTICES: Record<UnusableReason, NoticeWording> = {
  platform_not_configured: { text: 'cmReasonPlatformNotConfigured', hints: 'support' },
  disabled_by_organization: { text: 'cmReasonDisabledByOrganization', hints: 'settings' },
  provider_unavailable: { text: 'cmReasonProviderUnavailable', hints: 'support' },
  encryption_policy: { text: 'cmReasonEncryptionPolicy', hints: 'settings' },
  service_error: { text: 'cmReasonServiceError', hints: 'support' },
};

/**
 * Entries with a reason share the wording of the service status, so a failed call and the status
 * say the same: CALLS_DISABLED leads to disabled_by_organization, and from there to its text and
 * the settings hints. Other codes carry their own wording, and several may share one, as NOT_FOUND
 * and PARTICIPANT_NOT_FOUND do. Test for 'reason' before reading text, as an entry has one or the
 * other. Keys are plain strings, so the compiler does not notice a misspelt or absent code.
 */
export const COMMS_ERRORS: Record<string, { reason: UnusableReason } | NoticeWording> = {
  CALLS_NOT_CONFIGURED: { reason: 'platform_not_configured' },
  FOUNDATION_DISABLED: { reason: 'platform_not_configured' },
  MODULE_UNAVAILABLE: { reason: 'platform_not_configured' },
  CALLS_DISABLED: { reason: 'disabled_by_organization' },
  MEDIA_UNAVAILABLE: { reason: 'provider_unavailable' },
  ENCRYPTION_POLICY: { reason: 'encryption_policy' },
  FORBIDDEN: { text: 'cmErrForbidden', hints: 'roles' },
  CLASSIFICATION_DENIED: { text: 'cmErrForbidden', hints: 'roles' },
  HOST_REQUIRED: { text: 'cmErrHostRequired', tone: 'info' },
  HOST_PROTECTED: { text: 'cmErrHostProtected', tone: 'info' },
  MEETING_LOCKED: { text: 'cmErrMeetingLocked', tone: 'info' },
  MEETING_FULL: { text: 'cmErrMeetingFull', hints: 'later' },
  MEETING_CAPACITY: { text: 'cmErrMeetingFull', hints: 'later' },
  MEETING_ENDED: { text: 'cmErrMeetingEnded', tone: 'info' },
  CALL_NOT_ACCEPTED: { text: 'cmErrCallNotAccepted', tone: 'info' },
  CALL_EXPIRED: { text: 'cmErrCallExpired', tone: 'info' },
  DO_NOT_DISTURB: { text: 'cmErrDoNotDisturb', tone: 'info' },
  RECORDING_CONSENT_REQUIRED: { text: 'cmErrConsentRequired', tone: 'info' },
  GRANT_REVOKED: { text: 'cmErrGrantRevoked' },
  SESSION_EXPIRED: { text: 'cmErrSessionExpired' },
  AUTHENTICATION_REQUIRED: { text: 'cmErrSessionExpired' },
  NOT_ADMITTED: { text: 'cmErrNotAdmitted', tone: 'info' },
  MEETING_ACCESS_DENIED: { text: 'cmErrAccessDenied' },
  GUEST_LINK_EXPIRED: { text: 'cmErrLinkExpired' },
  INVALID_LINK: { text: 'cmErrLinkExpired' },
  GUESTS_DISABLED: { text: 'cmErrGuestsDisabled', hints: 'settings' },
  NOT_FOUND: { text: 'cmErrNotFound' },
  PARTICIPANT_NOT_FOUND: { text: 'cmErrNotFound' },
  PERSON_HAS_LEFT: { text: 'cmErrHasLeft', tone: 'info' },
  PERSON_WITHOUT_CHAT: { text: 'cmErrWithoutChat', tone: 'info' },
  RATE_LIMITED: { text: 'cmErrRateLimited', tone: 'warning' },
  NETWORK: { text: 'cmErrNetwork', tone: 'warning' },
  DEVICE_DENIED: { text: 'cmErrDeviceDenied', tone: 'warning' },
  DEVICE_NOT_FOUND: { text: 'cmErrDeviceNotFound', tone: 'warning' },
  DEVICE_BUSY: { text: 'cmErrDeviceBusy', tone: 'warning' },
  DEVICE_INSECURE: { text: 'cmErrDeviceInsecure', tone: 'warning' },
  MEDIA_CONNECTION: { text: 'cmErrMediaConnection', tone: 'warning', hints: 'later' },
  LEAVE_CURRENT_FIRST: { text: 'cmErrLeaveFirst', tone: 'info' },
  START_PASSED: { text: 'cmErrStartPassed', tone: 'info' },
  FILE_TOO_LARGE: { text: 'cmErrFileTooLarge', tone: 'info' },
  FILE_UNREADABLE: { text: 'cmErrFileUnreadable' },
};

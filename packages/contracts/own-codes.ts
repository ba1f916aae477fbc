/**
 * Codes of refusals that only the local service is known to send. Where the page decides by one, it
 * has a sensible way without it: most often the general sentence.
 */
export const OWN_CODES: ReadonlySet<string> = new Set([
  'ALREADY_DECIDED',
  'BOOKING_STATE',
  'CHECKIN_CLOSED',
  'CSRF_INVALID',
  'DRAFT_ALREADY_SENT',
  'HEADSET_CODE_INVALID',
  'MAIL_AUDIENCE_IN_USE',
  'NO_SENDER',
  'SIGN_NOT_DRAFT',
]);

/**
 * Half a minute in milliseconds, the pace for looking for mail.
 */
export const LOOK_FOR_MAIL_MS = 30_000;

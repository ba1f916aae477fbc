/** Loose on purpose: what it takes may not exist, but it refuses no address that does. */
export const EMAIL_FORM = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

/** Mail cannot be sent to a longer one. */
export const MAX_EMAIL_LENGTH = 254;

export function isEmailAddress(text: string): boolean {
  return EMAIL_FORM.test(text.trim());
}

/*
 * Value shapes that the request schemas share, so that an id, a name or an address meets the same
 * rule in each of them. Those that tidy their input return the tidied value, which callers should
 * use instead of what was sent.
 */
import { z } from 'zod';
import { EMAIL_FORM, MAX_EMAIL_LENGTH } from '#contracts/email-address.ts';
import { text, whole } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { SIGN_LOCALES } from '#contracts/sign/sign.ts';
import { MAX_NAME_LENGTH, MAX_TITLE_LENGTH } from '#contracts/sign/sign-limits.ts';

/**
 * `max` counts characters, not decoded bytes. The URL-safe characters "-" and "_" are refused, and
 * an empty string passes.
 */
export const base64Text = (max: number) =>
  z
    .string()
    .max(max)
    .regex(/^[A-Za-z0-9+/]*={0,2}$/);

export const Id = z.guid();
export const Version = z.number().int().positive();
export const Title = visibleName({ max: MAX_TITLE_LENGTH });
export const Name = visibleName({ max: MAX_NAME_LENGTH });
export const FileName = visibleName({ max: 180 });
// A refusal by length must end the check: on a very long text the pattern is slow.
export const Email = z
  .string()
  .trim()
  .toLowerCase()
  .max(MAX_EMAIL_LENGTH, { abort: true })
  .regex(EMAIL_FORM);
export const Reason = text(500).min(3);
export const Locale = z.enum(SIGN_LOCALES);
export const OneTimeCode = z.string().regex(/^\d{6}$/);

export const ReminderPlan = z.strictObject({
  firstAfterDays: whole(0, 60),
  repeatEveryDays: whole(0, 60),
  maxReminders: whole(0, 20),
});

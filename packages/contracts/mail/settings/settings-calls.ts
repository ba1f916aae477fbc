/*
 * Pairs reading and changing the mail settings with their types. The body of a change is checked
 * field by field, and null is a value of its own for defaultSenderId and replyTo, distinct from
 * leaving them out. The onboarding part of MailSettings comes with the answer but has no place in
 * the change.
 */
import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import { MAX_EMAIL_LENGTH } from '#contracts/email-address.ts';
import { LANGUAGES } from '#contracts/language.ts';
import type { MailSettings } from './settings.ts';

/** What is left out stays as it is. */
const SettingsChange = z
  .object({
    defaultSenderId: z.string().nullable(),
    replyTo: z.email().max(MAX_EMAIL_LENGTH).nullable(),
    companyAddress: z.string().trim().max(500),
    defaultLanguage: z.enum(LANGUAGES),
    openTracking: z.boolean(),
    clickTracking: z.boolean(),
    unsubscribeBehavior: z.enum(['all', 'preference_center']),
    footerText: z.string().trim().max(1000),
    poweredByBadge: z.boolean(),
  })
  .partial()
  .extend({ version: z.int().optional().meta({ ours: true }) });

export const MAIL_SETTINGS_CALLS = {
  'GET mail/settings': gives<MailSettings>(),
  'PUT mail/settings': takes(SettingsChange).gives<MailSettings>(),
};
export type MailSettingsCalls = typeof MAIL_SETTINGS_CALLS;

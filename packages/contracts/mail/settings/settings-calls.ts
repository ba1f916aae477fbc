import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import { LANGUAGES } from '#contracts/language.ts';
import type { MailSettings } from './settings.ts';

/** What is left out stays as it is. */
const SettingsChange = z
  .object({
    defaultSenderId: z.string().nullable(),
    replyTo: z.email().max(254).nullable(),
    companyAddress: z.string().trim().max(500),
    defaultLanguage: z.enum(LANGUAGES),
    openTracking: z.boolean(),
    clickTracking: z.boolean(),
    unsubscribeBehavior: z.enum(['all', 'preference_center']),
    footerText: z.string().trim().max(1000),
    poweredByBadge: z.boolean(),
  })
  .partial()
  .extend({ version: z.int() });

export interface VersionedMailSettings extends MailSettings {
  /** Of what the settings page shows, the default sender included. */
  version: number;
}

export const MAIL_SETTINGS_CALLS = {
  'GET mail/settings': gives<VersionedMailSettings>(),
  'PUT mail/settings': takes(SettingsChange).gives<VersionedMailSettings>(),
};
export type MailSettingsCalls = typeof MAIL_SETTINGS_CALLS;

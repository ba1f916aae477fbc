/*
 * Offers marketing mail's settings, onboarding state included, through one reading call without
 * input.
 */
import { gives } from '#contracts/calls.ts';
import type { MailSettings } from './settings.ts';

export const MAIL_SETTINGS_CALLS = {
  'GET mail/settings': gives<MailSettings>(),
};
export type MailSettingsCalls = typeof MAIL_SETTINGS_CALLS;

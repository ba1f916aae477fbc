import type { MailSettings } from '#contracts/mail/settings.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

const SETTINGS_ID = 'settings';

const storedOf = companyCollection<MailSettings & { id: string }>('mail/settings');

const AT_FIRST: MailSettings = {
  defaultSenderId: null,
  replyTo: null,
  companyAddress: '',
  defaultLanguage: 'en',
  openTracking: true,
  clickTracking: true,
  unsubscribeBehavior: 'all',
  footerText: '',
  poweredByBadge: true,
  onboarding: { designSeen: false, sendingSeen: false, dismissedAt: null },
};

export function mailSettingsOf(company: CompanyContext): MailSettings {
  const { id, ...settings } = storedOf(company).find(SETTINGS_ID) ?? { ...AT_FIRST, id: '' };
  return settings;
}

/** What is left out stays as it is. */
export function changeMailSettings(
  company: CompanyContext,
  changes: Partial<MailSettings>,
): MailSettings {
  const settings = { ...mailSettingsOf(company), ...changes };
  storedOf(company).save({ ...settings, id: SETTINGS_ID });
  return settings;
}

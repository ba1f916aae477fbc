/*
 * Keeps one settings record per company, read as defaults overlaid with what is stored. The
 * default sender is looked up among the senders at each read and is not kept here.
 * changeMailSettings neither checks nor raises the version, so a caller that needs this passes a
 * new version among the changes.
 */
import type { MailSettings } from '#contracts/mail/settings/settings.ts';
import { usableSender } from '#service/areas/mail/senders.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

const SETTINGS_ID = 'settings';

interface VersionedMailSettings extends MailSettings {
  version: number;
}

/** Which sender is the default is told by the senders. */
type StoredSettings = Omit<VersionedMailSettings, 'defaultSenderId'>;

const storedOf = companyCollection<Partial<StoredSettings> & { id: string }>('mail/settings');

const AT_FIRST: Omit<StoredSettings, 'defaultLanguage'> = {
  replyTo: null,
  companyAddress: '',
  openTracking: true,
  clickTracking: true,
  unsubscribeBehavior: 'all',
  footerText: '',
  poweredByBadge: true,
  onboarding: { designSeen: false, sendingSeen: false, dismissedAt: null },
  version: 1,
};

export function mailSettingsOf(company: CompanyContext): VersionedMailSettings {
  return {
    ...storedSettings(company),
    defaultSenderId: usableSender(company)?.id ?? null,
  };
}

/** What is left out stays as it is; the version too, for what no form shows. */
export function changeMailSettings(
  company: CompanyContext,
  changes: Partial<StoredSettings>,
): void {
  // The whole merged record is saved, not just the changes. The company's locale is therefore
  // fixed as the default language at the first save, and a later change of locale does not reach
  // it.
  storedOf(company).save({ ...storedSettings(company), ...changes, id: SETTINGS_ID });
}

function storedSettings(company: CompanyContext): StoredSettings {
  const { id: _, ...stored } = storedOf(company).find(SETTINGS_ID) ?? { id: SETTINGS_ID };
  const { locale } = companiesIn(company).get(company.organizationId);
  // Later spreads win: with only a footerText stored, that text is used, the language is the
  // company's locale and the version is 1.
  return { ...AT_FIRST, defaultLanguage: locale, ...stored };
}

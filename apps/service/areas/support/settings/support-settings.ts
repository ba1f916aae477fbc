import type { SupportSettings } from '#contracts/support/desk-setup.ts';
import { findWidgetOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

/** Which records are the defaults is told by their own flags. */
type StoredSettings = Omit<SupportSettings, `default${string}`> & { id: string };

const AT_FIRST: StoredSettings = {
  id: 'settings',
  version: 1,
  autoCloseDays: 7,
  csatEnabled: true,
  messageRetentionDays: null,
  // As the desk says where tracking is turned on.
  visitorRetentionDays: 30,
};

const storedOf = companyCollection<StoredSettings>('support-settings');

export function supportSettingsOf(company: CompanyContext): StoredSettings {
  return storedOf(company).find(AT_FIRST.id) ?? AT_FIRST;
}

export function saveSupportSettings(company: CompanyContext, settings: StoredSettings): void {
  storedOf(company).save(settings);
}

/** A website chat's widget can do without them by itself. */
export function asksForRatings(company: CompanyContext, channelId: string): boolean {
  const isOff = findWidgetOf(company, channelId)?.settings.csatEnabled === false;
  return supportSettingsOf(company).csatEnabled && !isOff;
}

/** After a default has moved: a settings form that is still open must not move it back unseen. */
export function outdateSettings(company: CompanyContext): void {
  const settings = supportSettingsOf(company);
  saveSupportSettings(company, { ...settings, version: settings.version + 1 });
}

/*
 * Keeps one settings record per company under a fixed id and tells listeners when the public
 * office changes. Reading falls back to defaults, so callers get usable settings before anything
 * was saved.
 */
import type { OfficeSettingsRecord } from '#contracts/visitors/office-admin.ts';
import { OfficeVisitorSettings } from '#contracts/visitors/public-office.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

export type OfficeSettings = Omit<OfficeSettingsRecord, 'address'>;

const SETTINGS_ID = 'office';
const settingsOf = companyCollection<{ id: string; settings: OfficeSettings }>('public-office');

/** Closed, until somebody opens it. */
export function officeSettingsOf(company: CompanyContext): OfficeSettings {
  // Version 0 marks settings that were never stored, and nothing is written by reading them.
  return (
    settingsOf(company).find(SETTINGS_ID)?.settings ?? {
      ...OfficeVisitorSettings.parse({ enabled: false, worldId: null }),
      visitorVoicePausedAt: null,
      version: 0,
    }
  );
}

export function saveOfficeSettings(company: CompanyContext, settings: OfficeSettings) {
  announceOfficeChange(company);
  return settingsOf(company).save({ id: SETTINGS_ID, settings }).settings;
}

/**
 * The event names the organization but not what changed.
 */
export function announceOfficeChange({ events, organizationId }: CompanyContext): void {
  events.emit('publicOfficeChanged', { organizationId });
}

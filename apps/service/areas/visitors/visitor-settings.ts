/*
 * Holds one visitor settings record per company, kept under a single fixed id, so a save replaces
 * the one before it. Until the first save, readers get the defaults, whose version is 0.
 */
import type { VisitorSettingsRecord } from '#contracts/visitors/visitor-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

const SETTINGS_ID = 'visitors';
const storedOf = companyCollection<{ id: string; settings: VisitorSettingsRecord }>(
  'visitor-settings',
);

const UNSAVED: VisitorSettingsRecord = {
  officeVisitorsEnabled: true,
  defaultVisitMinutes: 120,
  defaultApproval: 'host',
  defaultZoneIds: [],
  profileFields: [],
  allowFileUploads: false,
  showMemberTitles: true,
  showMemberDepartments: false,
  version: 0,
  emergencyDisabledAt: null,
};

export function visitorSettingsOf(company: CompanyContext): VisitorSettingsRecord {
  // Cloned because the defaults are shared by every company: a caller that changed the returned
  // object would otherwise change them for all.
  return storedOf(company).find(SETTINGS_ID)?.settings ?? structuredClone(UNSAVED);
}

export function saveVisitorSettings(
  company: CompanyContext,
  settings: VisitorSettingsRecord,
): VisitorSettingsRecord {
  return storedOf(company).save({ id: SETTINGS_ID, settings }).settings;
}

/*
 * Gathers the opening hours of the public office, its staff desks and its AI desks into one flat
 * list, each entry with its time zone and a way to move it to another. A move goes back through
 * the save function of the record it came from.
 */
import type { OpeningHours } from '#contracts/visitors/public-office.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { ZonedHours } from '#service/frame/own-zones.ts';
import { desksOf, saveAiDesk, saveStaffDesk } from './desk-settings.ts';
import { officeSettingsOf, saveOfficeSettings } from './office-settings.ts';

/** When the public office is open, and when somebody is at its desks. */
export function officeHoursWithZones(company: CompanyContext): ZonedHours[] {
  const { staff, ai } = desksOf(company);
  return [
    ...zoned(officeSettingsOf(company), (office) => saveOfficeSettings(company, office)),
    ...staff.flatMap((desk) => zoned(desk, (moved) => saveStaffDesk(company, moved))),
    ...ai.flatMap((desk) => zoned(desk, (moved) => saveAiDesk(company, moved))),
  ];
}

function zoned<Settings extends { hours: OpeningHours | null; version: number }>(
  settings: Settings,
  save: (settings: Settings) => void,
): ZonedHours[] {
  const { hours, version } = settings;
  if (!hours) return [];
  // Only the zone changes: a window from 09:00 stays at 09:00, now in the new zone.
  const moveTo = (timezone: string) =>
    save({ ...settings, hours: { ...hours, timezone }, version: version + 1 });
  return [{ kind: 'office', name: '', timezone: hours.timezone, moveTo }];
}

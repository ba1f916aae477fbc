/*
 * Cancels an office's events, removes its areas and, if the visitor settings name this office,
 * switches them off and clears what they point at.
 */
import type { CompanyContext } from '#service/frame/context.ts';
import { closeEvent } from './events/event-steps.ts';
import { officeEventsOf } from './office-events.ts';
import { officeSettingsOf, saveOfficeSettings } from './office-settings.ts';
import { visitorAreasOf } from './visitor-areas.ts';

/** For an office that is being deleted: its events, its areas and its public door. */
export function closeToVisitors(company: CompanyContext, worldId: string): void {
  for (const event of officeEventsOf(company).where({ worldId })) {
    closeEvent(company, event, 'cancelled');
  }
  const areas = visitorAreasOf(company);
  for (const { id } of areas.where({ worldId })) areas.remove(id);
  const settings = officeSettingsOf(company);
  // The settings name one office at a time. When that is another one, its door must stay as it is.
  if (settings.worldId !== worldId) return;
  const closed = { enabled: false, worldId: null, roomIds: [], zoneIds: [] };
  saveOfficeSettings(company, { ...settings, ...closed, version: settings.version + 1 });
}

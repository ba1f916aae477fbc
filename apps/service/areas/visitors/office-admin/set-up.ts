/*
 * Puts together the set-up page of the public office and saves its three parts: the office, the
 * desks of staff and those of AI employees. The change functions follow one path: read the stored
 * record, let revised check the version and time zone, check the choices against what exists, then
 * save. A refusal is thrown before anything is written. Places and offers that were chosen earlier
 * are passed along as kept, so that something which has since gone does not block an unrelated
 * change.
 */
import { isValidTimeZone } from '#contracts/time-zones.ts';
import type { OfficeAdminData, OfficeSettingsRecord } from '#contracts/visitors/office-admin.ts';
import type {
  AiDeskSettings,
  OfficeVisitorSettings,
  OpeningHours,
  StaffDeskSettings,
} from '#contracts/visitors/public-office.ts';
import { findEmployee, staffOf } from '#service/areas/hr/staff.ts';
import {
  aiDeskOf,
  saveAiDesk,
  saveStaffDesk,
  staffDeskOf,
} from '#service/areas/visitors/desk-settings.ts';
import { officeSettingsOf, saveOfficeSettings } from '#service/areas/visitors/office-settings.ts';
import { demandPlaces } from '#service/areas/visitors/places.ts';
import { markPlacesInUse } from '#service/areas/worlds/places-in-use.ts';
import { publishedWorld, worldsOf } from '#service/areas/worlds/worlds.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { invalid, notFound } from '#service/frame/refusals.ts';
import { revise } from '#service/frame/versions.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { aiDeskHolders, officeOptions } from './offers.ts';

export function officeAdminData(caller: MemberContext): OfficeAdminData {
  const settings = settingsRecord(caller);
  // Without a chosen office the comparison is of a session's office with itself, so people in any
  // office count as present.
  const present = liveChannelOf(caller)
    .sessions(caller.organizationId)
    .filter(({ state }) => state.worldId === (settings.worldId ?? state.worldId))
    .map(({ state }) => state.actorId);
  return {
    settings,
    staff: staffOf(caller).map(({ userId, name, profile }) => {
      const desk = staffDeskOf(caller, userId);
      // Somebody whose office was deleted is shown without a desk. The stored record is not
      // touched by this.
      const isOfficeGone = desk.worldId && !worldsOf(caller).find(desk.worldId);
      return {
        ...desk,
        ...(isOfficeGone && { worldId: null, deskEntityId: null }),
        name,
        title: profile.jobTitle,
        inWorld: present.includes(userId),
      };
    }),
    ai: aiDeskHolders(caller).map((agent) => ({ ...aiDeskOf(caller, agent.agentId), ...agent })),
    options: officeOptions(caller),
  };
}

export function settingsRecord(caller: MemberContext): OfficeSettingsRecord {
  return { ...officeSettingsOf(caller), address: `${caller.origin}/visit/${caller.company.slug}` };
}

export function changeOffice(company: CompanyContext, input: OfficeVisitorSettings): void {
  const before = officeSettingsOf(company);
  const settings = revised(before, input);
  const { worldId } = settings;
  // An office that is switched off may be saved without a choice.
  if (settings.enabled && !worldId) throw invalid('Choose the office that visitors walk into.');
  if (worldId) {
    const { snapshot } = publishedWorld(company, worldId);
    // Places are kept just within the same office. After a move, each room and zone has to exist
    // in the new one.
    const kept = worldId === before.worldId ? before : undefined;
    demandPlaces(snapshot, 'rooms', settings.roomIds, kept?.roomIds);
    demandPlaces(snapshot, 'zones', settings.zoneIds, kept?.zoneIds);
  }
  const { widgets, bookingTypes } = officeOptions(company);
  demandOffered(widgets, settings.supportWidgetId, before.supportWidgetId);
  demandOffered(bookingTypes, settings.bookingTypeId, before.bookingTypeId);
  saveOfficeSettings(company, settings);
}

export function changeStaffDesk(company: CompanyContext, input: StaffDeskSettings) {
  // The employee is needed for the name as well, which labels the desk among the places in use.
  const employee = findEmployee(company, input.userId);
  if (!employee) throw notFound();
  const before = staffDeskOf(company, input.userId);
  const desk = revised(before, input);
  const { userId, worldId, deskEntityId } = desk;
  demandOffered(officeOptions(company).queues, desk.supportQueueId, before.supportQueueId);
  // After this check a desk implies an office, so the fallback for worldId further down goes with
  // an empty list of parts.
  if (deskEntityId && !worldId) throw invalid('A desk stands in an office.');
  if (worldId) {
    // If the stored desk has been taken out of the office since, the member's other settings can
    // still be saved as long as the desk stays the same.
    const kept = worldId === before.worldId ? [before.deskEntityId] : [];
    demandPlaces(publishedWorld(company, worldId).snapshot, 'entities', [deskEntityId], kept);
  }
  // Giving up a desk passes an empty list under the same key, which releases the place held
  // before.
  const parts = deskEntityId ? [{ list: 'entities' as const, id: deskEntityId }] : [];
  const user = { kind: 'desk', worldId: worldId ?? '', label: employee.name } as const;
  markPlacesInUse(company, `desk ${userId}`, user, parts);
  return saveStaffDesk(company, desk);
}

export function changeAiDesk(company: CompanyContext, input: AiDeskSettings) {
  // Desk settings are saved for a current AI employee, not for an id that no longer belongs to
  // one.
  if (!aiDeskHolders(company).some(({ agentId }) => agentId === input.agentId)) throw notFound();
  const before = aiDeskOf(company, input.agentId);
  const desk = revised(before, input);
  demandOffered(officeOptions(company).queues, desk.escalationQueueId, before.escalationQueueId);
  return saveAiDesk(company, desk);
}

/**
 * Lays the changes over the stored record. With version 4 stored, a form that sends 3 is refused,
 * while one that sends none takes the stored version and passes.
 */
function revised<Stored extends { version: number; hours: OpeningHours | null }>(
  before: Stored,
  { version = before.version, ...changes }: { version?: number | undefined },
): Stored {
  const after = revise(before, version, changes as Partial<Stored>);
  // The hours are checked after merging, so stored hours are tested too when the change leaves
  // them out.
  if (after.hours && !isValidTimeZone(after.hours.timezone)) {
    throw invalid('This time zone is not known.');
  }
  return after;
}

/** What was chosen before may have been archived since: that must not block other changes. */
function demandOffered(offers: readonly { id: string }[], id: string | null, before: typeof id) {
  // Null means that nothing is chosen and passes, as does the id that was stored before.
  if (id && id !== before && !offers.some((offer) => offer.id === id)) {
    throw invalid('Something chosen here is no longer on offer.');
  }
}

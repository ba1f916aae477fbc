/*
 * Prepares the sample company for tests of the public office. One function opens the small office
 * to visitors and seats a member of staff and an AI employee there; the other starts an event in
 * its open area. Both write in a transaction on the company's store and use the same world id, so
 * the event takes place where the desks are.
 */
import { OfficeEvent } from '#contracts/visitors/office-events.ts';
import { aiEmployeesOf } from '#service/areas/assistant/ai-employees.ts';
import {
  aiDeskOf,
  saveAiDesk,
  saveStaffDesk,
  staffDeskOf,
} from '#service/areas/visitors/desk-settings.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import {
  type OfficeSettings,
  officeSettingsOf,
  saveOfficeSettings,
} from '#service/areas/visitors/office-settings.ts';
import { SAMPLE_STUDIO_ID as worldId } from '#service/areas/worlds/first-offices.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';

export const NOOR_ID = sampleId('ai noor');

/** Along the way west from the entrance: first the support agent's desk, then the AI's. */
export const AT_STAFF_DESK = [-1, -1.5] as const;
export const AT_AI_DESK = [-4.5, -1.5] as const;

/** Moves the sample's public office into the small one. */
export function openStudioToPublic(company: CompanyContext, changes?: Partial<OfficeSettings>) {
  return company.store.transaction(() => {
    // The stored settings are the base and `changes` is spread in last, so a test can override
    // even the world, the hours and the voice mode that are set here.
    const settings = { ...officeSettingsOf(company), worldId, hours: null };
    saveOfficeSettings(company, { ...settings, defaultVoiceMode: 'mixed_service', ...changes });
    const staffDesk = staffDeskOf(company, samplePerson('support').accountId);
    saveStaffDesk(company, { ...staffDesk, worldId, deskEntityId: 'chair-1' });
    // The seat and the desk's visibility are stored apart, so both are written for the same id.
    aiEmployeesOf(company).update(NOOR_ID, {
      world: { worldId, deskEntityId: 'chair-2', posture: 'seated' },
    });
    saveAiDesk(company, { ...aiDeskOf(company, NOOR_ID), visible: true });
  });
}

/** Live in the small office's open area, with the owner as its host. Gives its id. */
export function startStudioEvent(company: CompanyContext, details: Partial<OfficeEvent> = {}) {
  // `details` goes in before the parse and is checked with the rest.
  const event = OfficeEvent.parse({
    worldId,
    name: 'Launch',
    visibility: 'public',
    walkIn: true,
    audienceSpeech: 'raise_hand',
    roomIds: ['open-area'],
    hostUserId: samplePerson('owner').accountId,
    startsAt: timestamp(company.clock),
    endsAt: timestamp(company.clock, HOUR_MS),
    ...details,
  });
  // Set after the parse, so `details` cannot change them. The id is fixed: a second call for the
  // same company saves under the same id.
  const live = { ...event, id: sampleId('studio event'), status: 'live', version: 1 } as const;
  return company.store.transaction(() => officeEventsOf(company).save(live).id);
}

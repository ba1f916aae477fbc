/*
 * Stores two sample events, one past and one to come, timed from the company's clock. Each passes
 * through the event schema before it is saved, so fields left out here are the schema's concern.
 */
import { OfficeEvent } from '#contracts/visitors/office-events.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { DAY_MS, HOUR_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { officeEventsOf } from './office-events.ts';

const EVENTS = [
  {
    key: 'partner day',
    name: 'Partner day',
    eventType: 'partner_event',
    inDays: -6,
    expectedAttendees: 5,
  },
  {
    key: 'open house',
    name: 'Open house for graduates',
    eventType: 'open_house',
    inDays: 5,
    expectedAttendees: 40,
  },
] as const;

export function addSampleEvents(company: CompanyContext): void {
  // Drops the minutes, so 14:37 UTC counts as 14:00 and events start on a full UTC hour.
  const thisHour = Math.floor(company.clock.now() / HOUR_MS) * HOUR_MS;
  for (const { key, inDays, ...details } of EVENTS) {
    const startMs = thisHour + inDays * DAY_MS;
    const event = OfficeEvent.parse({
      ...details,
      worldId: SAMPLE_OFFICE_ID,
      hostUserId: samplePerson('manager').accountId,
      timezone: companiesIn(company).get(company.organizationId).timezone,
      startsAt: new Date(startMs).toISOString(),
      endsAt: new Date(startMs + 3 * HOUR_MS).toISOString(),
    });
    // The sign of the day offset decides the status: -6 gives ended, 5 gives scheduled.
    officeEventsOf(company).save({
      ...event,
      id: sampleId(`office event ${key}`),
      status: inDays < 0 ? 'ended' : 'scheduled',
      version: 1,
    });
  }
}

/*
 * Fills a company with one ended, one live and one scheduled event, and gives each invitee a
 * personal link. Times are worked out from the current hour and the company's time zone. Each
 * event is saved before its links, since the links are made from the saved event.
 */
import type { input } from 'zod';
import { isoToZonedLocal } from '#contracts/time-zones.ts';
import { OfficeEvent } from '#contracts/visitors/office-events.ts';
import type { OfficeEventRecord } from '#contracts/visitors/visitor-records.ts';
import { guestLinksOf } from '#service/areas/guests/guest-links.ts';
import { savePersonalLink } from '#service/areas/visitors/events/event-links.ts';
import { saveEvent } from '#service/areas/visitors/events/event-steps.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';

const MORNING_HOUR = 10;

interface SampleEvent {
  key: string;
  status: OfficeEventRecord['status'];
  /**
   * Hours from the current full hour to the start, negative for the past. For a scheduled event
   * they count from today's morning hour instead.
   */
  inHours: number;
  lastsHours: number;
  /**
   * In the schema's input form, so an event names only what sets it apart.
   */
  details: Partial<input<typeof OfficeEvent>>;
  invitees: string[];
}

const EVENTS: SampleEvent[] = [
  {
    key: 'partner day',
    status: 'ended',
    inHours: -6 * 24,
    lastsHours: 3,
    details: { name: 'Partner day', eventType: 'partner_event', expectedAttendees: 5 },
    invitees: ['jonas@weber.example', 'tomas@timber.example', 'elena@rossi.example'],
  },
  {
    key: 'showcase',
    status: 'live',
    inHours: -1,
    lastsHours: 72,
    details: {
      name: 'Design showcase',
      description: 'Three days of this year’s projects, with questions from the floor.',
      eventType: 'client_event',
      visibility: 'public',
      expectedAttendees: 25,
      capacityConcurrent: 16,
      autoJoin: true,
      walkIn: true,
      audienceSpeech: 'raise_hand',
    },
    invitees: ['reem@ufuq.example', 'elena@rossi.example'],
  },
  {
    key: 'open house',
    status: 'scheduled',
    inHours: 5 * 24,
    lastsHours: 3,
    details: {
      name: 'Open house for graduates',
      eventType: 'open_house',
      visibility: 'public',
      expectedAttendees: 40,
      capacityRegistered: 60,
    },
    invitees: ['amina.diallo@post.example', 'faris@campus.example', 'lina@campus.example'],
  },
];

export function addSampleEvents(company: CompanyContext): void {
  const thisHour = Math.floor(company.clock.now() / HOUR_MS) * HOUR_MS;
  const { timezone } = companiesIn(company).get(company.organizationId);
  // Characters 11 and 12 of the local time are its hour, as in 2030-01-05T14:00.
  const hourOfDay = Number(
    isoToZonedLocal(new Date(thisHour).toISOString(), timezone).slice(11, 13),
  );
  for (const { key, status, inHours, lastsHours, details, invitees } of EVENTS) {
    // The others hang on this hour: one is live, and one has the sample's visits.
    const fromMs = thisHour + (status === 'scheduled' ? (MORNING_HOUR - hourOfDay) * HOUR_MS : 0);
    // At 14:00 local time the scheduled event counts from 10:00 today, four hours back, so 120
    // hours later it starts at 10:00 five days on, if the clocks don't change between. The live
    // one runs from 13:00 today for 72 hours.
    const after = (hours: number) => new Date(fromMs + hours * HOUR_MS).toISOString();
    // The shared fields come after the details and would override them.
    const planned = OfficeEvent.parse({
      ...details,
      worldId: SAMPLE_OFFICE_ID,
      hostUserId: samplePerson('manager').accountId,
      presenterUserIds: [samplePerson('owner').accountId],
      moderatorUserIds: [samplePerson('manager').accountId],
      registrationFields: ['email'],
      roomIds: ['forum'],
      screenEntityId: 'forum-screen-1',
      timezone,
      startsAt: after(inHours),
      endsAt: after(inHours + lastsHours),
    });
    // The sample visits build the same text for the partner day to point at this event, so the key
    // can't change here alone.
    const id = sampleId(`office event ${key}`);
    const event = saveEvent(company, { ...planned, id, status, version: 1 });
    for (const email of invitees) {
      const link = savePersonalLink(company, event, { email });
      // The overview takes an expired link with a use count of 0 for a no-show. One use keeps the
      // guests of the past event out of that figure.
      if (status === 'ended') guestLinksOf(company).update(link.id, { useCount: 1 });
    }
  }
}

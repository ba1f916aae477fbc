/*
 * Moves a company's events through their statuses and keeps everything that hangs on an event in
 * step. The two jobs and closeEvent write through saveEvent, which settles the status, marks
 * places, books or cancels the jobs, and then brings links and visits up to date. demandSoundEvent
 * checks details against the clock, the members and the published office. It writes nothing and
 * saveEvent does not call it, so a caller has to run it before saving.
 */
import { isValidTimeZone } from '#contracts/time-zones.ts';
import type { OfficeEvent } from '#contracts/visitors/office-events.ts';
import type { OfficeEventRecord } from '#contracts/visitors/visitor-records.ts';
import { isEventClosed } from '#rules/visitors/event-door-rules.ts';
import { endVisit, retimeVisits, visitsOf } from '#service/areas/guests/visits.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { announceOfficeChange } from '#service/areas/visitors/office-settings.ts';
import { demandPlaces } from '#service/areas/visitors/places.ts';
import { markPlacesInUse } from '#service/areas/worlds/places-in-use.ts';
import { publishedWorld } from '#service/areas/worlds/worlds.ts';
import { findMember } from '#service/directory/members.ts';
import { hasPassed } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { defineJob } from '#service/jobs/job.ts';
import { revokeLinks, tellAttendees, updateLinks, workingLinksOf } from './event-links.ts';

/** An event begins at its time, unless somebody has begun it before. */
export const eventBeginning = defineJob({
  name: 'visitors/begin-event',
  // Saving is enough: saveEvent turns a scheduled event live once its start has passed. One that
  // was moved to a later time is booked again instead.
  run(company, { id }: { id: string }): void {
    saveEvent(company, officeEventsOf(company).get(id));
  },
});

export const eventEnding = defineJob({
  name: 'visitors/end-event',
  run(company, { id }: { id: string }): void {
    // An event that somebody has closed already comes back from closeEvent unchanged.
    closeEvent(company, officeEventsOf(company).get(id), 'ended');
  },
});

/** The one way in which an event is written. One that is due begins. */
export function saveEvent(company: CompanyContext, given: OfficeEventRecord): OfficeEventRecord {
  // In UTC, so that the stored texts sort as the times do.
  const startsAt = new Date(given.startsAt).toISOString();
  const endsAt = new Date(given.endsAt).toISOString();
  // A scheduled event saved with a start an hour ago is live at once. A live or closed one keeps
  // its status, wherever its start moves.
  const isDue = given.status === 'scheduled' && hasPassed(company.clock, startsAt);
  const status = isDue ? 'live' : given.status;
  const event = officeEventsOf(company).save({ ...given, startsAt, endsAt, status });
  const { id, worldId, name: label } = event;
  const parts = [
    ...event.roomIds.map((id) => ({ list: 'rooms' as const, id })),
    ...event.zoneIds.map((id) => ({ list: 'zones' as const, id })),
  ];
  const isClosed = isEventClosed(event);
  // A closed event passes an empty list, which frees its rooms and zones for others.
  markPlacesInUse(company, id, { kind: 'event', worldId, label }, isClosed ? [] : parts);
  if (isClosed) eventEnding.cancel(company, id);
  else eventEnding.schedule(company, { id }, { at: endsAt, key: id });
  // This asks for the settled status, not the given one, so an event that has just become due
  // loses its booked beginning.
  if (status === 'scheduled') eventBeginning.schedule(company, { id }, { at: startsAt, key: id });
  else eventBeginning.cancel(company, id);
  updateLinks(company, event);
  // This gets the id and not the record, so it belongs after the save.
  retimeVisits(company, id);
  announceOfficeChange(company);
  return event;
}

export function openEvent(company: CompanyContext, id: string): OfficeEventRecord {
  const event = officeEventsOf(company).get(id);
  if (isEventClosed(event)) throw wrongStep(event);
  return event;
}

export function wrongStep({ status }: OfficeEventRecord) {
  return conflict('INVALID_TRANSITION', `This event is ${status}.`);
}

/** Shows its attendees out. An event that is over stays as it ended. */
export function closeEvent(
  company: CompanyContext,
  event: OfficeEventRecord,
  status: 'ended' | 'cancelled',
): OfficeEventRecord {
  if (isEventClosed(event)) return event;
  // Visits end as 'ended' even when the event is cancelled.
  for (const visit of visitsOf(company).where({ eventId: event.id })) {
    endVisit(company, visit, 'ended');
  }
  // An event that merely ended keeps its links here, so that its page can still say that it is
  // over.
  if (status === 'cancelled') {
    tellAttendees(company, event, 'cancelled');
    revokeLinks(company, workingLinksOf(company, event.id));
  }
  return saveEvent(company, { ...event, status });
}

/** People and places that it named `before` may have gone since. */
export function demandSoundEvent(
  company: CompanyContext,
  event: OfficeEvent,
  before?: OfficeEventRecord,
): void {
  if (!isValidTimeZone(event.timezone)) throw invalid('This time zone is not known.');
  // Just the end is checked: with a start in the past, saveEvent makes the event live immediately.
  if (hasPassed(company.clock, event.endsAt)) throw invalid('The event must end in the future.');
  // Without `before` this is false, so a new event has all its places checked afresh, as does one
  // that changes office.
  const staysInOffice = before?.worldId === event.worldId;
  if (before?.status === 'live' && !staysInOffice) {
    throw invalid('A live event cannot move to another office.');
  }
  const known = before ? peopleOf(before) : [];
  // If A and B were named before and now B and C are, just C is looked up. A host who has left the
  // company does not block other changes.
  if (peopleOf(event).some((id) => id && !known.includes(id) && !findMember(company, id))) {
    throw invalid('Somebody named here is not a member.');
  }
  const { snapshot } = publishedWorld(company, event.worldId);
  const kept = staysInOffice ? before : undefined;
  demandPlaces(snapshot, 'floors', event.floorIds, kept?.floorIds);
  demandPlaces(snapshot, 'rooms', event.roomIds, kept?.roomIds);
  demandPlaces(snapshot, 'zones', event.zoneIds, kept?.zoneIds);
  demandPlaces(snapshot, 'entities', entitiesOf(event), kept && entitiesOf(kept));
}

function peopleOf({ hostUserId, presenterUserIds, moderatorUserIds }: OfficeEvent) {
  return [hostUserId, ...presenterUserIds, ...moderatorUserIds];
}

function entitiesOf({ seatIds, screenEntityId }: OfficeEvent) {
  return [...seatIds, screenEntityId];
}

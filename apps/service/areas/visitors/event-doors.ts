import { eventPhase } from '#rules/visitors/event-door-rules.ts';
import type { LinkHolder } from '#service/areas/guests/bearers.ts';
import { presenceIn } from '#service/areas/guests/presence.ts';
import { OPEN_STATUSES, visitsOf } from '#service/areas/guests/visits.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { conflict } from '#service/frame/refusals.ts';
import { type Attendee, peopleAt, personOf } from './events/attendees.ts';

/** Nothing to ask of a link that leads to no event. */
export function demandEventDoorsOpen(
  { company, link }: LinkHolder,
  arrival: Parameters<typeof personOf>[0],
): void {
  if (!link.eventId) return;
  const event = officeEventsOf(company).get(link.eventId);
  const isDue = eventPhase({ event }, company.clock.now()) === 'open';
  if (event.status !== 'live' && !(event.status === 'scheduled' && isDue)) {
    throw conflict('EVENT_NOT_OPEN', 'This event is not open.');
  }
  if (event.visibility === 'invitation' && !link.registrant) {
    throw conflict('EVENT_INVITATION_REQUIRED', 'This event is by invitation.');
  }
  const visits = visitsOf(company).where({ eventId: event.id });
  // Who waits holds a place: the host's yes must not overfill the hall.
  const isThere = presenceIn(company);
  const inHall = visits.filter((visit) => OPEN_STATUSES.includes(visit.status) && isThere(visit));
  const people = peopleAt(company, event);
  const admitted = [...people.values()].filter(holdsAdmission);
  const known = people.get(personOf(arrival, link) ?? '');
  const isReturning = known !== undefined && holdsAdmission(known);
  const isFull =
    inHall.length >= (event.capacityConcurrent ?? Infinity) ||
    (!isReturning && admitted.length >= (event.capacityAdmitted ?? Infinity));
  if (isFull) throw conflict('EVENT_FULL', 'This event is full.');
}

function holdsAdmission({ admittedAt, status }: Attendee): boolean {
  return admittedAt !== undefined || status === 'waiting';
}

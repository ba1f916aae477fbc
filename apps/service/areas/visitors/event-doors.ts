/*
 * Decides whether somebody may enter an event by a link, and whether its registration is booked
 * out. The door checks the event's state first, then the invitation, then the places, and throws a
 * conflict at the first that fails. Both functions count people as the attendee list merges them,
 * not single visits.
 */
import type { OfficeEventRecord } from '#contracts/visitors/visitor-records.ts';
import { eventPhase } from '#rules/visitors/event-door-rules.ts';
import type { LinkHolder } from '#service/areas/guests/guest-tokens.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { attendeesOf, peopleAt, personOf } from './events/attendees.ts';

export function isBookedOut(company: CompanyContext, event: OfficeEventRecord): boolean {
  const registered = attendeesOf(company, event).filter(({ source }) => source === 'registered');
  // An event without a limit is never booked out. Invited people and those from the public link
  // take none of these places.
  return registered.length >= (event.capacityRegistered ?? Infinity);
}

/** Nothing to ask of a link that leads to no event. */
export function demandEventDoorsOpen(
  { company, link }: LinkHolder,
  arrival: Parameters<typeof personOf>[0],
): void {
  if (!link.eventId) return;
  const event = officeEventsOf(company).get(link.eventId);
  const isDue = eventPhase({ event }, company.clock.now()) === 'open';
  // A live event is open whatever the clock says; a scheduled one needs its opening phase.
  if (event.status !== 'live' && !(event.status === 'scheduled' && isDue)) {
    throw conflict('EVENT_NOT_OPEN', 'This event is not open.');
  }
  if (event.visibility === 'invitation' && !link.registrant) {
    throw conflict('EVENT_INVITATION_REQUIRED', 'This event is by invitation.');
  }
  const people = peopleAt(company, event);
  const arriving = personOf(arrival, link);
  // Whoever arrives is not counted against themselves, so a reload does not take a second place.
  const others = [...people].filter(([key]) => key !== arriving).map(([, one]) => one);
  // Who waits holds a place: the host's yes must not overfill the hall.
  const inHall = others.filter(({ status }) => status === 'active' || status === 'waiting');
  const admitted = others.filter((one) => one.admittedAt || one.status === 'waiting');
  // Somebody admitted before may return past the limit on admissions, though not past the one on
  // people inside at once.
  const isReturning = people.get(arriving ?? '')?.admittedAt !== undefined;
  const isFull =
    inHall.length >= (event.capacityConcurrent ?? Infinity) ||
    (!isReturning && admitted.length >= (event.capacityAdmitted ?? Infinity));
  if (isFull) throw conflict('EVENT_FULL', 'This event is full.');
}

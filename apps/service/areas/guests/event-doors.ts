/*
 * Throws a conflict unless the event behind a link can be entered now. State is checked first,
 * then visibility, then capacity, so the first obstacle decides the code.
 */
import type { VisitStatus } from '#contracts/visitors/vocabulary.ts';
import { eventPhase } from '#rules/visitors/event-door-rules.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { conflict } from '#service/frame/refusals.ts';
import type { LinkHolder } from './bearers.ts';
import { OPEN_STATUSES, visitsOf } from './visits.ts';

/** Nothing to ask of a link that leads to no event. */
export function demandEventDoorsOpen({ company, link }: LinkHolder): void {
  if (!link.eventId) return;
  const event = officeEventsOf(company).get(link.eventId);
  const isDue = eventPhase({ event }, company.clock.now()) === 'open';
  // A live event is open whatever the clock says; a scheduled one opens with its phase.
  if (event.status !== 'live' && !(event.status === 'scheduled' && isDue)) {
    throw conflict('EVENT_NOT_OPEN', 'This event is not open.');
  }
  if (event.visibility === 'invitation' && !link.registrant) {
    throw conflict('EVENT_INVITATION_REQUIRED', 'This event is by invitation.');
  }
  const visits = visitsOf(company).where({ eventId: event.id });
  // Who waits holds a place: the host's yes must not overfill the hall.
  const holdsPlace = ({ status }: { status: VisitStatus }) => OPEN_STATUSES.includes(status);
  // Whoever was admitted still counts here after leaving.
  const counted = visits.filter((visit) => visit.admittedAt || holdsPlace(visit));
  const isReturning = link.registrant && counted.some(({ linkId }) => linkId === link.id);
  // With `capacityAdmitted` 50 and 50 counted, a registrant whose link is among them may return, a
  // newcomer not. The concurrent limit spares neither.
  const isFull =
    visits.filter(holdsPlace).length >= (event.capacityConcurrent ?? Infinity) ||
    (!isReturning && counted.length >= (event.capacityAdmitted ?? Infinity));
  if (isFull) throw conflict('EVENT_FULL', 'This event is full.');
}

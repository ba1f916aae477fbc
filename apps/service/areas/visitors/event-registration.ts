/*
 * Checks that an event's public link still takes registrations, then saves a personal link for the
 * person and mails it if there is an address. The checks come before the first write, so a refused
 * registration leaves nothing behind. The public link itself stays as it is.
 */
import type { Language } from '#contracts/language.ts';
import type { EventRegistration } from '#contracts/visitors/office-events.ts';
import type { EventRegistered } from '#contracts/visitors/visits.ts';
import { demandComplete } from '#service/areas/guests/entering-by-link.ts';
import { saveNewLink } from '#service/areas/guests/guest-links.ts';
import type { LinkHolder } from '#service/areas/guests/guest-tokens.ts';
import { demandAdmissible } from '#service/areas/guests/visits.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { hasPassed, timestamp } from '#service/frame/clock.ts';
import { conflict } from '#service/frame/refusals.ts';
import { isBookedOut } from './event-doors.ts';
import { peopleAt, personOf } from './events/attendees.ts';
import { mailAttendee } from './events/event-mails.ts';

/** Trades an event's public link for a personal one. */
export function registerForEvent(
  { company, link }: LinkHolder,
  { name, email, consent: _, ...details }: EventRegistration,
  language: Language | undefined,
): EventRegistered {
  // A personal link, which has a registrant, cannot be used to register again.
  const event = link.eventId && !link.registrant && officeEventsOf(company).get(link.eventId);
  const isOffered =
    event &&
    event.visibility === 'public' &&
    (event.status === 'scheduled' || event.status === 'live') &&
    !hasPassed(company.clock, event.endsAt);
  if (!isOffered) throw conflict('EVENT_REGISTRATION_CLOSED', 'This link takes no registration.');
  demandAdmissible(company, 'event');
  demandComplete({ email, ...details }, event.registrationFields);
  const known = peopleAt(company, event).get(personOf({ email }) ?? '');
  // Somebody invited or registered is already expected and gets through when all places are taken.
  // Having merely come by the public link does not count as that.
  const isExpected = known !== undefined && known.source !== 'public_link';
  if (!isExpected && isBookedOut(company, event)) {
    // Not EVENT_FULL, which asks to come back in some minutes: nobody who is registered makes room.
    throw conflict('EVENT_BOOKED_OUT', 'All places are taken.');
  }

  // A known person gets a further link too; the attendee list merges both by address, so the place
  // is counted once.
  const personal = saveNewLink(company, {
    worldId: link.worldId,
    eventId: event.id,
    policy: link.policy,
    displayName: name,
    guestEmail: email,
    language,
    registrant: { ...details, registeredAt: timestamp(company.clock) },
  }).link;
  // Without an address no mail goes out, and the answer says manual: the link in it is then the
  // one way to pass it on.
  if (email) mailAttendee(company, event, 'registered', { to: email, link: personal, language });
  return {
    event: { name: event.name, startsAt: event.startsAt, endsAt: event.endsAt },
    link: personal,
    delivery: { status: email ? 'queued' : 'manual' },
  };
}

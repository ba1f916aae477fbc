import type { OfficeEventRecord } from '#contracts/visitors/visitor-records.ts';
import type { GuestEntrance } from '#contracts/visitors/visits.ts';
import { isBookedOut } from '#service/areas/visitors/event-doors.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { visitorSettingsOf } from '#service/areas/visitors/visitor-settings.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { StoredGuestLink } from './guest-links.ts';

/** A link, or the visit that came of one. */
export type Terms = Pick<
  StoredGuestLink,
  'policy' | 'displayName' | 'eventId' | 'profileFields' | 'registrant' | 'guestEmail'
>;

/** What the door says and asks. */
export function entranceOf(company: CompanyContext, terms: Terms): GuestEntrance {
  const { policy, eventId, registrant, guestEmail } = terms;
  const event = eventId ? officeEventsOf(company).get(eventId) : undefined;
  const registrationFields = event?.registrationFields ?? [];
  const kind = event ? 'event' : kindOf(terms);
  const usual = event ? registrationFields : visitorSettingsOf(company).profileFields;
  const asked = terms.profileFields ?? usual;
  return {
    kind,
    registrationFields,
    // The plain form of a meeting guest has no fields, and who registered has told it all.
    profileFields:
      kind === 'meeting' || registrant
        ? []
        : asked.filter((field) => field !== 'email' || !guestEmail),
    purpose: policy.visitor?.purpose ?? (event ? 'event' : 'general_visit'),
    termsRequired: kind === 'event' || kind === 'office',
    viaRegistration: registrant !== undefined,
    event: event && {
      name: event.name,
      visibility: event.visibility,
      isCancelled: event.status === 'cancelled',
      isBookedOut: isBookedOut(company, event),
      ...timesOf(company, event),
    },
  };
}

/** The page opens and shuts the doors by these times, and a host may begin or end early. */
function timesOf({ clock }: CompanyContext, { status, startsAt, endsAt }: OfficeEventRecord) {
  const now = timestamp(clock);
  const byNow = (planned: string) => (planned < now ? planned : now);
  return {
    startsAt: status === 'live' ? byNow(startsAt) : startsAt,
    endsAt: status === 'ended' ? byNow(endsAt) : endsAt,
  };
}

function kindOf({ policy }: Terms): GuestEntrance['kind'] {
  if (!policy.world.spatialPresence) return 'meeting';
  return policy.visitor ? 'office' : 'guest';
}

/*
 * Shapes stored bookings and types into what a member is shown, and writes nothing. A booking
 * passes through bookingRow, which drops the internal fields and hides the guest from callers who
 * are not in charge; bookingDetail builds on that row and adds customers that may match, found by
 * customersLike. The overview gathers rights, possible hosts, types and settings in one answer,
 * and hands its active types to readinessOf, which turns them and the meeting policy into problem
 * codes.
 */
import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import type { Booking, BookingGuestView } from '#contracts/bookings/bookings.ts';
import { compactPhone } from '#contracts/phone-number.ts';
import { isOpenBooking } from '#rules/bookings/booking-rules.ts';
import { foldNames } from '#rules/texts/search-matching.ts';
import { TO_SEE_CONTACTS } from '#service/areas/customers/contacts.ts';
import { customers, customersAt } from '#service/areas/customers/customers.ts';
import { allowsGuests } from '#service/areas/guests/guest-links.ts';
import { meetingPolicyOf } from '#service/areas/meetings/meeting-policy.ts';
import { activeMembers, findMember } from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { namedFor } from '#service/records/readable-records.ts';
import { isHostAway } from './away-hosts.ts';
import { publicPageUrl } from './booking-links.ts';
import {
  activeTypes,
  bookingsOf,
  canHost,
  hostOf,
  pageSettingsOf,
  rightsOf,
  type StoredBooking,
  type StoredType,
} from './booking-records.ts';

const MOST_SUGGESTIONS = 5;

/** Its host, whoever entered it, and those who manage bookings. */
export function isInCharge(
  caller: MemberContext,
  { hostUserId, createdBy }: StoredBooking,
): boolean {
  // Nobody may have entered it: createdBy is then null, which equals no account id.
  return [hostUserId, createdBy].includes(caller.account.id) || may(caller, 'bookings.admin');
}

/** As lists show it, without the search for customers that may match. */
export function bookingRow(caller: MemberContext, booking: StoredBooking): Booking {
  // The host and customer ids are taken out here because they go back in as objects with names,
  // and the guest because it returns only for those in charge.
  const { hostUserId, customerId, guest, ...more } = booking;
  const { createdBy: _, requestDigest: __, remindedOf: ___, timezone: ____, ...shown } = more;
  return {
    ...shown,
    host: hostOf(caller, hostUserId),
    hostIsAway: isHostAway(caller, booking),
    ...(isInCharge(caller, booking) ? { guest } : { guest: null, cancelReason: null }),
    customer: namedFor(caller, 'customers', customerId),
    suggestedCustomers: [],
  };
}

export function bookingDetail(caller: MemberContext, booking: StoredBooking): Booking {
  const row = bookingRow(caller, booking);
  // A row without its guest belongs to a caller who is not in charge, and suggestions would give
  // away who the guest is. A booking that has a customer needs none.
  if (!row.guest || row.customer || !may(caller, 'crm.read')) return row;
  const rights = { byContacts: may(caller, TO_SEE_CONTACTS) };
  const like = customersLike(caller, row.guest, rights).slice(0, MOST_SUGGESTIONS);
  return { ...row, suggestedCustomers: like.map(({ id, name }) => ({ id, name })) };
}

export function customersLike(
  company: CompanyContext,
  guest: BookingGuestView,
  rights = { byContacts: true },
) {
  // A missing company stays undefined or null here, which no folded customer name can equal.
  const names = [guest.name, guest.company].map((name) => name && foldNames(name));
  const dialled = guest.phone && compactPhone(guest.phone);
  // Whoever is known by the guest's address counts even when archived; a match by name or phone
  // leaves archived customers out.
  const known = new Set(customersAt(company, guest.email ?? '', rights).map(({ id }) => id));
  return customers
    .all(company)
    .filter(
      ({ id, status, name, phone }) =>
        known.has(id) ||
        (status !== 'archived' &&
          (names.includes(foldNames(name)) ||
            (phone && dialled && compactPhone(phone) === dialled))),
    );
}

export function overviewFor(caller: MemberContext): BookingsOverview {
  const types = activeTypes(caller);
  const pageUrl = publicPageUrl(caller, caller.company);
  // Bookings that have begun are not upcoming, even while they last.
  const startsAt = { from: timestamp(caller.clock) };
  return {
    can: {
      create: may(caller, 'bookings.create'),
      update: may(caller, 'bookings.update'),
      manage: may(caller, 'bookings.admin'),
    },
    members: activeMembers(caller)
      .filter(({ accountId }) => canHost(caller, accountId))
      .map(({ accountId }) => hostOf(caller, accountId)),
    types: types.map(({ isArchived: _, formerSlugs: __, ...type }) => ({
      ...type,
      hosts: type.hostUserIds.map((id) => hostOf(caller, id)),
      upcoming: bookingsOf(caller).where({ typeId: type.id, startsAt }).filter(isOpenBooking)
        .length,
      publicUrl: `${pageUrl}/${type.slug}`,
    })),
    settings: {
      ...pageSettingsOf(caller),
      embed: { script: `${caller.origin}/local/booking-widget.js` },
    },
    publicPageUrl: pageUrl,
    readiness: readinessOf(caller, types),
  };
}

/** Only what stands in the way of a type that can be booked. */
function readinessOf(caller: MemberContext, types: StoredType[]): string[] {
  // Drafts count as bookable here, so their problems show before they are published.
  const bookable = types.filter(({ status }) => status !== 'disabled');
  // Ids repeat when somebody hosts several types, which does no harm: they are only counted and
  // tested.
  const meetingHosts = bookable.flatMap((type) =>
    type.locationKind === 'velkari_meeting' ? type.hostUserIds : [],
  );
  const meets = meetingHosts.length > 0;
  const visits = bookable.some((type) => type.locationKind === 'velkari_world');
  const { encryption, externalGuests } = meetingPolicyOf(caller);
  // The host problems do not overlap: somebody who has left is reported as host_has_left and
  // skipped for host_cannot_create_meetings, though they have no rights either.
  const problems = {
    meetings_disabled: meets && encryption === 'e2ee_required',
    external_guests_disabled: meets && !externalGuests,
    host_has_left: bookable.some(({ hostUserIds }) =>
      hostUserIds.some((id) => !findMember(caller, id)),
    ),
    host_cannot_create_meetings: meetingHosts.some(
      (id) => findMember(caller, id) && !rightsOf(caller, id).includes('communications.create'),
    ),
    world_guests_disabled: visits && !allowsGuests(caller),
    no_published_world: visits && !caller.company.defaultWorldId,
    no_published_types: !types.some(({ status }) => status === 'published'),
  };
  // Codes keep the order of the object above. With external guests off and one published meeting
  // type whose host may create meetings, the answer is external_guests_disabled alone.
  return Object.entries(problems).flatMap(([code, stands]) => (stands ? code : []));
}

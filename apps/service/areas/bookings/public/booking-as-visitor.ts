/*
 * Lets somebody without an account book, repeat a request and move a booking. `bookAsVisitor`
 * first looks for a booking made with the same `requestKey`: a new request gets a host, a draft
 * and its place in the try limits before it is stored, while a repeated one goes to `asAskedLast`,
 * which amends what is there. Moves go through `actOn` without an account, so they count as the
 * visitor's doing. The details are filtered by the type's field settings before they reach a
 * booking.
 */
import type { PublicBookingRequest } from '#contracts/bookings/booking-forms.ts';
import { type BookingGuestView, VISITOR_FIELDS } from '#contracts/bookings/bookings.ts';
import { NewCustomer } from '#contracts/customers/customer-calls.ts';
import { isPhone } from '#contracts/phone-number.ts';
import { isOpenBooking } from '#rules/bookings/booking-rules.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';
import {
  activeTypes,
  bookingsOf,
  canHost,
  getType,
  type StoredBooking,
  type StoredType,
} from '#service/areas/bookings/booking-records.ts';
import { customersLike } from '#service/areas/bookings/booking-views.ts';
import { pickHost } from '#service/areas/bookings/choosing-host.ts';
import { actOn } from '#service/areas/bookings/life/booking-actions.ts';
import { announce } from '#service/areas/bookings/life/booking-mails-and-reminders.ts';
import { addBooking, draftOnType } from '#service/areas/bookings/life/new-bookings.ts';
import { addCustomerFor } from '#service/areas/customers/customers.ts';
import { HOUR_MS, hasPassed } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { invalid, Refusal } from '#service/frame/refusals.ts';
import { digest } from '#service/frame/secrets.ts';
import { defineTryLimit } from '#service/frame/try-limit.ts';
import { hostToken } from './booking-page.ts';
import type { Viewing } from './page-frame.ts';

/** Each booking fills a host's time and sends mail to an address that anybody can type. */
const bookingsOfAddress = defineTryLimit({ tries: 5, withinMs: HOUR_MS });
/** More, since a whole office may share its way out. */
const bookingsFromNetwork = defineTryLimit({ tries: 20, withinMs: HOUR_MS });

/**
 * A type without `linkExpiresAt` does not run out.
 */
export function offeredTypes(company: CompanyContext): StoredType[] {
  return activeTypes(company).filter(
    ({ status, linkExpiresAt }) =>
      status === 'published' && !(linkExpiresAt && hasPassed(company.clock, linkExpiresAt)),
  );
}

/**
 * Without a token, or where visitors have no choice, this gives the type's whole host list. A
 * token that matches nobody gives an empty list, not a fallback to the others.
 */
export function hostsChosen(type: StoredType, token: string | undefined): string[] {
  const hasChosen = token && type.assignment === 'visitor_choice';
  return type.hostUserIds.filter((id) => !hasChosen || hostToken(type, id) === token);
}

/** The same `requestKey` gives the same booking, however often it is sent. */
export function bookAsVisitor(
  { company, settings, isEmbedded }: Viewing,
  type: StoredType,
  request: PublicBookingRequest,
  networkAddress: string | undefined,
): StoredBooking {
  // The booking keeps a digest, so the key itself is not stored; equal keys give equal digests,
  // which is enough to find it again.
  const requestDigest = digest(request.requestKey);
  const [made] = bookingsOf(company).where({ requestDigest });
  if (made) {
    // A booking that is no longer open is returned as it stands, so a late repeat does not revive
    // a cancelled one.
    return isOpenBooking(made) ? asAskedLast(company, type, made, request, networkAddress) : made;
  }
  // The form carries this input hidden, so somebody who fills in the page leaves it empty.
  if (request.website) throw invalid('This request was not made by a person.');
  const { startsAt, locale } = request;
  const guest = guestOf(type, request);
  const hostUserId = pickHost(company, type, startsAt, {
    hostIds: hostsChosen(type, request.host),
  });
  const draft = draftOnType(company, type, {
    ...{ startsAt, locale, guest, hostUserId, requestDigest },
    status: type.approval === 'manual' ? 'pending' : 'confirmed',
    source: isEmbedded ? 'widget' : 'page',
    customerId: settings.leadPolicy === 'lead' ? addLead(company, guest) : null,
  });
  // Counted after the details and the host were accepted, so a request refused for those uses up
  // no try, and before the booking is stored and mailed.
  countMail(company, request, networkAddress);
  return addBooking(company, draft);
}

/** Whoever never got the answer may have chosen another time or host since, or mended a typing slip. */
function asAskedLast(
  company: CompanyContext,
  type: StoredType,
  made: StoredBooking,
  request: PublicBookingRequest,
  networkAddress: string | undefined,
): StoredBooking {
  const { startsAt, locale } = request;
  const booking = { ...made, locale, guest: guestOf(type, request) };
  const hasNewAddress = booking.guest.email !== made.guest.email;
  // An amended request costs a try only when it would send mail to another address.
  if (hasNewAddress) countMail(company, request, networkAddress);
  const hostIds = hostsChosen(type, request.host);
  // Compares instants, because the same moment can be written in two ways: `10:00:00Z` and
  // `10:00:00.000Z` differ as text.
  const isSameTime = Date.parse(made.startsAt) === Date.parse(startsAt);
  // A repeat without a chosen host accepts the present one while they are on the type's list, so
  // it does not move the booking needlessly.
  if (!isSameTime || !hostIds.includes(made.hostUserId)) {
    const hostUserId = pickHost(company, type, startsAt, { hostIds, movingId: made.id });
    // `booking` already has the new details and `actOn` builds on it, so they are saved together
    // with the move.
    return actOn(company, booking, { action: 'reschedule', startsAt, hostUserId });
  }
  bookingsOf(company).save(booking);
  // The first mail went to the old address, so the new one gets the news as if the booking had
  // just been made.
  if (hasNewAddress) announce(company, booking, 'new');
  return booking;
}

/** Once their host has left, any other of the type sees them: nobody may have chosen one yet. */
export function moveAsVisitor(
  company: CompanyContext,
  booking: StoredBooking,
  startsAt: string,
): StoredBooking {
  // The present host stays whenever they can still host, even if another would be free at a time
  // they are not.
  const hostUserId = canHost(company, booking.hostUserId)
    ? booking.hostUserId
    : pickHost(company, getType(company, booking.typeId ?? ''), startsAt, { movingId: booking.id });
  return actOn(company, booking, { action: 'reschedule', startsAt, hostUserId });
}

function countMail(
  company: CompanyContext,
  { email }: PublicBookingRequest,
  networkAddress: string | undefined,
): void {
  // In lower case, so that `Ann@` and `ann@` share one count.
  bookingsOfAddress.count(company, email.toLowerCase());
  if (networkAddress) bookingsFromNetwork.count(company, networkAddress);
}

function guestOf(type: StoredType, request: PublicBookingRequest): BookingGuestView {
  // Digits of other scripts are converted first, and the converted number is also the one stored
  // through `given`.
  const phone = request.phone && toLatinDigits(request.phone);
  // A hidden phone field is not checked, since its value is dropped below anyway.
  if (type.fields.phone !== 'hidden' && phone && !isPhone(phone)) {
    throw new Refusal(400, 'PHONE_WITHOUT_DIGITS', 'phone: not a number');
  }
  const guest: BookingGuestView = {
    name: request.name,
    email: request.email,
    timezone: request.timezone,
  };
  const given = { ...request, phone };
  // Goes by the type's settings and not by what was sent: a missing required field is refused, and
  // a value for a hidden one is left behind.
  for (const name of VISITOR_FIELDS) {
    if (type.fields[name] === 'required' && !given[name]) throw invalid(`${name}: required`);
    if (type.fields[name] !== 'hidden') guest[name] = given[name];
  }
  return guest;
}

/** Anybody can type a customer's address, so a likely match is only suggested, never linked. */
function addLead(company: CompanyContext, guest: BookingGuestView): string | null {
  if (customersLike(company, guest).length > 0) return null;
  const { name = '', email, phone } = guest;
  // A company name that is missing or does not pass the customer rules gives undefined instead of
  // an error. The lead then becomes an individual under the guest's own name.
  const employer = NewCustomer.shape.name.safeParse(guest.company).data;
  const kind = employer ? 'business' : 'individual';
  return addCustomerFor(company, name, { name: employer ?? name, kind, email, phone }).id;
}

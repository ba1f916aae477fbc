/*
 * Serves the team's side of bookings: lists, a calendar, new entries, actions on a booking, its
 * visitor link and follow-up tasks. Each call names the rights it requires, and the helpers below
 * narrow them to the particular booking. Reading and follow-ups go through visible, changes and
 * links through own, which builds on it. A new entry becomes a draft in bookVisitor or appoint and
 * is stored only by addBooking, after the customer has been checked.
 */
import type { output } from 'zod';
import { BOOKING_CALLS } from '#contracts/bookings/booking-calls.ts';
import type { BookingListQuery, NewBooking } from '#contracts/bookings/booking-forms.ts';
import { MAX_APPOINTMENT_MS } from '#contracts/bookings/booking-limits.ts';
import { hasVisitor } from '#rules/bookings/booking-rules.ts';
import { containsFolded } from '#rules/texts/search-matching.ts';
import { visitorLink } from '#service/areas/bookings/booking-links.ts';
import {
  bookingsOf,
  getType,
  type StoredBooking,
} from '#service/areas/bookings/booking-records.ts';
import { bookingDetail, bookingRow, isInCharge } from '#service/areas/bookings/booking-views.ts';
import { pickHost } from '#service/areas/bookings/choosing-host.ts';
import { actOn } from '#service/areas/bookings/life/booking-actions.ts';
import { demandOffice } from '#service/areas/bookings/life/booking-places.ts';
import {
  addBooking,
  draftBooking,
  draftOnType,
} from '#service/areas/bookings/life/new-bookings.ts';
import { FURTHEST_EAST_MS, FURTHEST_WEST_MS } from '#service/areas/bookings/starts-and-buffers.ts';
import { customers } from '#service/areas/customers/customers.ts';
import { meetingsOf } from '#service/areas/meetings/meetings.ts';
import { addOwnTask } from '#service/areas/work/follow-up-task.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden, invalid, notFound } from '#service/frame/refusals.ts';
import { demand, may, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen } from '#service/frame/versions.ts';

/**
 * The list for a customer holds the bookings with the latest starts up to this number; older ones
 * are left out.
 */
const MOST_OF_A_CUSTOMER = 50;

/**
 * Picks the member of the NewBooking union with this kind, so each draft function sees only the
 * fields of its own form.
 */
type Asked<Kind> = Extract<output<typeof NewBooking>, { kind: Kind }>;

export function serveBookings({ company }: AreaHost): void {
  const serve = serving(company, BOOKING_CALLS);
  const [reads, updates] = [requires('bookings.read'), requires('bookings.update')];
  const rows = (caller: MemberContext, bookings: StoredBooking[]) => ({
    items: bookings.map((booking) => bookingRow(caller, booking)),
  });

  // The limit is cut after listed has filtered. Limiting the stored query instead could return too
  // few rows, because ownership and search text are checked afterwards.
  serve('GET bookings', reads, (c, { input }) =>
    rows(c.var, listed(c.var, input).slice(0, input.limit)),
  );

  serve('GET bookings/calendar', reads, (c, { input }) => {
    // The scope is set from the caller's rights, so listed never refuses the calendar: an
    // administrator gets everyone's bookings, anyone else their own.
    const all = listed(c.var, { ...input, scope: may(c.var, 'bookings.admin') ? 'all' : 'mine' });
    return rows(
      c.var,
      all.filter(({ status }) => status !== 'cancelled'),
    );
  });

  // No check of who is in charge is made here; the right to read customers stands in for it, as it
  // does in visible.
  serve('GET bookings/customers/:id', [reads, requires('crm.read')], (c, { id }) =>
    rows(
      c.var,
      bookingsOf(c.var).where(
        { customerId: id },
        { orderBy: 'startsAt', descending: true, limit: MOST_OF_A_CUSTOMER },
      ),
    ),
  );

  serve('POST bookings', requires('bookings.create'), (c, { input }) => {
    const draft = input.kind === 'booking' ? bookVisitor(c.var, input) : appoint(c.var, input);
    const { customerId = null, locale, guest, timezone } = input;
    demandCustomer(c.var, customerId);
    // Spread after the draft, so these values win over whatever the draft holds under the same
    // names. Copying guest gives an object even when none was sent, and the search in listed reads
    // its fields without a check.
    const more = { guest: { ...guest }, locale, timezone, customerId, createdBy: c.var.account.id };
    return bookingDetail(c.var, addBooking(c.var, { ...draft, ...more }));
  });

  serve('GET bookings/:id', reads, (c, { id }) => bookingDetail(c.var, visible(c.var, id)));

  serve('POST bookings/:id/action', updates, (c, { id, input, seen }) => {
    const booking = own(c.var, id);
    const { startsAt, hostUserId } = booking;
    // Compares only the start and the host with what the caller last saw. A booking moved or
    // handed over in the meantime is refused, while other changes to it do not stand in the way.
    refuseUnseen({ startsAt, hostUserId }, seen);
    // Moving one's own booking needs no more than the update right; naming a host along with the
    // new time takes an administrator.
    if (input.action === 'reschedule' && input.hostUserId) demand(c.var, 'bookings.admin');
    if (input.action === 'link_customer') demandCustomer(c.var, input.customerId);
    return bookingDetail(c.var, actOn(c.var, booking, input));
  });

  serve('POST bookings/:id/link', updates, (c, { id }) => {
    if (!hasVisitor(own(c.var, id))) throw conflict('BOOKING_STATE', 'Nobody is invited.');
    return { url: visitorLink(c.var, id) };
  });

  serve('POST bookings/:id/follow-up', [updates, requires('tasks.create')], (c, { id, input }) => {
    // Uses visible rather than own: following up changes nothing in the booking, so a colleague
    // who sees it through its customer may do so too.
    const { title, reference, meetingId } = visible(c.var, id);
    // A booking without a meeting, or whose meeting is not found, gives a task with an empty list
    // of meetings.
    const meeting = meetingsOf(c.var).find(meetingId ?? '');
    const fields = {
      name: input.name,
      description: `${title} (${reference})`,
      due_on: input.dueOn ?? null,
      meeting_ids: meeting ? [meeting.id] : [],
    };
    return { taskId: addOwnTask(c.var, fields).id };
  });
}

/**
 * Days may be those of any zone: who asks knows where their own begin, and leaves out the rest.
 * What lies ahead comes soonest first, anything else newest first.
 */
function listed(
  caller: MemberContext,
  { from, to, status, typeId, scope, hostUserId, q }: Omit<BookingListQuery, 'limit'>,
): StoredBooking[] {
  if (scope === 'all') demand(caller, 'bookings.admin');
  // The dates parse as midnight UTC and are widened on both sides. In a zone 14 hours ahead the
  // 10th begins at 10:00 UTC on the 9th; in one 12 hours behind it ends at 12:00 UTC on the 11th.
  // Without the extra hours, callers at either edge would miss bookings. A missing end leaves the
  // range open.
  const startsAt = {
    from: from ? new Date(Date.parse(from) - FURTHEST_EAST_MS).toISOString() : '',
    ...(to && { below: new Date(Date.parse(to) + DAY_MS + FURTHEST_WEST_MS).toISOString() }),
  };
  // In any scope but "all", a booking counts as the caller's if they host it or entered it.
  const isListed = (booking: StoredBooking) =>
    scope === 'all' || [booking.hostUserId, booking.createdBy].includes(caller.account.id);
  // An empty search matches everything. Missing guest fields are skipped, and one matching field
  // is enough.
  const matches = ({ title, reference, guest }: StoredBooking) =>
    !q ||
    [title, reference, guest.name, guest.email, guest.company].some(
      (text) => text && containsFolded(text, q),
    );
  return bookingsOf(caller)
    .where({ status, typeId, hostUserId, startsAt }, { orderBy: 'startsAt', descending: !from })
    .filter((booking) => isListed(booking) && matches(booking));
}

/** Whoever sees a customer sees their bookings too, without the visitor. */
function visible(caller: MemberContext, id: string): StoredBooking {
  const booking = bookingsOf(caller).get(id);
  if (isInCharge(caller, booking) || (booking.customerId && may(caller, 'crm.read')))
    return booking;
  // Answers as though the booking were not there, so the refusal does not reveal that it exists.
  throw notFound();
}

function own(caller: MemberContext, id: string): StoredBooking {
  const booking = visible(caller, id);
  // Reached only when visible let the booking through, so a plain refusal tells the caller nothing
  // new.
  if (!isInCharge(caller, booking)) throw forbidden('This is a colleague’s booking.');
  return booking;
}

/** What the team enters waits for no approval. */
function bookVisitor(
  caller: MemberContext,
  { typeId, startsAt, hostUserId, guest }: Asked<'booking'>,
): StoredBooking {
  const type = getType(caller, typeId);
  if (type.status === 'disabled') throw invalid('This booking type is disabled.');
  // The right is asked for whenever a host is named, even if callers name themselves.
  if (hostUserId) demand(caller, 'bookings.admin');
  // Keeps the choice within the type's hosts. With hosts a and b, asking for b leaves [b], asking
  // for c leaves an empty list, and asking for nobody leaves both for pickHost.
  const hostIds = type.hostUserIds.filter((id) => !hostUserId || id === hostUserId);
  return draftOnType(caller, type, {
    startsAt,
    guest,
    hostUserId: pickHost(caller, type, startsAt, { hostIds, isOwnTeam: true }),
  });
}

function appoint(caller: MemberContext, asked: Asked<'appointment'>): StoredBooking {
  const { title, startsAt, endsAt, locationText, withMeeting, withWorld } = asked;
  // A length of exactly the maximum still passes.
  if (Date.parse(endsAt) - Date.parse(startsAt) > MAX_APPOINTMENT_MS)
    throw invalid('An appointment lasts 12 hours at most.');
  // The host is the caller, whatever was sent. Unset options spread nothing, and because the world
  // comes after the meeting, its locationKind wins if both are set.
  return draftBooking(caller, {
    ...{ title, startsAt, endsAt, locationText },
    hostUserId: caller.account.id,
    ...(withMeeting && { locationKind: 'velkari_meeting' }),
    ...(withWorld && {
      locationKind: 'velkari_world',
      worldId: demandOffice(caller, asked.worldId),
    }),
  });
}

function demandCustomer(caller: MemberContext, id: string | null): void {
  if (!id) return;
  // Asked before the lookup, so a caller without the right gets the same refusal whether or not
  // the customer exists.
  demand(caller, 'crm.read');
  if (!customers.find(caller, id)) throw invalid('customerId: no such customer');
}

import { GUEST_PREFIX } from '#contracts/communications/media.ts';
import { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import { linkIn } from '#contracts/language.ts';
import { isOpenBooking } from '#rules/bookings/booking-rules.ts';
import { guestPolicyFromPreset } from '#rules/visitors/guest-policy-rules.ts';
import {
  bookingsOf,
  rightsOf,
  type StoredBooking,
} from '#service/areas/bookings/booking-records.ts';
import { demandGuestsAllowed, guestLinksOf } from '#service/areas/guests/guest-links.ts';
import { endMeeting } from '#service/areas/meetings/ending-meetings.ts';
import { issueGuestToken } from '#service/areas/meetings/meeting-guest-links.ts';
import { meetingsOf, newSeat, seatOf } from '#service/areas/meetings/meetings.ts';
import { createMeeting } from '#service/areas/meetings/new-meetings.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { digest, randomSecret } from '#service/frame/secrets.ts';

const DOOR_OPENS_BEFORE_MS = 15 * MINUTE_MS;
/** Talks run over: the planned end shows nobody out, and keeps nobody from coming back. */
const DOOR_CLOSES_AFTER_MS = 30 * MINUTE_MS;

/** A confirmed booking gets its meeting, a group one for all. Without it the booking still stands. */
export function withMeeting(company: CompanyContext, booking: StoredBooking): StoredBooking {
  if (booking.locationKind !== 'velkari_meeting') return booking;
  const state = (meetingState: string, more = {}) => ({
    ...booking,
    meetingState,
    meetingId: null,
    meetingError: null,
    ...more,
  });
  if (booking.status === 'pending') return state('pending');
  if (booking.status === 'cancelled') return state('cancelled');
  try {
    const shared = groupOf(company, booking).find(({ meetingId }) => meetingId)?.meetingId;
    return state('ready', { meetingId: shared ?? planMeeting(company, booking) });
  } catch (failure) {
    if (!(failure instanceof Refusal)) throw failure;
    return state('failed', { meetingError: failure.message });
  }
}

/** Calls the meeting off, unless others of the group still come or it has begun. */
export function releaseMeeting(company: CompanyContext, booking: StoredBooking): void {
  const meeting = booking.meetingId ? meetingsOf(company).find(booking.meetingId) : undefined;
  const isShared = groupOf(company, booking).some(({ meetingId }) => meetingId === meeting?.id);
  if (meeting?.status === 'scheduled' && !isShared) endMeeting(company, meeting);
}

/** The office that a guest would be let into. */
export function demandOffice(company: CompanyContext, wanted: string | null | undefined): string {
  demandGuestsAllowed(company);
  const { defaultWorldId } = companiesIn(company).get(company.organizationId);
  const id = wanted && worldsOf(company).find(wanted) ? wanted : defaultWorldId;
  if (!id) throw conflict('NO_PUBLISHED_WORLD', 'The company has no published office.');
  return id;
}

/** Made when the visitor is about to come in: such links are short-lived, and bookings move. */
export function entranceLink(company: CompanyContext, booking: StoredBooking): string {
  const now = company.clock.now();
  const isTime =
    Date.parse(booking.startsAt) - DOOR_OPENS_BEFORE_MS <= now && now < doorClosesAt(booking);
  if (booking.status !== 'confirmed' || !isTime)
    throw conflict('NOT_NOW', 'The way in opens 15 minutes before the start.');
  if (booking.locationKind === 'velkari_world') return officeLink(company, booking);
  return meetingLink(company, booking);
}

function doorClosesAt({ endsAt }: StoredBooking): number {
  return Date.parse(endsAt) + DOOR_CLOSES_AFTER_MS;
}

/** Whoever holds the way into the office of a booking that is called off holds nothing. */
export function closeEntrance(company: CompanyContext, { id }: StoredBooking): void {
  if (guestLinksOf(company).find(id)) guestLinksOf(company).update(id, { isRevoked: true });
}

/** One seat for the booking, so that what the host decided about the visitor outlasts a new link. */
function meetingLink(
  company: CompanyContext,
  { id, meetingId, guest, locale }: StoredBooking,
): string {
  const meeting = meetingsOf(company).get(meetingId ?? '');
  const seatId = GUEST_PREFIX + id;
  const seat =
    seatOf(meeting, seatId) ?? newSeat({ id: seatId, name: guest.name ?? '', role: 'guest' });
  const token = issueGuestToken(company, meeting, seat);
  return linkIn(locale, `${company.origin}/meeting/guest#invite=${token}`);
}

/** One guest link for the booking, for the same reason. Anybody can book, so the host lets them in. */
function officeLink(company: CompanyContext, booking: StoredBooking): string {
  const { id, worldId: wanted, hostUserId, guest, locale } = booking;
  const worldId = demandOffice(company, wanted);
  const token = randomSecret();
  guestLinksOf(company).save({
    ...(guestLinksOf(company).find(id) ?? { id, useCount: 0, lastUsedAt: null, isRevoked: false }),
    tokenDigest: digest(token),
    worldId,
    displayName: guest.name,
    guestEmail: guest.email,
    policy: guestPolicyFromPreset(
      'workspace_visitor',
      { worldId, hostUserId },
      { expiresAt: new Date(doorClosesAt(booking)).toISOString(), maxUses: null },
    ),
  });
  return linkIn(locale, `${company.origin}/visit#guest=${token}`);
}

function planMeeting(
  company: CompanyContext,
  { hostUserId, title, startsAt, endsAt, roomId }: StoredBooking,
): string {
  if (!rightsOf(company, hostUserId).includes('communications.create')) {
    throw conflict('HOST_CANNOT_CREATE_MEETINGS', 'The host may not create meetings.');
  }
  const account = accountsIn(company).get(hostUserId);
  const input = MeetingInput.parse({
    title,
    type: 'scheduled',
    startsAt,
    endsAt,
    roomId: roomId || undefined,
  });
  return createMeeting({ ...company, account }, input).id;
}

function groupOf(
  company: CompanyContext,
  { id, typeId, hostUserId, startsAt }: StoredBooking,
): StoredBooking[] {
  const together = typeId ? bookingsOf(company).where({ typeId, hostUserId, startsAt }) : [];
  return together.filter((other) => other.id !== id && isOpenBooking(other));
}

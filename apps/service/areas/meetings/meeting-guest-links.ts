/*
 * Issues tokens that let a guest into one meeting, and resolves them again when a request brings
 * one. issueGuestToken stores a guest seat and puts the ids of the company, the meeting and the
 * seat into the token; guestOf reads them back and loads what they name. The seat therefore has to
 * stay in the meeting for as long as its link should work.
 */
import { randomUUID } from 'node:crypto';
import { GUEST_PREFIX } from '#contracts/communications/media.ts';
import { linkIn } from '#contracts/language.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext, ServiceContext } from '#service/frame/context.ts';
import { bearerOf } from '#service/frame/credentials.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { defineTokens } from '#service/frame/tokens.ts';
import { demandRunning } from './joining.ts';
import { meetingPolicyOf } from './meeting-policy.ts';
import { meetingsOf, newSeat, type StoredMeeting, seatOf, withSeat } from './meetings.ts';

const LINK_LIFETIME_MS = 30 * DAY_MS;

const guestTokens = defineTokens<{ organizationId: string; meetingId: string; seatId: string }>(
  'meeting-guest',
  { lifetimeMs: LINK_LIFETIME_MS },
);

/**
 * Without a given seat, each call adds a new one under an id of its own; with one, the token is
 * issued for that seat.
 */
export function issueGuestToken(
  company: CompanyContext,
  meeting: StoredMeeting,
  seat = newSeat({ id: GUEST_PREFIX + randomUUID(), name: '', role: 'guest' }),
): string {
  demandGuestsAllowed(company);
  demandRunning(meeting);
  // The seat has to be stored, because guestOf refuses a token whose seat is not in the meeting.
  meetingsOf(company).save(withSeat(meeting, seat));
  const { organizationId } = company;
  const grant = { organizationId, meetingId: meeting.id, seatId: seat.id };
  // A missing start parses to NaN, which is turned into 0 so that a number is passed on.
  return guestTokens.issue(company, grant, Date.parse(meeting.startsAt ?? '') || 0);
}

/** For a link that the service itself sends. */
export function issueGuestInvite(caller: MemberContext, meeting: StoredMeeting) {
  // The token stands after the #, a part of the address that browsers do not send to the server.
  const link = `${caller.origin}/meeting/guest#invite=${issueGuestToken(caller, meeting)}`;
  const url = linkIn(caller.company.locale, link);
  return { url, expiresAt: timestamp(caller.clock, LINK_LIFETIME_MS) };
}

/** The guest behind a request's token. A cookie that comes with it counts for nothing. */
export function guestOf(c: { var: ServiceContext; req: { raw: Request } }) {
  const link = guestTokens.peek(c.var, bearerOf(c.req.raw) ?? '');
  if (!link) throw invalidLink();
  // The token, not the request, decides in which company the meeting is looked up.
  const company = { ...c.var, organizationId: link.organizationId };
  const meeting = meetingsOf(company).find(link.meetingId);
  const seat = meeting && seatOf(meeting, link.seatId);
  if (!meeting || !seat) throw invalidLink();
  // Checked again on use, so turning guests off also stops links issued earlier.
  demandGuestsAllowed(company);
  return { company, meeting, seat };
}

function demandGuestsAllowed(company: CompanyContext): void {
  if (meetingPolicyOf(company).externalGuests) return;
  throw new Refusal(403, 'GUESTS_DISABLED', 'Guests from outside the company are not allowed.');
}

function invalidLink(): Refusal {
  return new Refusal(401, 'INVALID_LINK', 'This link has expired or is not valid.');
}

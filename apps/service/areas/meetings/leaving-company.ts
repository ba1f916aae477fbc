import { isGuestIdentity } from '#contracts/communications/media.ts';
import { heirOf, tellHeirs } from '#service/areas/hr/heirs.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { findMember, type Member } from '#service/directory/members.ts';
import { hasPassed } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { opensUntil, settle } from './leaving.ts';
import { linkTo } from './meeting-news.ts';
import {
  isWelcome,
  JOIN_PERMISSION,
  meetingsOf,
  newSeat,
  type StoredMeeting,
  seatOf,
  withSeat,
} from './meetings.ts';

const GOES_ON = ['scheduled', 'waiting', 'active'] as const;

/**
 * What is planned or under way goes on without them, and if they come back, what was said meanwhile
 * is not for them. Where they were the host, somebody else is.
 */
export function passOnMeetings(company: CompanyContext, leaver: Member): void {
  for (const meeting of meetingsWith(company, leaver)) {
    const heirId = meeting.hostId === leaver.accountId && nextHost(company, meeting, leaver);
    // A meeting for nobody else: what it was made for, such as an appointment, decides about it.
    if (heirId === undefined) continue;
    const staying = without(meeting, leaver.accountId);
    if (!heirId) {
      settle(company, staying);
      continue;
    }
    const { id, name } = accountsIn(company).get(heirId);
    const invitees = staying.invitees.filter((invited) => invited !== id);
    const seat = { ...(seatOf(staying, id) ?? newSeat({ id, name })), role: 'host' as const };
    settle(company, withSeat({ ...staying, hostId: id, invitees }, seat));
    if (isBehind(company, meeting)) continue;
    const link = linkTo(meeting);
    tellHeirs(company, leaver, [id], [{ name: meeting.title, link }], link);
  }
}

/** An appointment's own meeting goes with the appointment. */
export function countHosted(company: CompanyContext, member: Member): number {
  return meetingsWith(company, member).filter(
    (meeting) =>
      meeting.hostId === member.accountId &&
      !isBehind(company, meeting) &&
      nextHost(company, without(meeting, member.accountId), member),
  ).length;
}

/** Nobody entered it in its time, as when all met at a table: its new host has nothing to do. */
function isBehind({ clock }: CompanyContext, meeting: StoredMeeting): boolean {
  return meeting.status === 'scheduled' && hasPassed(clock, opensUntil(meeting));
}

function meetingsWith(company: CompanyContext, { accountId }: Member): StoredMeeting[] {
  return GOES_ON.flatMap((status) => meetingsOf(company).where({ status })).filter(
    (meeting) => meeting.type !== 'direct_call' && seatOf(meeting, accountId),
  );
}

function nextHost(
  company: CompanyContext,
  { seats }: StoredMeeting,
  leaver: Member,
): string | undefined {
  const invited = seats.find((seat) => isWelcome(seat) && findMember(company, seat.id));
  if (invited) return invited.id;
  const hasGuests = seats.some(({ id }) => isGuestIdentity(id));
  return hasGuests ? heirOf(company, leaver, 'communications.create', JOIN_PERMISSION) : undefined;
}

function without(meeting: StoredMeeting, accountId: string): StoredMeeting {
  const seats = meeting.seats.filter(({ id }) => id !== accountId);
  return { ...meeting, seats, invitees: meeting.invitees.filter((id) => id !== accountId) };
}

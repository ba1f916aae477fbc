import { isGuestIdentity } from '#contracts/communications/media.ts';
import { type CallStatus, isOver } from '#contracts/communications/meetings.ts';
import { hasPassed, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { saveAndTell, tellInvitees } from './meeting-news.ts';
import { isUnusedLink, meetingsOf, type Seat, type StoredMeeting } from './meetings.ts';

export const EMPTY_ENDS_AFTER_MS = 10 * MINUTE_MS;

/** Whether ending it calls it off: nobody has met yet, though its host may have looked in early. */
export function isStillPlanned(company: CompanyContext, meeting: StoredMeeting): boolean {
  const { status, startsAt, hostId, seats } = meeting;
  if (status === 'scheduled') return true;
  if (isOver(meeting) || !startsAt) return false;
  // A guest who has left is back at the door, by name.
  const hasCome = (seat: Seat) =>
    isGuestIdentity(seat.id) ? !isUnusedLink(seat) : seat.admittedAt !== undefined;
  return (
    !hasPassed(company.clock, startsAt) &&
    !seats.some((seat) => seat.id !== hostId && hasCome(seat))
  );
}

/** A call that still rings is missed; a meeting that was only planned is cancelled. */
export function endMeeting(
  company: CompanyContext,
  meeting: StoredMeeting,
  unanswered: CallStatus = 'cancelled',
): StoredMeeting {
  if (isOver(meeting)) return meeting;
  const isRinging = meeting.callStatus === 'ringing';
  const isPlanned = isStillPlanned(company, meeting);
  const endsAt = timestamp(company.clock);
  // Held ahead of its time, it must not end before it starts.
  const startsAt = meeting.startsAt && meeting.startsAt < endsAt ? meeting.startsAt : endsAt;
  if (isRinging && unanswered !== 'declined') tellInvitees(company, meeting, 'call_missed');
  if (isPlanned) tellInvitees(company, meeting, 'meeting_cancelled');
  return saveAndTell(company, {
    ...meeting,
    status: isPlanned ? 'cancelled' : 'ended',
    ...(!isPlanned && { startsAt, endsAt }),
    ...(meeting.callStatus && { callStatus: isRinging ? unanswered : 'ended' }),
    seats: meeting.seats.map((seat) => ({ ...seat, present: false })),
  });
}

export const closing = defineJob({
  name: 'meetings/close',
  run(company, { id }: { id: string }) {
    const meeting = meetingsOf(company).find(id);
    if (meeting?.status === 'waiting') endMeeting(company, meeting);
  },
});

import { isOver } from '#contracts/communications/meetings.ts';
import { leaveTimesOf } from '#service/areas/hr/personal-calendar.ts';
import { isWelcome, meetingsOf, seatOf } from '#service/areas/meetings/meetings.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { StoredBooking } from './booking-records.ts';
import type { Taken } from './starts-and-buffers.ts';

/** Members plan meetings by their start alone. */
const USUAL_MEETING_MS = HOUR_MS;

const NO_BUFFERS = { bufferBeforeMinutes: 0, bufferAfterMinutes: 0 };

/** What else takes up the hosts' time: approved leave, and the meetings that they take part in. */
export function otherPlansOf(
  company: CompanyContext,
  hostIds: readonly string[],
  startsAt: { from: string; below: string },
) {
  const [first, last] = [startsAt.from.slice(0, 10), startsAt.below.slice(0, 10)];
  const leave = leaveTimesOf(company, hostIds, [first, last]);
  const meetings = meetingsOf(company)
    .where({ startsAt })
    .filter((meeting) => !isOver(meeting) && meeting.type !== 'direct_call');

  /** A booking's own meeting stands in the way as that booking does, and not once more. */
  return (hostId: string, bookings: readonly StoredBooking[]): Taken[] => {
    const booked = new Set(bookings.map(({ meetingId }) => meetingId));
    const attended = meetings.filter(
      (meeting) => isWelcome(seatOf(meeting, hostId)) && !booked.has(meeting.id),
    );
    return [
      ...leave.filter(({ userId }) => userId === hostId),
      ...attended.map(({ startsAt, endsAt }) => ({
        startsAt: startsAt ?? '',
        endsAt: endsAt ?? new Date(Date.parse(startsAt ?? '') + USUAL_MEETING_MS).toISOString(),
      })),
    ].map(({ startsAt, endsAt }) => ({ startsAt, endsAt, ...NO_BUFFERS }));
  };
}

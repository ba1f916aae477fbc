import type { Meeting } from '#contracts/communications/meetings.ts';
import { HOUR_MS } from '#contracts/durations.ts';

const LATE_BY_AT_MOST_MS = HOUR_MS;

type Timed = Pick<Meeting, 'status' | 'startsAt'> & Partial<Pick<Meeting, 'type'>>;

/** Nobody planned it, and nobody is in it: for some minutes more one could come back. */
export function isLeft({ status, type }: Pick<Timed, 'status' | 'type'>): boolean {
  return status === 'waiting' && (type === 'huddle' || type === 'instant');
}

/** What can still be joined, the earliest first and those without a start last. */
export function upcomingMeetings<One extends Timed>(
  meetings: readonly One[],
  now = Date.now(),
): One[] {
  const isAwaited = (meeting: One) =>
    (meeting.status === 'scheduled' || meeting.status === 'waiting') &&
    !isLeft(meeting) &&
    startOf(meeting) >= now - LATE_BY_AT_MOST_MS;
  return meetings
    .filter((meeting) => meeting.status === 'active' || isAwaited(meeting))
    .sort((one, other) => startOf(one) - startOf(other));
}

export function splitSchedule<One extends Timed>(meetings: readonly One[], now = Date.now()) {
  const live = meetings.filter(({ status }) => status === 'active');
  const coming = new Set([...live, ...upcomingMeetings(meetings, now)]);
  const recent = meetings
    .filter((meeting) => !coming.has(meeting))
    .sort((one, other) => (other.startsAt ?? '').localeCompare(one.startsAt ?? ''));
  return { coming: [...coming], recent };
}

function startOf({ startsAt }: Timed): number {
  return startsAt ? Date.parse(startsAt) : Number.MAX_SAFE_INTEGER;
}

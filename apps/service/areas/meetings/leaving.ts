import { isGuestIdentity } from '#contracts/communications/media.ts';
import { isOver } from '#contracts/communications/meetings.ts';
import { RETURN_WITHIN_MS } from '#service/areas/media/media-rooms.ts';
import { hasPassed, MINUTE_MS, SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { closing, EMPTY_ENDS_AFTER_MS, endMeeting } from './ending-meetings.ts';
import { saveAndTell } from './meeting-news.ts';
import { mediaRoomOf, meetingsOf, type StoredMeeting, seatOf, withSeat } from './meetings.ts';

/** As long as a cut connection may take to return. */
export const LOOK_EVERY_MS = RETURN_WITHIN_MS;

/** For a meeting that was planned by its start alone. */
export const LATE_BY_AT_MOST_MS = 30 * MINUTE_MS;

/** An office takes a while to load on a slow line. */
export const RELOADS_WITHIN_MS = 15 * SECOND_MS;

/** Whoever closed their page has left, unless it was only loading again. */
export const clearing = defineJob({
  name: 'meetings/clear-place',
  run(company, { id, identity }: { id: string; identity: string }) {
    const meeting = meetingsOf(company).find(id);
    const isBack = mediaRoomOf(company, id)?.peers.some(({ pass }) => pass.identity === identity);
    if (meeting && !isBack) leave(company, meeting, identity);
  },
});

export function leave(company: CompanyContext, meeting: StoredMeeting, id: string): StoredMeeting {
  const seat = seatOf(meeting, id);
  if (!seat || isOver(meeting)) return meeting;
  if (meeting.type === 'direct_call') {
    return endMeeting(company, meeting, id === meeting.recipientId ? 'declined' : 'cancelled');
  }
  if (seat.admission === 'denied' || seat.admission === 'removed') return meeting;
  if (isGuestIdentity(id)) {
    // The link stays good, but only for the door: what is said after they went is not for them.
    const { admittedAt: _, ...outside } = seat;
    return settle(company, withSeat(meeting, { ...outside, admission: 'invited', present: false }));
  }
  if (seat.admission !== 'waiting') {
    return settle(company, withSeat(meeting, { ...seat, present: false }));
  }
  // A member who stops waiting was never invited.
  return saveAndTell(company, { ...meeting, seats: meeting.seats.filter((one) => one !== seat) });
}

/** Saves it after somebody went: an emptied meeting waits for its start, or for its end. */
export function settle(company: CompanyContext, meeting: StoredMeeting): StoredMeeting {
  const isEmptied = meeting.status === 'active' && !meeting.seats.some(({ present }) => present);
  if (!isEmptied) return saveAndTell(company, meeting);
  const { id, startsAt } = meeting;
  const isEarly = startsAt && !hasPassed(company.clock, startsAt);
  const soon = timestamp(company.clock, EMPTY_ENDS_AFTER_MS);
  const at = [soon, opensUntil(meeting)].sort().at(-1);
  if (!isEarly) closing.schedule(company, { id }, { at, key: id });
  return saveAndTell(company, { ...meeting, status: isEarly ? 'scheduled' : 'waiting' });
}

/** Whoever looked in alone at the start and went again must not shut out those who are late. */
export function opensUntil({ type, startsAt, endsAt }: StoredMeeting): string {
  if (type !== 'scheduled' || !startsAt) return '';
  return endsAt ?? new Date(Date.parse(startsAt) + LATE_BY_AT_MOST_MS).toISOString();
}

/** A lost connection says nothing: who is missing from the room at two looks in a row has left. */
export const looking = defineJob({
  name: 'meetings/look',
  run(company, { id }: { id: string }): void {
    let meeting = meetingsOf(company).find(id);
    if (meeting?.status !== 'active') return;
    const connected = mediaRoomOf(company, id)?.peers.map(({ pass }) => pass.identity) ?? [];
    for (const seat of meeting.seats.filter(({ present }) => present)) {
      const isMissing = !connected.includes(seat.id);
      if (isMissing && seat.isMissing) meeting = leave(company, meeting, seat.id);
      else if (!isOver(meeting)) meeting = withSeat(meeting, { ...seat, isMissing });
    }
    meetingsOf(company).save(meeting);
  },
  planNext(company, { id }): void {
    if (meetingsOf(company).find(id)?.status !== 'active') return;
    looking.schedule(company, { id }, { inMs: LOOK_EVERY_MS, key: id });
  },
});

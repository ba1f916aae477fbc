import { isGuestIdentity } from '#contracts/communications/media.ts';
import type { JoinAnswer } from '#contracts/communications/meeting-calls.ts';
import { isOver } from '#contracts/communications/meetings.ts';
import { RETURN_WITHIN_MS } from '#service/areas/media/media-rooms.ts';
import { issueGrant, type RoomKind } from '#service/areas/media/passes.ts';
import { hasPassed, SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, forbidden, Refusal } from '#service/frame/refusals.ts';
import { defineJob } from '#service/jobs/job.ts';
import {
  closing,
  demandUsable,
  EMPTY_ENDS_AFTER_MS,
  endMeeting,
  saveAndTell,
  tellHostsOfKnock,
} from './meeting-changes.ts';
import { meetingFor, participantOf } from './meeting-views.ts';
import {
  isHostIn,
  mayFollow,
  mediaRoomOf,
  meetingRights,
  meetingsOf,
  newSeat,
  ROOM_KIND,
  type Seat,
  type StoredMeeting,
  seatOf,
  withSeat,
} from './meetings.ts';
import { meetingPolicyOf } from './policy.ts';

/** As long as a cut connection may take to return. */
export const LOOK_EVERY_MS = RETURN_WITHIN_MS;
/** An office takes a while to load on a slow line. */
export const RELOADS_WITHIN_MS = 15 * SECOND_MS;

interface Arrival {
  id: string;
  name: string;
  credentialId: string;
}

export const meetingRooms: RoomKind = {
  name: ROOM_KIND,
  rightsOf(company, { subjectId, identity }) {
    const meeting = meetingsOf(company).find(subjectId);
    const seat = meeting && seatOf(meeting, identity);
    return seat?.present ? meetingRights(company, seat) : undefined;
  },
  pageClosed(company, { subjectId, identity }) {
    const place = { id: subjectId, identity };
    // A guest's page forgets its token, so a guest does not come back.
    const inMs = isGuestIdentity(identity) ? 0 : RELOADS_WITHIN_MS;
    clearing.schedule(company, place, { inMs, key: `${subjectId} ${identity}` });
  },
};

/** Whoever closed their page has left, unless it was only loading again. */
export const clearing = defineJob({
  name: 'meetings/clear-place',
  run(company, { id, identity }: { id: string; identity: string }) {
    const meeting = meetingsOf(company).find(id);
    const isBack = mediaRoomOf(company, id)?.peers.some(({ pass }) => pass.identity === identity);
    if (meeting && !isBack) leave(company, meeting, identity);
  },
});

export function join(company: CompanyContext, meeting: StoredMeeting, who: Arrival): JoinAnswer {
  const { id, name, credentialId } = who;
  demandEntry(company, meeting, id);
  const seat = { ...(seatOf(meeting, id) ?? newSeat({ id, name })), name };
  if (hasToWait(company, meeting, seat)) {
    const asking: Seat = { ...seat, admission: 'waiting' };
    saveAndTell(company, withSeat(meeting, asking));
    if (seat.admission !== 'waiting') tellHostsOfKnock(company, meeting, asking);
    return { waiting: true };
  }
  const grants = meetingRights(company, seat);
  if (!grants) throw forbidden();
  const joined = saveAndTell(company, {
    ...withSeat(meeting, { ...admitted(company, seat), present: true, isMissing: false }),
    status: 'active',
    ...(meeting.recipientId === id && { callStatus: 'active' }),
  });
  looking.schedule(company, { id: meeting.id }, { inMs: LOOK_EVERY_MS, key: meeting.id });
  const pass = { kind: ROOM_KIND, subjectId: meeting.id, identity: id, name, credentialId };
  const participants = joined.seats.filter(({ present }) => present).map(participantOf);
  return {
    ...issueGrant(company, pass),
    meeting: { ...meetingFor(joined, id), participants },
    grants,
  };
}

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

export function admitted(company: CompanyContext, seat: Seat): Seat {
  return {
    ...seat,
    admission: 'admitted',
    admittedAt: seat.admittedAt ?? timestamp(company.clock),
  };
}

export function accessDenied(): Refusal {
  return new Refusal(403, 'MEETING_ACCESS_DENIED', 'You have no access to this meeting.');
}

export function hostRequired(): Refusal {
  return new Refusal(403, 'HOST_REQUIRED', 'Only the host can do this.');
}

export function demandRunning(meeting: StoredMeeting): void {
  if (isOver(meeting)) throw conflict('MEETING_ENDED', 'This meeting has ended.');
}

/** Saves it after somebody went: an emptied meeting waits for its start, or for its end. */
export function settle(company: CompanyContext, meeting: StoredMeeting): StoredMeeting {
  const isEmptied = meeting.status === 'active' && !meeting.seats.some(({ present }) => present);
  if (!isEmptied) return saveAndTell(company, meeting);
  const { id, startsAt } = meeting;
  const isEarly = startsAt && !hasPassed(company.clock, startsAt);
  if (!isEarly) closing.schedule(company, { id }, { inMs: EMPTY_ENDS_AFTER_MS, key: id });
  return saveAndTell(company, { ...meeting, status: isEarly ? 'scheduled' : 'waiting' });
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
    looking.schedule(company, { id }, { inMs: LOOK_EVERY_MS, key: id });
  },
});

function demandEntry(company: CompanyContext, meeting: StoredMeeting, id: string): void {
  const seat = seatOf(meeting, id);
  if (meeting.type === 'direct_call' && !seat) throw accessDenied();
  if (meeting.callStatus === 'missed' || meeting.callStatus === 'cancelled') {
    throw conflict('CALL_EXPIRED', 'This call is no longer ringing.');
  }
  demandRunning(meeting);
  demandUsable(company);
  if (seat?.admission === 'denied' || seat?.admission === 'removed') throw accessDenied();
  if (isHostIn(meeting, id) || seat?.present) return;
  if (meeting.locked && seat?.admission !== 'admitted') {
    throw conflict('MEETING_LOCKED', 'The host has locked this meeting.');
  }
  // The host's place is kept free.
  const others = meeting.seats.filter((one) => one.present || one.id === meeting.hostId);
  if (others.length >= meetingPolicyOf(company).maxParticipants) {
    throw conflict('MEETING_FULL', 'This meeting is full.');
  }
}

function hasToWait(company: CompanyContext, meeting: StoredMeeting, seat: Seat): boolean {
  if (seat.admission === 'admitted') return false;
  if (isGuestIdentity(seat.id)) return seat.isUnasked || meetingPolicyOf(company).waitingRoom;
  return !mayFollow(meeting, seat.id);
}

/*
 * Decides whether somebody is refused, has to wait or gets into a meeting, and what they receive
 * on entering. In join, demandEntry throws before anything is saved, hasToWait turns a newcomer
 * into a knock, and whoever remains gets a present seat, a pass and their rights. The media rooms
 * ask meetingRooms for those rights and report closed pages to it. The refusals and admitted are
 * shared with the actions of the host.
 */
import { isGuestIdentity } from '#contracts/communications/media.ts';
import type { JoinAnswer } from '#contracts/communications/meeting-calls.ts';
import { isOver } from '#contracts/communications/meetings.ts';
import { issueGrant, type RoomKind } from '#service/areas/media/passes.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, forbidden, Refusal } from '#service/frame/refusals.ts';
import { clearing, LOOK_EVERY_MS, looking, RELOADS_WITHIN_MS } from './leaving.ts';
import { saveAndTell, tellHostsOfKnock } from './meeting-news.ts';
import { demandUsable, meetingPolicyOf, mostInMeeting } from './meeting-policy.ts';
import { meetingFor, participantOf } from './meeting-views.ts';
import {
  mayFollow,
  meetingRights,
  meetingsOf,
  newSeat,
  ROOM_KIND,
  type Seat,
  type StoredMeeting,
  seatOf,
  withSeat,
} from './meetings.ts';
import { stopRecordingsOf } from './recordings/recordings.ts';
import { isHostIn } from './who-may-moderate.ts';

interface Arrival {
  id: string;
  name: string;
  credentialId: string;
}

export const meetingRooms: RoomKind = {
  name: ROOM_KIND,
  // The right to be in the room hangs on a present seat, so leaving or being removed takes it
  // away.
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

export function join(company: CompanyContext, meeting: StoredMeeting, who: Arrival): JoinAnswer {
  const { id, name, credentialId } = who;
  demandEntry(company, meeting, id);
  // A returning person keeps their seat with its role and admission, and takes on the name given
  // now.
  const seat = { ...(seatOf(meeting, id) ?? newSeat({ id, name })), name };
  if (hasToWait(company, meeting, seat)) {
    const asking: Seat = { ...seat, admission: 'waiting' };
    saveAndTell(company, withSeat(meeting, asking));
    // A waiting person may ask again and again, but the hosts are told at the first knock alone.
    if (seat.admission !== 'waiting') tellHostsOfKnock(company, meeting, asking);
    return { waiting: true };
  }
  const grants = meetingRights(company, seat);
  if (!grants) throw forbidden();
  if (isGuestIdentity(id)) stopRecordingsOf(company, meeting.id);
  // The meeting is read afresh because stopping recordings may have changed it. Clearing isMissing
  // matters too: left over from an earlier look, it would let the next one count as the second and
  // drop somebody who has just arrived.
  const joined = saveAndTell(company, {
    ...withSeat(meetingsOf(company).get(meeting.id), {
      ...admitted(company, seat),
      present: true,
      isMissing: false,
    }),
    status: 'active',
    ...(meeting.recipientId === id && { callStatus: 'active' }),
  });
  // Starts the regular looks that notice people whose connection is lost for good.
  looking.schedule(company, { id: meeting.id }, { inMs: LOOK_EVERY_MS, key: meeting.id });
  const pass = { kind: ROOM_KIND, subjectId: meeting.id, identity: id, name, credentialId };
  const participants = joined.seats.filter(({ present }) => present).map(participantOf);
  return {
    ...issueGrant(company, pass),
    meeting: { ...meetingFor(company, joined, id), participants },
    grants,
  };
}

export function admitted(company: CompanyContext, seat: Seat): Seat {
  // The first admission time is kept when a member comes back. A guest's leave drops it, so they
  // get a new one.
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

/**
 * Checks run from the meeting as a whole to the single person, and the first that fails decides
 * the answer.
 */
function demandEntry(company: CompanyContext, meeting: StoredMeeting, id: string): void {
  const seat = seatOf(meeting, id);
  if (meeting.type === 'direct_call' && !seat) throw accessDenied();
  // Comes before demandRunning so that a late answer hears that the call expired.
  if (meeting.callStatus === 'missed' || meeting.callStatus === 'cancelled') {
    throw conflict('CALL_EXPIRED', 'This call is no longer ringing.');
  }
  demandRunning(meeting);
  demandUsable(company);
  if (seat?.admission === 'denied' || seat?.admission === 'removed') throw accessDenied();
  // Whoever is already present, as after a reload, gets past the lock and the limit.
  if (isHostIn(meeting, id) || seat?.present) return;
  if (meeting.locked && seat?.admission !== 'admitted') {
    throw conflict('MEETING_LOCKED', 'The host has locked this meeting.');
  }
  // The host's place is kept free.
  const others = meeting.seats.filter((one) => one.present || one.id === meeting.hostId);
  // With a limit of 10, nine people present and an absent host make 10, so the next person is
  // refused.
  if (others.length >= mostInMeeting(company)) {
    throw conflict('MEETING_FULL', 'This meeting is full.');
  }
}

function hasToWait(company: CompanyContext, meeting: StoredMeeting, seat: Seat): boolean {
  // An admission outlives leaving for members, so they need not knock again.
  if (seat.admission === 'admitted') return false;
  if (isGuestIdentity(seat.id)) return seat.isUnasked || meetingPolicyOf(company).waitingRoom;
  return !mayFollow(meeting, seat.id);
}

/*
 * Creates, rings, ends and stores meetings, and keeps notices and the live room in step with the
 * stored record. createMeeting builds the record with its seats and passes it to ring or invite,
 * which schedule jobs and notify people; the result is then stored through saveAndTell. The jobs
 * carry only a meeting's id and load the record afresh when they run, so they act on its state at
 * that moment. endMeeting finishes a meeting through the same saveAndTell, which also withdraws
 * notices that no longer fit.
 */
import { randomUUID } from 'node:crypto';
import type { output } from 'zod';
import type { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import { type CallStatus, isOver } from '#contracts/communications/meetings.ts';
import { chatPresenceOf } from '#service/areas/chat/chat-people.ts';
import { notify, tellNews, withdrawNews } from '#service/areas/notifications/notifications.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { findMember } from '#service/directory/members.ts';
import { hasPassed, MINUTE_MS, SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { defineJob } from '#service/jobs/job.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import {
  isHostIn,
  mediaRoomOf,
  meetingsOf,
  newSeat,
  type Seat,
  type StoredMeeting,
} from './meetings.ts';
import { meetingPolicyOf } from './policy.ts';
import { runningCall } from './running-call.ts';

export const RINGS_FOR_MS = 45 * SECOND_MS;
export const EMPTY_ENDS_AFTER_MS = 10 * MINUTE_MS;
const REMINDS_BEFORE_MS = 10 * MINUTE_MS;

/**
 * Sending and withdrawing both use this kind; if they differed, a knock would stay in the hosts'
 * news after it was settled.
 */
const KNOCK = 'visit_requested';

/**
 * Required makes the optional fields of the context mandatory, so the host's account can be read
 * without a check.
 */
type HostContext = Required<ActorContext>;

/** Checks no rights. Who calls somebody that is calling them, or talking already, is given that. */
export function createMeeting(
  caller: HostContext,
  input: output<typeof MeetingInput>,
): StoredMeeting {
  demandUsable(caller);
  const { worldId, roomId, startsAt, endsAt, ...details } = input;
  // Returned before anything is built, so no second record, job or notice arises for the same
  // call.
  const running = runningCall(caller, input);
  if (running) return running;
  const { id: hostId, name } = caller.account;
  const isCall = details.type === 'direct_call';
  // Duplicates and the host are dropped, so nobody gets two seats: invitees a, b, a with host b
  // leave only a.
  const invitees = [...new Set(details.invitees)].filter((id) => id !== hostId);
  // A call is waiting even if a start was given. Any other meeting is scheduled if it has a start;
  // without one it is waiting and starts now. invitedSeat throws here for somebody who cannot be
  // invited, before a job or notice exists.
  const meeting: StoredMeeting = {
    ...details,
    id: randomUUID(),
    status: startsAt && !isCall ? 'scheduled' : 'waiting',
    startsAt: new Date(startsAt ?? caller.clock.now()).toISOString(),
    endsAt: endsAt ?? null,
    worldId: worldId ? worldsOf(caller).get(worldId).id : null,
    roomId: roomId ?? null,
    invitees,
    hostId,
    locked: false,
    seats: [
      newSeat({ id: hostId, name, role: 'host' }),
      ...invitees.map((id) => invitedSeat(caller, id, isCall)),
    ],
  };
  // ring has to set callStatus before the save, because saveAndTell withdraws the notice of an
  // incoming call whose meeting is not ringing.
  return saveAndTell(caller, isCall ? ring(caller, meeting) : invite(caller, meeting));
}

export function demandUsable(company: CompanyContext): void {
  if (meetingPolicyOf(company).encryption !== 'e2ee_required') return;
  throw conflict('ENCRYPTION_POLICY', 'These calls are not encrypted from end to end.');
}

/** A call that still rings is missed; a meeting that was only planned is cancelled. */
export function endMeeting(
  company: CompanyContext,
  meeting: StoredMeeting,
  unanswered: CallStatus = 'cancelled',
): StoredMeeting {
  // Ending a second time changes nothing: no further notice goes out, and the first end time
  // stays.
  if (isOver(meeting)) return meeting;
  const isRinging = meeting.callStatus === 'ringing';
  const isPlanned = meeting.status === 'scheduled';
  // Planned for 10:00 but held early and ended at 09:55, a meeting gets 09:55 as both its start
  // and its end.
  const endsAt = timestamp(company.clock);
  // Held ahead of its time, it must not end before it starts.
  const startsAt = meeting.startsAt && meeting.startsAt < endsAt ? meeting.startsAt : endsAt;
  // Whoever declined knows of the call already, so only the other outcomes leave a missed-call
  // notice.
  if (isRinging && unanswered !== 'declined') tellInvitees(company, meeting, 'call_missed');
  if (isPlanned) tellInvitees(company, meeting, 'meeting_cancelled');
  // A cancelled plan keeps its planned times. The unanswered status counts only while the call
  // rings; a call that was answered becomes ended, whatever was passed.
  return saveAndTell(company, {
    ...meeting,
    status: isPlanned ? 'cancelled' : 'ended',
    ...(!isPlanned && { startsAt, endsAt }),
    ...(meeting.callStatus && { callStatus: isRinging ? unanswered : 'ended' }),
    seats: meeting.seats.map((seat) => ({ ...seat, present: false })),
  });
}

/** Pages load it again, and whoever is no longer present is shown out of its room. */
export function saveAndTell(company: CompanyContext, meeting: StoredMeeting): StoredMeeting {
  meetingsOf(company).save(meeting);
  // The callback picks the notices to withdraw: an incoming call once it no longer rings, and a
  // knock once the meeting is over or its sender no longer waits at the door.
  withdrawNews(company, linkTo(meeting), ({ kind, actor_user_id }) => {
    if (kind === 'call_incoming') return meeting.callStatus !== 'ringing';
    const isAtDoor = ({ id, admission }: Seat) => id === actor_user_id && admission === 'waiting';
    return kind === KNOCK && (isOver(meeting) || !meeting.seats.some(isAtDoor));
  });
  // Those present hear of it in the room, but an answered call still rings on their other devices.
  const told = meeting.seats
    .filter(({ id, present }) => !present || id === meeting.recipientId)
    .map(({ id }) => id);
  tellNews(company, told);
  // The live room is touched only after the commit, so it does not act on a change that could
  // still be rolled back. If no room is open, nothing happens.
  company.store.afterCommit(() => {
    const room = mediaRoomOf(company, meeting.id);
    room?.invalidate();
    room?.review();
  });
  return meeting;
}

export const missingCall = defineJob({
  name: 'meetings/miss-call',
  run(company, { id }: { id: string }) {
    const meeting = meetingsOf(company).find(id);
    // The call may have been answered or declined since the job was scheduled, so its present
    // state decides.
    if (meeting?.callStatus === 'ringing') endMeeting(company, meeting, 'missed');
  },
});

export const closing = defineJob({
  name: 'meetings/close',
  run(company, { id }: { id: string }) {
    const meeting = meetingsOf(company).find(id);
    // Only a meeting that is still waiting is closed; one that has become active in the meantime
    // goes on.
    if (meeting?.status === 'waiting') endMeeting(company, meeting);
  },
});

export const reminding = defineJob({
  name: 'meetings/remind',
  run(company, { id }: { id: string }) {
    const meeting = meetingsOf(company).find(id);
    if (!meeting || isOver(meeting)) return;
    // Somebody with a seat who is neither the host nor an invitee, such as a guest who came by a
    // link, gets no reminder.
    const absent = meeting.seats.filter(
      (seat) => !seat.present && (seat.id === meeting.hostId || meeting.invitees.includes(seat.id)),
    );
    const ids = absent.map((seat) => seat.id);
    notify(company, ids, news(meeting, 'meeting_reminder'));
  },
});

function invite(caller: HostContext, meeting: StoredMeeting): StoredMeeting {
  const { id, type } = meeting;
  tellInvitees(caller, meeting, 'meeting_invited');
  if (type === 'instant' || type === 'huddle') {
    closing.schedule(caller, { id }, { inMs: EMPTY_ENDS_AFTER_MS, key: id });
  }
  // A start at 10:00 gives 09:50, so a meeting created at 09:55 gets no reminder. startsAt must be
  // set, because toISOString throws on an invalid date; createMeeting fills it in.
  const at = new Date(Date.parse(meeting.startsAt ?? '') - REMINDS_BEFORE_MS).toISOString();
  if (!hasPassed(caller.clock, at)) reminding.schedule(caller, { id }, { at });
  return meeting;
}

function ring(caller: HostContext, meeting: StoredMeeting): StoredMeeting {
  // createMeeting has removed the host, so calling only oneself leaves an empty list. Both
  // refusals come before the job and the notice, so a refused call leaves neither behind.
  const [recipientId] = meeting.invitees;
  if (!recipientId) throw invalid('You cannot call yourself.');
  if (chatPresenceOf(caller, recipientId) === 'dnd') {
    throw conflict('DO_NOT_DISTURB', 'This person does not want to be disturbed.');
  }
  missingCall.schedule(caller, { id: meeting.id }, { inMs: RINGS_FOR_MS });
  tellInvitees(caller, meeting, 'call_incoming');
  return { ...meeting, callStatus: 'ringing', recipientId };
}

/** A visitor who is in an office now can be called, too. */
function invitedSeat(company: CompanyContext, id: string, isCall: boolean): Seat {
  if (findMember(company, id)) return newSeat({ id, name: accountsIn(company).get(id).name });
  const visitor = liveChannelOf(company)
    .sessions(company.organizationId)
    .find(({ participant }) => participant.actorType === 'guest' && participant.actorId === id);
  // A visitor is accepted only for a call; the invitees of other meetings have to be members.
  if (!visitor || !isCall) throw invalid('Somebody you chose is not a member of this company.');
  return newSeat({ id, name: visitor.participant.name, role: 'guest' });
}

/** In the host's name, also when a time-out is the cause. */
function tellInvitees(company: CompanyContext, meeting: StoredMeeting, kind: string): void {
  const account = accountsIn(company).get(meeting.hostId);
  // A visitor who is called has a seat but is no member, and so gets no notice from here.
  const members = meeting.invitees.filter((id) => findMember(company, id));
  const title = meeting.type === 'direct_call' ? account.name : meeting.title;
  notify({ ...company, account }, members, news({ ...meeting, title }, kind));
}

/** For hosts who are elsewhere. Those in the room see who asks. */
export function tellHostsOfKnock(
  company: CompanyContext,
  meeting: StoredMeeting,
  { id, name }: Seat,
): void {
  const hosts = meeting.seats.filter((seat) => isHostIn(meeting, seat.id) && !seat.present);
  const ids = hosts.map((host) => host.id);
  // The visitor has to be the actor of this notice, since saveAndTell compares actor_user_id with
  // the seats still waiting at the door.
  notify({ ...company, account: { id, name } }, ids, news(meeting, KNOCK));
}

function news(meeting: StoredMeeting, kind: string) {
  return { kind, title: meeting.title, link: linkTo(meeting) };
}

/**
 * saveAndTell finds a meeting's notices by this link, so a change to its form would leave those
 * already sent without a match.
 */
function linkTo({ id }: StoredMeeting): string {
  return `meetings?meeting=${id}`;
}

/*
 * Turns the input for a meeting or a direct call into a stored meeting with a seat for the host
 * and for each person invited. If a matching one is already running, that one is handed back and
 * nothing new is made. Otherwise the new meeting passes through ring for a call or invite for
 * anything else, and what comes back is saved. Seats are built before that, so an unsuitable
 * invitee stops everything before anybody is told.
 */
import { randomUUID } from 'node:crypto';
import type { output } from 'zod';
import type { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { findMember, personHasLeft } from '#service/directory/members.ts';
import { hasPassed } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { invalid } from '#service/frame/refusals.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { closing, EMPTY_ENDS_AFTER_MS } from './ending-meetings.ts';
import { saveAndTell, tellInvitees } from './meeting-news.ts';
import { demandUsable } from './meeting-policy.ts';
import { REMINDS_BEFORE_MS, reminding } from './meeting-reminders.ts';
import { newSeat, type Seat, type StoredMeeting } from './meetings.ts';
import { ring } from './ringing-calls.ts';
import { runningCall } from './running-call.ts';

/** Checks no rights. Who calls somebody that is calling them, or talking already, is given that. */
export function createMeeting(
  caller: Required<ActorContext>,
  input: output<typeof MeetingInput>,
): StoredMeeting {
  demandUsable(caller);
  const { worldId, roomId, startsAt, endsAt, ...details } = input;
  const running = runningCall(caller, input);
  if (running) return running;
  const { id: hostId, name } = caller.account;
  const isCall = details.type === 'direct_call';
  // A host h who invites [a, h, a] ends up with [a]. Seats are found by id, so a repeated person
  // or the host among the invitees would get a second seat that lookups never reach.
  const invitees = [...new Set(details.invitees)].filter((id) => id !== hostId);
  // Only a meeting with a start time that is not a call is scheduled. A call is waiting even when
  // a start time was given, and without one the start is now.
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
  return saveAndTell(caller, isCall ? ring(caller, meeting) : invite(caller, meeting));
}

function invite(caller: Required<ActorContext>, meeting: StoredMeeting): StoredMeeting {
  const { id, type } = meeting;
  tellInvitees(caller, meeting, 'meeting_invited');
  // These kinds start without an appointment, so their closing is planned at once, in case nobody
  // comes. The meeting's id serves as the job's key.
  if (type === 'instant' || type === 'huddle') {
    closing.schedule(caller, { id }, { inMs: EMPTY_ENDS_AFTER_MS, key: id });
  }
  const until = meeting.startsAt ?? '';
  const at = new Date(Date.parse(until) - REMINDS_BEFORE_MS).toISOString();
  // A meeting that starts sooner than the reminder's lead time gets no reminder, as its moment has
  // already passed.
  if (!hasPassed(caller.clock, at)) reminding.schedule(caller, { id }, { at, until });
  return meeting;
}

/** A visitor who is in an office now can be called, too. */
function invitedSeat(company: CompanyContext, id: string, isCall: boolean): Seat {
  // Members can be invited to anything, visitors only to a call and only while they have a live
  // session. The order below decides the refusal: an unknown id in a call counts as a person who
  // has left, while any non-member in another meeting is invalid input, even a visitor who is
  // present.
  if (findMember(company, id)) return newSeat({ id, name: accountsIn(company).get(id).name });
  const visitor = liveChannelOf(company)
    .sessions(company.organizationId)
    .find(({ participant }) => participant.actorType === 'guest' && participant.actorId === id);
  if (!visitor && isCall) throw personHasLeft();
  if (!visitor || !isCall) throw invalid('Somebody you chose is not a member of this company.');
  return newSeat({ id, name: visitor.participant.name, role: 'guest' });
}

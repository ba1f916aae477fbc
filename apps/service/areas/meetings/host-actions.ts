/*
 * Carries out what a person in a meeting asks for, from leaving it to changing somebody else's
 * seat. Leaving and declining concern the caller's own place, so they are handled before any
 * rights are checked. The rest passes the check on allowedTo, and all but ending also needs a
 * running meeting. A change to one seat is built as a copy by changed and saved through settle,
 * because removing the last person present empties the meeting.
 */
import { isGuestIdentity } from '#contracts/communications/media.ts';
import type { MeetingAction } from '#contracts/communications/meeting-calls.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, invalid, Refusal } from '#service/frame/refusals.ts';
import { logActivity } from '#service/records/activity.ts';
import { endMeeting, isStillPlanned } from './ending-meetings.ts';
import { accessDenied, admitted, demandRunning, hostRequired } from './joining.ts';
import { leave, settle } from './leaving.ts';
import { saveAndTell } from './meeting-news.ts';
import { allowedTo } from './meeting-views.ts';
import {
  isUnusedLink,
  isWelcome,
  type Seat,
  type StoredMeeting,
  seatOf,
  withSeat,
} from './meetings.ts';

type SeatAction = Extract<MeetingAction, { participantId: string }>['action'];

/**
 * 'admit' is left out because it also needs the time of admission, which admitted takes from the
 * clock.
 */
const SEAT_CHANGES: Record<Exclude<SeatAction, 'admit'>, Partial<Seat>> = {
  deny: { admission: 'denied' },
  remove: { admission: 'removed', present: false },
  mute: { muted: true },
  allow_microphone: { muted: false },
  promote: { role: 'co_host' },
  demote: { role: 'participant' },
};

export function act(
  caller: MemberContext,
  meeting: StoredMeeting,
  request: MeetingAction,
): StoredMeeting {
  const { action } = request;
  if (action === 'leave') return leave(caller, meeting, caller.account.id);
  if (action === 'decline_call') return decline(caller, meeting);
  const { admit, moderate } = allowedTo(caller, meeting);
  if (!(action === 'admit' || action === 'deny' ? admit : moderate)) throw hostRequired();
  if (action === 'end') {
    // Asked before endMeeting, so the answer describes the meeting as it stood until then.
    const isCalledOff = isStillPlanned(caller, meeting);
    const ended = endMeeting(caller, meeting);
    if (isCalledOff)
      logActivity(caller, 'meeting.cancelled', { id: meeting.id, name: meeting.title });
    return ended;
  }
  demandRunning(meeting);
  if (action === 'withdraw_links') {
    const seats = meeting.seats.filter((seat) => !isUnusedLink(seat));
    return saveAndTell(caller, { ...meeting, seats });
  }
  // What gets this far without a participant concerns the lock: 'lock' sets it, anything else
  // opens it.
  if (!('participantId' in request)) {
    return saveAndTell(caller, { ...meeting, locked: action === 'lock' });
  }
  const seat = seatOf(meeting, request.participantId);
  if (!seat) throw notHere();
  // Keeping the door is no right to undo what a host decided.
  if (!moderate && (seat.admission === 'removed' || seat.admission === 'denied'))
    throw hostRequired();
  return settle(caller, withSeat(meeting, changed(caller, seat, request.action)));
}

/** Once it was answered on another device, a late "Decline" must not hang up. */
function decline(caller: MemberContext, meeting: StoredMeeting): StoredMeeting {
  if (meeting.recipientId !== caller.account.id) throw accessDenied();
  return meeting.callStatus === 'ringing' ? endMeeting(caller, meeting, 'declined') : meeting;
}

function changed(caller: MemberContext, seat: Seat, action: SeatAction): Seat {
  // Comes first so that a co-host, who may moderate, still cannot touch the host's seat.
  if (seat.role === 'host') throw conflict('HOST_PROTECTED', 'This cannot be done to the host.');
  if (action === 'admit') return admitted(caller, seat);
  // Another host was quicker to let them in.
  if (action === 'deny' && seat.admission !== 'waiting') return seat;
  if ((action === 'promote' || action === 'demote') && isGuestIdentity(seat.id)) {
    throw invalid('A guest cannot be a host.');
  }
  // A co-host could let themselves in.
  if (action === 'promote' && !isWelcome(seat)) throw notHere();
  // Somebody removed as co-host and admitted again comes back as a participant. When this is
  // false, spreading it adds nothing.
  const loses = action === 'remove' && seat.role === 'co_host' && { role: 'participant' as const };
  return { ...seat, ...SEAT_CHANGES[action], ...loses };
}

function notHere(): Refusal {
  return new Refusal(404, 'PARTICIPANT_NOT_FOUND', 'This person is not here.');
}

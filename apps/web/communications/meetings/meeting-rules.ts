import { CommunicationsUiError } from '#communications/notices/notices.ts';
import type { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import {
  isOver,
  type Meeting,
  type MeetingDetail,
  type MeetingParticipant,
  type MeetingRights,
} from '#contracts/communications/meetings.ts';
import { MINUTE_MS } from '#contracts/durations.ts';
import { deviceTimeZone } from '#contracts/time-zones.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import type { MeetingPeer, PersonTarget } from '#world/state/communications-panel-store.ts';
import { isLeft, upcomingMeetings } from './schedule-rules.ts';

export interface OfficePlace {
  worldId: string;
  roomId?: string | null;
}

export interface MeetingDraft {
  title: string;
  description: string;
  agenda: string;
  invitees: string[];
  /** YYYY-MM-DDTHH:MM in the device's zone; empty to meet now. */
  startsAt: string;
}

/** The form offers quarters of an hour: the one that has just begun still means "now". */
const BEGUN_MS = 15 * MINUTE_MS;

export function demandStartAhead({ startsAt }: MeetingDraft, now = Date.now()): void {
  if (startsAt && Date.parse(startsAt) <= now - BEGUN_MS)
    throw new CommunicationsUiError('START_PASSED');
}

export function meetingInputOf(
  { startsAt, ...draft }: MeetingDraft,
  place: OfficePlace | null,
): MeetingInput {
  return {
    ...draft,
    type: startsAt ? 'scheduled' : 'instant',
    ...(startsAt && { startsAt: new Date(startsAt).toISOString() }),
    timezone: deviceTimeZone(),
    ...(place && { worldId: place.worldId }),
    ...(place?.roomId && { roomId: place.roomId }),
  };
}

export function groupMeetings<One extends Parameters<typeof isLeft>[0] & Pick<Meeting, 'startsAt'>>(
  meetings: readonly One[],
  now = Date.now(),
) {
  const inOrder = meetings.toSorted((one, other) =>
    (one.startsAt ?? '').localeCompare(other.startsAt ?? ''),
  );
  const isLive = (meeting: One) =>
    meeting.status === 'active' || (meeting.status === 'waiting' && !isLeft(meeting));
  // One that nobody came to stays "scheduled" for ever.
  const planned = upcomingMeetings(meetings, now).filter((meeting) => !isLive(meeting));
  const past = inOrder.filter((meeting) => !isLive(meeting) && !planned.includes(meeting));
  return {
    live: inOrder.filter(isLive),
    planned,
    past: past.reverse(),
  };
}

/** Whoever was called has missed a caller who gave up. */
export function callStatusFor({ callStatus, self }: Pick<Meeting, 'callStatus' | 'self'>) {
  const isCalled = self && self.role !== 'host';
  return callStatus === 'cancelled' && isCalled ? 'missed' : callStatus;
}

export type ClosedReason = NonNullable<ReturnType<typeof closedBecause>>;

/** Why the reader cannot join; nothing when they can ask to. */
export function closedBecause(meeting: Meeting) {
  if (meeting.callStatus === 'declined') return 'declined';
  if (meeting.callStatus === 'missed' || meeting.callStatus === 'cancelled') return 'missed';
  if (isOver(meeting)) {
    if (meeting.type === 'direct_call') return 'hungUp';
    return meeting.status === 'cancelled' ? 'cancelled' : 'ended';
  }
  const admission = meeting.self?.admission;
  return admission === 'denied' || admission === 'removed' ? admission : null;
}

/** The service has the last word on each: where it says nothing, the role tells what to offer. */
export function rightsIn(
  meeting: Partial<MeetingDetail>,
  holds: (permission: 'communications.guest.admit' | 'communications.guest.invite') => boolean,
): MeetingRights {
  if (meeting.may) return meeting.may;
  const isInside = isTakingPart(meeting);
  const role = isInside && meeting.self?.role;
  const moderate = role === 'host' || role === 'co_host';
  return {
    moderate,
    admit: moderate || (isInside && holds('communications.guest.admit')),
    inviteGuests: isInside && holds('communications.guest.invite'),
    upload: isInside,
  };
}

/** Whoever stands outside learns nothing of links, files and recordings. */
export function isTakingPart({ self, participants }: Partial<MeetingDetail>): boolean {
  const admission = self?.admission;
  return admission === 'invited' || admission === 'admitted' || Boolean(participants?.length);
}

/** Whom to call again after a call: the other of the two, where the meeting tells who that is. */
export function otherInCall(
  meeting: Pick<MeetingDetail, 'type' | 'title' | 'recipientId' | 'participants'>,
  userId: string,
): PersonTarget | null {
  const { type, recipientId, participants, title } = meeting;
  if (type !== 'direct_call') return null;
  const other = participants?.find(({ actorId }) => actorId !== userId);
  const id = recipientId && recipientId !== userId ? recipientId : other?.actorId;
  return id ? { kind: 'member', id, name: other?.name ?? title } : null;
}

export type PersonInMeeting = Omit<MeetingParticipant, 'actorId'> & { name: string };

/** Those whom the service names, and whoever else is in the room. */
export function peopleIn(
  { participants }: Pick<MeetingDetail, 'participants'>,
  peers: readonly Pick<MeetingPeer, 'identity' | 'name'>[],
): PersonInMeeting[] {
  const named = (participants ?? []).flatMap(({ name, ...rest }) =>
    name ? { ...rest, name } : [],
  );
  const others = peers.filter(({ identity }) => !named.some(({ id }) => id === identity));
  return [...named, ...others.map(({ identity: id, name }) => ({ id, name, present: true }))];
}

/** Appointments with customers that go with it when it is called off. */
export function bookingsIn({ reliedOnBy = [] }: Pick<MeetingDetail, 'reliedOnBy'>): string {
  return reliedOnBy.map(({ name }) => isolateText(name)).join(' · ');
}

import { isGuestIdentity, type MediaPermissions } from '#contracts/communications/media.ts';
import type { Meeting, MeetingParticipant } from '#contracts/communications/meetings.ts';
import type { PolicyParts } from '#contracts/visitors/guest-policy.ts';
import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { meetingPolicyOf } from './meeting-policy.ts';

export const JOIN_PERMISSION = 'communications.meeting.join';
export const ROOM_KIND = 'meeting';

/** One person's part in a meeting. */
export interface Seat extends Omit<Required<MeetingParticipant>, 'actorId'> {
  admittedAt?: string;
  /** For a visitor of the office: what their link allows, within the company's policy. */
  allowed?: PolicyParts['meetings'];
  /** A visitor whom nobody asked to this very meeting waits, whatever the company's policy. */
  isUnasked?: boolean;
  /** Present by this record, but was not in the media room at the last look. */
  isMissing?: boolean;
}

export interface StoredMeeting extends Omit<Meeting, 'self' | 'hostName'> {
  hostId: string;
  locked: boolean;
  seats: Seat[];
}

export const meetingsOf = companyCollection<StoredMeeting>('meetings', {
  indexes: [['callStatus'], ['status'], ['startsAt']],
});

/** Nothing while nobody is connected. */
export function mediaRoomOf(company: CompanyContext, subjectId: string) {
  const { organizationId } = company;
  return mediaRoomsOf(company).find({ organizationId, kind: ROOM_KIND, subjectId });
}

/** Nothing for somebody who may not be in meetings. */
export function meetingRights(company: CompanyContext, seat: Seat): MediaPermissions | undefined {
  const { externalGuests, video, screenSharing } = meetingPolicyOf(company);
  const rights = { audio: !seat.muted, video, screen: screenSharing, data: true, subscribe: true };
  if (isGuestIdentity(seat.id)) return externalGuests ? narrowed(rights, seat) : undefined;
  const member = findMember(company, seat.id);
  const held = member ? permissionsOf(company, member) : [];
  if (!held.includes(JOIN_PERMISSION)) return undefined;
  return { ...rights, screen: screenSharing && held.includes('communications.screen.share') };
}

function narrowed(rights: MediaPermissions, { allowed }: Seat): MediaPermissions {
  if (!allowed) return rights;
  return {
    ...rights,
    audio: rights.audio && allowed.microphone,
    video: rights.video && allowed.camera,
    screen: rights.screen && allowed.screenShare,
    data: allowed.meetingChat,
  };
}

/** The ids of all who are in a meeting or a call now. */
export function idsInMeetings(company: CompanyContext): Set<string> {
  const seats = meetingsOf(company)
    .where({ status: 'active' })
    .flatMap((meeting) => meeting.seats);
  return new Set(seats.filter(({ present }) => present).map(({ id }) => id));
}

export function seatOf(meeting: StoredMeeting, id: string): Seat | undefined {
  return meeting.seats.find((seat) => seat.id === id);
}

export function newSeat(details: Pick<Seat, 'id' | 'name'> & Partial<Seat>): Seat {
  return { role: 'participant', admission: 'invited', present: false, muted: false, ...details };
}

/** In place of that person's seat, or as a further one. */
export function withSeat(meeting: StoredMeeting, seat: Seat): StoredMeeting {
  const seats = seatOf(meeting, seat.id)
    ? meeting.seats.map((other) => (other.id === seat.id ? seat : other))
    : [...meeting.seats, seat];
  return { ...meeting, seats };
}

export function isWelcome(seat: Seat | undefined): boolean {
  return seat?.admission === 'invited' || seat?.admission === 'admitted';
}

/** Whether they may read its agenda and see who takes part. */
export function mayFollow(meeting: StoredMeeting, id: string): boolean {
  const seat = seatOf(meeting, id);
  // A link alone tells a guest nothing.
  if (isGuestIdentity(id)) return seat?.admission === 'admitted';
  return seat ? isWelcome(seat) : isOpenToAll(meeting);
}

/** A group's huddle has no waiting room for its members, and is as private as the group. */
function isOpenToAll({ type, waitingRoom, invitees }: StoredMeeting): boolean {
  const isPrivate = type === 'direct_call' || (type === 'huddle' && invitees.length > 0);
  return !isPrivate && !waitingRoom;
}

/** The seat of a guest link that nobody has come by yet. */
export function isUnusedLink({ name }: Seat): boolean {
  return name === '';
}

import type { MediaPermissions } from '#contracts/media.ts';
import type { RoomKind } from '#service/areas/media/passes.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

export const JOIN_PERMISSION = 'communications.meeting.join';
/** Those that begin at once and ring nobody. */
export const MEETING_TYPES = ['instant', 'huddle', 'team'] as const;

export interface Meeting {
  id: string;
  title: string;
  type: (typeof MEETING_TYPES)[number];
  status: 'waiting' | 'active' | 'ended';
  worldId: string | null;
  roomId: string | null;
  /** Account ids, here and below. */
  hostId: string;
  invitees: string[];
  /** Who has joined and not left since. */
  presentIds: string[];
  /** With it, only the host and those invited get in. */
  waitingRoom: boolean;
}

export const meetingsOf = companyCollection<Meeting>('meetings');

export const meetingRooms: RoomKind = {
  name: 'meeting',
  rightsOf(company, { subjectId, identity }) {
    const isPresent = meetingsOf(company).find(subjectId)?.presentIds.includes(identity);
    return isPresent ? meetingRights(company, identity) : undefined;
  },
};

/** Nothing for somebody who may not be in meetings. */
export function meetingRights(
  company: CompanyContext,
  accountId: string,
): MediaPermissions | undefined {
  const member = findMember(company, accountId);
  const held = member ? permissionsOf(company, member) : [];
  if (!held.includes(JOIN_PERMISSION)) return undefined;
  const screen = held.includes('communications.screen.share');
  return { audio: true, video: true, screen, data: true, subscribe: true };
}

export function isOpenTo(meeting: Meeting, accountId: string): boolean {
  return (
    !meeting.waitingRoom || meeting.hostId === accountId || meeting.invitees.includes(accountId)
  );
}

/** As this person is told of it. */
export function meetingFor({ hostId, presentIds, ...meeting }: Meeting, accountId: string) {
  const role = hostId === accountId ? 'host' : 'participant';
  const admission = presentIds.includes(accountId) ? 'admitted' : 'invited';
  return { ...meeting, self: { role, admission } };
}

import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { isWelcome, type StoredMeeting, seatOf } from './meetings.ts';

export function isHostIn(meeting: StoredMeeting, id: string): boolean {
  const role = seatOf(meeting, id)?.role;
  return role === 'host' || role === 'co_host';
}

/** Moderators act as hosts wherever they are welcome, but not in a call between two. */
export function mayModerate(caller: MemberContext, meeting: StoredMeeting): boolean {
  const { id } = caller.account;
  if (isHostIn(meeting, id)) return true;
  const isInside = meeting.type !== 'direct_call' && isWelcome(seatOf(meeting, id));
  return isInside && may(caller, 'communications.meeting.moderate');
}

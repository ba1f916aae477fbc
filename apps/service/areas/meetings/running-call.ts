import type { output } from 'zod';
import type { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import { MOST_INVITEES } from '#contracts/communications/meeting-limits.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import type { ActorContext } from '#service/frame/context.ts';
import { meetingsOf, type StoredMeeting } from './meetings.ts';

/** Whoever begins a huddle takes this long to enter it. */
const ENTERS_WITHIN_MS = 30 * SECOND_MS;

/** The same call, begun by somebody else: people who press "Call" within a second must meet. */
export function runningCall(
  caller: Required<ActorContext>,
  { type, title, invitees }: output<typeof MeetingInput>,
): StoredMeeting | undefined {
  const ownId = caller.account.id;
  const meetings = meetingsOf(caller);
  if (type === 'direct_call') {
    return meetings
      .where({ callStatus: 'ringing' })
      .find(({ hostId, recipientId }) => recipientId === ownId && invitees.includes(hostId));
  }
  if (type !== 'huddle') return undefined;
  const group = [ownId, ...invitees];
  const isEntered = ({ status, startsAt }: StoredMeeting) =>
    status === 'active' || Date.parse(startsAt ?? '') > caller.clock.now() - ENTERS_WITHIN_MS;
  return [...meetings.where({ status: 'active' }), ...meetings.where({ status: 'waiting' })].find(
    (meeting) =>
      meeting.type === 'huddle' &&
      meeting.title === title &&
      isEntered(meeting) &&
      isSameGroup([meeting.hostId, ...meeting.invitees], group),
  );
}

/** Each lists a caller and whom they invite: of a large group, not quite the same people. */
export function isSameGroup(one: readonly string[], other: readonly string[]): boolean {
  const [people, others] = [new Set(one), new Set(other)];
  const missing = [...people].filter((id) => !others.has(id)).length;
  return people.size === others.size && missing <= (people.size > MOST_INVITEES ? 1 : 0);
}

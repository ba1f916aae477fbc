/*
 * Decides which of the host's meetings a visitor may enter, and makes the address for it. There
 * are two ways to a first seat: somebody else shared the meeting in a chat with the visitor, or it
 * is the one that `meetingOnOffer` gives to a guest who came for a meeting. Either way it must be
 * a meeting of their own host.
 */
import { meetingIdFromText } from '#rules/visitors/visit-chat-rules.ts';
import { messagesOf } from '#service/areas/chat/chat-records.ts';
import { placesOf } from '#service/areas/chat/conversations.ts';
import { meetingsOf, type StoredMeeting } from '#service/areas/meetings/meetings.ts';
import { seatVisitor, visitorSeatIn } from '#service/areas/meetings/visitor-seats.ts';
import { notPartOfVisit, type Visitor, visitAllows } from './guest-tokens.ts';
import { chatterOf } from './visit-chatter.ts';
import { type StoredVisit, visitsOf } from './visits.ts';

/** A guest for meetings only has no chat in which to be told. A huddle is among colleagues. */
export function meetingOnOffer({ company, visit }: Visitor): StoredMeeting | undefined {
  const isWaitingForOne = visit.kind === 'meeting' && visit.status === 'active';
  if (!isWaitingForOne || !visitAllows(visit, 'communications.meeting.join')) return undefined;
  // With several active meetings, the last in the list is offered. Huddles are left out only here;
  // one that was shared in chat can still be joined.
  return meetingsOf(company)
    .where({ status: 'active' })
    .findLast((meeting) => isHostsMeeting(visit, meeting) && meeting.type !== 'huddle');
}

/** Gives the way in. The meeting on offer may be about anything, so its host is always asked. */
export function joinHostsMeeting(visitor: Visitor, meetingId: string): string {
  const { company, visit } = visitor;
  const meeting = meetingsOf(company).find(meetingId);
  // This check comes before the seat is looked at, so even a visitor with a seat cannot pass with
  // another host's meeting.
  if (!meeting || !isHostsMeeting(visit, meeting)) throw notPartOfVisit();
  const isShared = wasSharedWith(visitor, meetingId);
  // Whoever has a seat comes back in without a new check and without being counted twice:
  // `meetingsJoined` goes from unset to 1 at the first entry and stays 1 on a return.
  if (!visitorSeatIn(meeting, visit.id)) {
    if (!isShared && meetingOnOffer(visitor)?.id !== meetingId) throw notPartOfVisit();
    visitsOf(company).save({ ...visit, meetingsJoined: (visit.meetingsJoined ?? 0) + 1 });
  }
  const { id, displayName: name, policy } = visit;
  // `isUnasked` is true when no message shared the meeting with this visitor, so a guest who takes
  // the offer is marked and one who was sent it is not.
  const seat = { id, name, allowed: policy.meetings, isUnasked: !isShared };
  return `${company.origin}/meeting/guest#invite=${seatVisitor(company, meeting, seat)}`;
}

function isHostsMeeting({ policy }: StoredVisit, { hostId, type }: StoredMeeting): boolean {
  return hostId === policy.scope.hostUserId && type !== 'direct_call';
}

/**
 * Searches the messages of every conversation in which the visitor has a place. Their own messages
 * do not count, or writing down a meeting's id would be enough to get in.
 */
function wasSharedWith(visitor: Visitor, meetingId: string): boolean {
  return placesOf(chatterOf(visitor))
    .flatMap(({ conversation }) =>
      messagesOf(visitor.company).where({ conversationId: conversation.id }),
    )
    .some(
      ({ senderId, body }) =>
        senderId !== visitor.visit.id && meetingIdFromText(body) === meetingId,
    );
}

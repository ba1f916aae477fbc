/*
 * Starts a direct call ringing and gives it up as missed if it still rings once the time is over.
 * `ring` checks the recipient first, then schedules the job and tells the invitee. It returns a
 * changed copy of the meeting without saving it here, so storing the ringing state is left to its
 * caller.
 */
import { chatPresenceOf } from '#service/areas/chat/chat-presence.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import type { ActorContext } from '#service/frame/context.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { defineJob } from '#service/jobs/job.ts';
import { endMeeting } from './ending-meetings.ts';
import { tellInvitees } from './meeting-news.ts';
import { meetingsOf, type StoredMeeting } from './meetings.ts';

export const RINGS_FOR_MS = 45 * SECOND_MS;

export const missingCall = defineJob({
  name: 'meetings/miss-call',
  run(company, { id }: { id: string }) {
    const meeting = meetingsOf(company).find(id);
    // The state is read when the job runs: a meeting that is gone or no longer ringing is left
    // alone.
    if (meeting?.callStatus === 'ringing') endMeeting(company, meeting, 'missed');
  },
});

export function ring(caller: Required<ActorContext>, meeting: StoredMeeting): StoredMeeting {
  const [recipientId] = meeting.invitees;
  if (!recipientId) throw invalid('You cannot call yourself.');
  if (chatPresenceOf(caller, recipientId) === 'dnd') {
    throw conflict('DO_NOT_DISTURB', 'This person does not want to be disturbed.');
  }
  missingCall.schedule(caller, { id: meeting.id }, { inMs: RINGS_FOR_MS });
  tellInvitees(caller, meeting, 'call_incoming');
  return { ...meeting, callStatus: 'ringing', recipientId };
}

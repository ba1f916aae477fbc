/*
 * Starts support sessions and keeps them in a collection of the company. The meeting is created
 * first because the session stores its id; both are returned together.
 */
import { randomUUID } from 'node:crypto';
import type { input } from 'zod';
import { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { createMeeting } from './new-meetings.ts';

export interface StoredSession {
  id: string;
  meetingId: string;
  agentId: string | null;
  ticketId?: string;
}

export const sessionsOf = companyCollection<StoredSession>('support-sessions');

/** One that is started for a ticket has its agent already. */
export function startSupportSession(
  caller: MemberContext,
  details: input<typeof MeetingInput>,
  ticketId?: string,
) {
  // `type` comes after the spread, so whatever type the details name, the result is a support
  // meeting. Parsing here also refuses details that do not fit the form.
  const meeting = createMeeting(caller, MeetingInput.parse({ ...details, type: 'support' }));
  const agentId = ticketId ? caller.account.id : null;
  const session = sessionsOf(caller).save({
    id: randomUUID(),
    meetingId: meeting.id,
    agentId,
    ticketId,
  });
  return { session, meeting };
}

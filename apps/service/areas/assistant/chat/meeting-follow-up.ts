/*
 * Opens a thread, puts a fixed question about one meeting into it as the member's own message, and
 * stores the reply below. Each call opens another thread.
 */
import { AILUNE } from '#service/areas/assistant/agents.ts';
import { replyTo } from '#service/areas/assistant/replies.ts';
import { addMessage, addReply, openThread } from '#service/areas/assistant/threads.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { sayingIn } from '#service/records/assistant-help.ts';

/** Asks about the meeting for the member. Gives the thread that holds question and answer. */
export function followUpMeeting(member: MemberContext, meetingId: string): string {
  const say = sayingIn(member.company.locale);
  const body = say('Summarize this meeting.', 'لخّصي هذا الاجتماع.');
  const title = say('Meeting follow-up', 'متابعة الاجتماع');
  const thread = openThread(member, { agent: AILUNE, title });
  addMessage(member, { threadId: thread.id, role: 'user', body });
  // The question says only "this meeting"; the page tells replyTo which one is meant.
  const page = { entityType: 'meeting', entityId: meetingId };
  addReply(member, thread, replyTo(member, body, page));
  return thread.id;
}

/*
 * Offers two separate sets of operations on a company scope, one for meetings and one for
 * conversations. Both take their routes from contracts, except for the open `request` of meetings,
 * which accepts a path from the caller.
 */
import { callsIn } from '#contracts/calling/caller.ts';
import type { ChatCalls } from '#contracts/communications/chat-calls.ts';
import type { MeetingCalls } from '#contracts/communications/meeting-calls.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function meetingsApi(company: ApiScope) {
  const call = callsIn<MeetingCalls>(company);
  const api = company.under('communications/');
  return {
    list: call('GET communications/meetings'),
    get: call('GET communications/meetings/:id'),
    // The path is relative to `communications/`, so `meetings/m1` reaches
    // `communications/meetings/m1`. `Answer` is the caller's own claim, unknown unless named.
    request: <Answer = unknown>(path: string, body?: unknown) => api.request<Answer>(path, body),
  };
}

export function conversationsApi(company: ApiScope) {
  const call = callsIn<ChatCalls>(company);
  return {
    list: call('GET communications/conversations'),
    direct: call('POST communications/conversations/direct'),
    group: call('POST communications/conversations/group'),
    // The conversation id fills `:id` in the path, and the member ids are wrapped into the body.
    addParticipants: (conversationId: string, memberIds: string[]) =>
      call('POST communications/conversations/:id/participants')(conversationId, { memberIds }),
    leave: call('DELETE communications/conversations/:id/participants'),
    messages: call('GET communications/conversations/:id/messages'),
    send: call('POST communications/conversations/:id/messages'),
    read: call('POST communications/conversations/:id/read', { repeatable: true }),
  };
}

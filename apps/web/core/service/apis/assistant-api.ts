/*
 * Gathers the assistant's operations for one company in a single flat object, put together from
 * groups for threads, approvals, check-ins and employees. Nearly all of them go through one typed
 * `call`, which the groups share; asking a question is the exception, since its answer arrives as
 * a stream of events. Because the groups are spread into the same object, a name used in two of
 * them would silently replace the earlier one.
 */
import type { AiAdminCalls } from '#contracts/assistant/ai-admin-calls.ts';
import type { LifecycleAction } from '#contracts/assistant/ai-employees.ts';
import type { AskEvent, AskRequest, Decision, Feedback } from '#contracts/assistant/assistant.ts';
import type { AssistantCalls, ThreadFilter } from '#contracts/assistant/assistant-calls.ts';
import { type Caller, callsIn } from '#contracts/calling/caller.ts';
import type { ConversationCalls } from '#contracts/support/conversation-calls.ts';
import type { ApiScope } from '#core/service/api-scope.ts';
import { readEventStream } from '#core/service/event-stream.ts';

type Calls = AssistantCalls & AiAdminCalls & ConversationCalls;
type Call = Caller<Calls>;

/**
 * Derived from the function, so an operation added to a group becomes part of the type without
 * being declared again.
 */
export type AssistantApi = ReturnType<typeof assistantApi>;

export function assistantApi(company: ApiScope) {
  // The two differ in where their paths begin. `api` already holds the prefix, so `ask` reaches
  // `ailune/ask`; `call` starts at the company, so its paths spell out `ailune/` themselves.
  const api = company.under('ailune/');
  const call = callsIn<Calls>(company);
  return {
    status: call('GET ailune/status'),
    settings: call('GET ailune/settings'),
    saveSettings: call('PUT ailune/settings'),
    countOlder: call('GET ailune/settings/older'),
    briefing: call('GET ailune/briefing'),
    saveBriefing: call('PUT ailune/briefing'),
    meetingFollowUp: call('POST ailune/meetings/:id/follow-up'),
    worldAgents: call('GET ailune/world/:worldId/agents'),
    checkinSettings: call('GET ailune/checkins/settings'),
    saveCheckinSettings: call('PUT ailune/checkins/settings'),
    voiceStart: call('POST ailune/voice/sessions'),
    voiceHeartbeat: call('POST ailune/voice/sessions/:id/heartbeat', { repeatable: true }),
    voiceEnd: call('POST ailune/voice/sessions/:id/end'),
    ...threadOperations(call, api),
    ...approvalOperations(call),
    ...checkinOperations(call),
    ...employeeOperations(call),
  };
}

function threadOperations(call: Call, api: ApiScope) {
  return {
    /** A text as filter is the agent's id. */
    threads: (filter: ThreadFilter | string = {}) =>
      call('GET ailune/threads')(typeof filter === 'string' ? { agentId: filter } : filter),
    thread: call('GET ailune/threads/:id'),
    // Callers pass plain values; the id fills `:id` in the path and the title becomes the body.
    rename: (threadId: string, title: string) =>
      call('PATCH ailune/threads/:id')(threadId, { title }),
    archive: call('DELETE ailune/threads/:id'),
    feedback: (messageId: string, value: Feedback) =>
      call('POST ailune/messages/:id/feedback', { repeatable: true })(messageId, { value }),
    /** Resolves when the answer has ended. The question's `requestId` is its idempotency key. */
    async ask(body: AskRequest, onEvent: (event: AskEvent) => void, signal?: AbortSignal) {
      // `response` adds no idempotency key of its own, unlike `send`, so it is set here. Asking
      // again with the same `requestId` carries the same key.
      const headers = { Accept: 'text/event-stream', 'Idempotency-Key': body.requestId };
      const init = { method: 'POST', headers, body: JSON.stringify(body), signal };
      // Waits first for the response and then for the end of the stream, handing over events in
      // between. The cast is no check: an event is taken to be an `AskEvent` as it arrives.
      await readEventStream(await api.response('ask', init), (event) => onEvent(event as AskEvent));
    },
  };
}

function approvalOperations(call: Call) {
  return {
    // Without arguments it asks for the pending ones, and names no conversation.
    approvals: (status: 'pending' | 'all' = 'pending', conversationId?: string) =>
      call('GET ailune/approvals')({ status, conversationId }),
    // One decision for all the ids in one request, with no reason; `decide` takes a single
    // approval and can give one.
    decideAll: (ids: string[], decision: Decision) =>
      call('POST ailune/approvals/decide-all')({ ids, decision }),
    // A reason left out is sent as an empty text, so the field is always in the body.
    decide: (approvalId: string, decision: Decision, reason = '') =>
      call('POST ailune/approvals/:id/decision')(approvalId, { decision, reason }),
  };
}

function checkinOperations(call: Call) {
  return {
    checkinToday: call('GET ailune/checkins/today'),
    checkinAnswer: call('POST ailune/checkins/today/answer'),
    checkinConfirm: call('POST ailune/checkins/today/confirm'),
    checkinSnooze: call('POST ailune/checkins/today/snooze'),
    checkinSkip: call('POST ailune/checkins/today/skip'),
    // Wraps the bare week as the call's parameter; left out, it is passed on as undefined.
    checkinsMine: (week?: string) => call('GET ailune/checkins/mine')({ week }),
    checkinsTeam: (week?: string) => call('GET ailune/checkins/team')({ week }),
    checkinDrafts: call('GET ailune/checkins/drafts'),
    postCheckinDraft: call('POST ailune/checkins/drafts/:id/post'),
    dismissCheckinDraft: call('POST ailune/checkins/drafts/:id/dismiss'),
  };
}

function employeeOperations(call: Call) {
  return {
    employees: call('GET ailune/employees'),
    hiringOptions: call('GET ailune/employees/options'),
    hire: call('POST ailune/employees'),
    employee: call('GET ailune/employees/:id'),
    update: call('PATCH ailune/employees/:id'),
    // The action is the last part of the path, so the call can be made only once the action is
    // known. `LifecycleAction` limits which paths can come about.
    lifecycle: (employee: string, action: LifecycleAction) =>
      call(`POST ailune/employees/:id/${action}`)(employee),
    memories: call('GET ailune/employees/:id/memories'),
    forget: call('DELETE ailune/employees/:id/memories/:memoryId'),
    returnToAi: call('POST ailune/employees/:employeeId/conversations/:id/return', {
      repeatable: true,
    }),
  };
}

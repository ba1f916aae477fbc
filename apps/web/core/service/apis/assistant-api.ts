import type { AskEvent, AskRequest, Decision, Feedback } from '#contracts/assistant/assistant.ts';
import type { AssistantCalls, ThreadFilter } from '#contracts/assistant/assistant-calls.ts';
import { encoded } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';
import { readEventStream } from '#core/service/event-stream.ts';
import { type Caller, callsIn } from '#core/service/typed-calls.ts';

type Call = Caller<AssistantCalls>;

export type AssistantApi = ReturnType<typeof assistantApi>;

export function assistantApi(company: ApiScope) {
  const api = company.under('ailune/');
  const call = callsIn<AssistantCalls>(company);
  return {
    status: call('GET ailune/status'),
    settings: () => api.get('settings'),
    saveSettings: (body: object) => api.put('settings', body),
    briefing: call('GET ailune/briefing'),
    saveBriefing: call('PUT ailune/briefing'),
    meetingFollowUp: (meetingId: string) => api.post(encoded`meetings/${meetingId}/follow-up`),
    worldAgents: (worldId: string) => api.get(encoded`world/${worldId}/agents`),
    checkinSettings: () => api.get('checkins/settings'),
    saveCheckinSettings: (body: object) => api.put('checkins/settings', body),
    voiceStart: call('POST ailune/voice/sessions'),
    voiceHeartbeat: call('POST ailune/voice/sessions/:id/heartbeat'),
    voiceEnd: call('POST ailune/voice/sessions/:id/end'),
    ...threadOperations(call, api),
    ...approvalOperations(call),
    ...checkinOperations(call),
    ...employeeOperations(api.under('employees')),
  };
}

function threadOperations(call: Call, api: ApiScope) {
  return {
    /** A text as filter is the agent's id. */
    threads: (filter: ThreadFilter | string = {}) =>
      call('GET ailune/threads')(typeof filter === 'string' ? { agentId: filter } : filter),
    thread: call('GET ailune/threads/:id'),
    rename: (threadId: string, title: string) =>
      call('PATCH ailune/threads/:id')(threadId, { title }),
    archive: call('DELETE ailune/threads/:id'),
    feedback: (messageId: string, value: Feedback) =>
      call('POST ailune/messages/:id/feedback')(messageId, { value }),
    /** Resolves when the answer has ended. The question's `requestId` is its idempotency key. */
    async ask(body: AskRequest, onEvent: (event: AskEvent) => void, signal?: AbortSignal) {
      const headers = { Accept: 'text/event-stream', 'Idempotency-Key': body.requestId };
      const init = { method: 'POST', headers, body: JSON.stringify(body), signal };
      await readEventStream(await api.response('ask', init), (event) => onEvent(event as AskEvent));
    },
  };
}

function approvalOperations(call: Call) {
  return {
    approvals: (status: 'pending' | 'all' = 'pending', conversationId?: string) =>
      call('GET ailune/approvals')({ status, conversationId }),
    decideAll: (ids: string[], decision: Decision) =>
      call('POST ailune/approvals/decide-all')({ ids, decision }),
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
    checkinsMine: (week?: string) => call('GET ailune/checkins/mine')({ week }),
    checkinsTeam: (week?: string) => call('GET ailune/checkins/team')({ week }),
    checkinDrafts: call('GET ailune/checkins/drafts'),
    postCheckinDraft: call('POST ailune/checkins/drafts/:id/post'),
    dismissCheckinDraft: call('POST ailune/checkins/drafts/:id/dismiss'),
  };
}

function employeeOperations(employees: ApiScope) {
  const one = (employee: string) => employees.under(encoded`/${employee}`);
  return {
    employees: () => employees.get(''),
    hiringOptions: () => employees.get('/options'),
    hire: (body: object) => employees.post('', body),
    employee: (employee: string) => one(employee).get(''),
    update: (employee: string, body: object) => one(employee).patch('', body),
    lifecycle: (employee: string, action: 'pause' | 'resume' | 'terminate') =>
      one(employee).post(`/${action}`),
    memories: (employee: string) => one(employee).get('/memories'),
    forget: (employee: string, memoryId: string) =>
      one(employee).delete(encoded`/memories/${memoryId}`),
    returnToAi: (employee: string, conversationId: string) =>
      one(employee).post(encoded`/conversations/${conversationId}/return`),
  };
}

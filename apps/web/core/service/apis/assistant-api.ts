import { encoded, fixedQuery } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';
import { readEventStream } from '#core/service/event-stream.ts';

interface ThreadFilter {
  agentId?: string;
  before?: string | null;
  q?: string;
  limit?: number;
}

export function assistantApi(company: ApiScope) {
  const api = company.under('ailune/');
  return {
    status: () => api.get('status'),
    settings: () => api.get('settings'),
    saveSettings: (body: object) => api.put('settings', body),
    briefing: () => api.get('briefing'),
    saveBriefing: (body: object) => api.put('briefing', body),
    meetingFollowUp: (meetingId: string) => api.post(encoded`meetings/${meetingId}/follow-up`),
    worldAgents: (worldId: string) => api.get(encoded`world/${worldId}/agents`),
    ...threadOperations(api),
    ...approvalOperations(api.under('approvals')),
    ...checkinOperations(api.under('checkins/')),
    ...employeeOperations(api.under('employees')),
    ...voiceOperations(api.under('voice/sessions')),
  };
}

function threadOperations(api: ApiScope) {
  return {
    /** A text as filter is the agent's id. */
    threads(filter: ThreadFilter | string = {}) {
      const { agentId, before, q, limit }: ThreadFilter =
        typeof filter === 'string' ? { agentId: filter } : filter;
      return api.get(`threads${fixedQuery({ agentId, before, q, limit })}`);
    },
    thread: (threadId: string) => api.get(encoded`threads/${threadId}`),
    rename: (threadId: string, title: string) => api.patch(encoded`threads/${threadId}`, { title }),
    archive: (threadId: string) => api.delete(encoded`threads/${threadId}`),
    feedback: (messageId: string, value: unknown) =>
      api.post(encoded`messages/${messageId}/feedback`, { value }),
    /** Resolves when the answer has ended. The question's `requestId` is its idempotency key. */
    async ask<Question extends { requestId: string }>(
      body: Question,
      onEvent: (event: unknown) => void,
      signal?: AbortSignal,
    ) {
      const headers = { Accept: 'text/event-stream', 'Idempotency-Key': body.requestId };
      const init = { method: 'POST', headers, body: JSON.stringify(body), signal };
      await readEventStream(await api.response('ask', init), onEvent);
    },
  };
}

function approvalOperations(approvals: ApiScope) {
  return {
    approvals: (status = 'pending', conversationId?: string) =>
      approvals.get(fixedQuery({ status, conversationId })),
    decideAll: (ids: readonly string[], decision: string) =>
      approvals.post('/decide-all', { ids, decision }),
    decide: (approvalId: string, decision: string, reason = '') =>
      approvals.post(encoded`/${approvalId}/decision`, { decision, reason }),
  };
}

function checkinOperations(checkins: ApiScope) {
  return {
    checkinToday: () => checkins.get('today'),
    checkinAnswer: (body: object) => checkins.post('today/answer', body),
    checkinConfirm: (body: object) => checkins.post('today/confirm', body),
    checkinSnooze: () => checkins.post('today/snooze'),
    checkinSkip: () => checkins.post('today/skip'),
    checkinsMine: (week?: string) => checkins.get(`mine${fixedQuery({ week })}`),
    checkinsTeam: (week?: string) => checkins.get(`team${fixedQuery({ week })}`),
    checkinDrafts: () => checkins.get('drafts'),
    postCheckinDraft: (draftId: string, body: object) =>
      checkins.post(encoded`drafts/${draftId}/post`, body),
    dismissCheckinDraft: (draftId: string) => checkins.post(encoded`drafts/${draftId}/dismiss`),
    checkinSettings: () => checkins.get('settings'),
    saveCheckinSettings: (body: object) => checkins.put('settings', body),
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

function voiceOperations(sessions: ApiScope) {
  return {
    voiceStart: (body: object) => sessions.post('', body),
    voiceHeartbeat: (sessionId: string, body: object = {}) =>
      sessions.post(encoded`/${sessionId}/heartbeat`, body),
    voiceEnd: (sessionId: string) => sessions.post(encoded`/${sessionId}/end`),
  };
}

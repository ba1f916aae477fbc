import type { AgentStatus } from '#contracts/support/support.ts';
import type { SupportCalls } from '#contracts/support/support-calls.ts';
import { cleanQuery, encoded, type Query } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';
import { type Caller, callsIn } from '#core/service/typed-calls.ts';
import { supportDeskRecordsApi } from './support-desk-records-api.ts';
import { supportSetupApi } from './support-setup-api.ts';

export function supportApi(company: ApiScope) {
  const api = company.under('support/');
  const call = callsIn<SupportCalls>(company);
  return {
    overview: () => api.get('overview'),
    inbox: call('GET support/inbox'),
    search: (q: string) => call('GET support/search')({ q }),
    analytics: (from?: string, to?: string) => api.get(`analytics${cleanQuery({ from, to })}`),
    ...links(api),
    ...supportDeskRecordsApi(company),
    ...conversationOperations(api),
    ...ticketOperations(api.under('tickets')),
    ...identityOperations(api.under('identities/')),
    ...agentOperations(api, call),
    visitors: visitorOperations(api, call),
    ...supportSetupApi(api, call),
  };
}

/** Addresses that the browser opens itself; the client never refuses them. */
function links(api: ApiScope) {
  const link = (path: string) => api.url('') + path;
  return {
    streamUrl: () => link('stream'),
    attachmentUrl: (id: string, inline = false) =>
      link(encoded`attachments/${id}` + (inline ? '?inline=1' : '')),
    identityExportUrl: (identityId: string) => link(encoded`identities/${identityId}/export`),
    ticketsExportUrl: (from?: string, to?: string) =>
      link(`exports/tickets${cleanQuery({ from, to })}`),
  };
}

function conversationOperations(api: ApiScope) {
  const one = (id: string) => api.under(encoded`conversations/${id}`);
  return {
    conversation: (id: string, query: Query = {}) => one(id).get(cleanQuery(query)),
    reply: (id: string, body?: object) => one(id).post('/reply', body),
    template: (id: string, body?: object) => one(id).post('/template', body),
    note: (id: string, body?: object) => one(id).post('/notes', body),
    upload: (id: string, body?: object) => one(id).post('/attachments', body),
    take: (id: string) => one(id).post('/take'),
    assign: (id: string, assigneeId: string | null, reason?: string, assigneeKind = 'human') =>
      one(id).post('/assign', { assigneeId, reason, assigneeKind }),
    typing: (id: string, active: boolean) => one(id).post('/typing', { active }),
    visitorDraft: (id: string) => one(id).get('/draft'),
    transfer: (id: string, body?: object) => one(id).post('/transfer', body),
    read: (id: string) => one(id).post('/read'),
    live: (id: string, body?: object) => one(id).post('/live', body),
    snooze: (id: string, until: string | null) => one(id).post('/snooze', { until }),
    presence: (id: string, state: string) => one(id).post('/presence', { state }),
    retry: (messageId: string) => api.post(encoded`messages/${messageId}/retry`),
    saveAttachmentToFiles: (id: string, body?: object) =>
      api.post(encoded`attachments/${id}/save-to-files`, body),
  };
}

function ticketOperations(tickets: ApiScope) {
  return {
    tickets: (query: Query = {}) => tickets.get(cleanQuery(query)),
    ticket: (id: string) => tickets.get(encoded`/${id}`),
    ticketByNumber: (number: number | string) => tickets.get(`/by-number/${number}`),
    createTicket: (body?: object) => tickets.post('', body),
    updateTicket: (id: string, body?: object) => tickets.patch(encoded`/${id}`, body),
    mergeTicket: (id: string, targetTicketId: string, reason?: string) =>
      tickets.post(encoded`/${id}/merge`, { targetTicketId, reason }),
    bulk: (body?: object) => tickets.post('/bulk', body),
    createTask: (ticketId: string, body?: object) =>
      tickets.post(encoded`/${ticketId}/tasks`, body),
  };
}

function identityOperations(identities: ApiScope) {
  return {
    linkCustomer: (identityId: string, customerId: string | null) =>
      identities.post(encoded`${identityId}/link-customer`, { customerId }),
    createCustomer: (identityId: string, body?: object) =>
      identities.post(encoded`${identityId}/create-customer`, body),
    mergeIdentity: (identityId: string, targetIdentityId: string, reason?: string) =>
      identities.post(encoded`${identityId}/merge`, { targetIdentityId, reason }),
    blockIdentity: (identityId: string, body?: object) =>
      identities.post(encoded`${identityId}/block`, body),
    eraseIdentity: (identityId: string, reason?: string) =>
      identities.post(encoded`${identityId}/erase`, { reason }),
  };
}

function agentOperations(api: ApiScope, call: Caller<SupportCalls>) {
  return {
    agents: call('GET support/agents'),
    saveAgentPhoto: call('PUT support/agents/:userId/photo'),
    removeAgentPhoto: call('DELETE support/agents/:userId/photo'),
    setPresence: (status: AgentStatus, capacity?: number) =>
      call('POST support/agents/me')({ status, capacity }),
    heartbeat: call('POST support/agents/me/heartbeat'),
    readiness: () => api.get('readiness'),
    reroute: (queueId?: string) => api.post('reroute', queueId ? { queueId } : {}),
  };
}

function visitorOperations(api: ApiScope, call: Caller<SupportCalls>) {
  return {
    list: (limit?: number) => call('GET support/visitors')({ limit }),
    get: (visitorId: string) => api.get(encoded`visitors/${visitorId}`),
    message: (visitorId: string, body?: object) =>
      api.post(encoded`visitors/${visitorId}/message`, body),
    alerts: () => api.get('visitor-alerts'),
    setAlerts: (mode: string) => api.put('visitor-alerts', { mode }),
  };
}

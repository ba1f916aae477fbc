/*
 * Puts the whole support desk behind one object. Requests go through callers typed by their
 * contracts, while addresses for the browser are built by `links`. Conversations, tickets,
 * identities and agents are spread flat beside the records and setup from the two neighbouring
 * files, so their names must stay distinct. Visitors are nested, which leaves them free to use
 * short names such as `list` and `get`.
 */
import { cleanQuery, encoded } from '#contracts/calling/api-paths.ts';
import { type Caller, callsIn } from '#contracts/calling/caller.ts';
import type { AnalyticsCalls } from '#contracts/support/analytics-calls.ts';
import type { ConversationCalls } from '#contracts/support/conversation-calls.ts';
import type { AgentStatus, PresenceState, SupportHandler } from '#contracts/support/support.ts';
import type { SupportCalls } from '#contracts/support/support-calls.ts';
import type { TicketCalls } from '#contracts/support/ticket-calls.ts';
import type { WebsiteVisitorCalls } from '#contracts/support/visitor-calls.ts';
import type { VisitorAlertMode } from '#contracts/support/website-visitors.ts';
import type { ApiScope } from '#core/service/api-scope.ts';
import { supportDeskRecordsApi } from './support-desk-records-api.ts';
import { supportSetupApi } from './support-setup-api.ts';

export function supportApi(company: ApiScope) {
  // Serves `links` alone; the typed callers take the company scope, as their routes already begin
  // with `support/`.
  const api = company.under('support/');
  const call = callsIn<SupportCalls>(company);
  return {
    inbox: call('GET support/inbox'),
    search: (q: string) => call('GET support/search')({ q }),
    // Both ends of the period are required here, unlike in the ticket export.
    analytics: (from: string, to: string) =>
      callsIn<AnalyticsCalls>(company)('GET support/analytics')({ from, to }),
    ...links(api),
    ...supportDeskRecordsApi(company),
    ...conversationOperations(callsIn<ConversationCalls>(company)),
    ...ticketOperations(callsIn<TicketCalls>(company)),
    ...identityOperations(callsIn<ConversationCalls>(company)),
    ...agentOperations(call),
    visitors: visitorOperations(callsIn<SupportCalls & WebsiteVisitorCalls>(company)),
    ...supportSetupApi(company),
  };
}

/** Addresses that the browser opens itself; the client never refuses them. */
function links(api: ApiScope) {
  // The path is appended after `url('')` has run, so it must be encoded already and start without
  // a slash.
  const link = (path: string) => api.url('') + path;
  return {
    streamUrl: () => link('stream'),
    // The parentheses are needed: `+` binds tighter than `?:`, so without them the non-empty path
    // would become the condition and the result would be `?inline=1` alone.
    attachmentUrl: (id: string, inline = false) =>
      link(encoded`attachments/${id}` + (inline ? '?inline=1' : '')),
    identityExportUrl: (identityId: string) => link(encoded`identities/${identityId}/export`),
    // Either end of the period may be left out. The query is joined on directly, so `cleanQuery`
    // has to bring the question mark itself.
    ticketsExportUrl: (from?: string, to?: string) =>
      link(`exports/tickets${cleanQuery({ from, to })}`),
  };
}

function conversationOperations(call: Caller<ConversationCalls>) {
  // Must stay a `const`: its literal type lets the compiler match each composed route against the
  // contract. `GET` and this prefix make `GET support/conversations/:id`.
  const one = 'support/conversations/:id';
  return {
    conversation: call(`GET ${one}`),
    reply: call(`POST ${one}/reply`),
    template: call(`POST ${one}/template`),
    note: call(`POST ${one}/notes`),
    upload: call(`POST ${one}/attachments`),
    take: call(`POST ${one}/take`, { repeatable: true }),
    // `assigneeId` may be null and is then sent as null. The kind comes last, so a caller who
    // names one without a reason passes undefined for the reason.
    assign: (
      id: string,
      assigneeId: string | null,
      reason?: string,
      assigneeKind: SupportHandler['kind'] = 'human',
    ) => call(`POST ${one}/assign`, { repeatable: true })(id, { assigneeId, reason, assigneeKind }),
    // One route serves both starting and stopping, told apart by `active`.
    typing: (id: string, active: boolean) =>
      call(`POST ${one}/typing`, { repeatable: true })(id, { active }),
    visitorDraft: call(`GET ${one}/draft`),
    transfer: call(`POST ${one}/transfer`),
    read: call(`POST ${one}/read`, { repeatable: true }),
    live: call(`POST ${one}/live`),
    snooze: call(`POST ${one}/snooze`, { repeatable: true }),
    // Concerns a single conversation; the agent's own status is set by `setPresence`.
    presence: (id: string, state: PresenceState) =>
      call(`POST ${one}/presence`, { repeatable: true })(id, { state }),
    retry: call('POST support/messages/:id/retry'),
    saveAttachmentToFiles: call('POST support/attachments/:id/save-to-files'),
  };
}

function ticketOperations(call: Caller<TicketCalls>) {
  return {
    tickets: call('GET support/tickets'),
    ticket: call('GET support/tickets/:id'),
    // Path values are given as text here, so 42 is passed as `42` in string form.
    ticketByNumber: (number: number) =>
      call('GET support/tickets/by-number/:number')(String(number)),
    createTicket: call('POST support/tickets'),
    updateTicket: call('PATCH support/tickets/:id'),
    // The first ticket goes in the path and the target in the body. Both are strings, so swapping
    // them compiles and turns the merge round.
    mergeTicket: (id: string, targetTicketId: string, reason?: string) =>
      call('POST support/tickets/:id/merge')(id, { targetTicketId, reason }),
    bulk: call('POST support/tickets/bulk'),
    createTask: call('POST support/tickets/:id/tasks'),
  };
}

function identityOperations(call: Caller<ConversationCalls>) {
  // Holds the method too, so only POST routes can be built from it.
  const one = 'POST support/identities/:id';
  return {
    // A null customer is a valid argument and is sent as null.
    linkCustomer: (id: string, customerId: string | null) =>
      call(`${one}/link-customer`, { repeatable: true })(id, { customerId }),
    createCustomer: call(`${one}/create-customer`),
    // As with tickets, the path names one identity and the body the target.
    mergeIdentity: (id: string, targetIdentityId: string, reason?: string) =>
      call(`${one}/merge`)(id, { targetIdentityId, reason }),
    blockIdentity: call(`${one}/block`, { repeatable: true }),
    // The reason is required here, while a merge may go without one.
    eraseIdentity: (id: string, reason: string) => call(`${one}/erase`)(id, { reason }),
  };
}

function agentOperations(call: Caller<SupportCalls>) {
  return {
    agents: call('GET support/agents'),
    saveAgentPhoto: call('PUT support/agents/:userId/photo'),
    removeAgentPhoto: call('DELETE support/agents/:userId/photo'),
    // The route addresses `agents/me`, so no user id is taken. An omitted capacity is passed on as
    // undefined.
    setPresence: (status: AgentStatus, capacity?: number) =>
      call('POST support/agents/me', { repeatable: true })({ status, capacity }),
    heartbeat: call('POST support/agents/me/heartbeat', { repeatable: true }),
  };
}

/**
 * The caller spans two contracts because the visitor routes and the alert routes are used through
 * one argument.
 */
function visitorOperations(call: Caller<SupportCalls & WebsiteVisitorCalls>) {
  return {
    list: (limit?: number) => call('GET support/visitors')({ limit }),
    get: call('GET support/visitors/:id'),
    message: call('POST support/visitors/:id/message'),
    alerts: call('GET support/visitor-alerts'),
    setAlerts: (mode: VisitorAlertMode) => call('PUT support/visitor-alerts')({ mode }),
  };
}

/*
 * Turns a ticket event into one translated sentence for the thread. Assignments and priority
 * changes are worded by their payload, and the other events by a table keyed on type. The author's
 * label is worked out first, since each sentence receives it; message rows use the same label.
 */
import type { SupportActor } from '#contracts/support/support.ts';
import type { TicketEvent, TicketEventType } from '#contracts/support/tickets.ts';
import { aiDisplayName } from '#rules/support/agent-rules.ts';
import type { SupportText } from '#support/support-texts.ts';
import { type SupportTextKey, supportTextKey } from '#support/support-texts.ts';

/**
 * Assignments are missing because they are handled before the lookup. Any other type without an
 * entry falls back to the generic sentence.
 */
const EVENT_TEXTS: Partial<Record<TicketEventType, SupportTextKey>> = {
  created: 'ibEvCreated',
  status_changed: 'ibEvStatus',
  unassigned: 'ibEvUnassigned',
  transferred: 'ibEvTransferred',
  updated: 'ibEvUpdated',
  merged_into: 'ibEvMergedInto',
  merged_from: 'ibEvMergedFrom',
  task_created: 'ibEvTask',
  customer_linked: 'ibEvCustomerLinked',
  routed: 'ibEvRouted',
  reopened: 'ibEvReopened',
  sla_at_risk: 'ibEvSlaRisk',
  sla_breached: 'ibEvSlaBreached',
  csat_received: 'ibEvCsat',
  offline_message: 'ibEvOffline',
  macro_applied: 'ibEvMacro',
};

export function describeConversationEvent(
  event: TicketEvent,
  s: SupportText,
  agentNames: ReadonlyMap<string, string>,
): string {
  const { type, payload } = event;
  const actor = authorLabel(event.actor, s);
  if (type === 'assigned') {
    // An id that is not in the map, as happens while the agents are still loading, gives a general
    // word for an AI or a human agent.
    const name =
      agentNames.get(payload.to ?? '') ??
      s(payload.toKind === 'ai_agent' ? 'ibAiEmployee' : 'ibAnAgent');
    return s(assignmentText(event), { actor, name: aiDisplayName(name) });
  }
  if (type === 'updated' && payload.priority) {
    return s('ibEvPriority', { actor, priority: s(supportTextKey('pr', payload.priority)) });
  }
  // A status change that does not say what it changed to is told as a plain update.
  const isUntold = type === 'status_changed' && !payload.to;
  // One set of values serves every sentence, with empty strings for what the payload lacks.
  return s(isUntold ? 'ibEvUpdated' : (EVENT_TEXTS[type] ?? 'ibEvGeneric'), {
    actor,
    n: payload.number ?? '',
    name: payload.name ?? '',
    score: payload.score ?? '',
    from: s(supportTextKey('st', payload.from)),
    to: s(supportTextKey('st', payload.to)),
  });
}

export function authorLabel({ kind, name }: SupportActor, s: SupportText): string {
  if (kind === 'system') return s('ibSystem');
  // The fallback is tested on the display name, so it also covers a name that comes out empty.
  if (kind === 'ai_agent') return aiDisplayName(name ?? '') || s('ibAiEmployee');
  return name || s(kind === 'customer' ? 'ibCustomer' : 'ibAnAgent');
}

/**
 * The order matters: taking a conversation from an AI agent has source "take", yet reads as a
 * takeover because that test comes first.
 */
function assignmentText({ actor, payload }: TicketEvent): SupportTextKey {
  const { source, to, toKind, fromKind, takeover } = payload;
  if (toKind === 'ai_agent') return source === 'return' ? 'ibEvAiReturned' : 'ibEvAiAssigned';
  if (takeover || fromKind === 'ai_agent') return 'ibEvAiTakeover';
  // Without the test of "to", a missing target would equal a missing user id and read as the
  // actor's own doing.
  if (source === 'take' || (to && to === actor.userId)) return 'ibEvTook';
  return source === 'auto' ? 'ibEvAutoAssigned' : 'ibEvAssigned';
}

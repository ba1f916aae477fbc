/*
 * Turns the stored events of a ticket into lines that a person can read in their language.
 * describeTicketEvent picks the sentence by event type and fills in names, with assignmentText
 * choosing among the wordings for an assignment and describeUpdate listing what an edit touched;
 * actorName separately names who did it. The functions keep no state: texts, language and name
 * lookups come in as arguments. Missing names and unknown event types fall back to general
 * wordings, so an old or unfamiliar event still yields a line.
 */
import type { Language } from '#contracts/language.ts';
import type { SupportActor } from '#contracts/support/support.ts';
import type { TicketEvent, TicketEventPayload } from '#contracts/support/tickets.ts';
import { aiDisplayName } from '#rules/support/agent-rules.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { joinNames } from '#rules/texts/formats.ts';
import { type SupportText, type SupportTextKey, supportTextKey } from '#support/support-texts.ts';

/** Reasons that the service gives, and that are no words of a person. */
const CODE_REASONS = ['bulk', 'merged', 'returned_by_manager'];

/**
 * The keys are field names as the events spell them, hence slaId beside queue_id. A field that is
 * not listed adds nothing to the line.
 */
const FIELD_LABELS: Partial<Record<string, SupportTextKey>> = {
  subject: 'fieldSubject',
  slaId: 'colSla',
  queue_id: 'colQueue',
};

/**
 * Both lookups may answer null, for example for an id they do not know; describeTicketEvent then
 * puts a general word in place of the name.
 */
interface Names {
  queueName(id?: string | null): string | null;
  agentName(key?: string | null): string | null;
}

interface EventLine {
  text: string;
  detail?: string;
  /** The other ticket of a merge. */
  reference?: { id?: string; number?: number };
}

/**
 * A customer named exactly 'Customer' counts as unnamed and gets the translated word. An AI agent
 * falls back to its own label when no display name remains. For the other kinds a name is used if
 * there is one, except that 'system' ignores its name.
 */
export function actorName({ kind, name }: SupportActor, s: SupportText): string {
  if (kind === 'customer') return name && name !== 'Customer' ? name : s('actorCustomer');
  if (kind === 'ai_agent') return aiDisplayName(name ?? '') || s('ibAiEmployee');
  return (kind !== 'system' && name) || s('actorSystem');
}

export function describeTicketEvent(
  { type, payload }: Pick<TicketEvent, 'type' | 'payload'>,
  s: SupportText,
  names: Names,
  language: Language,
): EventLine {
  const { from, to, number, score, channel } = payload;
  // Codes such as 'bulk' would mean nothing to the reader, so they are dropped here; a reason
  // typed by a person passes through as the detail of a status change or assignment.
  const reason = CODE_REASONS.includes(payload.reason ?? '') ? undefined : payload.reason;
  // Names may run in the other direction than the sentence around them, Latin in Arabic for
  // instance. Isolating them keeps the surrounding words and punctuation in order.
  const agent = (key?: string | null) =>
    isolateText(aiDisplayName(names.agentName(key) ?? s('someone')));
  const queue = (id?: string | null) => isolateText(names.queueName(id) ?? s('anotherQueue'));
  const status = (value?: string | null) => s(supportTextKey('st', value));
  switch (type) {
    case 'created':
      return { text: s('ev_created'), detail: channel && s(supportTextKey('ch', channel)) };
    case 'status_changed':
      return {
        text: to ? s('ev_status_changed', { from: status(from), to: status(to) }) : s('ev_updated'),
        detail: reason,
      };
    case 'assigned':
      return {
        text: s(assignmentText(payload), { name: agent(to), from: agent(from) }),
        detail: reason,
      };
    case 'transferred':
      return { text: s('ev_transferred', { queue: queue(payload.toQueue) }) };
    case 'routed':
      return { text: s('ev_routed', { queue: queue(payload.queueId) }) };
    case 'sla_at_risk':
    case 'sla_breached':
      // The event type is part of the key: sla_at_risk gives ev_sla_at_risk, or
      // ev_sla_at_risk_resolution when the payload marks the resolution deadline.
      return { text: s(payload.resolution ? `ev_${type}_resolution` : `ev_${type}`) };
    case 'merged_into':
      return {
        text: s('ev_merged_into'),
        reference: { id: payload.target, number },
        detail: payload.reason,
      };
    case 'merged_from':
      return { text: s('ev_merged_from'), reference: { id: payload.source, number } };
    case 'task_created':
      return { text: s('ev_task_created'), detail: payload.name };
    case 'live_session_started':
      return { text: s(payload.invited ? 'ev_live_session_invited' : 'ev_live_session_started') };
    case 'csat_received':
      // Only a missing score becomes a dash; with ?? a score of 0 would still be shown.
      return { text: s('ev_csat_received', { score: score ?? '—' }) };
    case 'description':
      return { text: s('ev_description'), detail: payload.body };
    case 'updated':
      return {
        text: s(payload.bulk ? 'ev_updated_bulk' : 'ev_updated'),
        detail: describeUpdate(payload, s, queue, language),
      };
    case 'unassigned':
    case 'note_added':
    case 'reopened':
    case 'customer_linked':
    case 'macro_applied':
    case 'offline_message':
      return { text: s(`ev_${type}`) };
    // Keeps the history readable when an event has a type that this switch does not know.
    default:
      return { text: s('ev_updated') };
  }
}

/**
 * The receiver is tested first, so a handover from one AI agent to another reads as
 * ev_ai_assigned, not as a takeover. From an AI agent to a person it is ev_ai_takeover even
 * without the takeover flag, and from person to person it is ev_assigned unless that flag is set.
 */
function assignmentText({
  toKind,
  fromKind,
  source,
  takeover,
}: TicketEventPayload): SupportTextKey {
  if (toKind === 'ai_agent') return source === 'return' ? 'ev_ai_returned' : 'ev_ai_assigned';
  return takeover || fromKind === 'ai_agent' ? 'ev_ai_takeover' : 'ev_assigned';
}

/**
 * Joins the parts of an edit with a dot. With priority 'high', queueId 'q1' and fields
 * ['queue_id', 'subject'] the result has three parts: the priority with its value, the queue with
 * its name, and the bare label of the subject. An edit with nothing to tell gives an empty string.
 */
function describeUpdate(
  { priority, queueId, tags, fields }: TicketEventPayload,
  s: SupportText,
  queue: (id: string) => string,
  language: Language,
): string {
  // A queue with an id is already listed by name below, so its field is left out here to avoid
  // naming it twice. When the id is missing, as it may be once a ticket leaves its queue, the bare
  // label remains. Unlisted fields become empty arrays, which flatMap removes.
  const labels = (fields ?? [])
    .filter((field) => !(queueId && field === 'queue_id'))
    .flatMap((field) => FIELD_LABELS[field] ?? []);
  // Parts that do not apply end up undefined, null, empty or 0 (an empty tags array gives 0), and
  // the filter removes them before joining, so no stray separators appear.
  return [
    priority && `${s('colPriority')}: ${s(supportTextKey('pr', priority))}`,
    queueId && `${s('colQueue')}: ${queue(queueId)}`,
    tags?.length && `${s('fieldTags')}: ${joinNames(tags, language)}`,
    ...labels.map((key) => s(key)),
  ]
    .filter(Boolean)
    .join(' · ');
}

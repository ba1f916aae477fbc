/*
 * Moves an envelope forward and keeps its numbered history, in which every event is hashed
 * together with the hash before it. `advance` lets `transition` decide, saves the outcome and
 * appends the matching event through `recordEvent`, which also tells the webhooks. `isUnbroken`
 * computes the same chain again from stored events, so it needs them oldest first, as `historyOf`
 * returns them.
 */
import { createHash } from 'node:crypto';
import type { EnvelopeEvent, RecipientRole } from '#contracts/sign/sign.ts';
import {
  recipientIn,
  type StoredEnvelope,
  type StoredRecipient,
  saveEnvelope,
} from '#service/areas/sign/envelopes.ts';
import { tellWebhooks } from '#service/areas/sign/webhooks/webhooks.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { type Step, transition } from './status-and-turns.ts';

export interface StoredEvent extends EnvelopeEvent {
  id: string;
  envelopeId: string;
  /** Over this event and the hash before it, so none can be changed or taken out unnoticed. */
  hash: string;
}

interface EventDetails {
  recipient?: { name: string };
  summary?: EnvelopeEvent['summary'];
}

/**
 * A role listed here keeps its own word for finishing, whether or not it signed a field.
 */
const FINISH_EVENTS: Partial<Record<RecipientRole, string>> = {
  approver: 'recipient.approved',
  viewer: 'recipient.acknowledged',
};

/**
 * `satisfies` makes the compiler refuse a new kind of step that has no event type here.
 */
const STEP_EVENTS = {
  send: 'envelope.sent',
  view: 'recipient.viewed',
  finish: 'recipient.signed',
  decline: 'recipient.declined',
  void: 'envelope.voided',
  expire: 'envelope.expired',
  seal: 'envelope.completed',
} satisfies Record<Step['kind'], string>;

export const eventsOf = companyCollection<StoredEvent>('sign-events', {
  indexes: [['envelopeId', 'seq']],
});

/** Takes a step, writes it into the history and saves. It tells nobody: `takeStep` does. */
export function advance(
  company: ActorContext,
  envelope: StoredEnvelope,
  step: Step,
  summary: EnvelopeEvent['summary'] = {},
): StoredEnvelope {
  const { timezone } = companyCalendar(company);
  const moment = { now: timestamp(company.clock), timezone };
  // A refused step throws inside `transition`, before the save, so it leaves neither a new version
  // nor an event.
  const next = saveEnvelope(company, transition(envelope, step, moment));
  const recipient = 'recipientId' in step ? recipientIn(next, step.recipientId) : undefined;
  const ownWord = step.kind === 'finish' && recipient && finishEventOf(next, recipient);
  const reason = 'reason' in step && step.reason ? { reason: step.reason } : undefined;
  recordEvent(company, next.id, ownWord || STEP_EVENTS[step.kind], {
    recipient,
    summary: { ...summary, ...reason },
  });
  // The step that leaves nobody to act writes two events: if the last signature is number 7, the
  // finalizing is number 8.
  if (next.status === 'finalizing') recordEvent(company, next.id, 'envelope.finalizing');
  return next;
}

/**
 * Undefined lets `advance` fall back to `recipient.signed`. A signer who only filled in text, with
 * no signed field, gets `recipient.finished`.
 */
function finishEventOf({ fields }: StoredEnvelope, { id, role }: StoredRecipient) {
  const hasSigned = fields.some(({ recipientId, signed }) => recipientId === id && signed);
  return FINISH_EVENTS[role] ?? (hasSigned ? undefined : 'recipient.finished');
}

/**
 * With the member who acted for the company, where one did. `type` needs a text: "ev_" and the type,
 * its first dot written as "_".
 */
export function recordEvent(
  company: ActorContext,
  envelopeId: string,
  type: string,
  { recipient, summary = {} }: EventDetails = {},
): void {
  // Without an earlier event the number starts at 1 and the chain at the envelope's id, which
  // `isUnbroken` assumes too.
  const [last] = eventsOf(company).where(
    { envelopeId },
    { orderBy: 'seq', descending: true, limit: 1 },
  );
  const seq = (last?.seq ?? 0) + 1;
  const event = {
    seq,
    type,
    at: timestamp(company.clock),
    recipientName: recipient?.name ?? null,
    summary: company.account ? { ...summary, by: company.account.name } : summary,
  };
  const hash = chainHash(last?.hash ?? envelopeId, event);
  eventsOf(company).save({ ...event, id: `${envelopeId} ${seq}`, envelopeId, hash });
  tellWebhooks(company, envelopeId, event);
}

/** Oldest first. */
export function historyOf(company: CompanyContext, envelopeId: string): StoredEvent[] {
  return eventsOf(company).where({ envelopeId }, { orderBy: 'seq' });
}

export function isUnbroken(history: readonly StoredEvent[]): boolean {
  return history.every(
    (event, index) => event.hash === chainHash(history[index - 1]?.hash ?? event.envelopeId, event),
  );
}

function chainHash(
  before: string,
  { seq, type, at, recipientName, summary }: EnvelopeEvent,
): string {
  // The order of this array and of the keys within `summary` is part of the hash. Changing either
  // makes events that are already stored look broken.
  return createHash('sha256')
    .update(JSON.stringify([before, seq, type, at, recipientName, summary]))
    .digest('hex');
}

/*
 * Holds the rules for how an envelope changes status and whose turn it is. `transition` takes one
 * step and returns a changed copy without saving, or throws a conflict. Sending and finishing both
 * end in `passTurnOn`, which activates the next recipients or, when nobody is left, moves the
 * envelope to finalizing. The `demand…` checks can be called on their own before other work is
 * done.
 */
import { addDays } from '#contracts/calendar-days.ts';
import { dayInZone, endOfDay } from '#contracts/time-zones.ts';
import {
  actingRecipients,
  isOpen,
  recipientIn,
  type StoredEnvelope,
  type StoredRecipient,
  withRecipient,
} from '#service/areas/sign/envelopes.ts';
import { conflict } from '#service/frame/refusals.ts';

export type Step =
  | { kind: 'send' }
  | { kind: 'view'; recipientId: string }
  | { kind: 'finish'; recipientId: string }
  | { kind: 'decline'; recipientId: string; reason: string }
  | { kind: 'void'; reason: string }
  | { kind: 'expire' }
  | { kind: 'seal' };

/**
 * draft → sent → in_progress → finalizing → completed; sent and in_progress may also end as
 * declined, expired or voided. Every change of status passes here; what is not allowed is refused.
 */
export function transition(
  envelope: StoredEnvelope,
  step: Step,
  { now, timezone }: { now: string; timezone: string },
): StoredEnvelope {
  // Sending and sealing come before `demandOpen`, since they start from draft and finalizing,
  // which do not count as open. They check the status themselves.
  if (step.kind === 'send') return send(envelope, now, timezone);
  if (step.kind === 'seal') return seal(envelope, now);
  demandOpen(envelope);
  if (step.kind === 'void') return { ...envelope, status: 'voided', voidReason: step.reason };
  if (step.kind === 'expire') return { ...envelope, status: 'expired' };

  const { id, viewedAt } = demandTurn(envelope, step.recipientId);
  // Whoever finishes or declines without a view counts as having viewed at that moment. An earlier
  // `viewedAt` stays.
  const seen = withRecipient({ ...envelope, status: 'in_progress' }, id, {
    viewedAt: viewedAt ?? now,
  });
  if (step.kind === 'view') return seen;
  if (step.kind === 'finish') {
    // The recipient must be completed before the turn passes on, or they would still be among the
    // unfinished and be activated again.
    return passTurnOn(withRecipient(seen, id, { status: 'completed', completedAt: now }));
  }
  const declined = withRecipient(seen, id, {
    status: 'declined',
    declinedAt: now,
    declineReason: step.reason || null,
  });
  // One refusal ends the envelope for everybody. This replaces the `in_progress` that `seen`
  // brought along.
  return { ...declined, status: 'declined' };
}

export function demandDraft(envelope: StoredEnvelope): void {
  if (envelope.status !== 'draft')
    throw conflict('SIGN_NOT_DRAFT', 'This request was already sent.');
}

export function demandOpen(envelope: StoredEnvelope): void {
  if (!isOpen(envelope)) throw closed();
}

export function demandTurn(envelope: StoredEnvelope, recipientId: string): StoredRecipient {
  demandOpen(envelope);
  const recipient = recipientIn(envelope, recipientId);
  if (recipient.status !== 'active')
    throw conflict('SIGN_NOT_YOUR_TURN', 'It is not this recipient’s turn.');
  return recipient;
}

/** Both links would reach one mailbox, and somebody would witness their own signature. */
export function demandOtherWitness({ recipients }: Pick<StoredEnvelope, 'recipients'>): void {
  // For a recipient who witnesses nobody the address is undefined, which equals no email.
  // Witnesses who sign in person are exempt, as they need no link of their own.
  const addressOf = (wanted: string | null) =>
    recipients.find(({ id }) => id === wanted)?.email.toLowerCase();
  const isOwn = ({ inPerson, witnessFor, email }: StoredRecipient) =>
    !inPerson && addressOf(witnessFor) === email.toLowerCase();
  if (recipients.some(isOwn))
    throw conflict('SIGN_WITNESS_IS_SIGNER', 'Nobody can witness their own signature.');
}

function send(draft: StoredEnvelope, now: string, timezone: string): StoredEnvelope {
  demandDraft(draft);
  // With 14 days, an envelope sent on 1 March stays open until the end of 15 March in the given
  // time zone.
  const lastDay = addDays(dayInZone(now, timezone), draft.expiresInDays);
  const expiresAt = endOfDay(lastDay, timezone);
  const recipients = draft.recipients.map((recipient): StoredRecipient => {
    // A witness takes the signer's number: signer 2 and witness 5 both become 2. With 5, those
    // numbered 3 and 4 would come before the witness.
    const { routingOrder } =
      draft.recipients.find(({ id }) => id === recipient.witnessFor) ?? recipient;
    return { ...recipient, routingOrder, status: 'waiting' };
  });
  return passTurnOn({ ...draft, status: 'sent', sentAt: now, expiresAt, recipients });
}

/**
 * To all under the lowest number that is not through, each witness once there is a signature to
 * witness. After the last one, on to the sealing.
 */
function passTurnOn(envelope: StoredEnvelope): StoredEnvelope {
  const hasFinished = ({ status }: StoredRecipient) => status === 'completed';
  const unfinished = actingRecipients(envelope).filter((one) => !hasFinished(one));
  if (unfinished.length === 0) return { ...envelope, status: 'finalizing', expiresAt: null };
  // `actingRecipients` sorts, so the first unfinished one has the lowest number. With the numbers
  // 1, 1 and 2, both first ones are active together, and the third waits until both have finished.
  // A witness is held back until the signer has completed, then is activated under the same
  // number.
  return unfinished
    .filter(({ routingOrder }) => routingOrder === unfinished[0]?.routingOrder)
    .filter(({ witnessFor }) => !witnessFor || hasFinished(recipientIn(envelope, witnessFor)))
    .reduce((next, { id }) => withRecipient(next, id, { status: 'active' }), envelope);
}

function seal(envelope: StoredEnvelope, now: string): StoredEnvelope {
  if (envelope.status !== 'finalizing') throw closed();
  // Those who only get a copy never have a turn, so they are completed here with the envelope.
  const recipients = envelope.recipients.map(
    (recipient): StoredRecipient =>
      recipient.role === 'cc' ? { ...recipient, status: 'completed', completedAt: now } : recipient,
  );
  return {
    ...envelope,
    status: 'completed',
    completedAt: now,
    finalizationError: null,
    recipients,
  };
}

function closed() {
  return conflict('SIGN_ENVELOPE_CLOSED', 'This request is no longer open.');
}

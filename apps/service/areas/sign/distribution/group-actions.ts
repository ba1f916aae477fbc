/*
 * Runs one action, a reminder or a void, over the open envelopes that came from a batch. Both
 * exported functions pass a callback to a shared loop, which counts the outcomes it returns and
 * saves the tally on the batch as its last action. Voiding deals with the batch's unsent rows
 * before it reaches the envelopes.
 */
import {
  activeRecipients,
  envelopesOf,
  isOpen,
  type StoredEnvelope,
} from '#service/areas/sign/envelopes.ts';
import { takeStep } from '#service/areas/sign/sending/envelope-steps.ts';
import {
  inviteAgain,
  wasJustInvited,
} from '#service/areas/sign/sending/invitations-and-endings.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext } from '#service/frame/context.ts';
import { batchesOf, hasFailedInvitation, type StoredBatch, settleUnsentRows } from './batches.ts';
import { endSending, sendingBatch } from './bulk-sending.ts';

type Outcome = 'done' | 'skipped' | 'failed';

export function remindAll(actor: ActorContext, batch: StoredBatch): StoredBatch {
  return forEachOpen(actor, batch, 'remind', (envelope) => {
    const due = activeRecipients(envelope).filter((one) => !wasJustInvited(actor, one));
    if (due.length === 0) return 'skipped';
    // Each call returns the envelope that the next call builds on, so the result carries the
    // changes for all due recipients.
    const reminded = due.reduce(
      (next, { id }) => inviteAgain(actor, next, { recipientId: id, rotate: false }),
      envelope,
    );
    return hasFailedInvitation(reminded) ? 'failed' : 'done';
  });
}

/** Also stops the sending: the remaining rows would become open agreements after all. */
export function voidAll(actor: ActorContext, batch: StoredBatch, reason: string): StoredBatch {
  sendingBatch.cancel(actor, batch.id);
  settleUnsentRows(actor, batch.id, { status: 'skipped', values: {} });
  endSending(actor, batch.id);
  return forEachOpen(actor, batch, 'void', (envelope) => {
    takeStep(actor, envelope, { kind: 'void', reason });
    return 'done';
  });
}

function forEachOpen(
  actor: ActorContext,
  { id }: StoredBatch,
  action: 'remind' | 'void',
  act: (envelope: StoredEnvelope) => Outcome,
): StoredBatch {
  const lastAction = { action, at: timestamp(actor.clock), done: 0, skipped: 0, failed: 0 };
  for (const envelope of envelopesOf(actor).where({ originId: id }).filter(isOpen))
    lastAction[act(envelope)] += 1;
  // Reads the batch again by its id, so the saved record starts from what is stored now and not
  // from the caller's copy. A batch without open envelopes still gets a tally of zeros.
  return batchesOf(actor).save({ ...batchesOf(actor).get(id), lastAction });
}

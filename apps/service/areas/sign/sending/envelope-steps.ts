/*
 * Moves an envelope one step on and sets off what follows. `takeStep` checks a sending first, lets
 * `advance` make the new state, then schedules jobs and tells people according to that state.
 * Expiry comes back through the same function, by way of the `expiring` job.
 */
import type { EnvelopeEvent } from '#contracts/sign/sign.ts';
import { tellNews } from '#service/areas/notifications/notifications.ts';
import { advance } from '#service/areas/sign/envelope/history.ts';
import { demandDraft, type Step } from '#service/areas/sign/envelope/status-and-turns.ts';
import {
  activeRecipients,
  envelopesOf,
  isOpen,
  recipientIn,
  type StoredEnvelope,
} from '#service/areas/sign/envelopes.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { defineJob, type Job } from '#service/jobs/job.ts';
import { announceEnd, invite } from './invitations-and-endings.ts';
import { planExpiryWarning, scheduleReminder } from './reminders.ts';
import { sealing } from './sealing-job.ts';
import { demandSendable } from './send-checks.ts';

export const expiring: Job<{ envelopeId: string }> = defineJob({
  name: 'sign/expire',
  run(company, { envelopeId }) {
    const envelope = envelopesOf(company).get(envelopeId);
    // The job may come due after the envelope has ended, and then does nothing.
    if (isOpen(envelope)) takeStep(company, envelope, { kind: 'expire' });
  },
});

/**
 * A step with all that follows from it: history, invitations to whoever is next, reminders,
 * expiry, the sealing, the news of the end. Checks no rights. Go on with the envelope it returns.
 */
export function takeStep(
  actor: ActorContext,
  envelope: StoredEnvelope,
  step: Exclude<Step, { kind: 'seal' }>,
  summary?: EnvelopeEvent['summary'],
): StoredEnvelope {
  // Only the first view counts; later ones leave no trace in the history.
  if (step.kind === 'view' && recipientIn(envelope, step.recipientId).viewedAt) return envelope;
  if (step.kind === 'send') {
    // Both checks throw before `advance`, so a refused sending changes nothing.
    demandDraft(envelope);
    demandSendable(actor, envelope);
  }
  const next = advance(actor, envelope, step, summary);
  const { id: envelopeId, status } = next;
  tellNews(actor, followersOf(next));
  if (step.kind === 'send') {
    scheduleExpiry(actor, next);
    planExpiryWarning(actor, next);
  }
  // Sealing is left to its job, which is why `step` excludes that kind.
  if (status === 'finalizing') sealing.schedule(actor, { envelopeId }, { key: envelopeId });
  if (status === 'declined' || status === 'voided' || status === 'expired')
    announceEnd(actor, next, status);

  // Compares before and after: whoever is active now and was not before has just got their turn.
  // Without this, each step would invite the active ones again.
  const newcomers = activeRecipients(next).filter(
    ({ id }) => recipientIn(envelope, id).status !== 'active',
  );
  for (const { id } of newcomers) scheduleReminder(actor, next, id);
  // Each `invite` saves and returns the envelope, and the next builds on it. Starting each from
  // `next` would lose the delivery noted for the one before.
  return newcomers.reduce((invited, { id }) => invite(actor, invited, id), next);
}

/** Members who may have it open. */
function followersOf({ senderId, sharedWith, recipients }: StoredEnvelope): string[] {
  const taking = recipients.flatMap(({ userId, hostUserId }) => [userId, hostUserId]);
  return [...new Set([senderId, ...sharedWith, ...taking])].filter((id) => id !== null);
}

export function scheduleExpiry(company: CompanyContext, { id, expiresAt }: StoredEnvelope): void {
  // Without a deadline nothing is scheduled.
  if (expiresAt) expiring.schedule(company, { envelopeId: id }, { at: expiresAt, key: id });
}

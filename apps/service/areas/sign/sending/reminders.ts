/*
 * Plans and sends the mails that follow an invitation: reminders to a recipient whose turn it is,
 * and one warning before the envelope expires. The planning functions put a job on the schedule,
 * and the job reads the envelope again when it runs, so it acts on the present state. Reminders
 * form a chain in which one plans the next; the warning is planned or cancelled by envelope id.
 */
import { historyOf } from '#service/areas/sign/envelope/history.ts';
import {
  activeRecipients,
  envelopesOf,
  isOpen,
  type StoredEnvelope,
} from '#service/areas/sign/envelopes.ts';
import { deliverySettings } from '#service/areas/sign/sign-settings.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob, type Job } from '#service/jobs/job.ts';
import { invite, OCCASION_EVENTS } from './invitations-and-endings.ts';
import type { Seat } from './signing-links.ts';

export const reminding: Job<Seat & { count: number }> = defineJob({
  name: 'sign/remind',
  run(company, { envelopeId, recipientId }) {
    const envelope = envelopesOf(company).get(envelopeId);
    // Whoever has finished since the planning is no longer active and gets no mail.
    if (isAwaited(envelope, recipientId)) invite(company, envelope, recipientId, 'reminder');
  },
  planNext(company, { envelopeId, recipientId, count }) {
    const envelope = envelopesOf(company).find(envelopeId);
    // `count` is the number of the present reminder. With maxReminders 2 the chain goes 1, 2, and
    // `scheduleReminder` turns down 3.
    if (envelope && isAwaited(envelope, recipientId))
      scheduleReminder(company, envelope, recipientId, count + 1);
  },
});

function isAwaited(envelope: StoredEnvelope, recipientId: string): boolean {
  return activeRecipients(envelope).some(({ id }) => id === recipientId);
}

export const warningOfExpiry = defineJob({
  name: 'sign/warn-of-expiry',
  run(company, { envelopeId }: { envelopeId: string }) {
    const envelope = envelopesOf(company).get(envelopeId);
    // Each invite starts from the envelope that the one before returned, so that its changes are
    // carried along.
    activeRecipients(envelope).reduce(
      (next, { id }) => invite(company, next, id, 'expiryWarning'),
      envelope,
    );
  },
});

/** Counted from the recipient's own turn. A wait of 0 days means no reminder. */
export function scheduleReminder(
  company: CompanyContext,
  { id, reminders, expiresAt }: StoredEnvelope,
  recipientId: string,
  count = 1,
): void {
  const days = count === 1 ? reminders.firstAfterDays : reminders.repeatEveryDays;
  if (days === 0 || count > reminders.maxReminders) return;
  reminding.schedule(
    company,
    { envelopeId: id, recipientId, count },
    { inMs: days * DAY_MS, until: expiresAt, key: recipientId },
  );
}

/** At the sending, and anew when the company chooses other days. Nobody is warned twice. */
export function planExpiryWarning(company: CompanyContext, envelope: StoredEnvelope): void {
  const { id, sentAt, expiresInDays, expiresAt: until } = envelope;
  const { expiryWarningDays } = deliverySettings.of(company);
  const afterDays = expiresInDays - expiryWarningDays;
  const isWarned = historyOf(company, id).some(
    ({ type }) => type === OCCASION_EVENTS.expiryWarning,
  );
  // An expiry of 9 days with a warning of 2 gives day 7 after the sending. With an expiry of 2
  // days nothing is left to wait for, and an earlier plan is cancelled.
  if (!isOpen(envelope) || isWarned || !sentAt || expiryWarningDays === 0 || afterDays <= 0) {
    warningOfExpiry.cancel(company, id);
    return;
  }
  const at = new Date(Date.parse(sentAt) + afterDays * DAY_MS).toISOString();
  warningOfExpiry.schedule(company, { envelopeId: id }, { at, until, key: id });
}

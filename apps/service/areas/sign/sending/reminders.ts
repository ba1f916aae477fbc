import {
  activeRecipients,
  envelopesOf,
  type StoredEnvelope,
} from '#service/areas/sign/envelopes.ts';
import { deliverySettings } from '#service/areas/sign/sign-settings.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob, type Job } from '#service/jobs/job.ts';
import { invite } from './invitations-and-endings.ts';
import type { Seat } from './signing-links.ts';

export const reminding: Job<Seat & { count: number }> = defineJob({
  name: 'sign/remind',
  run(company, { envelopeId, recipientId, count }) {
    const envelope = envelopesOf(company).get(envelopeId);
    if (!activeRecipients(envelope).some(({ id }) => id === recipientId)) return;
    invite(company, envelope, recipientId, 'reminder');
    scheduleReminder(company, envelope, recipientId, count + 1);
  },
});

export const warningOfExpiry = defineJob({
  name: 'sign/warn-of-expiry',
  run(company, { envelopeId }: { envelopeId: string }) {
    const envelope = envelopesOf(company).get(envelopeId);
    activeRecipients(envelope).reduce(
      (next, { id }) => invite(company, next, id, 'expiryWarning'),
      envelope,
    );
  },
});

/** Counted from the recipient's own turn. A wait of 0 days means no reminder. */
export function scheduleReminder(
  company: CompanyContext,
  { id, reminders }: StoredEnvelope,
  recipientId: string,
  count = 1,
): void {
  const days = count === 1 ? reminders.firstAfterDays : reminders.repeatEveryDays;
  if (days === 0 || count > reminders.maxReminders) return;
  reminding.schedule(
    company,
    { envelopeId: id, recipientId, count },
    { inMs: days * DAY_MS, key: recipientId },
  );
}

/** At the sending. */
export function scheduleExpiryWarning(
  company: CompanyContext,
  { id, expiresInDays }: StoredEnvelope,
): void {
  const { expiryWarningDays } = deliverySettings.of(company);
  if (expiryWarningDays === 0 || expiresInDays <= expiryWarningDays) return;
  warningOfExpiry.schedule(
    company,
    { envelopeId: id },
    { inMs: (expiresInDays - expiryWarningDays) * DAY_MS, key: id },
  );
}

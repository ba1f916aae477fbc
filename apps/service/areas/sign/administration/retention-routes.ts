/*
 * Serves the retention policy and the holds that exempt single envelopes from it, to those with
 * the right to administer signing. Changes are written to the retention log, which the view shows,
 * and to the general audit. Saving a policy also plans the next run.
 */
import type { Hono } from 'hono';
import { ADMINISTRATION_CALLS } from '#contracts/sign/administration-calls.ts';
import { demandContent } from '#service/areas/sign/envelope/content.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit, logSettings } from '#service/records/audit.ts';
import { holdsOf, logRetention, planNextRun, retentionPolicy, retentionView } from './retention.ts';

export function serveRetention(company: Hono<ServiceEnv>): void {
  const serve = serving(company, ADMINISTRATION_CALLS);
  const admin = requires('sign.admin');

  serve('GET sign/retention', admin, (c) => retentionView(c.var));

  serve('PUT sign/retention', admin, (c, { input }) => {
    // Logged before the save, while the stored policy is still the old one and can be set against
    // the new input.
    logSettings(
      c.var,
      'sign.retention_updated',
      'sign:retention',
      retentionPolicy.of(c.var),
      input,
    );
    retentionPolicy.save(c.var, input);
    // Comes after the save, so that the run is planned by the new policy.
    planNextRun(c.var);
    logRetention(c.var, 'policy_changed');
    return retentionView(c.var);
  });

  serve('POST sign/retention/holds/:envelopeId', admin, (c, { envelopeId: id, input }) => {
    const envelope = envelopesOf(c.var).get(id);
    // Comes before the write, so an envelope refused here gets no hold.
    demandContent(envelope);
    // The same reason again writes and logs nothing. Another reason replaces the hold, since its
    // id is the envelope's, and is logged as a hold once more.
    if (holdsOf(c.var).find(id)?.reason !== input.reason) {
      holdsOf(c.var).save({ id, reason: input.reason });
      logRetention(c.var, 'hold', envelope.reference);
      logAudit(c.var, 'sign.hold_placed', `agreement:${envelope.reference}`, input.reason);
    }
    return { held: true };
  });

  serve('DELETE sign/retention/holds/:envelopeId', admin, (c, { envelopeId: id }) => {
    const { reference } = envelopesOf(c.var).get(id);
    // A release without a hold changes and logs nothing, and gets the same answer.
    if (holdsOf(c.var).find(id)) {
      holdsOf(c.var).remove(id);
      logRetention(c.var, 'release', reference);
      logAudit(c.var, 'sign.hold_released', `agreement:${reference}`);
    }
    return { held: false };
  });
}

/*
 * Serves the administration of a company's Sign webhooks and their deliveries, with `sign.admin`
 * required on every route. The handlers work on the collections and functions of `signWebhooks`,
 * and webhooks are shown through `webhookView`, which takes the stored secrets out. A secret is
 * given out only in the answers to adding a webhook and to rotating its secret. Those two,
 * changing and removing are also written to the audit log.
 */
import type { Hono } from 'hono';
import { RETRYABLE_DELIVERY_STATES, type SignWebhook } from '#contracts/sign/administration.ts';
import { ADMINISTRATION_CALLS } from '#contracts/sign/administration-calls.ts';
import type { SignWebhookEvent } from '#contracts/sign/sign-enterprise.ts';
import type { StoredWebhook } from '#service/areas/outbox/webhooks.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';
import { signWebhooks } from './webhooks.ts';

/**
 * The text of the refusal below names this number too, so change both together.
 */
const MAX_WEBHOOKS = 10;
const RECENT = { orderBy: 'createdAt', descending: true, limit: 50 } as const;

const { webhooksOf, deliveriesOf, delivering } = signWebhooks;

export function serveWebhooks(company: Hono<ServiceEnv>): void {
  const serve = serving(company, ADMINISTRATION_CALLS);
  const admin = requires('sign.admin');

  serve('GET sign/webhooks', admin, (c) => ({
    items: webhooksOf(c.var)
      .all()
      .map((webhook) => webhookView(c.var, webhook)),
  }));

  serve('POST sign/webhooks', admin, (c, { input }) => {
    const { webhook, secret } = signWebhooks.add(c.var, input);
    // The new webhook is already in the count: the tenth passes, and the eleventh is refused
    // because 11 > 10.
    if (webhooksOf(c.var).count() > MAX_WEBHOOKS)
      throw conflict('SIGN_WEBHOOK_LIMIT', 'A company can have at most 10 Sign webhooks.');
    logAudit(c.var, 'sign.webhook_added', `webhook:${webhook.id}`, webhook.url);
    return { ...webhookView(c.var, webhook), secret };
  });

  serve('PUT sign/webhooks/:id', admin, (c, { id, input }) => {
    const webhook = signWebhooks.change(c.var, id, input);
    logAudit(c.var, 'sign.webhook_updated', `webhook:${id}`, webhook.url);
    return webhookView(c.var, webhook);
  });

  serve('DELETE sign/webhooks/:id', admin, (c, { id }) => {
    // Read before the removal, because the audit entry needs the address. An id that is not found
    // leaves no entry.
    const removed = webhooksOf(c.var).find(id);
    if (removed) logAudit(c.var, 'sign.webhook_removed', `webhook:${id}`, removed.url);
    signWebhooks.remove(c.var, id);
    return { deleted: true };
  });

  serve('POST sign/webhooks/:id/test', admin, (c, { id }) => {
    signWebhooks.queue(c.var, webhooksOf(c.var).get(id).id, 'sign.test', {});
    return { queued: true };
  });

  serve('POST sign/webhooks/:id/rotate-secret', admin, (c, { id }) => {
    const secret = signWebhooks.rotateSecret(c.var, id);
    const { url } = webhooksOf(c.var).get(id);
    logAudit(c.var, 'sign.webhook_secret_rotated', `webhook:${id}`, url);
    return { secret };
  });

  serve('GET sign/webhooks/:id/deliveries', admin, (c, { id }) => {
    const webhookId = webhooksOf(c.var).get(id).id;
    const recent = deliveriesOf(c.var).where({ webhookId }, RECENT);
    // Those that gave up must stay within reach, however old.
    const olderDead = deliveriesOf(c.var)
      .where({ webhookId, status: 'dead_letter' }, { orderBy: 'createdAt', descending: true })
      .filter((dead) => !recent.some((one) => one.id === dead.id));
    // The newest 50 come first, then the older dead ones, none of them twice. With 60 deliveries
    // of which the two oldest are dead, 52 are listed.
    return {
      items: [...recent, ...olderDead].map(({ body: _body, webhookId: _id, ...shown }) => shown),
    };
  });

  serve('POST sign/webhooks/:id/deliveries/:deliveryId/retry', admin, (c, { id, deliveryId }) => {
    const { webhookId, status } = deliveriesOf(c.var).get(deliveryId);
    // The look-up goes by the delivery's id alone, so this makes sure that it belongs to the
    // webhook in the path.
    if (webhookId !== id) throw notFound();
    // A delivery in any other state is neither changed nor scheduled, though the answer is the
    // same.
    if (RETRYABLE_DELIVERY_STATES.includes(status)) {
      deliveriesOf(c.var).update(deliveryId, { status: 'pending' });
      delivering.schedule(c.var, { id: deliveryId }, { key: deliveryId });
    }
    return { queued: true };
  });
}

function webhookView(
  company: CompanyContext,
  webhook: StoredWebhook<SignWebhookEvent>,
): SignWebhook {
  // Takes out named properties and passes on the rest, so a property added to the stored webhook
  // is shown unless it is also removed here.
  const { lockedSecret: _secret, previous: _previous, ...shown } = webhook;
  const deadLetters = deliveriesOf(company).count({ webhookId: webhook.id, status: 'dead_letter' });
  return { ...shown, deadLetters };
}

/*
 * Serves the transactional part of the mail area: the log of messages, API keys and webhooks for
 * signed-in members, and the send API for a company's own software. It also listens to mail
 * events, which update the log and are then passed to the webhooks. Reading the log takes the
 * right to read marketing, while keys and webhooks take the right to administer it, and changes to
 * those are written to the audit log.
 */
import type { Hono } from 'hono';
import { TRANSACTIONAL_CALLS } from '#contracts/mail/sending/transactional-calls.ts';
import { onMailEvent } from '#service/areas/mail/delivery/mail-events.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { API_ROOT } from '#service/frame/pipeline/router.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { apiKeysOf, createApiKey, revokeApiKey } from './api-keys.ts';
import { deliveryView, mailWebhooks, tellWebhooks, webhookView } from './mail-webhooks.ts';
import { messageDetail, messagesOf, messageView, noteEvent } from './messages.ts';
import { serveSendApi } from './send-api.ts';

/**
 * Shared by the message log and the webhook deliveries, so both lists page in the same order.
 */
const NEWEST = { orderBy: 'createdAt', descending: true } as const;

export function serveTransactional(host: AreaHost): void {
  serveMessages(host.company);
  serveApiKeys(host.company);
  serveWebhooks(host.company);
  serveSendApi(host.api);
  // The log is updated before the webhooks are told, so a message already shows the new status by
  // then.
  onMailEvent(host, (company, mail, event) => {
    noteEvent(company, mail, event);
    tellWebhooks(company, mail, event);
  });
}

function serveMessages(company: Hono<ServiceEnv>): void {
  const serve = serving(company, TRANSACTIONAL_CALLS);
  const reader = requires('marketing.read');

  serve('GET mail/transactional', reader, (c, { input: { q = '', status } }) => {
    const query = c.req.query();
    // Without a search the store cuts the page itself. A search of nothing but spaces counts as
    // none.
    if (!q.trim()) {
      const page = messagesOf(c.var).page({ status }, NEWEST, query);
      return { ...page, items: page.items.map(messageView) };
    }
    // A search matches the recipient only, and is done here on all messages of that status before
    // the page is cut. Paging first would give short or empty pages while matches remain further
    // on.
    const found = messagesOf(c.var)
      .where({ status }, NEWEST)
      .filter(({ recipient }) => matchesQuery([recipient], q));
    // messageView drops the tags and the two digests, which are kept for the service's own use.
    return pageOf(found.map(messageView), query);
  });

  serve('GET mail/transactional/:id', reader, (c, { id }) => messageDetail(c.var, id));

  serve('GET mail/usage', reader, (c) => ({ apiOrigin: c.var.origin + API_ROOT }));

  // The outbox takes mail from this service only.
  serve('GET mail/smtp', requires('marketing.admin'), () => ({ available: false }));
}

function serveApiKeys(company: Hono<ServiceEnv>): void {
  const serve = serving(company, TRANSACTIONAL_CALLS);
  const admin = requires('marketing.admin');

  serve('GET mail/api-keys', admin, (c) => ({ items: apiKeysOf(c.var) }));

  // This answer carries the key's secret, which the list of keys does not show again. The audit
  // entry gets only id and name.
  serve('POST mail/api-keys', admin, (c, { input }) => {
    const key = createApiKey(c.var, input);
    logAudit(c.var, 'mail.key_created', `mail_key:${key.id}`, key.name);
    return key;
  });

  serve('POST mail/api-keys/:id/revoke', admin, (c, { id }) => {
    const key = revokeApiKey(c.var, id);
    logAudit(c.var, 'mail.key_revoked', `mail_key:${id}`, key.name);
    return key;
  });
}

function serveWebhooks(company: Hono<ServiceEnv>): void {
  const serve = serving(company, TRANSACTIONAL_CALLS);
  const admin = requires('marketing.admin');
  const { webhooksOf, deliveriesOf } = mailWebhooks;

  serve('GET mail/webhooks', admin, (c) => ({
    items: webhooksOf(c.var).all().reverse().map(webhookView),
  }));

  serve('POST mail/webhooks', admin, (c, { input }) => {
    const { webhook, secret } = mailWebhooks.add(c.var, input);
    logAudit(c.var, 'mail.webhook_added', `webhook:${webhook.id}`, webhook.url);
    // The secret is added by hand because it comes beside the webhook from add, and not out of
    // webhookView.
    return { ...webhookView(webhook), secret };
  });

  serve('PUT mail/webhooks/:id', admin, (c, { id, input }) => {
    const webhook = mailWebhooks.change(c.var, id, input);
    logAudit(c.var, 'mail.webhook_updated', `webhook:${id}`, webhook.url);
    return webhookView(webhook);
  });

  serve('DELETE mail/webhooks/:id', admin, (c, { id }) => {
    // Looked up before it is removed, as the audit entry needs its address. An id that is not
    // found gets no entry.
    const removed = webhooksOf(c.var).find(id);
    if (removed) logAudit(c.var, 'mail.webhook_removed', `webhook:${id}`, removed.url);
    mailWebhooks.remove(c.var, id);
    return { deleted: true };
  });

  serve('POST mail/webhooks/:id/rotate', admin, (c, { id }) => {
    const secret = mailWebhooks.rotateSecret(c.var, id);
    const { url } = webhooksOf(c.var).get(id);
    logAudit(c.var, 'mail.webhook_secret_rotated', `webhook:${id}`, url);
    return { secret };
  });

  serve('GET mail/webhooks/:id/deliveries', admin, (c, { id }) => {
    // Goes through the webhook itself, so that deliveries are listed only for one that this
    // company has.
    const webhookId = webhooksOf(c.var).get(id).id;
    const page = deliveriesOf(c.var).page({ webhookId }, NEWEST, c.req.query());
    return { ...page, items: page.items.map(deliveryView) };
  });
}

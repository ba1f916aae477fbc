import { createHmac, randomUUID } from 'node:crypto';
import type { SignWebhook, SignWebhookDelivery } from '#contracts/sign/administration.ts';
import type { EnvelopeEvent } from '#contracts/sign/sign.ts';
import type { SignWebhookEvent } from '#contracts/sign/sign-enterprise.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import { hasPassed, MINUTE_MS, SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob, type Job } from '#service/jobs/job.ts';
import { companyCollection } from '#service/store/collection.ts';
import { answerOf, type Outcome } from './receivers.ts';

export interface StoredWebhook extends Omit<SignWebhook, 'deadLetters'> {
  /** By the `dataKey`. No answer but that of its making holds the secret. */
  lockedSecret: string;
  previous: { lockedSecret: string; until: string } | null;
}

export interface StoredDelivery extends SignWebhookDelivery {
  webhookId: string;
  /** The same for every try. */
  body: string;
}

const RETRY_AFTER_MINUTES = [1, 5, 15, 60, 120];
const PAUSED: Outcome = { status: 'blocked', responseStatus: null, errorCode: 'WEBHOOK_DISABLED' };
/** The data file has lost its key. A new secret mends that. */
const UNSIGNED: Outcome = { ...PAUSED, errorCode: 'WEBHOOK_SECRET_LOST' };

/** By the type of the event in an envelope's history. */
const WEBHOOK_EVENTS = new Map<string, SignWebhookEvent>([
  ['envelope.sent', 'sign.sent'],
  ['invitation.delivered', 'sign.delivered'],
  ['recipient.viewed', 'sign.viewed'],
  ['recipient.signed', 'sign.signed'],
  ['recipient.approved', 'sign.signed'],
  ['envelope.completed', 'sign.completed'],
  ['recipient.declined', 'sign.declined'],
  ['envelope.voided', 'sign.voided'],
  ['envelope.expired', 'sign.expired'],
]);

export const webhooksOf = companyCollection<StoredWebhook>('sign-webhooks');
export const deliveriesOf = companyCollection<StoredDelivery>('sign-webhook-deliveries', {
  indexes: [
    ['webhookId', 'createdAt'],
    ['webhookId', 'status'],
  ],
});

export const delivering: Job<{ id: string }> = defineJob({
  name: 'sign/deliver-webhook',
  run(company, { id }) {
    const delivery = deliveriesOf(company).get(id);
    const webhook = webhooksOf(company).get(delivery.webhookId);
    if (!webhook.enabled && delivery.event !== 'sign.test') {
      deliveriesOf(company).update(id, PAUSED);
      return;
    }
    const secrets = secretsOf(company, webhook);
    const outcome = secrets.length > 0 ? answerOf(webhook.url, delivery.attempts) : UNSIGNED;
    const wait = RETRY_AFTER_MINUTES[delivery.attempts];
    const status = outcome.status === 'failed' && !wait ? 'dead_letter' : outcome.status;
    deliveriesOf(company).update(id, { ...outcome, status, attempts: delivery.attempts + 1 });
    if (status === 'failed' && wait)
      delivering.schedule(company, { id }, { inMs: wait * MINUTE_MS, key: id });
    if (outcome.responseStatus) post(company, webhook.url, secrets, delivery);
    webhooksOf(company).update(
      webhook.id,
      status === 'delivered'
        ? { failureCount: 0, lastDeliveryAt: timestamp(company.clock) }
        : { failureCount: webhook.failureCount + 1 },
    );
  },
});

export function tellWebhooks(
  company: CompanyContext,
  envelopeId: string,
  { type, recipientName }: EnvelopeEvent,
): void {
  const event = WEBHOOK_EVENTS.get(type);
  if (!event) return;
  for (const webhook of webhooksOf(company).all()) {
    if (!webhook.enabled || !webhook.events.includes(event)) continue;
    const { id, reference, title, status } = envelopesOf(company).get(envelopeId);
    const envelope = { id, reference, title, status };
    queueDelivery(company, webhook.id, event, { envelope, recipientName });
  }
}

export function queueDelivery(
  company: CompanyContext,
  webhookId: string,
  event: SignWebhookEvent | 'sign.test',
  data: object,
): void {
  const { id } = deliveriesOf(company).save(newDelivery(company, webhookId, event, data));
  delivering.schedule(company, { id }, { key: id });
}

export function newDelivery(
  company: CompanyContext,
  webhookId: string,
  event: string,
  data: object,
): StoredDelivery {
  const facts = { id: randomUUID(), event, createdAt: timestamp(company.clock) };
  const body = JSON.stringify({ ...facts, organizationId: company.organizationId, data });
  const untried = { responseStatus: null, errorCode: null, attempts: 0 };
  return { ...facts, ...untried, webhookId, body, status: 'pending' };
}

/** For a day after a rotation the header carries a signature by each of the two secrets. */
function secretsOf({ clock, dataKey }: CompanyContext, webhook: StoredWebhook): string[] {
  const { previous } = webhook;
  const valid = previous && !hasPassed(clock, previous.until) ? [webhook, previous] : [webhook];
  return valid.flatMap(({ lockedSecret }) => dataKey.unlock(lockedSecret) ?? []);
}

function post(company: CompanyContext, url: string, secrets: string[], delivery: StoredDelivery) {
  const { id, event, body } = delivery;
  const time = Math.floor(company.clock.now() / SECOND_MS);
  const signatures = secrets.map(
    (key) => `v1=${createHmac('sha256', key).update(`${time}.${body}`).digest('hex')}`,
  );
  const lines = [
    `Velkari-Signature: t=${time},${signatures.join(',')}`,
    `Velkari-Event: ${event}`,
    `Velkari-Delivery: ${id}`,
    'User-Agent: Velkari-Sign-Webhooks/1.0',
    '',
    body,
  ];
  // A path may hold a token, and the outbox is open to all.
  const to = new URL(url).hostname;
  sendOut(company, { channel: 'webhook', to, subject: event, text: lines.join('\n') });
}

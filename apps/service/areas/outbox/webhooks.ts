import { createHmac, randomUUID } from 'node:crypto';
import { DAY_MS, hasPassed, MINUTE_MS, SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { randomSecret } from '#service/frame/secrets.ts';
import { revise } from '#service/frame/versions.ts';
import { defineJob, type Job } from '#service/jobs/job.ts';
import { companyCollection } from '#service/store/collection.ts';
import { sendOut } from './outbox.ts';
import { answerOf, demandPublicAddress, type Outcome } from './webhook-receivers.ts';

/** What a member enters. */
interface WebhookTerms<Event extends string> {
  url: string;
  description: string;
  events: Event[];
  enabled: boolean;
}

export interface StoredWebhook<Event extends string = string> extends WebhookTerms<Event> {
  id: string;
  version: number;
  lastDeliveryAt: string | null;
  /** Tries that failed in a row. */
  failureCount: number;
  /** By the `dataKey`. No answer but that of its making holds the secret. */
  lockedSecret: string;
  previous: { lockedSecret: string; until: string } | null;
}

export interface StoredDelivery extends Outcome {
  id: string;
  webhookId: string;
  event: string;
  attempts: number;
  createdAt: string;
  deliveredAt?: string;
  /** The same for every try. */
  body: string;
}

const RETRY_AFTER_MINUTES = [1, 5, 15, 60, 120];
const PAUSED: Outcome = { status: 'blocked', responseStatus: null, errorCode: 'WEBHOOK_DISABLED' };
/** The data file has lost its key. A new secret mends that. */
const UNSIGNED: Outcome = { ...PAUSED, errorCode: 'WEBHOOK_SECRET_LOST' };

/**
 * The webhooks of one subject: signed posts to a company's own addresses, tried again for three
 * hours. Their `delivering` must stand in the area's `jobs`.
 */
export function defineWebhooks<Event extends string>(subject: {
  /** Stored with records and jobs, so it must stay. */
  name: string;
  agent: string;
  /** Reaches a paused webhook too. */
  testEvent?: string;
}) {
  type Stored = StoredWebhook<Event>;
  const webhooksOf = companyCollection<Stored>(`${subject.name}-webhooks`);
  const deliveriesOf = companyCollection<StoredDelivery>(`${subject.name}-webhook-deliveries`, {
    indexes: [
      ['webhookId', 'createdAt'],
      ['webhookId', 'status'],
    ],
  });

  const delivering: Job<{ id: string }> = defineJob({
    name: `${subject.name}/deliver-webhook`,
    run(company, { id }) {
      const delivery = deliveriesOf(company).get(id);
      const webhook = webhooksOf(company).get(delivery.webhookId);
      if (!webhook.enabled && delivery.event !== subject.testEvent) {
        deliveriesOf(company).update(id, PAUSED);
        return;
      }
      const secrets = secretsOf(company, webhook);
      const outcome = secrets.length > 0 ? answerOf(webhook.url, delivery.attempts) : UNSIGNED;
      const wait = RETRY_AFTER_MINUTES[delivery.attempts];
      const status = outcome.status === 'failed' && !wait ? 'dead_letter' : outcome.status;
      const attempts = delivery.attempts + 1;
      const now = timestamp(company.clock);
      const deliveredAt = status === 'delivered' ? now : undefined;
      deliveriesOf(company).save({ ...delivery, ...outcome, status, attempts, deliveredAt });
      if (status === 'failed' && wait)
        delivering.schedule(company, { id }, { inMs: wait * MINUTE_MS, key: id });
      if (outcome.responseStatus) post(company, webhook.url, secrets, delivery);
      webhooksOf(company).update(
        webhook.id,
        deliveredAt
          ? { failureCount: 0, lastDeliveryAt: deliveredAt }
          : { failureCount: webhook.failureCount + 1 },
      );
    },
  });

  function add(company: CompanyContext, terms: WebhookTerms<Event>) {
    demandPublicAddress(terms.url);
    const unused = { version: 1, lastDeliveryAt: null, failureCount: 0, previous: null };
    const secret = randomSecret();
    const own = { id: randomUUID(), lockedSecret: company.dataKey.lock(secret) };
    return { webhook: webhooksOf(company).save({ ...terms, ...unused, ...own }), secret };
  }

  function change(
    company: CompanyContext,
    id: string,
    { version, ...terms }: WebhookTerms<Event> & { version: number },
  ): Stored {
    demandPublicAddress(terms.url);
    const webhook: Stored = webhooksOf(company).get(id);
    return webhooksOf(company).save(revise<Stored>(webhook, version, terms));
  }

  /** With its deliveries. */
  function remove(company: CompanyContext, id: string): void {
    for (const delivery of deliveriesOf(company).where({ webhookId: id })) {
      delivering.cancel(company, delivery.id);
      deliveriesOf(company).remove(delivery.id);
    }
    webhooksOf(company).remove(id);
  }

  /** Gives the new secret. The receiver has a day to change to it. */
  function rotateSecret(company: CompanyContext, id: string): string {
    const { lockedSecret } = webhooksOf(company).get(id);
    const secret = randomSecret();
    webhooksOf(company).update(id, {
      lockedSecret: company.dataKey.lock(secret),
      previous: { lockedSecret, until: timestamp(company.clock, DAY_MS) },
    });
    return secret;
  }

  /** Tells every webhook that asked for this event. */
  function tell(company: CompanyContext, event: Event, data: object): void {
    for (const { id, enabled, events } of webhooksOf(company).all())
      if (enabled && events.includes(event)) queue(company, id, event, data);
  }

  function queue(company: CompanyContext, webhookId: string, event: string, data: object): void {
    const { id } = deliveriesOf(company).save(newDelivery(company, webhookId, event, data));
    delivering.schedule(company, { id }, { key: id });
  }

  function post(company: CompanyContext, url: string, secrets: string[], sent: StoredDelivery) {
    const time = Math.floor(company.clock.now() / SECOND_MS);
    const signatures = secrets.map(
      (key) => `v1=${createHmac('sha256', key).update(`${time}.${sent.body}`).digest('hex')}`,
    );
    const lines = [
      `Velkari-Signature: t=${time},${signatures.join(',')}`,
      `Velkari-Event: ${sent.event}`,
      `Velkari-Delivery: ${sent.id}`,
      `User-Agent: ${subject.agent}`,
      '',
      sent.body,
    ];
    // A path may hold a token, and the outbox is open to all.
    const to = new URL(url).hostname;
    sendOut(company, { channel: 'webhook', to, subject: sent.event, text: lines.join('\n') });
  }

  return { webhooksOf, deliveriesOf, delivering, add, change, remove, rotateSecret, tell, queue };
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

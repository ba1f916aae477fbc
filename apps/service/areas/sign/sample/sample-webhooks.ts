/*
 * Gives a company two sample webhooks, each with one test delivery behind it. The answer for the
 * address decides how that delivery ended, and the webhook's own counters are set to agree with
 * it.
 */
import { answerOf } from '#service/areas/outbox/webhook-receivers.ts';
import { newDelivery } from '#service/areas/outbox/webhooks.ts';
import { signWebhooks } from '#service/areas/sign/webhooks/webhooks.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { randomSecret } from '#service/frame/secrets.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor } from '#service/sample/people.ts';

const WEBHOOKS = [
  {
    url: 'https://archive.cedarpalm.example/hooks/sign',
    description: 'Contract archive',
    enabled: true,
    daysAgo: 3,
  },
  {
    url: 'https://down.cedarpalm.example/agreements',
    description: 'The old accounting system',
    enabled: false,
    daysAgo: 30,
  },
];

const ALL_TRIES = 6;

export function addSampleWebhooks(company: CompanyContext): void {
  // `daysAgo` is taken out here so that the spread into the stored webhook does not carry it
  // along.
  for (const { daysAgo, ...terms } of WEBHOOKS) {
    const id = sampleId(`sign webhook ${terms.description}`);
    const delivery = newDelivery(sampleActor(company, 'admin', { daysAgo }), id, 'sign.test', {});
    const outcome = answerOf(terms.url, 0);
    const isDelivered = outcome.status === 'delivered';
    const end = isDelivered
      ? { attempts: 1 }
      : ({ attempts: ALL_TRIES, status: 'dead_letter' } as const);
    // The order of the spreads matters: `end` comes last, so its 'dead_letter' and 6 attempts
    // replace the status in the outcome. A delivered one keeps its status.
    signWebhooks.deliveriesOf(company).save({ ...delivery, ...outcome, ...end });
    signWebhooks.webhooksOf(company).save({
      ...terms,
      id,
      version: 1,
      events: ['sign.completed', 'sign.declined'],
      lockedSecret: company.dataKey.lock(randomSecret()),
      previous: null,
      lastDeliveryAt: isDelivered ? delivery.createdAt : null,
      failureCount: isDelivered ? 0 : ALL_TRIES,
    });
  }
}

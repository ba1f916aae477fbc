/*
 * Tells a company's webhooks what became of its mails, and turns stored webhooks and deliveries
 * into what the API shows. The shared webhook code does the sending; here event names and states
 * are translated.
 */
import type {
  MailWebhook,
  MailWebhookDelivery,
  MailWebhookEvent,
} from '#contracts/mail/sending/transactional.ts';
import type { MailEvent, StoredMail } from '#service/areas/mail/delivery/mails.ts';
import {
  defineWebhooks,
  type StoredDelivery,
  type StoredWebhook,
} from '#service/areas/outbox/webhooks.ts';
import type { CompanyContext } from '#service/frame/context.ts';

export const mailWebhooks = defineWebhooks<MailWebhookEvent>({
  name: 'mail',
  agent: 'Velkari-Mail-Webhooks/1.0',
});

/** `source` says whose mail it was, as "campaign" and its id. */
export function tellWebhooks(
  company: CompanyContext,
  { id, source, email, subject }: StoredMail,
  { type, detail }: MailEvent,
): void {
  // Only a complaint has another name outside; other types go out as they are.
  const event = type === 'complaint' ? 'complained' : type;
  mailWebhooks.tell(company, event, { messageId: id, source, email, subject, detail });
}

/**
 * Takes out the locked secret and `previous`, so neither gets into an answer.
 */
export function webhookView({
  lockedSecret: _secret,
  previous: _previous,
  ...shown
}: StoredWebhook<MailWebhookEvent>): MailWebhook {
  return shown;
}

/**
 * Here `failed` is shown as deferred, while blocked and dead-lettered deliveries are shown as
 * failed. As a Record it must name every stored state.
 */
const STATES: Record<StoredDelivery['status'], MailWebhookDelivery['status']> = {
  pending: 'pending',
  delivered: 'delivered',
  failed: 'deferred',
  blocked: 'failed',
  dead_letter: 'failed',
};

export function deliveryView(delivery: StoredDelivery): MailWebhookDelivery {
  // A delivery that has not arrived has no time, and is shown with null.
  const { id, event, status, attempts, responseStatus, createdAt, deliveredAt = null } = delivery;
  return {
    ...{ id, attempts, createdAt, deliveredAt },
    eventType: event,
    status: STATES[status],
    lastResponseStatus: responseStatus,
  };
}

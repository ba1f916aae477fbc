/** Single mails that a company's own software sends through the send API. */

export const TRANSACTIONAL_STATUSES = [
  'queued',
  'sent',
  'delivered',
  'bounced',
  'complained',
  'failed',
] as const;
export type TransactionalStatus = (typeof TRANSACTIONAL_STATUSES)[number];

export interface TransactionalMessage {
  id: string;
  recipient: string;
  subject: string;
  status: TransactionalStatus;
  /** Nothing when the message came with its own HTML. */
  templateId: string | null;
  createdAt: string;
  sentAt: string | null;
  lastEventAt: string | null;
  errorCode: string | null;
  providerMessageId: string | null;
}

export interface TransactionalEvent {
  type:
    | 'accepted'
    | 'sent'
    | 'delivered'
    | 'opened'
    | 'clicked'
    | 'bounced'
    | 'complaint'
    | 'unsubscribed'
    | 'failed';
  at: string;
  detail?: string;
}

export interface TransactionalMessageDetail extends TransactionalMessage {
  events: TransactionalEvent[];
}

export const MAIL_API_KEY_PREFIX = 'vkm_';

export const MAIL_API_KEY_SCOPES = [
  'mail.transactional.send',
  'mail.contacts.write',
  'mail.events.read',
  'mail.integrations.write',
] as const;
export type MailApiKeyScope = (typeof MAIL_API_KEY_SCOPES)[number];

export interface MailApiKey {
  id: string;
  name: string;
  /** The visible start of the key. */
  prefix: string;
  scopes: MailApiKeyScope[];
  lastUsedAt: string | null;
  revokedAt: string | null;
}

export const MAIL_WEBHOOK_EVENTS = [
  'sent',
  'delivered',
  'opened',
  'clicked',
  'bounced',
  'complained',
  'unsubscribed',
  'failed',
] as const;
export type MailWebhookEvent = (typeof MAIL_WEBHOOK_EVENTS)[number];

export interface MailWebhook {
  id: string;
  url: string;
  description: string;
  events: MailWebhookEvent[];
  enabled: boolean;
  /** Tries that failed in a row. */
  failureCount: number;
  lastDeliveryAt: string | null;
  version: number;
}

export interface MailWebhookDelivery {
  id: string;
  eventType: string;
  /** `deferred`: it failed, and will be tried again. */
  status: 'pending' | 'delivered' | 'deferred' | 'failed';
  attempts: number;
  lastResponseStatus: number | null;
  createdAt: string;
  deliveredAt: string | null;
}

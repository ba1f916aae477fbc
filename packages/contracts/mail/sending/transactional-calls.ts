/*
 * Covers mail that a company's own software sends: calls to look through messages and to manage
 * API keys and webhooks, and the schema of what the send API takes. The calls share one map, while
 * `SendRequest` stands outside it and is exported by itself.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import { PageQuery } from '#contracts/mail/page-query.ts';
import { visibleName } from '#contracts/names.ts';
import {
  MAIL_API_KEY_SCOPES,
  MAIL_WEBHOOK_EVENTS,
  type MailApiKey,
  type MailWebhook,
  type MailWebhookDelivery,
  TRANSACTIONAL_STATUSES,
  type TransactionalMessage,
  type TransactionalMessageDetail,
} from './transactional.ts';

/**
 * `limit` stays text, as in `PageQuery`; it is not turned into a number or checked for range here.
 */
const MessageQuery = PageQuery.extend({
  q: z.string().optional(),
  status: z.enum(TRANSACTIONAL_STATUSES).optional(),
});

/**
 * An empty list of scopes is refused, but the same scope given twice passes.
 */
const ApiKeyRequest = z.object({
  name: visibleName({ max: 120 }),
  scopes: z.array(z.enum(MAIL_API_KEY_SCOPES)).min(1),
});
/**
 * The address is trimmed and measured before it is parsed. Zod compares the protocol without its
 * colon, so `https` matches and `http` does not. `description` may be empty but not left out.
 */
const WebhookRequest = z.object({
  url: z
    .string()
    .trim()
    .max(MAX_WEB_ADDRESS_LENGTH)
    .pipe(z.url({ protocol: /^https$/ })),
  description: z.string().trim().max(300),
  events: z.array(z.enum(MAIL_WEBHOOK_EVENTS)).min(1),
  enabled: z.boolean(),
});
/**
 * Nothing becomes optional here, so an update must send the whole webhook along with its version,
 * not just the changed fields.
 */
const WebhookUpdate = WebhookRequest.extend({ version: z.number().int() });

/**
 * The key's `secret` is part of the answer to its creation alone; `MailApiKey`, which the list
 * gives, has only the prefix. A webhook's secret may come with creating or updating it, and is
 * certain to come with `rotate`.
 */
export const TRANSACTIONAL_CALLS = {
  'GET mail/transactional': takes(MessageQuery).gives<{
    items: TransactionalMessage[];
    /**
     * Must be present, if only as null, whereas `MailList` lets it be absent.
     */
    nextCursor: string | null;
  }>(),
  'GET mail/transactional/:id': gives<TransactionalMessageDetail>(),

  'GET mail/api-keys': gives<{ items: MailApiKey[] }>(),
  'POST mail/api-keys': takes(ApiKeyRequest).gives<MailApiKey & { secret: string }>(),
  'POST mail/api-keys/:id/revoke': gives<Unread>(),

  'GET mail/webhooks': gives<{ items: MailWebhook[] }>(),
  'POST mail/webhooks': takes(WebhookRequest).gives<MailWebhook & { secret?: string }>(),
  'PUT mail/webhooks/:id': takes(WebhookUpdate).gives<MailWebhook & { secret?: string }>(),
  'DELETE mail/webhooks/:id': gives<Unread>(),
  'POST mail/webhooks/:id/rotate': gives<{ secret: string }>(),
  'GET mail/webhooks/:id/deliveries': takes(PageQuery).gives<{
    items: MailWebhookDelivery[];
    nextCursor: string | null;
  }>(),

  /** Where the send API answers. */
  'GET mail/usage': gives<{ apiOrigin: string }>(),
  'GET mail/smtp': gives<{ available: boolean }>(),
};
export type TransactionalCalls = typeof TRANSACTIONAL_CALLS;

/**
 * Applies to `html` and `text` separately, so a request with both may hold 1,000,000 characters.
 * The closing `refine` lets a `templateId` stand alone, and otherwise wants both `subject` and
 * `html`: a subject with only `text` fails. An empty `templateId` counts as none.
 */
const MAX_HTML_LENGTH = 500_000;

/** What a company's own software posts to the send API. */
export const SendRequest = z
  .object({
    to: z.object({
      email: z.string().trim().pipe(z.email()),
      name: z.string().max(200).optional(),
    }),
    templateId: z.string().max(100).optional(),
    variables: z.record(z.string(), z.union([z.string(), z.number(), z.boolean()])).optional(),
    subject: z.string().trim().min(1).max(500).optional(),
    html: z.string().min(1).max(MAX_HTML_LENGTH).optional(),
    text: z.string().max(MAX_HTML_LENGTH).optional(),
    senderId: z.string().max(100).optional(),
    replyTo: z.email().optional(),
    tags: z.array(z.string().max(100)).max(20).optional(),
    idempotencyKey: z.string().min(1).max(200).optional(),
  })
  .refine(({ templateId, subject, html }) => templateId || (subject && html), {
    message: 'Give either templateId, or subject and html',
  });
export type SendRequest = z.infer<typeof SendRequest>;

/*
 * Lets a company's own software send one mail and read back what became of it, with an API key
 * that names the company and must hold the scope for the call. A send goes through sendOnce, which
 * answers a repeated idempotency key from the log, and otherwise through send, which makes its
 * checks, stores a queued message, hands the mail to deliver and writes the outcome back. Message
 * and mail share one id, which is how later events find the message.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import type { DesignInput } from '#contracts/mail/design/design-preview.ts';
import { SendRequest } from '#contracts/mail/sending/transactional-calls.ts';
import { deliver } from '#service/areas/mail/delivery/deliver.ts';
import { unfilledTags } from '#service/areas/mail/delivery/fillable-tags.ts';
import type { StoredMail } from '#service/areas/mail/delivery/mails.ts';
import { mailingCompanyOf } from '#service/areas/mail/delivery/writing.ts';
import { drawDesign } from '#service/areas/mail/design/render-mail.ts';
import { usableSender } from '#service/areas/mail/senders.ts';
import { sendingStandingOf } from '#service/areas/mail/sending-standing.ts';
import { templatesOf } from '#service/areas/mail/templates/templates.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { takeIdempotencyKey } from '#service/frame/pipeline/remembered-answers.ts';
import { conflict, forbidden, invalid, Refusal } from '#service/frame/refusals.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { digest } from '#service/frame/secrets.ts';
import { companyOfKey } from './api-keys.ts';
import { messageDetail, messagesOf, type StoredMessage } from './messages.ts';

/** For a company's own software. It brings an API key in place of a session. */
export function serveSendApi(api: Hono<PublicEnv>): void {
  api.post('/mail/v1/send', forAnybody, async (c) => {
    const header = takeIdempotencyKey(c);
    const company = companyOfKey(c.var, c.req.raw, 'mail.transactional.send');
    const request = SendRequest.parse(await c.req.json());
    // The key from the header wins over the one in the body.
    const { id, status } = sendOnce(company, request, header ?? request.idempotencyKey);
    // A mail that was kept back is answered with 202 too, so callers have to read status to learn
    // that it failed.
    return c.json({ id, status }, 202);
  });

  api.get('/mail/v1/messages/:id', forAnybody, (c) => {
    const company = companyOfKey(c.var, c.req.raw, 'mail.events.read');
    return c.json(messageDetail(company, c.req.param('id')));
  });
}

/** A repeated key gives the message as it now stands, and sends nothing. */
function sendOnce(
  company: CompanyContext,
  request: SendRequest,
  key: string | undefined,
): StoredMessage {
  // An empty key counts as none. Only digests of the key and the request are kept in the log.
  const repeat = key ? digest(key) : null;
  const asked = digest(JSON.stringify(request));
  // Without a key there is no lookup, as messages sent without one all hold null here and are not
  // repeats of each other.
  const [earlier] = repeat ? messagesOf(company).where({ repeat }) : [];
  // The same key with another subject, for instance, is a conflict and not a repeat.
  if (earlier && earlier.request !== asked)
    throw conflict('IDEMPOTENCY_CONFLICT', 'This key was already used for another message.');
  return earlier ?? send(company, request, { repeat, request: asked });
}

/**
 * Every refusal here comes before the message is saved, so it leaves nothing under the idempotency
 * key, and the caller can correct the request and use the key again.
 */
function send(
  company: CompanyContext,
  request: SendRequest,
  once: Pick<StoredMessage, 'repeat' | 'request'>,
): StoredMessage {
  const { to, variables = {}, text, senderId, replyTo, tags = [] } = request;
  if (sendingStandingOf(company).suspension) throw forbidden('This company’s mail is suspended.');
  const from = usableSender(company, senderId);
  if (!from)
    throw conflict('MAIL_SENDER_NOT_VERIFIED', 'There is no verified sender to send from.');
  const { kind, design } = designOf(company, request);
  const { html } = drawDesign({ design, company: mailingCompanyOf(company) });
  const lines = [design.subject ?? '', html, text ?? ''];
  // Subject, drawn HTML and plain text are checked together, and only by the names given. A text
  // with {{ order }} and no such variable is refused with 422.
  const missing = unfilledTags(company, lines, Object.keys(variables));
  if (missing.length > 0)
    throw new Refusal(422, 'MISSING_VARIABLES', `variables: ${missing.join(', ')}`);
  const id = randomUUID();
  const createdAt = timestamp(company.clock);
  // First, so that the log hears of what becomes of the mail.
  messagesOf(company).save({
    id,
    createdAt,
    tags,
    ...once,
    recipient: to.email,
    subject: design.subject ?? '',
    status: 'queued',
    templateId: request.templateId ?? null,
    sentAt: null,
    lastEventAt: createdAt,
    errorCode: null,
    providerMessageId: null,
  });
  // Values go in as strings, so an order number of 1001 is filled in as "1001".
  const mail = deliver(
    company,
    {
      id,
      source: `message ${id}`,
      kind,
      isAutomatic: true,
      email: to.email,
      name: to.name ?? '',
    },
    {
      from,
      replyTo,
      design,
      text,
      values: Object.fromEntries(
        Object.entries(variables).map(([name, value]) => [name, String(value)]),
      ),
    },
  );
  return messagesOf(company).update(id, outcomeOf(mail));
}

/** A template for marketing stays that: who has unsubscribed does not get it this way either. */
function designOf(
  company: CompanyContext,
  { templateId, subject, html }: SendRequest,
): { kind: StoredMail['kind']; design: DesignInput } {
  if (!templateId) return { kind: 'transactional', design: { mode: 'code', html, subject } };
  const template = templatesOf(company).find(templateId);
  // An archived template is refused just like one that does not exist.
  if (!template || template.archived) throw invalid('templateId: there is no such template');
  const { kind, ...design } = template;
  // A subject in the request replaces the template's own; the kind comes from the template and
  // cannot be chosen by the caller.
  return { kind, design: { ...design, subject: subject ?? template.subject } };
}

/** What the gate kept back counts as failed: the log knows no other word for it. */
function outcomeOf({
  id,
  status,
  subject,
  errorCode,
  endedAt,
}: StoredMail): Partial<StoredMessage> {
  // An unknown outcome counts as sent, since the mail may have left.
  const isOut = status === 'sent' || status === 'unknown';
  // Without a subject from the mail, the one stored at queuing stays, with its tags unfilled.
  if (!isOut) return { status: 'failed', errorCode, ...(subject && { subject }) };
  return { status: 'sent', subject, sentAt: endedAt, providerMessageId: `<${id}@velkari.example>` };
}

/*
 * Fills a company with a sample log of transactional mail, two API keys and a webhook. Each row of
 * STORIES becomes a stored mail and a log message under one shared id. The row's events are then
 * played through noteEvent, so status, last event time and bounce code follow the same rules as
 * for mail that was really sent. Times are counted back from the company's clock.
 */
import type { MailEvent } from '#service/areas/mail/delivery/mails.ts';
import { mailsOf } from '#service/areas/mail/delivery/mails.ts';
import { HOUR_MS, SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor } from '#service/sample/people.ts';
import { createApiKey, revokeApiKey } from './api-keys.ts';
import { mailWebhooks } from './mail-webhooks.ts';
import { messagesOf, noteEvent } from './messages.ts';

/**
 * After the three fixed places come the events in the order they happened, since addMessage
 * derives their times from their position.
 */
type Story = [hoursAgo: number, recipient: string, subject: string, ...MailEvent['type'][]];

const ORDER = 'Your order is confirmed';
const PICK_UP = 'Your samples are ready to collect';

const STORIES: Story[] = [
  [1, 'reem@ufuq.example', 'تم تأكيد طلبك رقم 1048', 'sent', 'delivered'],
  [3, 'elena@rossi.example', `${ORDER}: 1047`, 'sent', 'delivered', 'opened'],
  [8, 'jonas@weber.example', PICK_UP, 'sent', 'delivered', 'opened', 'clicked'],
  [26, 'bounce@northlight.example', `${ORDER}: 1046`, 'sent', 'bounced'],
  [31, 'anika@saffron.example', 'Reset your password', 'sent', 'delivered'],
  [50, 'tomas@timber.example', `${ORDER}: 1045`, 'sent'],
  [74, 'lina@campus.example', PICK_UP, 'sent', 'delivered', 'complaint'],
  [98, 'blocked@harbour.example', `${ORDER}: 1044`, 'failed'],
  [120, 'khaled@oasis.example', 'تم تأكيد طلبك رقم 1043', 'sent', 'delivered', 'opened'],
];

export function addSampleTransactional(company: CompanyContext): void {
  // The rows run from newest to oldest, so a reversed copy saves the mail of 120 hours ago first.
  for (const story of STORIES.toReversed()) addMessage(company, story);

  const lastYear = sampleActor(company, 'admin', { daysAgo: 300 });
  const old = createApiKey(lastYear, { name: 'Old web shop', scopes: ['mail.transactional.send'] });
  revokeApiKey(sampleActor(company, 'admin', { daysAgo: 90 }), old.id);
  createApiKey(sampleActor(company, 'admin', { daysAgo: 90 }), {
    name: 'Web shop',
    scopes: ['mail.transactional.send', 'mail.events.read'],
  });
  mailWebhooks.add(sampleActor(company, 'admin', { daysAgo: 60 }), {
    url: 'https://shop.cedarpalm.example/hooks/mail',
    description: 'Marks orders whose mail came back',
    events: ['bounced', 'complained'],
    enabled: true,
  });
}

function addMessage(company: CompanyContext, [hoursAgo, recipient, subject, ...types]: Story) {
  const id = sampleId(`mail message ${recipient} ${subject}`);
  // Counts forward from the moment of queuing: for a row of 3 hours ago, at(0) is exactly 3 hours
  // back and at(1) one second later.
  const at = (seconds: number) =>
    timestamp(company.clock, seconds * SECOND_MS - hoursAgo * HOUR_MS);
  const isSent = !types.includes('failed');
  const errorCode = isSent ? null : 'PROVIDER_REJECTED';
  // The gaps widen with the position: sent, delivered, opened and clicked fall 1, 2, 17 and 82
  // seconds after queuing.
  const events = types.map((type, index) => ({ type, at: at(index ** 4 + 1) }));
  const mail = mailsOf(company).save({
    id,
    source: `message ${id}`,
    kind: 'transactional',
    variant: null,
    contactId: null,
    email: recipient,
    name: '',
    subject,
    status: isSent ? 'sent' : 'failed',
    errorCode,
    queuedAt: at(0),
    dueAt: '',
    endedAt: at(1),
    events,
    tracking: { opens: true, clicks: true },
    links: [],
  });
  // Must be saved before the events are played, because noteEvent passes over a mail that has no
  // message.
  messagesOf(company).save({
    ...{ id, recipient, subject, errorCode },
    status: 'queued',
    templateId: null,
    createdAt: at(0),
    sentAt: isSent ? at(1) : null,
    lastEventAt: at(0),
    providerMessageId: isSent ? `<${id}@velkari.example>` : null,
    tags: [],
    repeat: null,
    request: '',
  });
  // The last event that carries a status wins: sent, delivered, opened ends as delivered. A bounce
  // without detail gets HARD_BOUNCE.
  for (const event of events) noteEvent(company, mail, event);
}

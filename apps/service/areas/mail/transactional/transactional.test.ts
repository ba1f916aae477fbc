/*
 * Runs the transactional mail area against a test service, from the HTTP call of a shop's software
 * to the letters in the outbox. Each test calls start for a service of its own, with a signed-in
 * owner and an API key, and then compares three views: the answer to the send, the message in the
 * log and what the outbox holds. Moving the service's clock on lets delivery, bounces and webhooks
 * take place.
 */
import { expect, test } from 'vitest';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import type { MailApiKeyScope } from '#contracts/mail/sending/transactional.ts';
import type { TransactionalCalls } from '#contracts/mail/sending/transactional-calls.ts';
import { suppress } from '#service/areas/mail/audience/consent/suppressions.ts';
import { setSendingStanding } from '#service/areas/mail/sending-standing.ts';
import { templatesOf } from '#service/areas/mail/templates/templates.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { startTestService } from '#service/testing/test-service.ts';

/**
 * The scopes decide what the shop's key may do. By default it may send and read, and a test that
 * passes others can see a call refused.
 */
async function start(scopes: MailApiKeyScope[] = ['mail.transactional.send', 'mail.events.read']) {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const call = owner.calls<TransactionalCalls>();
  const key = await call('POST mail/api-keys')({ name: 'Shop', scopes });
  const shop = service.visitor();
  const Authorization = `Bearer ${key.secret}`;
  // Gives status and body without throwing, so refusals can be checked like any other answer.
  const send = async (body: object, headers = {}) => {
    const init = {
      method: 'POST',
      body: JSON.stringify(body),
      headers: { Authorization, ...headers },
    };
    const response = await shop.send('mail/v1/send', init);
    return { status: response.status, answer: await response.json() };
  };
  const read = async (id: string) =>
    (await shop.send(`mail/v1/messages/${id}`, { headers: { Authorization } })).json();
  // Finds webhook calls as well as mails, as the outbox lists those under their host name.
  const letters = (to: string) => outboxIn(service).filter((letter) => letter.to === to);
  return { service, call, key, send, read, letters };
}

/**
 * The order number is a number on purpose: it has to arrive as text in both subject and body.
 */
const MAIL = {
  to: { email: 'amal@reader.test', name: 'Amal' },
  subject: 'Order {{ order_number }}',
  html: '<p>Thank you for {{ order_number }}</p>',
  variables: { order_number: 1001 },
};

test('a key sends once for each idempotency key, and the log follows the mail', async () => {
  const { service, call, key, send, read, letters } = await start();
  const byHeader = { 'Idempotency-Key': 'order-1001' };
  const first = await send(MAIL, byHeader);
  expect(first).toMatchObject({ status: 202, answer: { status: 'sent' } });
  // The whole answer is equal, id included, so the second call found the first message.
  expect(await send(MAIL, byHeader)).toEqual(first);
  // Same key, but another subject, hence another digest of the request.
  expect(await send({ ...MAIL, subject: 'Other' }, byHeader)).toMatchObject({ status: 409 });
  const text = 'Order {{ order_number }} is on its way';
  const inBody = { ...MAIL, text, idempotencyKey: 'order-1002' };
  // The key works from the body as well as from the header.
  expect((await send(inBody)).answer.id).toBe((await send(inBody)).answer.id);
  // Four accepted calls under two keys leave two letters.
  expect(letters('amal@reader.test')).toHaveLength(2);
  // The outbox has the newest letter first, so this is the one for order-1002, with the plain text
  // it was given.
  expect(letters('amal@reader.test')[0]?.text).toBe('Order 1001 is on its way');
  // The first mail brought no text of its own, so its text is drawn from the HTML.
  expect(letters('amal@reader.test')[1]).toMatchObject({
    subject: 'Order 1001',
    from: 'Cedar & Palm <studio@sample.example>',
    text: expect.stringContaining('Thank you for 1001'),
  });

  // Delivery is reported only after some time. Until then the message stands at sent.
  await service.clock.advance(MINUTE_MS);
  const { events, ...message } = await read(first.answer.id);
  expect(message).toMatchObject({ status: 'delivered', recipient: 'amal@reader.test' });
  // The log puts accepted in front itself; the other two come from the stored mail.
  expect(events.map(({ type }: { type: string }) => type)).toEqual([
    'accepted',
    'sent',
    'delivered',
  ]);
  // The search ignores case and the spaces around it.
  const { items } = await call('GET mail/transactional')({ q: ' AMAL@ ', status: 'delivered' });
  expect(items.map(({ subject }) => subject)).toEqual(['Order 1001', 'Order 1001']);

  const [listed] = (await call('GET mail/api-keys')()).items;
  expect(listed).toMatchObject({ id: key.id, lastUsedAt: expect.any(String) });
  // The secret was in the answer to the creation only.
  expect(JSON.stringify(listed)).not.toContain(key.secret);
  await call('POST mail/api-keys/:id/revoke')(key.id);
  // A revoked key is no longer accepted, so this is 401 and not the 403 of a missing scope.
  expect((await send(MAIL)).status).toBe(401);
});

// A case without a body sends MAIL, which is valid by itself, so that only the sender or the scope
// can be the cause of the refusal.
test.each([
  { when: 'without subject and template', body: { to: MAIL.to }, status: 400 },
  { when: 'with an unknown template', body: { to: MAIL.to, templateId: 'none' }, status: 400 },
  {
    when: 'whose variables are missing',
    body: { ...MAIL, html: '<p>Order {{ order }} for {{ first_name }}</p>', variables: {} },
    status: 422,
  },
  { when: 'from an unknown sender', body: { ...MAIL, senderId: 'none' }, status: 409 },
  { when: 'by a key without the scope', scopes: ['mail.events.read' as const], status: 403 },
])('a message $when is refused', async ({ body = MAIL, scopes, status }) => {
  const { send, letters } = await start(scopes);
  expect((await send(body)).status).toBe(status);
  // A refusal must come before anything leaves, whatever its status.
  expect(letters(MAIL.to.email)).toEqual([]);
});

test('webhooks hear of what they asked for, and a bounced address gets no more', async () => {
  const { service, call, send, read, letters } = await start();
  const terms = { description: '', events: ['bounced' as const], enabled: true };
  const { id } = await call('POST mail/webhooks')({
    ...terms,
    url: 'https://hooks.acme.example/m',
  });
  // Mail to this address comes back within the minute that follows.
  const to = { email: 'bounce@reader.test' };
  const { answer } = await send({ ...MAIL, to });
  await service.clock.advance(MINUTE_MS);
  expect(await read(answer.id)).toMatchObject({ status: 'bounced', errorCode: 'HARD_BOUNCE' });
  const { items } = await call('GET mail/webhooks/:id/deliveries')(id, {});
  expect(items).toMatchObject([{ eventType: 'bounced', status: 'delivered', attempts: 1 }]);
  // The call to the webhook names the message by the id that the send answered with.
  expect(letters('hooks.acme.example')[0]?.text).toContain(answer.id);

  const again = await send({ ...MAIL, to });
  // The call itself is accepted, but the mail is kept back, so the outbox still holds only the
  // first letter.
  expect(again.answer.status).toBe('failed');
  expect(letters(to.email)).toHaveLength(1);
});

test('a template for marketing reaches customers, but nobody who has unsubscribed', async () => {
  const { service, send, letters } = await start();
  const [template] = templatesOf(service).where({ kind: 'marketing', archived: false });
  const gone = 'gone@reader.test';
  // Written straight to the store, which takes a transaction, as no request is running that would
  // open one.
  await service.store.transaction(() => suppress(service, { email: gone, reason: 'unsubscribe' }));
  const answers = [];
  for (const email of [MAIL.to.email, gone]) {
    answers.push((await send({ to: { email }, templateId: template?.id })).answer.status);
  }
  // The template's marketing kind applies here too, so the unsubscribed address is kept back.
  expect(answers).toEqual(['sent', 'failed']);
  // Without a template the mail is transactional, which unsubscribing does not stop. It is the one
  // letter counted below.
  expect((await send({ ...MAIL, to: { email: gone } })).answer.status).toBe('sent');
  expect(letters(gone)).toHaveLength(1);
});

test('a suspended company’s software sends nothing either', async () => {
  const { service, send, letters } = await start();
  await service.store.transaction(() =>
    setSendingStanding(service, { provider: 'production', suspension: { reason: null } }),
  );
  expect((await send(MAIL)).status).toBe(403);
  expect(letters(MAIL.to.email)).toEqual([]);
});

test('a template that the company’s own software sends is not archived', async () => {
  const { service, send } = await start();
  const owner = (await service.signIn('owner')).calls<TemplateCalls>();
  const order = { name: 'Order', kind: 'transactional', html: '<p>Thank you</p>' } as const;
  const { id, version } = await owner('POST mail/templates')(order);
  // This send is what ties the template down: its message is recent and holds the template's id.
  await send({ to: MAIL.to, subject: 'Your order', templateId: id });
  const archiving = owner('POST mail/templates/:id/archive')(id, { version });
  // The refusal names the message by its subject, "Your order", and not the template, which is
  // called "Order".
  await expect(archiving).rejects.toMatchObject({ message: '409 RECORD_IN_USE: Your order' });
});

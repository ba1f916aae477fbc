/*
 * Tests the administration of signing from the owner's side: delivery settings, retention and
 * webhooks. Settings are changed through the calls, while states that would take long to reach are
 * written straight into the stores. The service's clock is moved by hand, which lets planned work
 * run, and the results are read from the outbox, the stores or the calls. Each test starts a
 * service of its own.
 */
import { createHmac } from 'node:crypto';
import { expect, test } from 'vitest';
import type { AdministrationCalls } from '#contracts/sign/administration-calls.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { evidenceOf } from '#service/areas/sign/envelope/seal.ts';
import { fileSignedCopies, signedCopiesOf } from '#service/areas/sign/envelope/signed-copies.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import { sendRequest } from '#service/areas/sign/testing/sent-request.ts';
import { startSignService } from '#service/areas/sign/testing/sign-service.ts';
import { signWebhooks } from '#service/areas/sign/webhooks/webhooks.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { DAY_MS, HOUR_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import { encrypt } from '#service/frame/secrets.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { refused } from '#service/testing/refused.ts';

/**
 * `signIn` is handed out beside a ready `call`, since tests that move the clock by hours or days
 * sign in anew before their next call.
 */
async function start() {
  const { service, change } = await startSignService();
  const signIn = async () => (await service.signIn('owner')).calls<AdministrationCalls>();
  const call = await signIn();
  // The answer holds the secret of the new webhook, which the tests on signatures need.
  const addWebhook = (host: string) =>
    call('POST sign/webhooks')({ url: `https://${host}/hook`, events: ['sign.sent'] });
  return { service, change, signIn, call, addWebhook };
}

test('replies go where the settings say, and the preview shows names as text', async () => {
  const { service, change, call } = await start();
  const companyReplyTo = 'legal@cedar.example';
  // Version 0 stands for settings that were not saved before.
  const terms = { version: 0, replyTo: 'company', companyReplyTo, expiryWarningDays: 2 } as const;
  await call('PUT sign/settings/delivery')({ ...terms, senderId: null });
  const { email } = await sendRequest(service);
  expect(outboxIn(service).find(({ to }) => to === email)?.replyTo).toBe(companyReplyTo);
  // A name that is markup shows whether the preview escapes it: the page must hold `&lt;i&gt;` and
  // no real tag.
  await change(() => accountsIn(service).update(samplePerson('owner').accountId, { name: '<i>' }));
  const { html, replyTo } = await call('GET sign/settings/delivery/preview')({ locale: 'en' });
  expect([html.includes('&lt;i&gt;'), html.includes('<i>')]).toEqual([true, false]);
  expect(replyTo).toBe(companyReplyTo);
});

test('a request is warned of its end by the days that are chosen now, and once', async () => {
  const { service, signIn } = await start();
  // The request ends on day 10, and the settings are changed after it was sent, so the warning has
  // to follow the later choice.
  const { email } = await sendRequest(service, { envelope: { expiresInDays: 10 } });
  // The same address also got the request itself, so the subject picks out the warnings.
  const warnings = () =>
    outboxIn(service).filter(({ to, subject }) => to === email && /expires/i.test(subject)).length;
  const choose = async (expiryWarningDays: number) => {
    const call = await signIn();
    // Read afresh each time, because a save has to name the current version.
    const { version } = await call('GET sign/settings/delivery')();
    const terms = { replyTo: 'sender', companyReplyTo: null, senderId: null } as const;
    await call('PUT sign/settings/delivery')({ ...terms, version, expiryWarningDays });
  };
  // Five days before day 10 is day 5: nothing on day 4, one warning a minute after day 5 begins.
  await choose(5);
  await service.clock.advance(4 * DAY_MS);
  expect(warnings()).toBe(0);
  await service.clock.advance(DAY_MS + MINUTE_MS);
  expect(warnings()).toBe(1);
  // Three days would mean day 7. The clock goes on to day 9, past that point but before the end,
  // and no second warning may come.
  await choose(3);
  await service.clock.advance(4 * DAY_MS);
  expect(warnings()).toBe(1);
});

test('requests come from the company’s own sender once its domain is verified', async () => {
  const { service, call } = await start();
  const { senders } = await call('GET sign/settings/delivery')();
  const companyReplyTo = 'legal@cedar.example';
  const terms = { replyTo: 'company', companyReplyTo, expiryWarningDays: 2 } as const;
  // Chooses a sender that is ready or one that is not, and tells whether the preview then uses its
  // address.
  const choose = async (isReady: boolean) => {
    const { version } = await call('GET sign/settings/delivery')();
    const sender = senders.find(({ ready }) => ready === isReady);
    const senderId = sender?.id ?? null;
    await call('PUT sign/settings/delivery')({ ...terms, version, senderId });
    const { from } = await call('GET sign/settings/delivery/preview')({ locale: 'en' });
    return from.address === sender?.email;
  };
  expect(await choose(true)).toBe(true);
  const { email } = await sendRequest(service);
  expect(outboxIn(service).find(({ to }) => to === email)?.from).toMatch(/@sample\.example>$/);
  // The choice is stored, but mail goes out from another address. False would also come out if no
  // such sender existed, so the reason below is checked too.
  expect(await choose(false)).toBe(false);
  const { effectiveFrom } = await call('GET sign/settings/delivery')();
  expect(effectiveFrom.fallbackReason).toBe('SENDER_NOT_READY');
});

test('retention spares what is held, announces once, deletes when due and keeps the seal', async () => {
  const { service, change, signIn, call } = await start();
  const [id, soonId] = [sampleId('envelope marina'), sampleId('envelope hana')];
  // Kept before the date is moved, because the seal is checked against it at the end.
  const { completedAt } = envelopesOf(service).get(id);
  await change(() => {
    const daysAgo = (days: number) => ({ completedAt: timestamp(service.clock, -days * DAY_MS) });
    // With one year of keeping, 400 days is past due. 350 days leaves 15, which is within the 30
    // days of notice but not yet due.
    envelopesOf(service).update(id, daysAgo(400));
    envelopesOf(service).update(soonId, daysAgo(350));
    const originId = samplePerson('owner').accountId;
    // Files a signed copy, so that there is one to be deleted later.
    fileSignedCopies(service, { ...envelopesOf(service).get(id), originId });
  });
  await call('PUT sign/retention')({ version: 0, mode: 'delete_after', years: 1, noticeDays: 30 });
  // The hold is placed before the clock moves, so the first run meets an overdue envelope that it
  // must spare.
  await call('POST sign/retention/holds/:envelopeId')(id, { reason: 'Dispute' });
  await service.clock.advance(DAY_MS);
  const later = await signIn();
  expect((await later('GET sign/retention')()).upcoming).toMatchObject([
    { envelopeId: id, holdReason: 'Dispute' },
    { envelopeId: soonId, held: false },
  ]);

  // Still there after the first run, thanks to the hold. Once that is released, the next day's run
  // deletes it.
  expect(signedCopiesOf(service, id)).toHaveLength(1);
  await later('DELETE sign/retention/holds/:envelopeId')(id);
  await service.clock.advance(DAY_MS);
  const { log } = await (await signIn())('GET sign/retention')();
  // Newest first. Two days passed, yet there is a single notice, and a single envelope was purged.
  expect(log.map(({ action }) => action).join()).toBe('purged,release,notice,hold,policy_changed');
  expect(signedCopiesOf(service, id)).toEqual([]);
  const purged = envelopesOf(service).get(id);
  // The envelope itself stays in the store, with the values of its fields emptied.
  expect(purged.fields.filter(({ value }) => value)).toEqual([]);
  // A document without `final` would make the function return instead of throw, and fail the test.
  // So the reference must remain while its bytes are gone.
  for (const { final } of purged.documents)
    expect(() => final && service.bytes.read(final)).toThrow();
  // The seal covers the true time of completion.
  expect(evidenceOf(service, { ...purged, completedAt })?.sealValid).toBe(true);
});

test('webhooks take public names only, and ten at most', async () => {
  const { call, addWebhook } = await start();
  for (const host of [
    'localhost.',
    '0x7f.1',
    '10.0.0.1',
    '[::ffff:1.2.3.4]',
    'db.internal',
    'a:b@x.example',
  ])
    await refused(addWebhook(host), 'WEBHOOK_HOST_NOT_ALLOWED');
  const { items } = await call('GET sign/webhooks')();
  // Not even a field with that word in its name may be listed.
  expect(JSON.stringify(items)).not.toContain('secret');
  // Fills up from what the sample already has: with three present, seven are added. Equal hosts
  // count one by one.
  for (let count = items.length; count < 10; count++) await addWebhook('hooks.example');
  await refused(addWebhook('hooks.example'), 'SIGN_WEBHOOK_LIMIT');
});

test('a delivery is signed, after a rotation for a day with both secrets', async () => {
  const { service, call, addWebhook } = await start();
  const { id, secret: first } = await addWebhook('hooks.example');
  const { secret: second } = await call('POST sign/webhooks/:id/rotate-secret')(id);
  // Neither the old nor the new secret may stand readable in the stored webhook.
  const stored = JSON.stringify(signWebhooks.webhooksOf(service).get(id));
  expect([first, second].filter((secret) => stored.includes(secret))).toEqual([]);
  // Sends a request, lets its delivery run and gives those of the two secrets whose signature the
  // delivery carries.
  async function verifiedBy() {
    const { envelope } = await sendRequest(service);
    await service.clock.advance(0);
    const { text = '' } = outboxIn(service).find(({ to }) => to === 'hooks.example') ?? {};
    const [head = '', body] = text.split('\n\n');
    // The new request's reference proves that this is its own delivery and not one from an earlier
    // call.
    expect(body).toContain(envelope.reference);
    // What is signed is the time from the head, a dot and the body, so a time of 1700 gives
    // `1700.` followed by the body.
    const signed = `${/t=(\d+)/.exec(head)?.[1]}.${body}`;
    return [first, second].filter((key) =>
      head.includes(`v1=${createHmac('sha256', key).update(signed).digest('hex')}`),
    );
  }
  expect(await verifiedBy()).toEqual([first, second]);
  // One minute past the day in which the old secret still signs.
  await service.clock.advance(DAY_MS + MINUTE_MS);
  expect(await verifiedBy()).toEqual([second]);
});

test('a secret that cannot be unlocked blocks its deliveries until it is rotated', async () => {
  const { service, change, call, addWebhook } = await start();
  const { id } = await addWebhook('hooks.example');
  // Locked with another key than the service's own, so the service cannot open it.
  await change(() =>
    signWebhooks.webhooksOf(service).update(id, { lockedSecret: encrypt('s', 'lost key') }),
  );
  async function tested() {
    await call('POST sign/webhooks/:id/test')(id);
    // Gives the test delivery time to run before its status is read.
    await service.clock.advance(MINUTE_MS);
    return (await call('GET sign/webhooks/:id/deliveries')(id)).items[0]?.status;
  }
  expect(await tested()).toBe('blocked');
  await call('POST sign/webhooks/:id/rotate-secret')(id);
  expect(await tested()).toBe('delivered');
});

test('failures are tried again five times, then wait for a manual retry', async () => {
  const { service, signIn, call: first, addWebhook } = await start();
  const hooks = await Promise.all(
    ['down', 'flaky', 'private'].map((one) => addWebhook(`${one}.example`)),
  );
  for (const { id } of hooks) await first('POST sign/webhooks/:id/test')(id);
  // Long enough for all five repeats to fall due.
  await service.clock.advance(4 * HOUR_MS);
  const call = await signIn();
  const lastOf = async (id: string) =>
    (await call('GET sign/webhooks/:id/deliveries')(id)).items[0];
  // The first host fails at 1 + 5 = 6 attempts, the second succeeds at its second, and the third
  // is blocked at once without a repeat. The order follows the names above.
  expect(await Promise.all(hooks.map(({ id }) => lastOf(id)))).toMatchObject([
    { status: 'dead_letter', attempts: 6 },
    { status: 'delivered', attempts: 2 },
    { status: 'blocked', attempts: 1 },
  ]);
  const id = hooks[0]?.id ?? '';
  const mended = { version: 1, url: 'https://up.example', events: ['sign.sent' as const] };
  // A new address alone sends nothing again: the dead letter is still counted until the retry by
  // hand.
  expect(await call('PUT sign/webhooks/:id')(id, mended)).toMatchObject({ deadLetters: 1 });
  await call('POST sign/webhooks/:id/deliveries/:deliveryId/retry')(
    id,
    (await lastOf(id))?.id ?? '',
  );
  await service.clock.advance(0);
  const { items } = await call('GET sign/webhooks')();
  // The delivery that succeeds clears both counts.
  expect(items.find((one) => one.id === id)).toMatchObject({ deadLetters: 0, failureCount: 0 });
});

/*
 * Runs store connections through the routes of a test service whose clock is moved by hand, so
 * that scheduled syncs end when the test wants them to. The first test goes through a refused and
 * a granted consent, a sync, a disconnection and a reconnection. The second connects a site
 * through the plug-in's route, with keys of two different scopes.
 */
import { expect, test } from 'vitest';
import type { MailIntegrationCalls } from '#contracts/mail/integrations/integration-calls.ts';
import type { MailApiKeyScope } from '#contracts/mail/sending/transactional.ts';
import type { TransactionalCalls } from '#contracts/mail/sending/transactional-calls.ts';
import { contactsOf } from '#service/areas/mail/audience/contacts/contacts.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { startTestService } from '#service/testing/test-service.ts';

test('a store is connected by consent, syncs by the clock, and goes on after a break', async () => {
  const service = await startTestService();
  const call = (await service.signIn('owner')).calls<MailIntegrationCalls>();
  const shop = 'cedar.myshopify.com';
  const connect = async (account: string) => {
    const { url } = await call('POST mail/integrations/shopify/connect')({ shop });
    const attempt = new URL(url, service.origin).searchParams.get('attempt') ?? '';
    const query = new URLSearchParams({ attempt, account });
    // A visitor without the owner's session brings the answer back: the attempt in the query is
    // what ties it to the company.
    const back = await service.visitor().send(`/local/mail/shopify?${query}`);
    return back.headers.get('Location')?.split('?')[1];
  };
  const shopify = async () => (await call('GET mail/integrations')()).connectors[0]?.integration;

  // An empty account is a refusal, after which no store is saved.
  expect(await connect('')).toBe('integration=failed&code=ACCESS_DENIED');
  expect(await shopify()).toBeNull();
  expect(await connect(shop)).toBe('integration=connected');
  // The sync is due five seconds after the connection, so a minute is ample.
  await service.clock.advance(MINUTE_MS);
  const first = await shopify();
  expect(first).toMatchObject({ status: 'connected', counts: { contacts: 12 } });
  const brought = contactsOf(service)
    .where({})
    .filter(({ source }) => source === 'shopify');
  expect(brought).toHaveLength(12);
  // A connection is no consent.
  expect(new Set(brought.map(({ status }) => status))).toEqual(new Set(['pending']));
  const id = first?.id ?? '';
  // Pressed twice, it is one sync.
  for (const _press of [1, 2])
    expect(await call('POST mail/integrations/:id/sync')(id)).toEqual({ mode: 'pull' });
  // One run from connecting and one from the two presses: the second press finds a run still going
  // and adds none.
  expect((await call('GET mail/integrations/:id')(id)).runs).toHaveLength(2);
  // The second run is still waiting here. It ends as failed, so the counts stay at 12 instead of
  // rising to 13.
  await call('POST mail/integrations/:id/disconnect')(id);
  await service.clock.advance(MINUTE_MS);
  expect(await shopify()).toMatchObject({ status: 'disconnected', counts: { contacts: 12 } });
  await expect(call('POST mail/integrations/:id/sync')(id)).rejects.toMatchObject({
    code: 'NOT_CONNECTED',
  });
  // The same shop finds the earlier record, hence the same id.
  await connect(shop);
  expect(await shopify()).toMatchObject({ id, status: 'connected' });
});

test('the plug-in connects its site with a key that may do so', async () => {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const connect = async (scope: MailApiKeyScope) => {
    const { secret } = await owner.calls<TransactionalCalls>()('POST mail/api-keys')({
      name: 'Plug-in',
      scopes: [scope],
    });
    const headers = { Authorization: `Bearer ${secret}` };
    const body = JSON.stringify({ storeUrl: 'https://journal.sample.example/' });
    const path = 'mail/v1/stores/wordpress';
    return (await service.visitor().send(path, { method: 'PUT', headers, body })).status;
  };
  // The calls differ in the key's scope alone, so the 403 comes from the scope and not from the
  // body.
  expect(await connect('mail.events.read')).toBe(403);
  expect(await connect('mail.integrations.write')).toBe(200);
  const { connectors } = await owner.calls<MailIntegrationCalls>()('GET mail/integrations')();
  // The URL was sent with a slash at its end and is kept without it.
  expect(connectors.find(({ provider }) => provider === 'wordpress')?.integration).toMatchObject({
    status: 'connected',
    storeUrl: 'https://journal.sample.example',
  });
});

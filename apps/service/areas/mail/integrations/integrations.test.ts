import { expect, test } from 'vitest';
import type { MailIntegrationCalls } from '#contracts/mail/integration-calls.ts';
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
    const back = await service.visitor().send(`/local/mail/shopify?${query}`);
    return back.headers.get('Location')?.split('?')[1];
  };
  const shopify = async () => (await call('GET mail/integrations')()).connectors[0]?.integration;

  expect(await connect('')).toBe('integration=failed&code=ACCESS_DENIED');
  expect(await shopify()).toBeNull();
  expect(await connect(shop)).toBe('integration=connected');
  await service.clock.advance(MINUTE_MS);
  const first = await shopify();
  expect(first).toMatchObject({ status: 'connected', counts: { contacts: 42 } });
  const id = first?.id ?? '';
  expect(await call('POST mail/integrations/:id/sync')(id)).toEqual({ mode: 'pull' });
  await call('POST mail/integrations/:id/disconnect')(id);
  await service.clock.advance(MINUTE_MS);
  expect(await shopify()).toMatchObject({ status: 'disconnected', counts: { contacts: 42 } });
  await expect(call('POST mail/integrations/:id/sync')(id)).rejects.toMatchObject({
    code: 'NOT_CONNECTED',
  });
  await connect(shop);
  expect(await shopify()).toMatchObject({ id, status: 'connected' });
});

/*
 * Drives the widget calls through a test service, from draft and publication to readiness,
 * pictures and framing. Each test gets its own service and a fresh widget from start(), then works
 * as the signed-in owner or as a visitor. Saves send the version they were based on, so the
 * numbers in a test depend on the order of its calls.
 */
import { expect, test } from 'vitest';
import type { SupportRuleCalls } from '#contracts/support/rule-calls.ts';
import type { WidgetCalls } from '#contracts/support/widget-calls.ts';
import { receiveMessage } from '#service/areas/support/customer/customer-messages.ts';
import { widgetsOf } from '#service/areas/support/setup-records.ts';
import { startTestService } from '#service/testing/test-service.ts';

/**
 * Passes the content check as image/png, unlike the text that the image test sends first.
 */
const DOT =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

/**
 * `desk` and `widgets` are the same caller, named twice so that tests read well.
 */
async function start() {
  const service = await startTestService();
  const desk = (await service.signIn('owner')).calls<SupportRuleCalls & WidgetCalls>();
  const { id } = await desk('POST support/widgets')({ name: 'Shop' });
  return { service, desk, widgets: desk, id };
}

test('a draft waits beside the live widget, and every publication can be restored', async () => {
  const { widgets, id } = await start();
  const experience = { tomorrow: true };
  const drafted = await widgets('PUT support/widgets/:id/draft')(id, {
    name: 'Store',
    experience,
    version: 1,
  });
  expect(drafted).toMatchObject({ name: 'Shop', draft: { settings: { name: 'Store' } } });
  // Saving the draft has raised the version, so publishing with 1 must be refused. The draft's own
  // answer carries the version to send.
  await expect(
    widgets('POST support/widgets/:id/publish')(id, { version: 1 }),
  ).rejects.toMatchObject({ code: 'VERSION_CONFLICT' });
  const live = await widgets('POST support/widgets/:id/publish')(id, { version: drafted.version });
  expect(live).toMatchObject({ name: 'Store', experience, draft: null });

  // Disabling makes no publication, as the list below shows. Restoring number 1 then brings back
  // the name Shop but leaves the widget disabled.
  await widgets('POST support/widgets/:id/status')(id, {
    status: 'disabled',
    version: live.version,
  });
  expect(await widgets('POST support/widgets/:id/versions/:number/restore')(id, '1')).toMatchObject(
    { name: 'Shop', status: 'disabled' },
  );
  // Newest first. A restore adds number 3 as a copy of 1 instead of going back, so number 2 can
  // still be restored.
  expect(await widgets('GET support/widgets/:id/versions')(id)).toMatchObject([
    { number: 3, current: true, source: 'restore', restoredFrom: 1 },
    { number: 2, current: false, source: 'publish' },
    { number: 1, source: 'initial' },
  ]);
});

test('readiness follows a widget from its first domain to its first message, and off again', async () => {
  const { service, desk, widgets, id } = await start();
  const checks = async () =>
    (await desk('GET support/readiness')()).checks
      .filter(({ widgetId }) => widgetId === id)
      .map(({ key, level }) => `${key} ${level}`);
  const { channelId } = widgetsOf(service).get(id);
  const write = () => receiveMessage(service, { channelId, from: { handle: 'a' }, body: 'Hello' });
  const allow = (version: number, ...allowedDomains: string[]) =>
    widgets('PUT support/widgets/:id')(id, {
      name: 'Shop',
      directLinkEnabled: false,
      allowedDomains,
      version,
    });

  expect(await checks()).toEqual(['widget_no_domains warning']);
  // Turns the direct link off while no domain is allowed. The chat can then be opened nowhere, so
  // the warning becomes an error and the desk is not ready.
  await allow(1);
  expect([await checks(), (await desk('GET support/readiness')()).ready]).toEqual([
    ['widget_no_domains error'],
    false,
  ]);
  // A refused save must leave the version at 2, or the next save, which also sends 2, would
  // conflict.
  await expect(allow(2, 'app.velkari.com')).rejects.toMatchObject({ code: 'DOMAIN_IS_VELKARI' });
  await allow(2, 'shop.example');
  expect(await checks()).toEqual(['widget_never_loaded warning']);
  write();
  expect(await checks()).toEqual([]);
  await widgets('POST support/widgets/:id/archive')(id);
  // receiveMessage throws at once rather than rejecting, so the function itself is handed to
  // expect, without await.
  expect(write).toThrow('not connected');
});

test('an image is checked, is public, and its address ends with it', async () => {
  const { service, widgets, id } = await start();
  const save = (contentBase64: string) =>
    widgets('PUT support/widgets/:id/assets/:kind')(id, 'logoLight', {
      mimeType: 'image/png',
      contentBase64,
    });
  await expect(save(btoa('<svg onload="x"/>'))).rejects.toMatchObject({
    code: 'FILE_CONTENT_MISMATCH',
  });
  const { assets } = await save(DOT);
  // Keeps asking for the address from the first save. Saving the same picture again gives it a new
  // key, so this address goes from 200 to 404.
  const status = async () =>
    (await service.visitor().send(service.origin + assets.logoLight)).status;
  expect(await status()).toBe(200);
  await save(DOT);
  expect(await status()).toBe(404);
});

test('without its direct link, the chat opens only in a frame on the allowed websites', async () => {
  const { service, widgets, id } = await start();
  const { install } = await widgets('PUT support/widgets/:id')(id, {
    name: 'Shop',
    brandName: 'Tigris',
    language: 'ar',
    directLinkEnabled: false,
    allowedDomains: ['*.shop.example'],
    version: 1,
  });
  // Sec-Fetch-Dest is how a browser says whether it opens a page by itself or inside a frame.
  const open = (address: string, as: string) =>
    service.visitor().send(address, { headers: { 'Sec-Fetch-Dest': as } });
  expect((await open(install.directLink, 'document')).status).toBe(404);
  expect((await open(install.embedUrl, 'document')).status).toBe(404);
  const framed = await open(install.embedUrl, 'iframe');
  // The leading space shows that the domain stands as an entry of its own in the header.
  expect(framed.headers.get('Content-Security-Policy')).toContain(' *.shop.example');
  expect(await framed.text()).toMatch(/lang="ar".*Tigris/s);
});

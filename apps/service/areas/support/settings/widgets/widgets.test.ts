import { expect, test } from 'vitest';
import { receiveMessage } from '#service/areas/support/customer/customer-messages.ts';
import { widgetsOf } from '#service/areas/support/setup-records.ts';
import { startTestService } from '#service/testing/test-service.ts';

const DOT =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

async function start() {
  const service = await startTestService();
  const desk = (await service.signIn('owner')).api.support(service.organizationId);
  const { id } = await desk.widgets.create({ name: 'Shop' });
  return { service, desk, widgets: desk.widgets, id };
}

test('a draft waits beside the live widget, and every publication can be restored', async () => {
  const { widgets, id } = await start();
  const experience = { tomorrow: true };
  const drafted = await widgets.saveDraft(id, { name: 'Store', experience, version: 1 });
  expect(drafted).toMatchObject({ name: 'Shop', draft: { settings: { name: 'Store' } } });
  await expect(widgets.publish(id, 1)).rejects.toMatchObject({ code: 'VERSION_CONFLICT' });
  const live = await widgets.publish(id, drafted.version);
  expect(live).toMatchObject({ name: 'Store', experience, draft: null });

  await widgets.setStatus(id, 'disabled', live.version);
  expect(await widgets.restore(id, 1)).toMatchObject({ name: 'Shop', status: 'disabled' });
  expect(await widgets.versions(id)).toMatchObject([
    { number: 3, current: true, source: 'restore', restoredFrom: 1 },
    { number: 2, current: false, source: 'publish' },
    { number: 1, source: 'initial' },
  ]);
});

test('readiness follows a widget from its first domain to its first message, and off again', async () => {
  const { service, desk, widgets, id } = await start();
  const checks = async () =>
    (await desk.readiness()).checks
      .filter(({ widgetId }) => widgetId === id)
      .map(({ key, level }) => `${key} ${level}`);
  const { channelId } = widgetsOf(service).get(id);
  const write = () => receiveMessage(service, { channelId, from: { handle: 'a' }, body: 'Hello' });
  const allow = (version: number, ...allowedDomains: string[]) =>
    widgets.update(id, { name: 'Shop', directLinkEnabled: false, allowedDomains, version });

  expect(await checks()).toEqual(['widget_no_domains warning']);
  await allow(1);
  expect([await checks(), (await desk.readiness()).ready]).toEqual([
    ['widget_no_domains error'],
    false,
  ]);
  await expect(allow(2, 'app.velkari.com')).rejects.toMatchObject({ code: 'DOMAIN_IS_VELKARI' });
  await allow(2, 'shop.example');
  expect(await checks()).toEqual(['widget_never_loaded warning']);
  write();
  expect(await checks()).toEqual([]);
  await widgets.archive(id);
  expect(write).toThrow('not connected');
});

test('an image is checked, is public, and its address ends with it', async () => {
  const { service, widgets, id } = await start();
  const save = (contentBase64: string) =>
    widgets.saveAsset(id, 'logoLight', { mimeType: 'image/png', contentBase64 });
  await expect(save(btoa('<svg onload="x"/>'))).rejects.toMatchObject({
    code: 'FILE_CONTENT_MISMATCH',
  });
  const { assets } = await save(DOT);
  const status = async () =>
    (await service.visitor().send(service.origin + assets.logoLight)).status;
  expect(await status()).toBe(200);
  await save(DOT);
  expect(await status()).toBe(404);
});

test('without its direct link, the chat opens only in a frame on the allowed websites', async () => {
  const { service, widgets, id } = await start();
  const { install } = await widgets.update(id, {
    name: 'Shop',
    brandName: 'Tigris',
    language: 'ar',
    directLinkEnabled: false,
    allowedDomains: ['*.shop.example'],
    version: 1,
  });
  const open = (address: string, as: string) =>
    service.visitor().send(address, { headers: { 'Sec-Fetch-Dest': as } });
  expect((await open(install.directLink, 'document')).status).toBe(404);
  expect((await open(install.embedUrl, 'document')).status).toBe(404);
  const framed = await open(install.embedUrl, 'iframe');
  expect(framed.headers.get('Content-Security-Policy')).toContain(' *.shop.example');
  expect(await framed.text()).toMatch(/lang="ar".*Tigris/s);
});

/*
 * Tests settings, brand and picture library through the calls of a running service. Each test
 * starts its own service and signs in as the owner. The tests cover what a partial save keeps, how
 * versions refuse stale saves across pages, and what happens to a picture from upload to deletion.
 */
import { expect, test } from 'vitest';
import type { MailOverviewCalls } from '#contracts/mail/campaigns/overview-calls.ts';
import type { SendingCalls } from '#contracts/mail/sending/sending-calls.ts';
import type { BrandCalls } from '#contracts/mail/settings/brand-calls.ts';
import type { MediaCalls } from '#contracts/mail/settings/media-calls.ts';
import type { MailSettingsCalls } from '#contracts/mail/settings/settings-calls.ts';
import { startTestService } from '#service/testing/test-service.ts';

const base64 = (text: string) => Buffer.from(text).toString('base64');

test('a save keeps what it leaves out, and takes verified senders only', async () => {
  const call = (await (await startTestService()).signIn('owner')).calls<
    MailSettingsCalls & MailOverviewCalls & SendingCalls
  >();
  const save = call('PUT mail/settings');
  // Onboarding is saved by another call, so the settings save below must not lose it.
  await call('PUT mail/settings/onboarding')({ designSeen: true });
  const { items } = await call('GET mail/senders')();
  const pending = items.find(({ status }) => status === 'pending');
  const { companyAddress, version } = await call('GET mail/settings')();

  // The footer comes back trimmed, the address left out stays, and null gives up any chosen
  // default sender.
  const saved = await save({ defaultSenderId: null, footerText: ' Bye ', version });
  expect(saved).toMatchObject({ footerText: 'Bye', companyAddress });
  // Without a choice of the company's, the first verified one is the default, here and in the list.
  const inUse = (await call('GET mail/senders')()).items.find(({ isDefault }) => isDefault);
  expect(inUse).toBeDefined();
  expect(saved.defaultSenderId).toBe(inUse?.id);
  expect(saved.onboarding.designSeen).toBe(true);
  // The fresh version makes sure the refusal is about the sender and not about a stale save.
  const unproven = { defaultSenderId: pending?.id ?? '', version: saved.version };
  await expect(save(unproven)).rejects.toMatchObject({ code: 'MAIL_SENDER_NOT_VERIFIED' });
});

test('nobody saves over what a colleague has changed, on this page or another', async () => {
  const call = (await (await startTestService()).signIn('owner')).calls<
    MailSettingsCalls & MailOverviewCalls & SendingCalls & BrandCalls
  >();
  const settings = await call('GET mail/settings')();
  await call('PUT mail/settings/onboarding')({ sendingSeen: true });
  // These settings were read before the onboarding save and are still accepted, so onboarding does
  // not move the version.
  const { version } = await call('PUT mail/settings')({ ...settings, footerText: 'Hello' });
  const { items } = await call('GET mail/senders')();
  const verified = items.find(({ status }) => status === 'verified');
  // Choosing a default raises the settings version by one, which makes the version returned just
  // above stale.
  await call('POST mail/senders/:id/default')(verified?.id ?? '');
  const brand = await call('GET mail/brand')();
  await call('PUT mail/brand')({ companyName: 'Cedar', version: brand.version });

  const conflict = { code: 'VERSION_CONFLICT' };
  await expect(call('PUT mail/settings')({ version })).rejects.toMatchObject(conflict);
  // This brand was read before the company name was changed, so its version is behind too.
  await expect(call('PUT mail/brand')(brand)).rejects.toMatchObject(conflict);
});

test('readers see the pictures of the library, and a drawing can run nothing', async () => {
  const service = await startTestService();
  const call = (await service.signIn('owner')).calls<MediaCalls & BrandCalls>();
  const add = call('POST mail/media');
  const drawing = { name: 'mark.svg', contentType: 'image/svg+xml' } as const;
  const content = '<svg xmlns="http://www.w3.org/2000/svg"><script>alert(1)</script></svg>';
  const media = await add({ ...drawing, base64: base64(content) });
  // A plain request without the owner's session, as a mail reader would send it.
  const read = () => service.fetch(new Request(service.origin + media.url));
  const answer = await read();
  // The drawing is delivered unchanged, script included, so the test also pins the headers that
  // restrict what a browser does with it.
  expect(await answer.text()).toBe(content);
  expect(answer.headers.get('Content-Security-Policy')).toContain('sandbox');
  expect(answer.headers.get('X-Content-Type-Options')).toBe('nosniff');
  // The two types take different paths, the raster check and the SVG check, and both must refuse
  // the same plain text with the same code.
  for (const contentType of ['image/png', 'image/svg+xml'] as const)
    await expect(add({ ...drawing, contentType, base64: base64('text') })).rejects.toMatchObject({
      code: 'FILE_CONTENT_MISMATCH',
    });

  const seen = await call('GET mail/brand')();
  const logo = { logoMediaId: media.id, logoUrl: media.url };
  const { version } = await call('PUT mail/brand')({ ...logo, version: seen.version });
  // The version is current, so the refusal can only come from the URL's scheme.
  const script = { logoUrl: 'javascript:alert(1)', version };
  await expect(call('PUT mail/brand')(script)).rejects.toMatchObject({ code: 'VALIDATION_ERROR' });
  // Deleting the picture must end its URL and also clear the brand that uses it as its logo.
  await call('DELETE mail/media/:id')(media.id);
  expect((await read()).status).toBe(404);
  const brand = await call('GET mail/brand')();
  expect(brand).toMatchObject({ logoMediaId: null, logoUrl: null });
});

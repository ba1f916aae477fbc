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
  await call('PUT mail/settings/onboarding')({ designSeen: true });
  const { items } = await call('GET mail/senders')();
  const pending = items.find(({ status }) => status === 'pending');
  const { companyAddress } = await call('GET mail/settings')();

  const saved = await save({ defaultSenderId: null, footerText: ' Bye ' });
  expect(saved).toMatchObject({ defaultSenderId: null, footerText: 'Bye', companyAddress });
  expect(saved.onboarding.designSeen).toBe(true);
  await expect(save({ defaultSenderId: pending?.id ?? '' })).rejects.toMatchObject({
    code: 'MAIL_SENDER_NOT_VERIFIED',
  });
});

test('readers see the pictures of the library, and a drawing can run nothing', async () => {
  const service = await startTestService();
  const call = (await service.signIn('owner')).calls<MediaCalls & BrandCalls>();
  const add = call('POST mail/media');
  const drawing = { name: 'mark.svg', contentType: 'image/svg+xml' } as const;
  const content = '<svg xmlns="http://www.w3.org/2000/svg"><script>alert(1)</script></svg>';
  const media = await add({ ...drawing, base64: base64(content) });
  const read = () => service.fetch(new Request(service.origin + media.url));
  const answer = await read();
  expect(await answer.text()).toBe(content);
  expect(answer.headers.get('Content-Security-Policy')).toContain('sandbox');
  expect(answer.headers.get('X-Content-Type-Options')).toBe('nosniff');
  for (const contentType of ['image/png', 'image/svg+xml'] as const)
    await expect(add({ ...drawing, contentType, base64: base64('text') })).rejects.toMatchObject({
      code: 'FILE_CONTENT_MISMATCH',
    });

  await call('PUT mail/brand')({ logoMediaId: media.id, logoUrl: media.url });
  await expect(call('PUT mail/brand')({ logoUrl: 'javascript:alert(1)' })).rejects.toThrow();
  await call('DELETE mail/media/:id')(media.id);
  expect((await read()).status).toBe(404);
  const brand = await call('GET mail/brand')();
  expect(brand).toMatchObject({ logoMediaId: null, logoUrl: null });
});

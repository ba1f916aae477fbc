/*
 * Runs the design calls through a started test service, signed in as its owner.
 */
import { expect, test } from 'vitest';
import type { DesignCalls } from '#contracts/mail/design/design-calls.ts';
import { startTestService } from '#service/testing/test-service.ts';

test('designs are previewed, pasted HTML is cleaned, and the gallery shows both languages', async () => {
  const owner = await (await startTestService()).signIn('owner');
  const call = owner.calls<DesignCalls>();
  const html = '<p onclick="x">Hi {{ first_name }}, {{ nothing }}</p>';
  const preview = call('POST mail/preview');
  // No contact is named, so both tags stay in the HTML and are still told as missing, while the
  // handler goes and is counted once.
  expect(await preview({ mode: 'code', html })).toMatchObject({
    html: expect.stringContaining('<p>Hi {{ first_name }}, {{ nothing }}</p>'),
    missing: ['first_name', 'nothing'],
    removed: [{ what: 'onclick', count: 1 }],
  });
  // keepTokens takes the other path, which fills in no values.
  expect((await preview({ mode: 'code', html, keepTokens: true })).html).toContain('{{ nothing }}');
  expect(await call('POST mail/html/import')({ html })).toMatchObject({
    html: '<p>Hi {{ first_name }}, {{ nothing }}</p>',
    convertible: false,
  });

  const { items } = await call('GET mail/templates/gallery')();
  const shown = call('GET mail/templates/gallery/:key/preview');
  // Arabic must set the direction too, not just the language.
  expect((await shown(items[0]?.key ?? '', { lang: 'ar' })).html).toContain('lang="ar" dir="rtl"');
  // An unknown key has to be refused, not drawn empty.
  await expect(shown('none', {})).rejects.toMatchObject({ code: 'NOT_FOUND' });
});

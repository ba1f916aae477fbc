/*
 * Tests the template calls through a running test service, as signed-in people would use them.
 * They cover the ways to begin a template, the numbering of the history, what happens to content
 * that is overwritten, and the result of test mails. The history tests depend on the order of
 * their saves and on the service's clock, which moves only when told to, so each expected number
 * follows from the steps before it.
 */
import { expect, test } from 'vitest';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import { newEmailDocument, walkBlocks } from '#rules/mail/design/document-rules.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { startTestService } from '#service/testing/test-service.ts';

test('a template begins empty, as a design, or as pasted HTML', async () => {
  const call = (await (await startTestService()).signIn('owner')).calls<TemplateCalls>();
  const create = call('POST mail/templates');

  // No direction is given: rtl follows from the language.
  const empty = await create({ name: 'ورقة بيضاء', language: 'ar' });
  expect(empty).toMatchObject({ mode: 'builder', direction: 'rtl', revision: 1, version: 1 });
  const blocks = [...walkBlocks(empty.document ?? newEmailDocument())].map(({ block }) => block);
  expect(blocks.map(({ type }) => type)).toEqual(['footer', 'unsubscribe']);
  expect(blocks[1]).toMatchObject({ text: 'إلغاء الاشتراك' });

  // A gallery design wanted as code is drawn at once, so the HTML holds the container class of the
  // drawn mail.
  const designed = await create({ name: 'Arrivals', fromGallery: 'new-arrivals', mode: 'code' });
  expect(designed).toMatchObject({ mode: 'code', html: expect.stringContaining('vk-container') });
  // The script is removed, so the cleaned HTML is stored and not the pasted one.
  const pasted = await create({ name: 'Pasted', html: '<p>Hi</p><script>steal()</script>' });
  expect(pasted).toMatchObject({ mode: 'code', html: '<p>Hi</p>' });
  await expect(create({ name: 'Gone', fromGallery: 'none' })).rejects.toMatchObject({
    code: 'NOT_FOUND',
  });
});

test('the history keeps each save, and every five minutes one that nobody asked for', async () => {
  const service = await startTestService();
  const call = (await service.signIn('owner')).calls<TemplateCalls>();
  const { id } = await call('POST mail/templates')({ name: 'News' });
  let version = 1;
  const save = async (subject: string, autosave: boolean) => {
    const saved = await call('PUT mail/templates/:id')(id, { version, subject, autosave });
    // Each save raises the version, and the next one has to bring the new number.
    ({ version } = saved);
    return saved.revision;
  };
  // Creation filed revision 1 a moment ago, so this autosave is not due and gets no entry.
  expect(await save('One', true)).toBe(1);
  // 'One' is not in the history yet, so it is filed as 2 before 'Two' becomes 3.
  expect(await save('Two', false)).toBe(3);
  await service.clock.advance(4 * MINUTE_MS);
  // Four minutes after revision 3 is still under five, so the number stays.
  expect(await save('Three', true)).toBe(3);
  await expect(
    call('PUT mail/templates/:id')(id, { version: 1, subject: 'Late' }),
  ).rejects.toMatchObject({ code: 'VERSION_CONFLICT' });

  // What was saved last stands nowhere in the history yet, and must survive.
  const restore = call('POST mail/templates/:id/revisions/:revision/restore');
  // 'Three' was only autosaved: it is filed as 4, and the restored 'Two' goes on top as 5.
  expect(await restore(id, '3')).toMatchObject({ subject: 'Two', revision: 5 });
  expect(await call('GET mail/templates/:id/revisions/:revision')(id, '4')).toMatchObject({
    subject: 'Three',
  });
  await service.clock.advance(5 * MINUTE_MS);
  // The restore raised the version too, so it is read again before the next save.
  ({ version } = await call('GET mail/templates/:id')(id));
  // Exactly five minutes after revision 5 is enough, as the limit itself counts as due.
  expect(await save('Five', true)).toBe(6);
  const { items } = await call('GET mail/templates/:id/revisions')(id);
  // Newest first, from 6 to 1: the entries without a name are the autosave and the two states
  // filed before being overwritten.
  expect(items.map(({ savedBy }) => Boolean(savedBy))).toEqual([
    false,
    true,
    false,
    true,
    false,
    true,
  ]);
});

test('whoever writes over a design of a colleague, or of another tab, leaves it in the history', async () => {
  const service = await startTestService();
  const [mine, theirs] = [await service.signIn('owner'), await service.signIn('admin')].map(
    (person) => person.calls<TemplateCalls>()('PUT mail/templates/:id'),
  );
  const call = (await service.signIn('owner')).calls<TemplateCalls>();
  const { id } = await call('POST mail/templates')({ name: 'News' });
  // Not due so soon after creation, so 'Theirs' stands only in the template, at version 2.
  await theirs?.(id, { version: 1, subject: 'Theirs', autosave: true });
  // The overwritten text becomes revision 2 and 'Mine' revision 3.
  expect(await mine?.(id, { version: 2, subject: 'Mine' })).toMatchObject({ revision: 3 });
  expect(await call('GET mail/templates/:id/revisions/:revision')(id, '2')).toMatchObject({
    subject: 'Theirs',
  });
  // The same person's autosave leaves the history at 3; the explicit save after it files this text
  // as 4 and its own as 5.
  await mine?.(id, { version: 3, subject: 'Other tab', autosave: true });
  expect(await mine?.(id, { version: 4, subject: 'This tab' })).toMatchObject({ revision: 5 });
  expect(await call('GET mail/templates/:id/revisions/:revision')(id, '4')).toMatchObject({
    subject: 'Other tab',
  });
});

test('a test says what became of each mail', async () => {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const call = owner.calls<TemplateCalls>();
  const { id } = await call('POST mail/templates')({ name: 'Hello', html: '<p>Hi</p>' });
  const { deliveries } = await call('POST mail/templates/:id/test-send')(id, {
    to: ['me@sample.example', 'blocked@sample.example'],
  });
  // A rejected address does not fail the call: each one gets its own result, in the order given.
  expect(deliveries).toEqual([
    { to: 'me@sample.example', status: 'sent' },
    { to: 'blocked@sample.example', status: 'failed', reason: 'PROVIDER_REJECTED' },
  ]);
});

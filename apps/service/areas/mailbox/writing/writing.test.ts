/*
 * Runs drafts and sent mail through the calls of a real test service. The tests share no state,
 * because `writeTo` starts a new service for each and leaves one unsent draft in the shared
 * mailbox. A test then sends that draft, moves the service's clock on by 5000 ms and looks at the
 * outcome, either in the stored threads through `contentsOf` or through further calls. The last
 * test never sends; it moves the draft between views instead.
 */
import { expect, test } from 'vitest';
import type { ReadingCalls } from '#contracts/mailbox/reading-calls.ts';
import type { WritingCalls } from '#contracts/mailbox/writing-calls.ts';
import { contentsOf } from '#service/areas/mailbox/threads.ts';
import { sampleId } from '#service/sample/ids.ts';
import { startTestService } from '#service/testing/test-service.ts';

const SHARED = sampleId('mailbox hello');

/**
 * Signs in as the owner and creates the draft, but leaves sending to the test. `send` takes the
 * key as a parameter, so a test can repeat a key or choose another, and `body` comes back for use
 * in a later PUT.
 */
async function writeTo(address: string) {
  const service = await startTestService();
  const call = (await service.signIn('owner')).calls<WritingCalls>();
  const body = { to: [{ address }], bodyHtml: '<p>Only once</p>' };
  const { id } = await call('POST mailboxes/:mailboxId/drafts')(SHARED, body);
  const send = (key: string) =>
    call('POST mailboxes/:mailboxId/drafts/:draftId/send')(SHARED, id, {}, { key });
  return { service, call, id, body, send };
}

test('a draft leaves once under any key, takes no more changes, and is its author’s alone', async () => {
  const { service, call, id, body, send } = await writeTo('employee@sample.example');
  const colleague = (await service.signIn('manager')).calls<WritingCalls>();
  // The answer is NOT_FOUND, which does not tell the colleague that such a draft exists.
  await expect(
    colleague('GET mailboxes/:mailboxId/drafts/:draftId')(SHARED, id),
  ).rejects.toMatchObject({ code: 'NOT_FOUND' });
  const first = await send('one');
  await service.clock.advance(5000);
  // The draft decides here, not the key: a new key gets the id of the first sending back instead
  // of a second mail.
  expect(await send('two')).toMatchObject({ id: first.id, state: 'sent' });
  await expect(
    call('PUT mailboxes/:mailboxId/drafts/:draftId')(SHARED, id, body),
  ).rejects.toMatchObject({ code: 'DRAFT_ALREADY_SENT' });
  // One copy belongs to the sending mailbox and one to the recipient's. A mail sent twice would
  // lengthen this list and fail the comparison. Both sides are sorted, so the order in the store
  // does not matter.
  const holders = contentsOf(service).where({ text: 'Only once' });
  expect(holders.map(({ mailboxId }) => mailboxId).sort()).toEqual(
    [SHARED, sampleId('mailbox employee')].sort(),
  );
});

test('mail to a colleague whose mailbox waits for its consent arrives, too', async () => {
  const { service, send } = await writeTo('finance@sample.example');
  await send('one');
  await service.clock.advance(5000);
  const holders = contentsOf(service).where({ text: 'Only once' });
  expect(holders.map(({ mailboxId }) => mailboxId)).toContain(sampleId('mailbox finance'));
});

test('whoever writes from a shared mailbox is not suggested at its address', async () => {
  const { call } = await writeTo('employee@sample.example');
  // Comparing the whole list also catches the shared mailbox's address turning up beside the
  // owner's own.
  const { items } = await call('GET mailboxes/recipients')({ q: 'layla' });
  expect(items.map(({ address }) => address)).toEqual(['owner@sample.example']);
});

test('a pasted picture is a file of the mail, and stands in its text', async () => {
  const { service, call, id, body, send } = await writeTo('employee@sample.example');
  // The bytes are plain text, not a real PNG, as only their way through base64 matters: 'A plan'
  // is 6 bytes and becomes the 8 characters QSBwbGFu.
  const picture = `data:image/png;base64,${Buffer.from('A plan').toString('base64')}`;
  const bodyHtml = `<p>The plan</p><img src="${picture}" alt="">`;
  await call('PUT mailboxes/:mailboxId/drafts/:draftId')(SHARED, id, { ...body, bodyHtml });
  await send('one');
  await service.clock.advance(5000);
  const mails = contentsOf(service).where({ text: 'The plan' });
  // The sender's copy and the recipient's. Without this count, the loop below would pass on an
  // empty list.
  expect(mails).toHaveLength(2);
  for (const { html, attachments } of mails) {
    expect(attachments).toMatchObject([{ filename: 'picture-1.png', inline: true }]);
    expect(attachments.map(({ content }) => service.bytes.read(content).toString())).toEqual([
      'A plan',
    ]);
    // The image must now point to the attachment's source, no longer to the data URL that was
    // pasted.
    expect(html).toContain(`<img src="${attachments[0]?.source}" alt="">`);
  }
});

// After a failure the same key queues the mail again; after an unknown outcome it only repeats
// that state.
test.each([
  { to: 'bounce@x.example', ends: 'failed', again: 'queued' },
  { to: 'lost@x.example', ends: 'unknown', again: 'unknown' },
])('mail to $to ends $ends, and the same key then answers $again', async ({ to, ends, again }) => {
  const { service, call, send } = await writeTo(to);
  const { id } = await send('one');
  await service.clock.advance(5000);
  // This `id` is that of the outbound mail, not of the draft.
  expect((await call('GET mailboxes/:mailboxId/outbound/:outboundId')(SHARED, id)).state).toBe(
    ends,
  );
  expect((await send('one')).state).toBe(again);
});

test('a draft stays where it can be finished, whatever its list is told to do', async () => {
  const { call, id, service } = await writeTo('employee@sample.example');
  const reader = (await service.signIn('owner')).calls<ReadingCalls>();
  const act = reader('POST mailboxes/:mailboxId/actions');
  // Gives every view that lists the draft, so being in two places at once would show. `pages`
  // keeps the order of `views`, which is why one index serves both.
  const placeOf = async () => {
    const views = ['drafts', 'archive', 'spam', 'sent', 'trash'] as const;
    const lists = views.map((view) => reader('GET mailboxes/:mailboxId/threads')(SHARED, { view }));
    const pages = await Promise.all(lists);
    return views.filter((_, place) => pages[place]?.items.some((thread) => thread.id === id));
  };
  // The draft's id serves as its thread id here.
  for (const action of ['archive', 'spam', 'not_spam'] as const)
    expect(await act(SHARED, { action, threadIds: [id] })).toEqual({ updated: 0 });
  expect(await placeOf()).toEqual(['drafts']);
  const drafts = await reader('GET mailboxes/:mailboxId/threads')(SHARED, { view: 'drafts' });
  const named = [{ name: 'Layla Haddad' }, { address: 'employee@sample.example' }];
  expect(drafts.items).toMatchObject([{ participants: named }]);
  await act(SHARED, { action: 'trash', threadIds: [id] });
  expect(await placeOf()).toEqual(['trash']);
  const own = () => call('GET mailboxes/:mailboxId/drafts')(SHARED);
  // The list of drafts keeps a trashed one and marks it, although the 'drafts' view no longer
  // shows it.
  expect((await own()).items).toMatchObject([{ id, isInTrash: true }]);
  await act(SHARED, { action: 'restore', threadIds: [id] });
  expect(await placeOf()).toEqual(['drafts']);
  expect((await own()).items).toMatchObject([{ id, isInTrash: false }]);
});

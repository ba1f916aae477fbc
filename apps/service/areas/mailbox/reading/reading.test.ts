/*
 * Runs the mailbox reading calls end to end against the sample mail. Each test starts its own
 * service, signs in as a sample person, sends typed calls and checks the answers, so the changes
 * that an action makes are read back through the same calls that a page would use. Most tests
 * follow the lobby thread, which the sample data files in the owner's mailbox; its letters, labels
 * and times are therefore part of what is expected here.
 */
import { expect, test } from 'vitest';
import type { MailAction, SystemView } from '#contracts/mailbox/mail.ts';
import type { ReadingCalls } from '#contracts/mailbox/reading-calls.ts';
import { fileMessage } from '#service/areas/mailbox/threads.ts';
import { sampleId } from '#service/sample/ids.ts';
import type { SampleKey } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

/**
 * The first is a personal mailbox. The second has no owner: the sample data makes the owner its
 * manager and the employee its viewer, and does not list the admin at all.
 */
const [OWN, SHARED] = [sampleId('mailbox owner'), sampleId('mailbox hello')];
const LOBBY = sampleId('mail thread lobby');

/**
 * The returned function signs people in on the one service started here, so two people in a test
 * act on the same data.
 */
async function start() {
  const service = await startTestService();
  return async (key: SampleKey) => (await service.signIn(key)).calls<ReadingCalls>();
}

test('a personal mailbox exists for its owner alone; a viewer changes nothing', async () => {
  const as = await start();
  const [admin, viewer] = [await as('admin'), await as('employee')];
  // NOT_FOUND rather than FORBIDDEN, so that the refusal does not tell that such a mailbox exists.
  const missing = { code: 'NOT_FOUND' };
  await expect(admin('GET mailboxes/:mailboxId')(OWN)).rejects.toMatchObject(missing);
  // The admin may read this mailbox, but the thread lies in the owner's; a readable mailbox must
  // not open threads of another.
  await expect(
    admin('GET mailboxes/:mailboxId/threads/:threadId')(SHARED, LOBBY),
  ).rejects.toMatchObject(missing);
  // This folder belongs to the owner's mailbox. The list filters by mailbox as well as by folder,
  // so a foreign folder gives an empty page and no error.
  const theirs = { folderId: sampleId('mail folder marina') };
  expect((await admin('GET mailboxes/:mailboxId/threads')(SHARED, theirs)).items).toEqual([]);
  // In the sample mail only the owner's lobby thread has this word, so a hit would come from a
  // mailbox that is closed to the employee.
  expect((await viewer('GET mailboxes/search')({ q: 'lobby' })).items).toEqual([]);
  expect((await admin('GET mailboxes/:mailboxId')(SHARED)).access).toMatchObject({
    read: true,
    send: false,
    administrative: true,
  });
  // The viewer can see this thread, so here the refusal is FORBIDDEN.
  await expect(
    viewer('POST mailboxes/:mailboxId/actions')(SHARED, {
      action: 'trash',
      threadIds: [sampleId('mail thread villa')],
    }),
  ).rejects.toMatchObject({ code: 'FORBIDDEN' });
});

test('actions move a thread between views, and restoring puts it back where it was', async () => {
  const owner = await (await start())('owner');
  // The steps build on each other. Archiving moves the received letters out of the inbox, while
  // the thread's own answer stays in sent as well. Restoring brings back the folders noted when it
  // was trashed, here the archive, whereas `not_spam` ignores them and puts received letters into
  // the inbox.
  const steps: [MailAction, SystemView[]][] = [
    ['archive', ['starred', 'sent', 'archive']],
    ['trash', ['trash']],
    ['restore', ['starred', 'sent', 'archive']],
    ['spam', ['spam']],
    ['not_spam', ['inbox', 'starred', 'sent']],
    ['unstar', ['inbox', 'sent']],
  ];
  for (const [action, expected] of steps) {
    await owner('POST mailboxes/:mailboxId/actions')(OWN, { action, threadIds: [LOBBY] });
    // Filled in the order of the views below, which the expected lists must follow because
    // `toEqual` compares order.
    const holding = [];
    for (const view of ['inbox', 'starred', 'sent', 'archive', 'spam', 'trash'] as const) {
      const { items } = await owner('GET mailboxes/:mailboxId/threads')(OWN, { view });
      if (items.some(({ id }) => id === LOBBY)) holding.push(view);
    }
    expect(holding, action).toEqual(expected);
  }
});

test('what came after the list was shown stays in the inbox, and unread', async () => {
  const service = await startTestService();
  const owner = (await service.signIn('owner')).calls<ReadingCalls>();
  const inbox = { view: 'inbox' } as const;
  const shown = (await owner('GET mailboxes/:mailboxId/threads')(OWN, inbox)).items;
  // The list is newest first, so its first row has the latest time that the page showed. An empty
  // list gives undefined, which sets no bound.
  const newestAt = shown[0]?.lastMessageAt ?? undefined;
  // A message received exactly at `newestAt` still counts as shown, so the new one has to be
  // later.
  await service.clock.advance(1000);
  const person = { address: 'sarah@x.example', name: 'Sarah' };
  const news = { from: person, to: [person], subject: 'Wait', text: 'Call me', threadId: LOBBY };
  const { message } = await service.store.transaction(() =>
    fileMessage(service, OWN, { ...news, folder: 'inbox' }),
  );
  const act = owner('POST mailboxes/:mailboxId/actions');
  // Both actions send the time noted before the new message came, as a page would that was not
  // loaded again.
  for (const action of ['read', 'archive'] as const) {
    await act(OWN, { action, threadIds: [LOBBY] }, { seen: { newestAt } });
  }
  const { messages } = await owner('GET mailboxes/:mailboxId/threads/:threadId')(OWN, LOBBY);
  // The earlier letters now lie in the archive. Only a message that no action moved still has the
  // folders with which it was filed; had the archiving reached the new one, this list would be
  // empty.
  const untouched = messages.filter(
    ({ folderIds }) => folderIds.join() === message.folderIds.join(),
  );
  expect(untouched).toMatchObject([{ id: message.id, unread: true }]);
});

test('signs around searched words do not matter', async () => {
  const owner = await (await start())('owner');
  const find = async (q: string) =>
    (await owner('GET mailboxes/:mailboxId/search')(OWN, { q })).items.map(({ id }) => id);
  for (const q of ['finishes lobby', 'Lobby finishes,', '#lobby (finishes)', 'subject:lobby'])
    expect(await find(q), q).toContain(LOBBY);
  // A word of signs alone is not cut down to nothing: it is searched as it stands and found
  // nowhere.
  expect(await find('???')).toEqual([]);
});

test('a folder that becomes the trash hides its mail from all others', async () => {
  const owner = await (await start())('owner');
  const folderId = sampleId('mail folder marina');
  const lists = [{ folderId }, { view: 'all' }, { view: 'inbox' }, { view: 'trash' }] as const;
  const holdIt = async () => {
    const pages = await Promise.all(
      lists.map((list) => owner('GET mailboxes/:mailboxId/threads')(OWN, list)),
    );
    return pages.map(({ items }) => items.some(({ id }) => id === LOBBY));
  };
  // The answers follow the order of `lists`. The thread lies in this folder and in the inbox at
  // once.
  expect(await holdIt()).toEqual([true, true, true, false]);
  await owner('PUT mailboxes/:mailboxId/folders/:folderId/special-use')(OWN, folderId, {
    specialUse: 'trash',
  });
  // No message was moved. The folder's new use alone takes the thread out of the other views, and
  // the trash view now shows this very folder.
  expect(await holdIt()).toEqual([true, false, false, true]);
});

test('a hostile body leaves the service with its words and nothing that runs or fetches', async () => {
  const owner = await (await start())('owner');
  const { messages } = await owner('GET mailboxes/:mailboxId/threads/:threadId')(
    OWN,
    sampleId('mail thread hostile'),
  );
  // Pictures are asked for, yet no `<img` may remain: this letter has no attachments, so there are
  // no stored bytes to show for its addresses.
  const { html } = await owner('GET mailboxes/:mailboxId/messages/:messageId/body')(
    OWN,
    messages[0]?.id ?? '',
    { images: '1' },
  );
  // The quote right after the colour proves that the harmless part of the style stayed and its
  // `background:url(…)` went.
  expect(html).toContain('<p style="color:#b00020">Your account');
  expect(html).not.toMatch(/spy\.example|owned|<img|<form/);
});

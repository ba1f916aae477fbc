/*
 * Tests how `DesignSaver` turns edits in the mail store into saves, and what becomes of edits when
 * a save is lost, refused or cut short by leaving. The storage is a fake that records each request
 * and leaves its answer to the test, so edits can be made while a save is still open. The store is
 * the real one and is shared, so it is reset before each test. Where the saver goes on after an
 * answer, the tests poll until the next request has appeared.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { SavedTemplate } from '#contracts/mail/design/template-calls.ts';
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { pendingAnswer } from '#core/async/testing/pending-answer.ts';
import { ApiError } from '#core/service/api-error.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { newEmailDocument } from '#rules/mail/design/document-rules.ts';
import { DesignSaver, lastEditsSent, type TemplateStorage } from './design-saver.ts';

const store = mailBuilderStore.getState;
const template: MailTemplate = {
  id: 't',
  name: 'News',
  kind: 'marketing',
  mode: 'builder',
  category: 'blank',
  language: 'en',
  direction: 'ltr',
  subject: '',
  preheader: '',
  description: '',
  updatedAt: '',
  revision: 1,
  version: 1,
};

/** Each save is answered by hand. */
function startSaver(kept?: { version: number }) {
  // Every call to `keep` is logged in order. An `undefined` entry is the saver forgetting what it
  // had kept.
  const device: (SavedTemplate | undefined)[] = [];
  const sent: {
    body: SavedTemplate;
    key: string;
    answer: ReturnType<typeof pendingAnswer<MailTemplate>>;
  }[] = [];
  const storage: TemplateStorage = {
    save(_id, body, { key }) {
      const answer = pendingAnswer<MailTemplate>();
      // Recorded before the promise is returned, so a request can be checked as soon as the saver
      // has made it.
      sent.push({ body, key, answer });
      return answer.promise;
    },
    // Version 7 is ahead of the template's 1, as after saves by somebody else.
    read: async () => ({ ...template, version: 7 }),
    keep: async (_id, edits) => void device.push(edits),
  };
  return { saver: new DesignSaver(template, storage, kept), sent, device };
}

// The name is a single space on purpose: the first test expects an autosave to leave such a name
// out.
beforeEach(() => store().reset(newEmailDocument(), { ...store().meta, name: ' ', subject: '' }));

test('edits made during a save stay unsaved, and one more save follows', async () => {
  const { saver, sent } = startSaver();
  store().setMeta({ subject: 'One' });
  const done = saver.save({ autosave: true });
  store().setMeta({ subject: 'Two' });
  // Three calls during one open save become a single follow-up. The manual one in the middle
  // prevails over the autosaves around it, hence `autosave: false` below.
  void saver.save({ autosave: true });
  void saver.save();
  void saver.save({ autosave: true });
  expect(sent).toHaveLength(1);
  expect(sent[0]?.body).not.toHaveProperty('name');

  sent[0]?.answer.resolve({ ...template, version: 2 });
  await expect.poll(() => sent.length).toBe(2);
  // Two edits were made and the first save carried one of them, so one is still counted as
  // unsaved.
  expect(store().changes).toBe(1);
  expect(sent[1]?.body).toMatchObject({ version: 2, subject: 'Two', autosave: false });
  sent[1]?.answer.resolve({ ...template, version: 3 });
  await done;
  expect(saver.isSettled()).toBe(true);
  expect(sent).toHaveLength(2);
});

test.each([
  ['was lost', new TypeError('Failed to fetch')],
  ['is a proxy’s own', new ApiError('REQUEST_FAILED', '', 502)],
])('a save whose answer %s is repeated under its key before the next', async (_, failure) => {
  const { saver, sent } = startSaver();
  store().setMeta({ subject: 'One' });
  const lost = saver.save();
  // With either failure the service may or may not have stored the edit, so the saver cannot know
  // which version is current.
  sent[0]?.answer.reject(failure);
  await lost;
  expect(saver.isSettled()).toBe(false);

  store().setMeta({ subject: 'Two' });
  const done = saver.save();
  // The repeat has the same key and the old subject "One", although the store already says "Two".
  // The newer edit goes out third, with version 2 from the answer to the repeat.
  expect(sent[1]).toMatchObject({ key: sent[0]?.key, body: { subject: 'One' } });
  sent[1]?.answer.resolve({ ...template, version: 2 });
  await expect.poll(() => sent.length).toBe(3);
  expect(sent[2]?.body).toMatchObject({ version: 2, subject: 'Two' });
  sent[2]?.answer.resolve({ ...template, version: 3 });
  await done;
  expect(saver.isSettled()).toBe(true);
});

test('after a colleague’s save nothing is saved until the member keeps theirs', async () => {
  const { saver, sent } = startSaver();
  store().setMeta({ subject: 'Mine' });
  const refused = saver.save();
  sent[0]?.answer.reject(new ApiError('VERSION_CONFLICT', '', 409));
  await refused;
  // The conflict blocks this call: it resolves without a request, and the count stays at 1.
  await saver.save({ autosave: true });
  expect(sent).toHaveLength(1);

  // Keeping one's own edits first reads the current version, here 7, and saves on top of it. The
  // answer then brings 8 and ends the conflict.
  const kept = saver.keepMine();
  await expect.poll(() => sent.length).toBe(2);
  expect(sent[1]?.body).toMatchObject({ version: 7, subject: 'Mine' });
  sent[1]?.answer.resolve({ ...template, version: 8 });
  await kept;
  expect(saver.state.getState()).toMatchObject({ hasConflict: false, template: { version: 8 } });
});

test('the last edits are sent on leaving, and count nothing in what is opened next', async () => {
  const { saver, sent } = startSaver();
  store().setMeta({ subject: 'Old' });
  void saver.save();
  store().setMeta({ subject: 'Last' });
  // The first save is still open, so "Last" has to wait for its answer, which supplies version 2.
  // It must be taken from the store now, because the next line puts another mail there.
  saver.leave();
  store().reset(newEmailDocument(), { ...store().meta, subject: 'Another mail' });
  store().setMeta({ preheader: 'New' });
  sent[0]?.answer.resolve({ ...template, version: 2 });
  await expect.poll(() => sent.length).toBe(2);
  expect(sent[1]?.body).toMatchObject({ version: 2, subject: 'Last' });
  // The one change is the new mail's preheader. The late answers for the old mail neither lower
  // that count nor set a time of saving.
  expect(store()).toMatchObject({ changes: 1, savedAt: null });
});

test('last edits that the service refused or never got wait on the device', async () => {
  const offline = startSaver();
  store().setMeta({ subject: 'Offline' });
  offline.saver.leave();
  await expect.poll(() => offline.sent.length).toBe(1);
  offline.sent[0]?.answer.reject(new TypeError('Failed to fetch'));
  // Checked right after the rejection, with no waiting: the edits were put on the device before
  // the failure was known.
  expect(offline.device).toMatchObject([{ version: 1, subject: 'Offline' }]);

  // The store was not reset in between, so this second saver starts with the subject "Offline"
  // still in place.
  const behind = startSaver();
  const refused = behind.saver.save();
  behind.sent[0]?.answer.reject(new ApiError('VERSION_CONFLICT', '', 409));
  await refused;
  // Also before it is left, for a page that is closed.
  expect(behind.device).toMatchObject([{ version: 1, subject: 'Offline' }]);
  store().setMeta({ subject: 'Later' });
  behind.saver.leave();
  await expect.poll(() => behind.device.at(-1)).toMatchObject({ version: 1, subject: 'Later' });
  // After a conflict, leaving writes to the device and sends nothing, so the refused request
  // remains the only one.
  expect(behind.sent).toHaveLength(1);
});

test('stranded edits follow when the network is back, unless their mail is open again', async () => {
  const network = new EventTarget();
  // The saver's listener lands on this private target, where the test can raise `online` itself.
  // Binding is needed because `addEventListener` must be called on its own target, and the mock
  // shows when the saver has begun to listen.
  const listen = vi.fn(network.addEventListener.bind(network));
  vi.stubGlobal('addEventListener', listen);
  const { saver, sent, device } = startSaver();
  store().setMeta({ subject: 'Offline' });
  saver.leave();
  await expect.poll(() => sent.length).toBe(1);
  sent[0]?.answer.reject(new TypeError('Failed to fetch'));
  // An event raised before the listener is there would be missed, so this has to be awaited first.
  await expect.poll(() => listen.mock.calls.length).toBe(1);
  network.dispatchEvent(new Event('online'));
  await expect.poll(() => sent.length).toBe(2);
  expect(sent[1]).toMatchObject({ body: { subject: 'Offline' }, key: sent[0]?.key });
  // Opening the mail again waits for the repeat that is under way. Once that has failed too, the
  // next `online` must send nothing, and the edits stay on the device.
  const opening = lastEditsSent(template.id);
  sent[1]?.answer.reject(new TypeError('Failed to fetch'));
  await opening;
  network.dispatchEvent(new Event('online'));
  await Promise.resolve();
  expect(sent).toHaveLength(2);
  expect(device.at(-1)).toMatchObject({ subject: 'Offline' });
});

test('kept edits are forgotten once saved, and never overwrite a colleague’s by themselves', async () => {
  const { saver, sent, device } = startSaver({ version: 1 });
  const done = saver.save();
  // While the answer is open the kept edits are left alone; they are forgotten after the save has
  // succeeded.
  expect(device).toEqual([]);
  sent[0]?.answer.resolve({ ...template, version: 2 });
  await done;
  expect(device).toEqual([undefined]);
  // Edits kept from version 0 are older than the template's version 1, so the saver starts out in
  // conflict.
  expect(startSaver({ version: 0 }).saver.state.getState().hasConflict).toBe(true);
});

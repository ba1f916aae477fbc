/*
 * Drives the template studio as its console does: it sits in a frame, gets messages and answers
 * with messages of its own. The journey sends one with say, takes the next answer with hear, and
 * looks at the studio's buttons and its backup in IndexedDB for what the messages do not tell. The
 * order counts, because an unexpected message would turn up at the next hear. A second journey
 * opens the preview pages directly, without a console around them.
 */
import { expect, test } from 'vitest';
import { createTestOffice } from '#rules/office/test-office.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { openConsole } from '#tests/support/areas/studio-console.ts';
import { MODEST, paceFrames } from '#tests/support/in-office.ts';
import { prepareVisits } from '#tests/support/visits.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';

const { url, service, newVisitor } = prepareVisits();

async function operator() {
  const page = await newVisitor({ preferences: MODEST });
  // Init scripts run in every frame before the page's own code, so they reach the studio inside
  // the console too.
  await page.addInitScript(skipDrawing);
  await page.addInitScript(paceFrames, { perSecond: 20, whileShown: '.velkari-toast' });
  return page;
}

test('the console loads, edits, saves and photographs a template; unsaved edits come back', async () => {
  const page = await operator();
  const frame = { src: url('/preview/template-studio'), width: 1100, height: 720 };
  const { studio, say, hear } = await openConsole(page, service().secondOrigin, frame);
  const press = (name: string) => studio.getByRole('button', { name, exact: true }).first().click();
  const snapshot = createTestOffice();
  // Two entities get the same unknown asset, yet the studio is to name it once in missingAssets.
  for (const plant of snapshot.entities.slice(-2)) plant.assetId = 'withdrawn';
  // Sends the same snapshot each time, in English and for editing, unless the fields say
  // otherwise. Edits made in the studio do not change it, so a later load starts from the
  // untouched template.
  const load = (fields = {}) =>
    say({ type: 'studio:load', snapshot, language: 'en', title: 'Loft', mode: 'edit', ...fields });
  const hideOne = async () => {
    await studio.getByRole('tab', { name: 'Scene' }).click();
    await studio
      .getByRole('button', { name: /^Hide from employees: / })
      .first()
      .click();
  };
  // Counts what is hidden, and gives undefined where there is no world, so that a missing backup
  // differs from one with nothing hidden.
  const hiddenIn = (world: unknown) =>
    (world as WorldDocument | undefined)?.entities.filter(({ visible }) => !visible).length;
  // The first frame is the page itself and the second is the studio, whose database is the one to
  // read.
  const hiddenInBackup = async () =>
    hiddenIn((await page.frames()[1]?.evaluate(readBackup))?.snapshot);

  expect(await hear()).toEqual({ type: 'studio:ready', kind: 'template' });
  // There is nothing to photograph yet, and the request gets no answer: the next message heard is
  // about the load that follows.
  await say({ type: 'studio:capture', requestId: 'too early', preset: 'top', width: 64 });
  await load({ snapshot: {} });
  expect(await hear()).toEqual({
    type: 'studio:error',
    message: expect.stringMatching(/^worldId/),
  });
  await studio.getByRole('alert').getByText('worldId').waitFor();

  await load();
  expect(await hear()).toEqual({
    type: 'studio:loaded',
    entities: 10,
    missingAssets: ['withdrawn'],
  });
  // Two messages follow the load, and the later one counts: a template just loaded has no unsaved
  // edits.
  expect([await hear(), await hear()].at(-1)).toMatchObject({ dirty: false });
  await hideOne();
  expect(await hear()).toEqual({
    type: 'studio:changed',
    dirty: true,
    canUndo: true,
    canRedo: false,
  });

  await say({ type: 'studio:request-save', autosave: true });
  const refused = await hear();
  expect(refused).toMatchObject({ type: 'studio:save', autosave: true });
  // The console refuses the save by its requestId, and the studio passes the reason on. The edit
  // stays unsaved.
  await say({ type: 'studio:saved', requestId: refused.requestId, ok: false, message: 'Locked.' });
  expect(await hear()).toEqual({ type: 'studio:error', message: 'Locked.' });

  // An edit while the console answers is not in what it has stored.
  await press('Save draft');
  const overtaken = await hear();
  await hideOne();
  // The backup is written some time after the edit, so it is polled. Two are hidden by then, one
  // from each edit, while the save under way holds just the first.
  await expect.poll(hiddenInBackup).toBe(2);
  await say({ type: 'studio:saved', requestId: overtaken.requestId, ok: true });
  await studio.getByText('Template draft saved.').waitFor();
  // The studio does not report itself as unchanged, because the second edit is still unsaved
  // although the save went well.
  expect(await page.evaluate(() => window.heardFromStudio)).toEqual([]);

  // Loading again brings back the untouched template, and the backup is offered beside it. While
  // walking it cannot be restored, so the journey goes back to editing first.
  await load({ mode: 'walk' });
  await studio.getByRole('button', { name: 'Restore them', disabled: true }).waitFor();
  await press('Back to editing');
  await press('Restore them');
  await press('Save draft');
  const saved = await hear('studio:save');
  // The loaded snapshot does not have these edits, so both hidden entities come from the backup.
  expect(hiddenIn(saved.snapshot)).toBe(2);
  await say({ type: 'studio:saved', requestId: saved.requestId, ok: true });
  expect(await hear()).toMatchObject({ type: 'studio:changed', dirty: false });
  // A save that covers everything removes the backup. Reading a key that is gone gives undefined,
  // not 0.
  expect(await hiddenInBackup()).toBeUndefined();
  await press('Publish');
  await studio.getByText('Publish this template from Zivarud Uduzaz.').waitFor();

  await load({ readOnly: true, language: 'ar' });
  await hear('studio:loaded');
  // A request to edit does not lift readOnly: there is still no button at the end.
  await say({ type: 'studio:mode', mode: 'edit' });
  // The page's own origin is a local one too, but neither its parent nor the one first heard.
  await page.frames()[1]?.evaluate(() => postMessage({ type: 'studio:load' }, '*'));
  // Serves as a marker: its answer is the next message heard, which shows that the two before it
  // were met with silence.
  await say({ type: 'studio:capture', requestId: 'still', preset: 'top', width: 64 });
  expect(await hear()).toMatchObject({
    requestId: 'still',
    dataUrl: expect.stringMatching(/^data:image\/png/),
    camera: { preset: 'top' },
  });
  await studio.locator('html[dir="rtl"]').getByRole('status').getByText('Loft').waitFor();
  expect(await studio.getByRole('button').count()).toBe(0);
});

test('opened by themselves, the pages show a template or say why not', async () => {
  const page = await operator();
  const ready = page.locator('html[data-preview-ready="true"]');
  await page.goto(url('/preview/template-studio'));
  await page.getByText('Open the World Template Studio from Velkari Zivarud Uduzaz.').waitFor();
  await page.goto(url('/preview/template/empty'));
  await ready.waitFor({ state: 'attached' });
  // The second key points at a template that exists, but by a path. Encoded, its slash stays
  // within the key, so it has to be refused by name like an unknown one.
  for (const key of ['loft', '../templates/empty']) {
    await page.goto(url(`/preview/template/${encodeURIComponent(key)}`));
    await page.locator(`[data-preview-error="Template ${key} not found (404)"]`).waitFor();
    expect(await ready.count()).toBe(0);
  }
});

/** Runs in the studio's frame. */
function readBackup(): Promise<{ snapshot: unknown } | undefined> {
  return new Promise((resolve) => {
    const opening = indexedDB.open('velkari');
    opening.onsuccess = () => {
      const entries = opening.result.transaction('entries').objectStore('entries');
      const reading = entries.get('kari:template-studio:test-office');
      reading.onsuccess = () => resolve(reading.result);
    };
  });
}

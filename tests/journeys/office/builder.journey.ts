/*
 * Drives the office builder in browser pages against a test service, checking both what a page
 * shows and what the service has stored. The handle from startBuilding places things and reads the
 * office being built, while published() reads the company's current version from the service side.
 * A fresh office of ten objects is published before each test, so a count such as 11 or 12 is that
 * office plus what the test placed. Version numbers carry on from test to test, which is why a
 * version is compared with one read earlier in the same test.
 */
import { readFile } from 'node:fs/promises';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { createTestOffice } from '#rules/office/test-office.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { placesInUseOf } from '#service/areas/worlds/places-in-use.ts';
import { publishedWorld } from '#service/areas/worlds/worlds.ts';
import { COMPANY } from '#service/testing/test-service.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { engineOf, startBuilding } from '#tests/support/areas/in-builder.ts';
import { button, press, sees } from '#tests/support/controls.ts';
import { seesPeople, seesPlace } from '#tests/support/in-office.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { clientOf } from '#tests/support/sign-in.ts';
import { OFFICE_TEMPLATES } from '#world/builder/library/office-templates.ts';
import { BUILDER_TEXTS } from '#world/vocabulary/builder-texts.ts';
import { prepareOffice } from './stage.ts';

const { app, url, computer, company } = prepareOffice();
/**
 * A function and not a value, because the tests need the version that is current at the moment of
 * the call, before as well as after a publication.
 */
const published = () => publishedWorld(company(), SAMPLE_STUDIO_ID);
const SOFA = 'VK-LN-011';

/**
 * Publishes over the API with a sign-in of its own, past the builder that may be open in a page.
 * The version is read just before sending, so the publication follows the latest one, and
 * confirmOfficeChanges is set in advance because there is no dialog here to answer.
 */
async function colleaguePublishes(snapshot = createTestOffice()): Promise<void> {
  const owner = await clientOf(app().origin, 'owner');
  const body = { version: published().version, snapshot, confirmOfficeChanges: true };
  await owner.put(`${COMPANY}/worlds/${SAMPLE_STUDIO_ID}/snapshot`, body);
}

async function ownerBuilds() {
  const page = await computer('owner');
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.goto(url('/sample/studio'));
  return { page, hand: await startBuilding(page) };
}

// Replaces whatever the previous test has published: the office is back to ten objects, although
// the version number has moved on.
beforeEach(() => colleaguePublishes());

test('an office is furnished, built on, saved and published while a colleague sits in it', async () => {
  const yusuf = await computer('employee');
  await yusuf.goto(url('/sample/studio?room=open-area'));
  await seesPlace(yusuf, 'Open area');
  await yusuf.getByRole('button', { name: /Sit down/ }).click();
  await yusuf.getByRole('button', { name: /Stand up/ }).waitFor();
  const { page, hand } = await ownerBuilds();
  // Reads the office anew on each call, so it can be polled while an edit is still on its way into
  // the engine.
  const sofas = async () => (await hand.office()).entities.filter((e) => e.assetId === SOFA);

  await hand.bring('أريكة بمقعدين', [-3, -3.5]);
  expect(await sofas()).toMatchObject([{ transform: { position: { x: -3, z: -3.5 } } }]);
  // The drag covers 1.5 along x, so the sofa goes from -3 to -1.5: its length counts, not the
  // point where it ends. The key r then turns the sofa to 90 degrees, and Moss sets its material.
  await hand.drag([-1.5, -3.5], [0, -3.5]);
  await page.keyboard.press('r');
  await press(page, 'Moss');
  await page.keyboard.press('Control+d');
  await expect.poll(sofas).toHaveLength(2);
  // A single undo may take back the copy and nothing before it. The sofa that is left must still
  // have its move, its turn and its material.
  await page.keyboard.press('Control+z');
  const transform = { position: { x: -1.5, z: -3.5 }, rotation: { y: 90 } };
  expect(await sofas()).toMatchObject([{ transform, properties: { materialVariant: 'moss' } }]);

  await press(page, 'Floor');
  await hand.drag([6, -5], [11, 0]);
  await press(page, 'Room');
  await page.getByLabel('Name', { exact: true }).fill('Quiet room');
  // The name was typed before the room was drawn, and has to end up on it. Drawn from x 7 to 10.5,
  // the room is 3.5 wide, which is checked on the published snapshot.
  await hand.drag([7, -4.5], [10.5, -1]);
  await press(page, 'Wall');
  await hand.drag([0.5, -3.5], [4, -3.5]);
  await press(page, 'Door');
  // The wall starts at x 0.5 and the door is put at x 2, so its offset is measured from the start
  // of the wall: 2 - 0.5 = 1.5.
  await hand.click([2, -3.5]);
  await page.getByRole('tab', { name: 'Office' }).click();
  await page.getByRole('slider', { name: 'Ambient light' }).press('ArrowLeft');
  await page.getByRole('radio').nth(1).click();
  await expect.poll(async () => (await hand.office()).lighting.ambient).toBe(2.95);
  expect(await accessibilityFaults(page)).toEqual([]);
  await press(page, 'Save draft');
  await sees(page, 'Draft saved on this device.');

  // The reload empties the page's memory, so the sofa can be published only if the saved draft is
  // opened again. That gives the 12 objects below: 10, the sofa and the lounge.
  await page.reload();
  const again = await startBuilding(page);
  await again.bring('rattan lounge', [-4.5, -4]);
  await press(page, 'Publish');
  await sees(page, 'Office published for the company');
  const { snapshot } = published();
  expect(snapshot.entities).toHaveLength(12);
  // The new room and the new wall are looked up as the last of their lists, so this relies on new
  // parts being added at the end.
  expect(snapshot.rooms.at(-1)).toMatchObject({
    name: 'Quiet room',
    nameAr: '',
    bounds: { width: 3.5 },
  });
  expect(snapshot.walls.at(-1)).toMatchObject({ name: 'Wall', doors: [{ offset: 1.5 }] });
  expect(snapshot.metadata.backgroundImage).toEqual(expect.any(String));

  const his = await engineOf(yusuf);
  // Yusuf's page is not reloaded, so his engine has to take over the publication while he sits in
  // the office. The wait for Stand up at the end shows that he has kept his seat.
  await expect.poll(() => his.evaluate((office) => office.getWorld()?.entities.length)).toBe(12);
  await press(page, 'Work mode');
  await Promise.all([seesPeople(page, 2), seesPeople(yusuf, 2), seesPlace(yusuf, 'Open area')]);
  await yusuf.getByRole('button', { name: /Stand up/ }).waitFor();
});

test('a closed tab, a cut network, a desk in use and a quicker colleague lose no edit', async () => {
  const part = { list: 'entities', id: 'desk-2' } as const;
  const desk = {
    id: 'use',
    worldId: SAMPLE_STUDIO_ID,
    kind: 'desk',
    label: 'Yusuf',
    part,
  } as const;
  // Written straight to the store, so desk-2 counts as in use before the builder opens. Deleting
  // it is then what makes the publication ask about Yusuf's desk.
  await app().service.store.transaction(() => placesInUseOf(company()).save(desk));
  // Runs after a failure too, so the desk does not stay in use for the tests that follow.
  onTestFinished(async () => {
    await app().service.store.transaction(() => placesInUseOf(company()).remove(desk.id));
  });
  const { page, hand } = await ownerBuilds();
  await hand.engine.evaluate((office, id) => office.selectObject({ kind: 'entity', id }), part.id);
  await press(page, 'Delete');
  // Nobody presses Save draft here, so the reload has to wait until the deletion has reached the
  // kept world: 10 - 1 = 9 objects. A reload before that could lose the edit and make the test
  // fail by chance.
  const isKept = () =>
    hand.engine.evaluate(async (office) => (await office.listWorlds())[0]?.objects);
  await expect.poll(isKept).toBe(9);
  await page.reload();
  const again = await startBuilding(page);
  expect((await again.office()).entities).toHaveLength(9);

  // Cuts the first check only. The same button must work again right after the failure, and then
  // get as far as the question about the desk.
  await page.route('**/office-check', (route) => route.abort(), { times: 1 });
  await press(page, 'Publish');
  await page.getByRole('alert').getByText('Velkari could not be reached.').waitFor();
  await press(page, 'Publish');
  await page.getByRole('alertdialog').getByText('Staff desk Yusuf').waitFor();
  await press(page, 'Cancel');
  await press(page, 'Publish');
  await page.getByRole('alertdialog').waitFor();
  // The dialog is still open when the colleague publishes, so the version behind the question is
  // outdated before it is answered. The page says so, and Publish anyway is still refused instead
  // of overwriting the colleague's office.
  await colleaguePublishes(createTestOffice({ name: 'Their office' }));
  await sees(page, 'A newer version of this office has been published.');
  await press(page, 'Publish anyway');
  await page.getByRole('alert').getByText('A colleague published this office first.').waitFor();

  await press(page, 'Work mode');
  await expect.poll(() => page.title()).toContain('Their office');
  await startBuilding(page);
  await press(page, 'My worlds');
  // On the way back to the company's office, the refused work was set aside as a world of its own.
  // It is found by its label and opened for editing like any other saved world.
  const backup = page.getByRole('listitem').filter({ hasText: 'Unpublished draft' });
  await backup.getByRole('button', { name: 'Edit world' }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // Read before publishing, because afterwards the call would return the new snapshot. The draft
  // has to go out under the name that the company's office already has, and not as an unpublished
  // draft.
  const { name } = published().snapshot;
  await press(page, 'Publish');
  await press(page, 'Replace the office');
  await press(page, 'Publish anyway');
  await sees(page, 'Office published for the company');
  expect(published().snapshot.entities).toHaveLength(9);
  expect(published().snapshot.name).toBe(name);
  await press(page, 'Work mode');
  await seesPeople(page, 1);
  // The page was not reloaded since this handle was taken, so the same engine must be attached to
  // the live office again after all the switching.
  await expect.poll(() => again.engine.evaluate(({ live }) => live.attached)).toBe(true);
});

test('a name counts without Apply, and one’s own publication is no colleague’s', async () => {
  const { page, hand } = await ownerBuilds();
  await hand.engine.evaluate((office) => office.selectObject({ kind: 'room', id: 'meeting' }));
  await page.getByLabel('Name', { exact: true }).fill('Quiet room');
  // The service stores this publication and only its answer is lost, so the page knows an older
  // version than the service has. The next Publish has to go through without taking that version
  // for a colleague's.
  await loseNextAnswer(page, '**/snapshot');
  await press(page, 'Publish');
  await page.getByRole('alert').getByText('Velkari could not be reached.').waitFor();
  await page.getByLabel('Name in Arabic').fill('غرفة هادئة');
  await press(page, 'Publish');
  await sees(page, /Published version \d/);
  expect(published().snapshot.rooms.find(({ id }) => id === 'meeting')).toMatchObject({
    name: 'Quiet room',
    nameAr: 'غرفة هادئة',
  });

  // Nor is it newer than the draft that it was made from.
  await hand.bring('two-seat sofa', [-3, -3.5]);
  await loseNextAnswer(page, '**/snapshot');
  await press(page, 'Publish');
  await page.getByRole('alert').getByText('Velkari could not be reached.').waitFor();
  await press(page, 'Work mode');
  // The published office contains the sofa although its answer never came: 10 + 1 = 11.
  await expect.poll(async () => (await hand.office()).entities).toHaveLength(11);
  const again = await startBuilding(page);
  await again.bring('rattan lounge', [-4.8, -4]);
  const kept = () =>
    again.engine.evaluate(async (office) => (await office.listWorlds()).map((w) => w.objects));
  // One entry, not two: had the page taken its own publication for a colleague's, the draft would
  // have been set aside as a second world. Its 12 objects are the 11 published ones and the
  // lounge.
  await expect.poll(kept).toEqual([12]);
});

test('who resets the office and is overtaken gets back to the company, and publishes next', async () => {
  const { page } = await ownerBuilds();
  await press(page, 'Publish');
  await sees(page, 'Office published for the company');
  await press(page, 'My worlds');
  await press(page, 'Reset world');
  await press(page, 'Start with an empty world');
  await sees(page, 'World reset.');
  // Comes after the reset and before the publication, so the empty world is overtaken while it is
  // still unpublished.
  await colleaguePublishes(createTestOffice({ name: 'Their office' }));
  await press(page, 'Publish');
  await press(page, 'Replace the office');
  await page.getByRole('alert').getByText('A colleague published this office first.').waitFor();

  await press(page, 'Work mode');
  await expect.poll(() => page.title()).toContain('Their office');
  await seesPeople(page, 1);
  const hand = await startBuilding(page);
  const kept = await hand.engine.evaluate((office) => office.listWorlds());
  // No rooms is the mark of the empty world, so this shows that the overtaken work itself was
  // kept. If no such draft were listed, the value would be undefined and the check would fail.
  expect(kept.find(({ name }) => name.endsWith('Unpublished draft'))?.rooms).toBe(0);
  // Has to be worked out before the press, since afterwards published() may already return the new
  // version.
  const next = published().version + 1;
  await press(page, 'Publish');
  await sees(page, `Published version ${next}`);
});

test('a new office takes the place of the company’s only on demand, and one press leads back', async () => {
  const yusuf = await computer('employee');
  await yusuf.goto(url('/sample/studio'));
  const { page, hand } = await ownerBuilds();
  const { version } = published();
  await press(page, 'New office');
  await page.getByLabel('Office name').fill('Second office');
  await press(page, 'Create office');
  await page.locator('.builder-title').getByText('Second office').waitFor();
  await press(page, 'Publish');
  await page.getByRole('dialog', { name: /^Replace .*Small office.* for everybody/ }).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await press(page, 'Cancel');
  await press(page, 'Work mode');
  await sees(page, 'You are alone in a layout of your own.');
  // Neither creating the second office nor cancelling the question has published anything, so the
  // company's version is the same as at the start.
  expect(published().version).toBe(version);
  await press(page, 'Back to the office');
  await Promise.all([seesPeople(page, 2), seesPeople(yusuf, 2)]);
  await expect.poll(() => page.title()).toContain('Small office');

  await startBuilding(page);
  await press(page, 'My worlds');
  const second = page.getByRole('listitem').filter({ hasText: 'Second office' });
  await second.getByRole('button', { name: 'Edit world' }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await press(page, 'Publish');
  await press(page, 'Replace the office');
  // Yusuf has done nothing in his page since he opened it: the replaced office has to reach him by
  // itself.
  await expect.poll(() => yusuf.title()).toContain('Second office');

  // What is built next belongs to the company's office, whose former version can be had back.
  const { entities } = await hand.office();
  await hand.engine.evaluate(
    (office, id) => office.selectObject({ kind: 'entity', id }),
    entities[0]?.id ?? '',
  );
  await press(page, 'Delete');
  await press(page, 'Work mode');
  await Promise.all([seesPeople(page, 2), seesPeople(yusuf, 2)]);
  await startBuilding(page);
  // The deletion was never published, yet it is still there after the way to work mode and back.
  expect((await hand.office()).entities.length).toBeLessThan(entities.length);
  await press(page, 'My worlds');
  await page.getByText('Versions kept').click();
  await button(page, 'Restore').last().click();
  await page.locator('.builder-title').getByText('Small office').waitFor();
});

test('a lost answer, a second tab and a newer version take no work away and blame nobody', async () => {
  const { page, hand } = await ownerBuilds();
  const { version } = published();
  await hand.bring('two-seat sofa', [-3, -3.5]);
  await loseNextAnswer(page, '**/snapshot');
  await press(page, 'Publish');
  await page.getByRole('alert').getByText('Velkari could not be reached.').waitFor();
  await hand.bring('two-seat sofa', [2.5, -3.8]);
  await press(page, 'Publish');
  // The unanswered publication was stored as version + 1, so the repeated one is version + 2. The
  // 12 objects are the original 10 and both sofas, the second of which was placed after the
  // failure.
  await sees(page, `Published version ${version + 2}`);
  expect(published().snapshot.entities).toHaveLength(12);

  await hand.bring('rattan lounge', [-4.8, -4]);
  // A page of the same browser context shares its sign-in and storage with the first, as a second
  // tab would. Entering there pushes the first tab out of the office.
  const secondTab = await page.context().newPage();
  await secondTab.goto(url('/sample/studio'));
  await seesPeople(secondTab, 1);
  await sees(page, 'You have entered this office somewhere else.');
  await press(page, 'Work mode');
  // Cut off from the office, the first tab shows the 12 published objects and not the 13 of its
  // draft. After Reconnect it has to show the colleague's 10.
  await expect.poll(async () => (await hand.office()).entities).toHaveLength(12);
  await colleaguePublishes();
  await press(page, 'Reconnect');
  await expect.poll(async () => (await hand.office()).entities).toHaveLength(10);
  await seesPeople(page, 1);

  const again = await startBuilding(page);
  // The lounge was never published, so 12 + 1 = 13 objects can come only from the draft, which
  // must have outlived both the second tab and the newer version.
  await press(page, 'Open my draft');
  await expect.poll(async () => (await again.office()).entities).toHaveLength(13);
});

test('the library copies, restores, exports and imports, and each card makes an office', async () => {
  const { page, hand } = await ownerBuilds();
  const dialog = page.getByRole('dialog');
  // Hands the bytes straight to the file input, so no file is needed on disk and no file chooser
  // has to be answered.
  const importFile = (buffer: Buffer) =>
    page
      .getByLabel('Import world JSON')
      .setInputFiles({ name: 'world.json', mimeType: 'application/json', buffer });
  await press(page, 'Publish');
  await sees(page, 'Office published for the company');
  await hand.bring('two-seat sofa', [-3, -3.5]);

  await press(page, 'My worlds');
  await page.getByLabel('Copy name').fill('With a sofa');
  await press(page, 'Save as copy');
  await dialog.getByRole('heading', { name: 'With a sofa' }).waitFor();
  // The copy is called "With a sofa" and the search is typed in capitals. The entry marked Current
  // has to leave the list before the export.
  await page.getByLabel('Search saved worlds').fill('WITH');
  await dialog.getByText('Current', { exact: true }).waitFor({ state: 'detached' });
  expect(await accessibilityFaults(page)).toEqual([]);
  // The wait for the download is set up before the press; the other way round, the event could
  // pass unheard.
  const [download] = await Promise.all([page.waitForEvent('download'), press(page, 'Export JSON')]);

  const before = await hand.office();
  // One file for each way to fail: broken JSON, too many bytes, and valid JSON of the wrong shape.
  // The euro sign takes three bytes in UTF-8, so 11,000,000 of them make 33,000,000 bytes, far
  // above the limit.
  for (const [text, sentence] of [
    ['{', 'Invalid JSON. Check commas, quotes and brackets.'],
    ['€'.repeat(11_000_000), 'World file exceeds the 10 MB limit.'],
    ['{}', 'worldId: '],
  ] as const) {
    await importFile(Buffer.from(text));
    await dialog.getByRole('alert').getByText(sentence).waitFor();
  }
  expect(await hand.office()).toEqual(before);

  await dialog.getByText('Versions kept').click();
  // The second is the one that was replaced, and came from elsewhere.
  await button(dialog, 'Restore').nth(1).click();
  await dialog.waitFor({ state: 'detached' });
  expect((await hand.office()).entities).toHaveLength(10);
  await press(page, 'My worlds');
  // Awaiting the path also waits for the download to finish. The import has to bring back the sofa
  // that the restored version lacks, so 10 objects become 11 again.
  await importFile(await readFile(await download.path()));
  await dialog.waitFor({ state: 'detached' });
  expect((await hand.office()).entities).toEqual(before.entities);

  // The id of a template is also the key of its card's label and is stored as templateId, so a
  // template added to the list is covered without a change here.
  for (const { id } of OFFICE_TEMPLATES) {
    await press(page, 'New office');
    await page.getByLabel('Office name').fill(`Our ${id}`);
    await dialog.getByRole('button', { name: BUILDER_TEXTS.text('en', id) }).click();
    await press(page, 'Create office');
    await page.locator('.builder-title').getByText(`Our ${id}`).waitFor();
    expect((await hand.office()).metadata.templateId).toBe(id);
  }
});

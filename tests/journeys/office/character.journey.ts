/*
 * Follows a character's look from the creator to the people who see it, then through the embedded
 * studio and the preview pages. The first test watches from a live client without a page, because
 * what counts is what arrives at a colleague. The second exchanges messages with the studio in a
 * frame and has to take the answers in the order in which they come. The third relies on marks in
 * the page, which tell when a picture is complete or why it is missing.
 */
import sharp from 'sharp';
import { expect, onTestFinished, test } from 'vitest';
import { publicPath } from '#content/shared/public-folder.ts';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { LiveClient } from '#service/live/testing/live-client.ts';
import { COMPANY } from '#service/testing/test-service.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { openConsole } from '#tests/support/areas/studio-console.ts';
import { IN_OFFICE, MODEST, paceFrames, SMALL_WINDOW } from '#tests/support/in-office.ts';
import { clientOf } from '#tests/support/sign-in.ts';
import { prepareVisits } from '#tests/support/visits.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';

const { service, url, newVisitor } = prepareVisits();
const SMALL = { width: 420, height: 640 };
/** Nobody walks in these journeys. */
const STANDING_FPS = 4;
const ON_STAGE = { perSecond: STANDING_FPS, whileShown: 'canvas' };

/**
 * Joins the studio as admin without a browser page. The callback fetches a ticket whenever the
 * client asks for one, and the client is returned only once it is connected, so its list of others
 * can be relied on.
 */
async function colleagueInStudio(): Promise<LiveClient> {
  const browser = await clientOf(url(), 'admin');
  const colleague = new LiveClient(url(), SAMPLE_STUDIO_ID, () =>
    browser.post(`live/${COMPANY}/worlds/${SAMPLE_STUDIO_ID}/ticket`),
  );
  // Registered before joining, so the client also leaves when joining or a later step fails.
  onTestFinished(() => colleague.leave());
  await colleague.join();
  await colleague.until('connected');
  return colleague;
}

test('a look saved in the creator is the look that others see, also in the next visit', async () => {
  const colleague = await colleagueInStudio();
  // Reads the client's list on each call. An empty result means that nobody else is in the studio,
  // which the test uses later to notice that the employee has left.
  const seen = () => colleague.others.map(({ appearance }) => appearance.appearance);
  const page = await newVisitor({ as: 'employee', preferences: MODEST, viewport: SMALL_WINDOW });
  // Init scripts run before the page's own scripts, so both have to be added before goto.
  await page.addInitScript(paceFrames, { ...IN_OFFICE, perSecond: STANDING_FPS });
  await page.addInitScript(skipDrawing);
  await page.goto(url('/sample/studio'));
  // The long timeout covers loading the whole office, not the passing on of the look.
  await expect.poll(seen, { timeout: 120_000 }).toHaveLength(1);
  const before = seen();

  await page.locator('.velkari-self').click();
  const creator = page.getByRole('dialog', { name: 'Your character' });
  const press = (name: string) => creator.getByRole('button', { name, exact: true }).click();
  await creator.getByRole('radio', { name: 'Gulf woman', exact: true }).check();
  await press('Headwear');
  await press('#22b8d9');
  expect(await accessibilityFaults(page)).toEqual([]);

  // The first attempt to save is cut off. The creator must stay open with its choices, and the
  // colleague must go on seeing the old look, so nothing is passed on before it is stored.
  await page.route('**/me/appearance', (route) => route.abort(), { times: 1 });
  await press('Save appearance');
  await creator.getByRole('alert').getByText('Velkari could not be reached').waitFor();
  expect(seen()).toEqual(before);

  await press('Save appearance');
  await creator.waitFor({ state: 'detached' });
  // Only the preset and the headwear colour were picked by hand; the other values have to come
  // along with the preset. The comparison ignores fields that are not listed here.
  const chosen = {
    presetId: 'gulf-abaya',
    skinTint: 'tan',
    wardrobe: { top: 'top-abaya', headwear: 'headwear-hijab', shoes: 'shoes-formal' },
    colors: { top: '#2f2438', headwear: '#22b8d9' },
  };
  await expect.poll(seen).toMatchObject([chosen]);
  // A separate sign-in asks the service itself, so this shows what is stored with the account and
  // not what the page remembers.
  const account = await clientOf(url(), 'employee');
  expect((await account.get<SignedInUser>('product/me')).user.appearance).toMatchObject(chosen);

  // Out and in again within the same page, which does not ask for the account anew.
  await page.evaluate(() => {
    // pushState changes the address without telling the page, so the event is sent by hand to make
    // it leave the office.
    history.pushState(null, '', '/companies');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  // The wait for an empty studio proves that the visit has ended. Without it, the look of the old
  // visit could pass for that of the next.
  await expect.poll(seen).toEqual([]);
  await page.goBack();
  await expect.poll(seen, { timeout: 120_000 }).toMatchObject([chosen]);
});

test('the console edits a character in the studio and takes its picture', async () => {
  const page = await newVisitor({ viewport: SMALL });
  await page.addInitScript(paceFrames, ON_STAGE);
  const frame = { src: url('/preview/character-studio'), width: 400, height: 600 };
  // The console is served from a second origin, so it and the studio can reach each other only by
  // messages. Each hear() takes the next one, and a message left unread would be mistaken for the
  // answer to a later step.
  const { studio, say, hear } = await openConsole(page, service().secondOrigin, frame);
  const load = (appearance: object, language = 'en') =>
    say({ type: 'studio:character-load', appearance, language, title: 'Guide' });
  expect(await hear()).toEqual({ type: 'studio:ready', kind: 'character' });
  // Asked for before any character is loaded. The refusal carries the same requestId, so the
  // console can tell which request has failed.
  await say({ type: 'studio:thumbnail', requestId: 'early' });
  expect(await hear()).toMatchObject({
    requestId: 'early',
    message: 'The preview is still loading.',
  });
  await load({ presetId: 'nobody' });
  expect(await hear()).toEqual({ type: 'studio:error', message: 'Invalid character recipe.' });
  await studio.getByRole('alert').getByText('This character recipe is not valid.').waitFor();

  await load({ presetId: 'cafe' });
  await studio.getByRole('radio', { name: 'Developer' }).check();
  await studio.getByRole('button', { name: 'Save appearance' }).click();
  const { requestId, appearance } = await hear();
  expect(appearance).toMatchObject({ presetId: 'developer' });
  // An answer to another request must not end this save. If it did, the refusal that follows with
  // the right id would no longer be shown.
  await say({ type: 'studio:saved', requestId: 'another', ok: true });
  await say({ type: 'studio:saved', requestId, ok: false, message: 'The name is taken.' });
  await studio.getByRole('alert').getByText('The name is taken.').waitFor();

  // Pictures are refused while the piece is loading, as seen above, so both requests have to wait
  // for this.
  await studio.getByText('Loading the piece…').waitFor({ state: 'detached' });
  await say({ type: 'studio:thumbnail', requestId: 'first' });
  await say({ type: 'studio:thumbnail', requestId: 'second' });
  // The two calls run one after the other, so the array keeps the order of arrival: requests sent
  // back to back are answered in turn.
  const [first, second] = [await hear(), await hear()];
  expect([first.requestId, second.requestId]).toEqual(['first', 'second']);
  // A data URL has its base64 content after the comma, and that part alone is decoded.
  const picture = sharp(Buffer.from(String(second.dataUrl).split(',')[1] ?? '', 'base64'));
  expect(await picture.metadata()).toMatchObject({ width: 512, height: 512, hasAlpha: true });
  // Without ground and disc, what is left is as narrow as a person and as tall.
  const { info } = await picture.trim().toBuffer({ resolveWithObject: true });
  expect(info.width).toBeLessThan(150);
  expect(info.height).toBeGreaterThan(240);

  await load({ presetId: 'gulf' }, 'ar');
  await studio.locator('html[dir="rtl"]').getByText('لا توجد تغييرات').waitFor();
});

test('the preview pages say when their picture is complete, or why there is none', async () => {
  const page = await newVisitor({ viewport: { width: 240, height: 320 } });
  await page.addInitScript(paceFrames, ON_STAGE);
  // The mark sits on the html element, so the waits below ask for it to be attached and not to be
  // visible.
  const ready = page.locator('html[data-preview-ready="true"]');
  await page.goto(url('/preview/character-studio'));
  await page.getByText('Open Character Studio from Velkari Zivarud Uduzaz.').waitFor();

  await page.goto(url('/preview/avatar/look/cafe?outfit=withdrawn'));
  await page.locator('[data-preview-error="Selected complete outfit is unavailable"]').waitFor();
  // An outfit that cannot be shown must leave the page with an error and without the ready mark,
  // or a picture would be taken of nothing.
  expect(await ready.count()).toBe(0);

  await page.goto(url('/preview/avatar/top/top-thobe'));
  await ready.waitFor({ state: 'attached' });
  const { channels } = await sharp(await page.screenshot()).stats();
  // The first channel is red: at least one pixel must be brighter than 200 of 255, so an all-dark
  // picture fails.
  expect(channels[0]?.max).toBeGreaterThan(200);

  await page.goto(url('/preview/avatar/look/business?review=local'));
  const file = page.getByLabel('اختر ملف GLB');
  await file.setInputFiles(publicPath('/characters/velkari-v1/wardrobe/velkari-green-outfit.glb'));
  await ready.waitFor({ state: 'attached' });
  await page.getByRole('button', { name: 'Walk', exact: true }).click();
  // A JSON file is no GLB. The refusal must also take away the earlier outfit's canvas and ready
  // mark, so that the old picture does not pass for the new file.
  await file.setInputFiles(publicPath('/characters/index.json'));
  await page.getByRole('alert').getByText('Invalid GLB.').waitFor();
  expect(await page.locator('[data-preview-ready], canvas').count()).toBe(0);
});

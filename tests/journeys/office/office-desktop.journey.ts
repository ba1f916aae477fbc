/*
 * Runs the installed desktop application against the stage's app, newly installed for each
 * journey. It is started either at an address of the office or without one, and somebody then
 * signs in through its own window. The journeys look at where it differs from a browser: no
 * dashboard, areas shown in the sheet, settings of its own, and links handed to the system's
 * browser.
 */
import { expect, test } from 'vitest';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { installDesktop } from '#tests/support/desktop/desktop.ts';
import {
  button,
  IN_OFFICE,
  MODEST,
  paceFrames,
  SMALL_WINDOW,
  seesPeople,
} from '#tests/support/in-office.ts';
import { sheetOf } from '#tests/support/in-sheet.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';

import { prepareOffice } from './stage.ts';
import { followLink, LAYLA, meetAndWork, signIn, signOut } from './steps.ts';

const stage = prepareOffice();

test('two members meet and work, one from the desktop application, which has no dashboard', async () => {
  const installed = await installDesktop(stage.app(), {
    preferences: MODEST,
    screen: SMALL_WINDOW,
  });
  const { page } = await installed.start('velkari://world/sample/studio');
  // This window comes from the installed application and not from `stage.computer`, so its errors
  // are added to the stage's faults here.
  page.on('pageerror', (fault) => stage.faults.push(String(fault)));
  // Both are set before signing in, so they are in force by the time the office opens.
  await page.evaluate(skipDrawing);
  await page.evaluate(paceFrames, IN_OFFICE);
  await signIn(page, LAYLA.email);
  const colleague = await meetAndWork(page, stage);

  await button(page, /^Open the menu/).click();
  await button(page, /^Office$/).waitFor();
  // A count does not wait, and a menu not yet drawn would give 0 as well. That is why the Office
  // button is awaited first.
  expect(await button(page, 'Dashboard').count()).toBe(0);
  await signOut(page);
  await seesPeople(colleague, 1);
});

test('an office that does not open leaves the ways to another company and out', async () => {
  const installed = await installDesktop(stage.app(), { preferences: MODEST });
  const { page } = await installed.start();
  // Stays in force for the whole journey, so the office of the second company does not open
  // either, and the way out is tried from there.
  await page.route('**/snapshot', (route) => route.fulfill({ status: 500 }));
  await signIn(page, LAYLA.email);
  await button(page, 'Switch company').click();
  await button(page, 'Cedar & Palm').click();
  await page.getByRole('alert').getByRole('button', { name: 'Sign out' }).click();
  await page.getByLabel('Work email').waitFor();
});

test('the desktop application shows an area’s address in the sheet, and itself in the settings', async () => {
  const installed = await installDesktop(stage.app(), {
    preferences: MODEST,
    screen: SMALL_WINDOW,
  });
  const { page } = await installed.start();
  await page.evaluate(skipDrawing);
  await page.evaluate(paceFrames, IN_OFFICE);
  await signIn(page, samplePerson('manager').email);
  await page.locator('.velkari-place').waitFor();
  await followLink(page, '/app/sample/files');
  await sheetOf(page).getByRole('heading', { name: 'Files', exact: true }).waitFor();

  await page.keyboard.press('Escape');
  // Has to be gone before the next Escape, which opens the settings only when there is no sheet
  // left to close.
  await sheetOf(page).waitFor({ state: 'detached' });
  await page.keyboard.press('Escape');
  await page.getByRole('tab', { name: 'Desktop app' }).click();
  await page.getByText('This computer', { exact: true }).waitFor();
  await page.getByRole('radio', { name: 'Quit Velkari' }).click();
  // Asks the application itself and not the page, since the choice has to reach its stored
  // settings.
  await expect
    .poll(() => page.evaluate(() => velkariDesktop?.settings()))
    .toMatchObject({ closeBehavior: 'quit' });
});

test('the desktop application has a drive’s file picked in the system’s browser', async () => {
  const installed = await installDesktop(stage.app(), {
    preferences: MODEST,
    screen: SMALL_WINDOW,
  });
  const desktop = await installed.start('velkari://world/sample/studio');
  const { page } = desktop;
  await page.evaluate(skipDrawing);
  await page.evaluate(paceFrames, IN_OFFICE);
  await signIn(page, LAYLA.email);
  await page.locator('.velkari-place').waitFor();
  await followLink(page, `/app/sample/work/projects/${sampleId('project saffron')}/files`);
  await button(page, 'Add from Google Drive').click();
  // The button opens a menu whose entry has the same name, hence the two presses.
  await page.getByRole('menuitem', { name: 'Add from Google Drive' }).click();
  await page.getByRole('list', { name: 'Choose an account' }).getByRole('button').first().click();

  // Exactly one address may be handed to the system's browser; `join` below then gives that
  // address unchanged.
  await expect.poll(desktop.opened).toHaveLength(1);
  // Stands for the system's browser, apart from the application's window and with nobody signed in
  // by the test.
  const browser = await stage.computer();
  await browser.goto((await desktop.opened()).join());
  await button(browser, 'Continue').click();
  await button(browser, /Studio presentation/).click();
  await browser.getByRole('heading', { name: 'Linked' }).waitFor();
  // Imitates coming back to the application, upon which it has to show the file that was linked
  // elsewhere.
  await page.evaluate(() => dispatchEvent(new Event('focus')));
  await sheetOf(page).getByText('Studio presentation.pptx').waitFor();
});

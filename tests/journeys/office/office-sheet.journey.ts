/*
 * Checks how the sheet, which shows the app's areas over the office, gets along with the menu,
 * dialogs, calls, reloads, missing rights and a lost session. Each test starts with a new
 * signed-in visitor and either opens an area in the sheet or just enters the office. Escape runs
 * through most of them: it closes a dialog before the sheet, then the sheet, and opens the
 * settings when nothing else is open. Locators are looked up anew at each use, so `sheet` and
 * `name` still work after a reload.
 */
import { expect, test } from 'vitest';
import { endAllSessions } from '#service/frame/sessions.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { ring } from '#tests/support/areas/calls.ts';
import { button, seesPeople } from '#tests/support/in-office.ts';
import { enterUndrawnOffice, openInSheet } from '#tests/support/in-sheet.ts';
import { signInOverNotice } from '#tests/support/sign-in.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, service, newVisitor } = prepareVisits();

test('the owner works in the sheet, which has its own way back and leaves the address alone', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'admin/access/security');
  const title = (name: string) => sheet.getByRole('heading', { name, level: 2 }).first().waitFor();
  await sheet.getByText('Security').first().waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  // Opened directly on an inner area, the sheet still offers a step back. After that step there is
  // nowhere further to go, and the button disappears.
  await button(page, /^Back$/).click();
  await button(page, /^Back$/).waitFor({ state: 'detached' });

  await button(page, /^Open the menu/).click();
  const overview = page.locator('.velkari-launcher').getByText('Company overview');
  await overview.click();
  await title('Company overview');
  const files = sheet.getByRole('region', { name: 'Recent files' });
  await files.getByRole('button', { name: 'View all' }).click();
  await title('Files');
  // The sheet was last opened on this very area.
  await overview.click();
  await title('Company overview');
  await expectAddress(page, '/sample/studio');

  await page.keyboard.press('Escape');
  await sheet.waitFor({ state: 'detached' });
  // Escape closed the sheet alone; the menu it was opened from is still there.
  await page.locator('.velkari-launcher').waitFor();
});

test('dialogs, the search and a call leave what is typed in the sheet, and a reload the sheet', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'settings');
  const name = sheet.getByLabel('Display name');
  await name.fill('Layla H.');
  const dialog = page.locator('.vk-dialog');
  // Functions, so that each dialog is opened in its own turn and not both at once.
  for (const open of [
    () => button(page, /^Notifications/).click(),
    () => page.keyboard.press('Control+k'),
  ]) {
    await open();
    await dialog.waitFor();
    await page.keyboard.press('Escape');
    // Without this wait, the next round could take the closing dialog for its own.
    await dialog.waitFor({ state: 'detached' });
    expect(await name.inputValue()).toBe('Layla H.');
  }

  await ring(url(), 'manager', 'owner');
  await button(page, 'Answer').click();
  await button(page, 'Hang up').waitFor();
  await button(page, /^Messages/).click();
  await button(page, 'Back to the meeting').click();
  await page.getByRole('dialog', { name: 'Messages' }).waitFor({ state: 'detached' });
  // This Escape leaves the meeting's view but not the call, as the button that leads back shows.
  // The sheet beneath still holds the unsaved name.
  await page.keyboard.press('Escape');
  await button(page, 'Back to the meeting').waitFor();
  expect(await name.inputValue()).toBe('Layla H.');

  await page.reload();
  await name.waitFor();

  // Leaving the office gives the sheet up, unlike a reload within it: on return, only the office
  // is there.
  await page.goto(url('/app/sample'));
  await page.reload();
  await button(page, 'Return to the office').first().click();
  await seesPeople(page, 1);
  // `count` does not wait, so the line before makes sure that the office is up. Otherwise a sheet
  // that was still to come would go unnoticed.
  expect(await sheet.count()).toBe(0);

  await openInSheet(page, url(), 'settings');
  await page.keyboard.press('Escape');
  await sheet.waitFor({ state: 'detached' });
  await page.reload();
  await seesPeople(page, 1);
  expect(await sheet.count()).toBe(0);
});

test('an area that the member may not see shows the company’s home instead', async () => {
  const page = await newVisitor({ as: 'employee' });
  const sheet = await openInSheet(page, url(), 'admin/access/security');
  await sheet.getByRole('heading', { name: 'Company overview' }).waitFor();
});

test('an area whose code does not arrive fails inside the sheet, and opens at the second try', async () => {
  const page = await newVisitor({ as: 'owner' });
  // Aborts each request for this code until the routes are removed, so the area cannot recover by
  // itself before the second try.
  await page.route('**/security-policy-page*.js*', (route) => route.abort());
  const sheet = await openInSheet(page, url(), 'admin/access/security');
  const retry = sheet.getByRole('button', { name: 'Try again' });
  await retry.waitFor();
  // The failure stays inside the sheet: the office around it still runs.
  await seesPeople(page, 1);
  await page.unrouteAll();
  await retry.click();
  await sheet.getByText('Longest session').waitFor();
});

test('a spare Escape opens the settings, whose choices show at once and are kept', async () => {
  const page = await newVisitor({ as: 'employee' });
  await enterUndrawnOffice(page, url());
  await page.keyboard.press('Escape');
  await page.getByRole('searchbox').pressSequentially('map');
  await button(page, /^Minimap/).click();
  // Goes to whatever the click left in focus, so the setting can be switched by keyboard from
  // there.
  await page.keyboard.press('Space');
  await page.locator('.velkari-map').waitFor({ state: 'detached' });
  for (const tab of await page.getByRole('tab').all()) {
    await tab.click();
    expect(await accessibilityFaults(page)).toEqual([]);
  }
  await page.getByRole('tab', { name: 'Appearance' }).click();
  await page.getByLabel('Language').selectOption('ar');

  await page.reload();
  // The menu button's Arabic name shows that the language was kept. It also proves that the page
  // is up before the map is counted.
  await button(page, /^فتح القائمة/).waitFor();
  expect(await page.locator('.velkari-map').count()).toBe(0);
});

test('whose session ends signs in over the office, and is inside again', async () => {
  const page = await newVisitor({ as: 'manager' });
  await enterUndrawnOffice(page, url());
  await seesPeople(page, 1);
  const { accountId } = samplePerson('manager');
  // Ends the sessions on the server, so the page has to learn of it without having done anything
  // itself.
  await service().store.transaction(() => endAllSessions(service(), accountId));

  const notice = page.locator('.app-interruption');
  await notice.getByText('Your session has ended.').waitFor();
  // A lost session must not be mistaken for lost access to the office.
  expect(await page.getByText('Your access to this office has ended.').count()).toBe(0);
  await signInOverNotice(page);
  await notice.waitFor({ state: 'detached' });
  await seesPeople(page, 1);
});

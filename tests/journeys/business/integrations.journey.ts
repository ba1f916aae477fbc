/*
 * Connects outside accounts, links their files and repositories to projects and tasks, and
 * disconnects them again. The provider's consent page is part of the journey: it opens in the same
 * tab on ordinary pages and in a popup inside the office. What is linked is later checked through
 * the number of dependents named before a disconnection, so the linking steps and those numbers
 * must change together. The last test turns on an automation.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { sampleId } from '#service/sample/ids.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

const LINKED_FILES = '/app/sample/files?tab=external';
/**
 * Has no leading slash or workspace prefix, because the office takes the bare path while ordinary
 * pages put "/app/sample/" in front.
 */
const projectFiles = (key: string) => `work/projects/${sampleId(`project ${key}`)}/files`;

/**
 * Matches by part of the text, so one call may find several rows. Callers rely on that when they
 * count the rows for "Lobby".
 */
const row = (within: Page | Locator, hasText: string) =>
  within.locator('.ig-rows > li', { hasText });
const menuItem = (page: Page, name: string) => page.getByRole('menuitem', { name });

test('a member connects a drive, links a file to a task, and disconnects', async () => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(LINKED_FILES));
  const oneDrive = page.locator('.app-card', { hasText: 'OneDrive ·' });
  await button(oneDrive, 'Connect my account').click();
  // Declining comes first, to show that a refusal leads back to a page from which connecting can
  // be tried again.
  await page.getByRole('button', { name: 'Cancel' }).click();
  await page.getByText('Access was declined').waitFor();
  await page.getByRole('link', { name: 'Back to Files' }).click();
  await button(oneDrive, 'Connect my account').click();
  await page.getByRole('button', { name: 'Sarah Mitchell' }).click();
  await page.getByText('OneDrive is connected.').waitFor();

  await page.goto(url(`/app/sample/work/tasks/${sampleId('task desk')}`));
  await page.getByText('Google Drive · OneDrive').click();
  await button(page, 'Add from Google Drive').click();
  await menuItem(page, 'Add from OneDrive').click();
  await button(row(page, 'manager@sample.example'), 'Open').click();
  const browser = page.getByRole('dialog', { name: 'Choose from OneDrive' });
  await button(row(browser, 'Site photos'), 'Open').click();
  // "Lobby 20.jpg" is expected only after asking for more, so this covers a folder too long for
  // one batch.
  await button(browser, 'Show more').click();
  await row(browser, 'Lobby 20.jpg').waitFor();
  await browser.getByRole('searchbox').fill('prices');
  // The search result is awaited before the count, since count() does not wait and might otherwise
  // still see the folder's photos.
  await row(browser, 'Supplier prices').waitFor();
  expect(await row(browser, 'Lobby').count()).toBe(0);
  expect(await accessibilityFaults(page)).toEqual([]);

  // The first press loses its answer and the second repeats it. The disconnection below names
  // exactly 1 dependent item, which would not hold if the file had been linked twice.
  await loseNextAnswer(page, '**/external-files');
  await button(browser, 'Link').click();
  await browser.getByRole('alert').waitFor();
  await button(browser, 'Link').click();
  await button(browser, 'Linked').waitFor();

  await page.goto(url(LINKED_FILES));
  await button(row(page, 'manager@sample.example'), 'Manage').click();
  await menuItem(page, 'Disconnect').click();
  await page.getByText('Linked items that rely on it: 1.').waitFor();
  // The menu entry opens a question, and this button confirms it. The linked file stays listed
  // afterwards, marked as disconnected.
  await button(page, 'Disconnect').click();
  await row(page, 'Supplier prices').getByText('Disconnected', { exact: true }).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
});

test('in the office, what is connected or picked in another window appears', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'files?tab=external');
  // The wait for the popup starts before the click, or a window that opens quickly would be
  // missed.
  const asking = page.waitForEvent('popup');
  await button(sheet, 'Connect my account').click();
  // The click does not wait for what follows in the popup, which may close as soon as the choice
  // is made.
  await (await asking).getByRole('button', { name: 'Layla Haddad' }).click({ noWaitAfter: true });
  // nth counts from zero, so this waits for a second row with the owner's address, beside one that
  // may have been there before.
  await row(sheet, 'owner@sample.example').nth(1).waitFor();
  expect(await sheet.getByText('Taking you to the provider').count()).toBe(0);

  await openInSheet(page, url(), projectFiles('saffron'));
  await button(sheet, 'Add from Google Drive').click();
  // The button sits in the sheet, but its menu and the rows after it are sought on the page,
  // because they open outside the sheet.
  await menuItem(page, 'Add from Google Drive').click();
  const opening = page.waitForEvent('popup');
  await button(row(page, 'studio@sample.example'), 'Open').click();
  await (await opening)
    .getByRole('button', { name: 'Studio presentation' })
    .click({ noWaitAfter: true });
  await row(page, 'Studio presentation').waitFor();
});

test('a repository is linked to a project, and its pull request to a task', async () => {
  const page = await newVisitor({ as: 'employee' });
  await page.goto(url(`/app/sample/${projectFiles('marina')}`));
  await button(page, 'Link repository').click();
  await page.getByLabel('Choose a repository').selectOption('design-studio/room-planner');
  await button(page, 'Link').click();
  await row(page, 'Export furniture lists').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.goto(url(`/app/sample/work/tasks/${sampleId('task desk')}`));
  await page.locator('summary', { hasText: 'GitHub' }).click();
  await button(page, 'Link issue or pull request').click();
  await button(page, 'Pull requests').click();
  await button(row(page, 'Evening scene'), 'Link').click();
  // The chosen pull request is already merged, and the task says so as soon as it is linked.
  // Unlinking then has to bring back the empty state.
  await page.getByText('A linked pull request was merged').waitFor();
  await button(page, 'Unlink').click();
  await page.getByText('Nothing is linked yet').waitFor();
});

test('a repository is connected through the consent page, linked to a task, and disconnected', async () => {
  const page = await newVisitor({ as: 'owner' });
  const openCard = () => page.locator('[data-key=github] button').click();
  // Takes the expected number of dependents as a pattern and checks it before confirming. It
  // returns once "Connect GitHub" is offered, so the caller can connect again at once.
  async function disconnect(dependents: RegExp) {
    await page.goto(url('/app/sample/admin/integrations'));
    await openCard();
    await button(page.getByRole('dialog'), 'Manage').click();
    await menuItem(page, 'Disconnect').click();
    await page.getByText(dependents).waitFor();
    await button(page, 'Disconnect').click();
    await button(page, 'Connect GitHub').waitFor();
  }
  async function openTask() {
    await page.goto(url(`/app/sample/work/tasks/${sampleId('task desk')}`));
    await page.locator('summary', { hasText: 'GitHub' }).click();
  }

  // The first disconnection clears the connection that the sample data brings. How many items rely
  // on it does not matter here, so any digit will do.
  await disconnect(/rely on it: \d/);
  await button(page, 'Connect GitHub').click();
  await page.getByRole('button', { name: 'Studio Labs' }).click();
  await page.getByText('GitHub is connected.').waitFor();
  await page.getByRole('link', { name: /^Back to/ }).click();
  await openCard();
  await row(page, 'studio-labs/website').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.goto(url(`/app/sample/${projectFiles('marina')}`));
  await button(page, 'Link repository').click();
  await page.getByLabel('Choose a repository').selectOption('studio-labs/website');
  await button(page, 'Link').click();
  await row(page, 'opening hours').waitFor();
  await openTask();
  await button(page, 'Link issue or pull request').click();
  await button(row(page, 'opening hours'), 'Link').click();
  await row(page, 'studio-labs/website#31').waitFor();

  // One repository linked to the project and one item linked to the task make 2. The full stop
  // keeps the pattern from matching a longer number such as 20.
  await disconnect(/rely on it: 2\./);
  await openTask();
  await page.getByText('GitHub is not connected').waitFor();
  // Unlike the linked drive file, which stays in view marked as disconnected, the GitHub item is
  // no longer listed on the task.
  expect(await row(page, 'opening hours').count()).toBe(0);
});

test('an administrator turns an automation on', async () => {
  const page = await newVisitor({ as: 'admin' });
  await page.goto(url('/app/sample/settings?section=automations'));
  const recipe = page.getByRole('listitem').filter({ hasText: 'Kick off new projects' });
  await button(recipe, 'Turn on').click();
  // The administrator's name appearing in the entry is the sign that the switch has taken effect.
  await recipe.getByText('Omar Farouk').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
});

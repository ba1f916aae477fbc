/*
 * Takes contacts through import, editing, bulk changes and list membership in a real browser. The
 * first journey carries one workbook from upload to a saved contact, interrupted by a lost answer,
 * a detour to another page and a second person's change. The others cover what an owner can do to
 * many contacts at once, what a reader is not offered, and adding to a list by name. Some checks
 * on consent apply only when STRICTNESS is off, and are passed over otherwise.
 */
import { expect, test } from 'vitest';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { STRICTNESS } from '#tests/support/strict-answers.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

const WORKBOOK = 'apps/web/mail/audience/import/reader/samples/people.xlsx';
const CONTACTS = '/app/sample/mail/contacts';

test('a workbook becomes contacts, and what is typed outlasts a lost answer and a colleague', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${CONTACTS}/import?source=file`));
  const file = page.locator('input[type=file]');
  // The content is a single letter and the type is empty, so only the file name can give away the
  // old format.
  await file.setInputFiles({ name: 'old.xls', mimeType: '', buffer: Buffer.from('x') });
  await page.getByText('Save older .xls files as .xlsx first.').waitFor();
  await loseNextAnswer(page, '**/mail/imports');
  await file.setInputFiles(WORKBOOK);
  await page.getByText('could not be reached').waitFor();
  // Choosing the very same file again must start a new upload, though the first one ended without
  // an answer.
  await file.setInputFiles(WORKBOOK);

  const target = (column: string) => page.getByLabel(`Import as: ${column}`, { exact: true });
  // Taking the address column out leaves no column mapped to Email, and the import must say so
  // until it is put back.
  await target('E-mail').selectOption('Skip');
  await page.getByText('Map exactly one column to Email to continue.').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await target('E-mail').selectOption('Email');
  await button(page, 'Confirm mapping').click();
  await page.getByLabel('Consent source').fill('Spring fair');
  // Leaves the half-finished import and returns, to show that what was typed is kept before
  // anything was started.
  await page.getByRole('link', { name: 'Campaigns', exact: true }).first().click();
  await page.getByRole('link', { name: 'New campaign' }).first().waitFor();
  await page.goBack();
  expect(await page.getByLabel('Consent source').inputValue()).toBe('Spring fair');
  await button(page, 'New list').click();
  await page.getByRole('dialog').getByLabel('Name').fill('Visitors of the fair');
  await button(page.getByRole('dialog'), 'Create').click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  const start = button(page, 'Start import');
  // Only the local service asks who wants marketing mail, and says whom it reaches.
  const seesReach = async (text: string) => STRICTNESS || page.getByText(text).waitFor();
  if (!STRICTNESS) {
    // The import must not start until consent has been settled. Naming the Notes column does not
    // settle it, as the request still shows, and the choice of everybody then does.
    expect(await start.isDisabled()).toBe(true);
    await page.getByLabel('Those whom a column names').check();
    await page.getByRole('combobox', { name: 'Column' }).selectOption('Notes');
    await page.getByText('Say who wants marketing mail').waitFor();
    await page.getByLabel('Everybody').check();
  }
  await start.click();
  await page.getByText('Import completed').waitFor();
  await seesReach('People in this file whom marketing mail reaches');
  await page.getByText('Skipped columns: ').waitFor();
  await button(page, 'Back to contacts').click();

  await page.getByRole('searchbox', { name: 'Search by email or name' }).fill('noor.example');
  await page.getByText('1 contact', { exact: true }).waitFor();
  await page.getByRole('link', { name: 'amal@noor.example' }).click();
  await page.getByText('Jan 1, 2026').waitFor();
  await page.getByText('Visitors of the fair').waitFor();
  await button(page, 'Edit').click();
  await page.getByLabel('Phone').fill('+971 4 555 0199');

  // A second person unsubscribes the contact while the phone number is typed but not saved. The
  // save that follows must keep both, and must not bring the old status back.
  const omar = await newVisitor({ as: 'admin' });
  await omar.goto(page.url());
  await button(omar, 'Unsubscribe').click();
  await omar.getByText('Unsubscribed').first().waitFor();

  await button(page, 'Save').click();
  await page.getByText('+971 4 555 0199').waitFor();
  await page.getByText('Unsubscribed').first().waitFor();
  await seesReach('No marketing mail reaches this contact');

  await button(page, 'Edit').click();
  await page.getByLabel('Status').selectOption('Subscribed');
  // The fair proves nothing any more.
  expect(await page.getByLabel('Consent source').inputValue()).toBe('');
  await page.getByLabel('Consent source').fill('Asked by phone');
  await button(page, 'Save').click();
  await seesReach('Marketing mail reaches this contact.');
  expect(await accessibilityFaults(page)).toEqual([]);
});

test('contacts are changed together, and who may only read changes nothing', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(CONTACTS));
  await page.getByRole('checkbox', { name: 'Select all on this page' }).click();
  await page.getByLabel('Bulk action').selectOption('Add tag');
  await page.getByPlaceholder('Tag').last().fill('Autumn');
  await button(page, 'Apply').click();
  // Only the contacts on the current page are selected, and the figure of 50 therefore depends on
  // how many one page holds.
  await page.getByText('Done: 50 contacts updated.').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  const reader = await newVisitor({ as: 'sales' });
  await reader.goto(url(CONTACTS));
  await reader.getByRole('link', { name: /@/ }).first().waitFor();
  // A count does not wait, and would also be 0 on a page that is still loading. That is why a
  // contact has to be visible first.
  expect(await reader.getByRole('main').getByRole('checkbox').count()).toBe(0);
  await reader.getByRole('searchbox', { name: 'Search by email or name' }).fill('nobody at all');
  await reader.getByText('No contacts yet').waitFor();
  const found = reader.locator('.app-card').filter({ hasText: 'No contacts yet' });
  // The pattern is tied to the start of the text, so the card may show nothing ahead of the
  // message.
  expect(await found.innerText()).toMatch(/^No contacts yet/);
});

test('who is searched for joins a list by a click on their name', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/mail/lists'));
  await page.getByRole('link', { name: 'VIP clients' }).click();
  const panel = page.locator('.app-card').filter({ hasText: 'Add members' });
  expect(await button(panel, 'Search').isDisabled()).toBe(true);
  await panel.getByRole('searchbox').fill('amal');
  await button(panel, 'Search').click();
  await panel.locator('li small').first().click();
  // The number on the button proves that the click on the name, and not on a checkbox, selected
  // exactly one person.
  await button(panel, 'Add 1 selected').click();
  await panel.getByText(/contacts? added\./).waitFor();
});

/*
 * Drives the support area's menu in a browser, first as pages of its own and then inside the
 * office's sheet. Each test signs in one visitor by role and reads the outcome from the page,
 * mostly by waiting for a locator, so a step that never takes effect ends in a timeout.
 */
import { expect, test } from 'vitest';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

test('an agent finds the menu, goes online and sets a photo, which a reload keeps', async () => {
  const page = await newVisitor({ as: 'support' });
  await page.goto(url('/app/sample/support/nowhere'));
  await page.getByRole('link', { name: 'Unassigned 3' }).click();
  await page.locator('[aria-current=page]:visible', { hasText: 'Unassigned' }).waitFor();
  // `count()` does not wait. The marked menu entry above proves that the menu has been drawn,
  // without which a zero would mean nothing.
  expect(await page.getByRole('link', { name: 'Settings', exact: true }).count()).toBe(0);

  const availability = page.getByRole('combobox', { name: 'My availability' });
  await availability.selectOption('online');
  await page.locator('.sup-presence > [data-status=online]').waitFor();

  await page.getByRole('button', { name: 'My support photo' }).click();
  const choose = (mimeType: string, buffer: Buffer) =>
    page.locator('.sup-photo input').setInputFiles({ name: 'me', mimeType, buffer });
  await choose('image/gif', Buffer.from('GIF89a'));
  await page.getByText('Choose a PNG, JPEG or WebP image.').waitFor();
  // A screenshot serves as a real PNG of 40 by 40 pixels, chosen in the same input that has just
  // refused the GIF.
  await choose('image/png', await page.screenshot({ clip: { x: 0, y: 0, width: 40, height: 40 } }));
  await page.getByRole('button', { name: 'Replace photo' }).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.reload();
  await page.locator('.sup-photo-button img').waitFor();
  // A locator is looked up anew at each use, so this one reads the reloaded page.
  expect(await availability.inputValue()).toBe('online');
});

test('in the office the menu stands beside the page, and leads to the settings and back', async () => {
  const page = await newVisitor({ as: 'manager' });
  const sheet = await openInSheet(page, url(), 'support/tickets');
  const menu = sheet.getByRole('navigation', { name: 'Support menu' });
  await menu.locator('[aria-current=page]', { hasText: 'Tickets' }).waitFor();
  await menu.getByRole('link', { name: 'Settings' }).click();
  await sheet.getByRole('link', { name: 'Back' }).click();
  await menu.locator('[aria-current=page]', { hasText: 'All conversations' }).waitFor();
});

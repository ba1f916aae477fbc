/*
 * Journeys through the frame around the mail area: its sidebar, its tabs and its home page, once
 * as a page of its own and once in a sheet over the office. Both go from section to section and
 * wait for what marks the current place, such as the selected tab or a heading.
 */
import { expect, test } from 'vitest';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

test('the sidebar and the tabs lead through the area, and the home page remembers', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/mail'));
  await page.getByRole('heading', { name: 'Recent campaigns' }).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.getByRole('button', { name: 'Hide these suggestions' }).click();
  await page.getByText('What would you like to do next?').waitFor({ state: 'detached' });

  const sections = page.getByRole('group', { name: 'Vel Mail' });
  await sections.getByRole('link', { name: 'Contacts' }).click();
  await page.getByRole('tab', { name: 'Lists' }).click();
  await page.locator('[role=tab][aria-selected=true]', { hasText: 'Lists' }).waitFor();
  // The tab changes within the section, so the sidebar must go on marking "Contacts".
  await sections.locator('[aria-current=page]', { hasText: 'Contacts' }).waitFor();

  await sections.getByRole('link', { name: 'Reports' }).click();
  await page.getByRole('table', { name: 'Recent conversions' }).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await sections.getByRole('link', { name: 'Home' }).click();
  await page.getByRole('heading', { name: 'Recent campaigns' }).waitFor();
  // The heading has been awaited first; otherwise the suggestions could be missing merely because
  // the page had not been drawn.
  expect(await page.getByText('What would you like to do next?').count()).toBe(0);

  // There is no page at this address, so it must lead to the home page of the area. The pattern
  // has no wildcard at its end and would not accept a deeper address.
  await page.goto(url('/app/sample/mail/templates/42'));
  await page.waitForURL('**/app/sample/mail');
});

test('over the office the sections stand beside the page', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'mail');
  const sections = sheet.getByRole('navigation', { name: 'Vel Mail' });
  // In the sheet the sections are buttons, whereas on the full page they are links.
  await sections.getByRole('button', { name: 'Automations' }).click();
  await sheet.getByRole('tab', { name: 'API keys' }).click();
  await sheet.locator('[role=tab][aria-selected=true]', { hasText: 'API keys' }).waitFor();
  await sections.getByRole('button', { name: 'Home' }).click();
  await sheet.getByRole('heading', { name: 'Recent campaigns' }).waitFor();
});

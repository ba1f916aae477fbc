/*
 * Drives the mail area as an owner would: setting up a sending domain and its senders, sending
 * through an API key, and connecting outside services from the office's sheet. Most steps wait for
 * a text or a role before the next one acts, so a wait that runs out is itself a failed check.
 * Plain expectations cover what the page does not say in words, such as accessibility, a status
 * code or a count. Lost answers and popups have to be prepared before the click that causes them.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { firstButton as button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

const MAIL = '/app/sample/mail';

/**
 * Matches part of the row's text, so the text must single out one row. The locator is looked up
 * anew at each use and survives a redrawn table.
 */
const row = (within: Page | Locator, text: string) =>
  within.getByRole('row').filter({ hasText: text });

test('a domain is set up by its DNS provider, and a sender on it can send at once', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${MAIL}/senders/domains/new`));
  const domain = page.getByLabel('Domain', { exact: true });
  await domain.fill('hello@harbour.example');
  await button(page, 'Continue').click();
  await page.getByText('Enter the domain alone').waitFor();
  // Spaces around the name and a capital letter must be accepted. The dialog below is found by a
  // match that ignores case.
  await domain.fill(' Harbour.example ');
  // The request's answer is lost, an alert appears, and the same button is pressed again. The
  // repeat has to lead on to the set-up even if the first request was carried out.
  await loseNextAnswer(page, '**/mail/domains');
  await button(page, 'Continue').click();
  await page.getByRole('alert').waitFor();
  await button(page, 'Continue').click();

  const setUp = page.getByRole('dialog', { name: 'Set up harbour.example' });
  await setUp.getByRole('radio', { name: /Automatically/ }).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(setUp, 'Continue').click();
  await page.getByRole('button', { name: /harbour\.example/ }).click();
  await page.getByText('Your DNS provider has added the records.').waitFor();
  await page.getByText('You can send from this domain.').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.getByRole('link', { name: 'Sending domains' }).click();
  await row(page, 'harbour.example').getByText('Ready').waitFor();
  await page.getByRole('tab', { name: 'Senders' }).click();
  await button(page, 'Add sender').click();
  await page.getByLabel('Name', { exact: true }).fill('Harbour Office');
  await page.getByLabel('Email', { exact: true }).fill('hello@harbour.example');
  // Looked up inside the form, because the button that opened the form bears the same name and
  // would come first on the page.
  await button(page.locator('form'), 'Add sender').click();
  await button(row(page, 'hello@harbour.example'), 'Make default').click();
  await row(page, 'hello@harbour.example').getByText('Default', { exact: true }).waitFor();

  // This address lies on a domain that was not set up, so its row offers "Verify", where the one
  // before could be made the default at once.
  await button(page, 'Add sender').click();
  await page.getByLabel('Name', { exact: true }).fill('Elsewhere');
  await page.getByLabel('Email', { exact: true }).fill('hello@elsewhere.example');
  await button(page.locator('form'), 'Add sender').click();
  await button(row(page, 'hello@elsewhere.example'), 'Verify').click();
  await page.getByRole('status').getByText('A verification email was sent').waitFor();
});

test('a key is shown once, and what it sends is in the log', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${MAIL}/transactional?tab=keys`));
  await page.getByLabel('Name', { exact: true }).fill('Booking site');
  await button(page, 'Create key').click();
  const secret = (await page.getByRole('dialog').locator('code').textContent()) ?? '';
  await button(page.getByRole('dialog'), 'Close').click();
  expect(await page.content()).not.toContain(secret);

  // Sent from the test's own process, without the page's session, so the key alone has to
  // authorise it.
  const answer = await fetch(url('/api/v1/mail/v1/send'), {
    method: 'POST',
    headers: { Authorization: `Bearer ${secret}`, 'Content-Type': 'application/json' },
    body: JSON.stringify({
      to: { email: 'amal@reader.test' },
      subject: 'Your table is booked',
      html: '<p>See you on Friday.</p>',
    }),
  });
  expect(answer.status).toBe(202);
  await page.getByRole('tab', { name: 'Messages' }).click();
  await page.getByLabel('Search by email').fill('AMAL@');
  await expect.poll(() => page.locator('tbody tr').count()).toBe(1);
  await page.getByRole('link', { name: 'amal@reader.test' }).click();
  await page.getByText('Your table is booked').waitFor();
  await page.getByText('Accepted').waitFor();
});

test('in the office outside services ask in a window of their own', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'mail/integrations');
  await button(sheet, 'Connect: Shopify').click();
  const dialog = page.getByRole('dialog', { name: 'Shopify' });
  await dialog.getByRole('textbox').fill('https://cedar.myshopify.com/');
  // The wait for the popup starts before the click and is awaited after it. Started later, it
  // could miss a window that opens at once.
  const opened = page.waitForEvent('popup');
  await button(dialog, 'Connect').click();
  await (await opened).getByRole('button', { name: /cedar\.myshopify\.com/ }).click();
  await sheet.getByText('Shopify store connected.').waitFor();
  await button(sheet.locator('.vk-callout'), 'Close').click();
  await button(sheet, 'Manage: Shopify').waitFor();
  await sheet.getByText('Shopify store connected.').waitFor({ state: 'detached' });

  // The returned sheet is not needed: the locator from the first call finds the sheet again with
  // its new content.
  await openInSheet(page, url(), 'mail/domains');
  await button(row(sheet, 'news.sample.example'), 'Set up').click();
  await page.getByRole('radio', { name: /Automatically/ }).waitFor();
  const asked = page.waitForEvent('popup');
  await button(page.locator('.app-dialog'), 'Continue').click();
  await (await asked).getByRole('button', { name: /news\.sample\.example/ }).click();
  await sheet.getByText('You can send from this domain.').waitFor();
  await page.locator('.app-dialog').waitFor({ state: 'detached' });
});

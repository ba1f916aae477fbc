/*
 * Follows an owner through the administration of signing: rules and verification, delivery,
 * retention with legal holds, and webhooks. Each journey fills in a form, often with a value that
 * has to be refused or corrected, and then reads the outcome from the page. Lost answers are
 * staged to show that pressing the same button again is enough. Forms that sit side by side are
 * addressed through their own card or dialog, because their buttons share names.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { firstButton as button } from '#tests/support/controls.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

const SETTINGS = '/app/sample/sign/settings';

/**
 * A card is found by its exact heading. That keeps the two "Save settings" buttons on one page
 * apart.
 */
const card = (page: Page, name: string) =>
  page.locator('.app-card').filter({ has: page.getByRole('heading', { name, exact: true }) });

test('two records on one page are saved apart, and a lost answer is no conflict', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${SETTINGS}/settings`));
  const [rules, phone] = [card(page, 'Signing rules'), card(page, 'Recipient verification')];
  // This card is filled in first but saved last, so its unsaved choices have to survive the failed
  // and the successful save of the other card.
  await phone.getByLabel('WhatsApp number').selectOption({ index: 1 });
  await button(phone, 'Load approved templates').click();
  await phone.getByLabel('Template for codes').selectOption('sign_code|en');
  await phone.getByLabel('Template for links').selectOption('sign_link|en');
  // 400 is more than is allowed: after the reload the field reads 365.
  await rules.getByLabel('Requests expire after').fill('400');
  await loseNextAnswer(page, '**/sign/settings');
  await button(rules, 'Save settings').click();
  await rules.getByRole('alert').waitFor();
  // The same values are sent again after the lost answer. The page must report them as saved, not
  // as a clash with somebody else's change.
  await button(rules, 'Save settings').click();
  await rules.getByText('Settings saved.').waitFor();
  await button(phone, 'Save settings').click();
  await expect.poll(() => phone.getByText('Ready', { exact: true }).count()).toBe(2);
  await page.reload();
  expect(await rules.getByLabel('Requests expire after').inputValue()).toBe('365');

  await page.goto(url(`${SETTINGS}/delivery`));
  await page.getByLabel('One company address').check();
  // Choosing a company address without giving one leaves nothing to save, so the button stays
  // disabled until the field is filled.
  expect(await button(page, 'Save').isDisabled()).toBe(true);
  await page.getByLabel('Company address for replies').fill('legal@cedar.example');
  await button(page, 'Save').click();
  await page.getByText('Saved.').waitFor();
  await button(page, 'Preview email').click();
  await page.getByRole('dialog').getByText('legal@cedar.example').waitFor();
  expect(await page.locator('iframe').getAttribute('sandbox')).toBe('');
  await page.frameLocator('iframe').getByText('Powered by Velkari Sign').waitFor();
});

test('deleting after a year is asked for first, and an agreement is held back', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${SETTINGS}/evidence`));
  await page.getByLabel('Delete the documents after').check();
  // Zero is raised to the minimum of one, which is why the dialog that asks for confirmation
  // speaks of "after 1 years".
  await page.getByLabel('Years after completion').fill('0');
  await page.getByLabel('Days of notice').fill('400');
  await button(page, 'Save').click();
  // The first Save only opens the question; this one, inside the dialog, confirms it.
  await button(page.getByRole('dialog', { name: /after 1 years/ }), 'Save').click();
  await button(page, 'Place a legal hold').click();
  await page.getByLabel('Reason for the hold').fill('Open dispute');
  await button(page, 'Legal hold').click();
  await page.getByText(/On hold: .?Open dispute/).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(page, 'Release the hold').click();
  await page.getByText('Legal hold released').waitFor();
});

test('a webhook is added among the integrations, shows its secret once and is tested', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/admin/integrations'));
  await button(page.locator('[data-key="sign_webhooks"]'), 'Open').click();
  await button(page, 'Add webhook').click();
  const form = page.getByRole('dialog', { name: 'Add webhook' });
  // The scheme is right, but the address lies in a private network range, so it is refused as not
  // public.
  await form.getByLabel('Address (https)').fill('https://192.168.0.2/hook');
  await button(form, 'Save').click();
  await form.getByText('Webhook addresses must be public https addresses.').waitFor();
  const address = 'https://down.example/hook';
  await form.getByLabel('Address (https)').fill(address);
  await loseNextAnswer(page, '**/sign/webhooks');
  await button(form, 'Save').click();
  // The earlier refusal is an alert too. Filtering it out makes sure that the wait ends on the
  // message about the lost answer.
  await form.getByRole('alert').filter({ hasNotText: 'must be public' }).waitFor();
  // Closed while the webhook is made: its secret is shown all the same.
  await page.route(
    '**/sign/webhooks',
    async (route) => {
      // The request is held until the dialog has been cancelled, and only then goes on to the
      // service, so the answer always finds the form closed.
      await button(form, 'Cancel').click();
      await route.continue();
    },
    { times: 1 },
  );
  await button(form, 'Save').click();
  // The secret is kept for the last line of the journey, which checks that the page no longer
  // contains it anywhere.
  const secret = await page
    .getByRole('dialog', { name: 'Signing secret' })
    .locator('code')
    .innerText();
  await page.keyboard.press('Escape');

  await button(page, address).click();
  await page.getByRole('menuitem', { name: 'Send a test' }).click();
  await page.getByText('Test event queued.').waitFor();
  const entry = page.getByRole('listitem').filter({ hasText: address });
  await button(entry, 'Refresh').click();
  // The test event is the first attempt and this press the second, which the entry sums up as "503
  // · 2×" once it is refreshed.
  await button(entry, 'Try again').click();
  await button(entry, 'Refresh').click();
  await entry.getByText('503 · 2×').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  expect(await page.content()).not.toContain(secret);
});

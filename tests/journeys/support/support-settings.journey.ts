/*
 * Drives the support settings of the sample company in a browser: queues, canned replies, SLA
 * policies, opening hours, general limits and channels. Routes on the page hold, drop or abort
 * single requests, so each test decides what the service has done and what the page knows of it.
 * Order therefore matters: a route is set before the press that sends the request, and a held
 * request is let go only after the step it is meant to outlast.
 */
import type { Route } from 'playwright';
import { expect, test } from 'vitest';
import { pendingAnswer } from '#core/async/testing/pending-answer.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { STRICTNESS } from '#tests/support/strict-answers.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

/**
 * Each call signs in a visitor of its own and binds the helpers to that page, so an owner and a
 * colleague can act in one test. Buttons match by their whole name, which keeps “Archive” apart
 * from “Archive: Billing”; text boxes match by a part of it.
 */
async function openSettings(key: string, as: 'owner' | 'admin' = 'owner') {
  const page = await newVisitor({ as });
  await page.goto(url(`/app/sample/support/settings/${key}`));
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const field = (name: string) => page.getByRole('textbox', { name });
  return { page, press, field };
}

test('a queue is checked, made once despite a lost answer, guarded against a colleague, and archived', async () => {
  const { page, press, field } = await openSettings('queues');
  await press('New queue');
  await field('Name').fill('Nights');
  await field('Capacity per agent').fill('2.5');
  await press('Save');
  await page.getByText('Enter a whole number, such as 12.').waitFor();
  // 501 is whole but one above the upper limit, so the message must now name the range instead of
  // the format.
  await field('Capacity per agent').fill('501');
  await press('Save');
  await page.getByText('Enter a whole number from 1 to 500.').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await field('Capacity per agent').fill('3');
  await loseNextAnswer(page, '**/support/queues');
  await press('Save');
  await page.locator('.app-drawer .app-inline-error').waitFor();
  // Renaming before the retry shows that the second save ends in the queue the first one already
  // made: “Nights” becomes “Night”, with no second queue beside it.
  await field('Name').fill('Night');
  await press('Save');
  await page.getByText('Nobody assigned').waitFor();
  // Under its first name, the list shows it as soon as the answer is lost.
  await page.getByRole('button', { name: 'Edit: Night', exact: true }).waitFor();
  // The pattern matches “Nights” as well, so a leftover from the first attempt would make this 2.
  expect(await page.getByRole('row', { name: /Night/ }).count()).toBe(1);

  // Holds back every reading of the list until it is resolved, so the page has to work from what
  // its own saves told it. After that the promise stays resolved and later readings pass at once.
  const list = pendingAnswer<void>();
  await page.route('**/support/queues', async (route) => {
    if (route.request().method() === 'GET') await list.promise;
    await route.fallback();
  });
  // “Edit: Evening” can be pressed only if the row took the new name without a fresh list. The
  // second round ends on “Night” again, which the steps below look for.
  for (const [name, next] of [
    ['Night', 'Evening'],
    ['Evening', 'Night'],
  ] as const) {
    await press(`Edit: ${name}`);
    await field('Name').fill(next);
    await press('Save');
    // The first save has not been seen in the list when the second is sent.
    if (next === 'Night') list.resolve();
  }

  // The drawer is opened before the colleague saves, so the owner's form starts from the older
  // queue.
  await press('Edit: Night');
  const colleague = await openSettings('queues', 'admin');
  await colleague.press('Edit: Night');
  await colleague.field('Name').fill('Late');
  await colleague.press('Save');
  await colleague.page.getByRole('row', { name: /Late/ }).waitFor();
  await field('Capacity per agent').fill('4');
  await press('Save');
  // The two changed different fields, so both survive: the colleague's name finds the button, and
  // the owner's 4 is in the field. This drawer stays open for the next clash.
  await press('Edit: Late');
  expect(await field('Capacity per agent').inputValue()).toBe('4');

  await colleague.press('Edit: Late');
  await colleague.field('Name').fill('Dusk');
  await colleague.press('Save');
  await colleague.page.getByRole('row', { name: /Dusk/ }).waitFor();
  // Now both have changed the name, “Late” to “Dusk” and “Late” to “Dawn”, which cannot be joined
  // and has to be refused.
  await field('Name').fill('Dawn');
  await press('Save');
  await page.getByText('Someone else changed this item meanwhile.').waitFor();
  await press('Edit: Dusk');
  expect(await field('Name').inputValue()).toBe('Dusk');
  // The reopened form shows the stored “Dusk” first and puts “Dawn” back only on request. The
  // button is pressed by key because focus is checked next: it must land in the name field.
  await page.getByRole('button', { name: 'Use my changes' }).press('Enter');
  expect(await field('Name').inputValue()).toBe('Dawn');
  expect(await field('Name').evaluate((name) => name === document.activeElement)).toBe(true);
  await field('Name').fill('Late');
  await press('Save');

  await press('Archive: Billing');
  await press('Archive');
  await page.getByText('Move or resolve this queue’s open tickets first.').waitFor();
  await page.keyboard.press('Escape');
  await press('Archive: Late');
  await press('Archive');
  await page.getByRole('row', { name: /Late/ }).waitFor({ state: 'detached' });
});

test('a save that fails after its drawer was closed says so on the page', async () => {
  const { page, press, field } = await openSettings('canned');
  // Resolves with the route of the first matching request. That request then hangs until the test
  // continues or aborts it.
  const held = new Promise<Route>((hold) => {
    void page.route('**/canned-replies/*', hold);
  });
  await page
    .getByRole('button', { name: /^Edit:/ })
    .first()
    .click();
  await field('Name').fill('Greeting');
  await press('Save');
  const route = await held;
  await press('Cancel');
  // The drawer has to be gone before the request fails, or its error could still appear inside it.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await route.abort();
  await page.getByText('The form you closed may not have been saved.').waitFor();
});

test('what is being saved cannot be changed, and is listed though its drawer was closed', async () => {
  const { page, press, field } = await openSettings('slas');
  await press('New SLA policy');
  await field('Name').fill('Gold');
  const held = new Promise<Route>((hold) => {
    // Caught once only, so that a later reading of the list at the same address goes through.
    void page.route('**/support/slas', hold, { times: 1 });
  });
  await press('Save');
  const route = await held;
  // Typed by key, since `fill` would wait for an editable field. If the keys were taken, “Gold”
  // would become “Golden”.
  await field('Name').press('End');
  await page.keyboard.type('en');
  expect(await field('Name').inputValue()).toBe('Gold');
  await press('Cancel');
  await route.continue();
  await page.getByRole('row', { name: /^Gold / }).waitFor();
});

test('in the office, hours that overlap and targets in the wrong order are not saved', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'support/settings/hours');
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  // Takes the last match, so that after a period is added its own box is set and not that of an
  // earlier period.
  const choose = (name: string, value: string) =>
    page.getByRole('combobox', { name }).last().selectOption(value);
  await press('Edit: Studio hours');
  await press('Add hours: Friday');
  // 12:00 falls inside the period from 09:00 to 12:30, while 14:00 starts after its end.
  await choose('Friday from', '12:00');
  await press('Save');
  await page.getByText('These periods overlap.').waitFor();
  await choose('Friday from', '14:00');
  await press('Save');
  await sheet.getByText('09:00–12:30, 14:00–20:00').waitFor();

  await sheet.locator('a[href$="/settings/slas"]').click();
  await press('Edit: Standard');
  await choose('Resolution: unit', 'minutes');
  await press('Save');
  await page.getByText('The resolution cannot be due before the first response.').waitFor();
  // 1.5 hours are 90 minutes, the form in which the sheet then shows the target.
  await page.getByRole('textbox', { name: 'Resolution' }).fill('1.5');
  await choose('Resolution: unit', 'hours');
  await press('Save');
  await sheet.getByText('90 minutes').waitFor();
});

test('general settings are saved only within their limits, and say so', async () => {
  const { page, press, field } = await openSettings('settings');
  await page.getByRole('switch', { name: 'Keep messages' }).click();
  expect(await field('Keep messages for').inputValue()).toBe('365');
  // 29 is one below the lower limit and 30 is the limit itself, so both sides of the edge are
  // tried.
  await field('Keep messages for').fill('29');
  await press('Save');
  await page.getByText('Enter a whole number from 30 to 3650.').waitFor();
  await field('Keep messages for').fill('30');
  await press('Save');
  // Only the local service can say that nothing is older.
  if (STRICTNESS) await press('Save and delete');
  await page.getByText('Saved.', { exact: true }).waitFor();
  await page.reload();
  expect(await field('Keep messages for').inputValue()).toBe('30');
});

test('a number is connected through the provider, and a customer writes to it', async () => {
  const { page, press } = await openSettings('channels');
  await page.getByRole('button', { name: 'Connect through Meta' }).first().click();
  await page.locator('button[name=account]').first().click();
  await page.getByRole('checkbox', { name: /Sales$/ }).click();
  expect(await accessibilityFaults(page)).toEqual([]);
  await press('Connect (1)');
  await press('Done');
  await page.locator('.sups-channel-head', { hasText: '+971 4 555 0177' }).waitFor();
  expect(new URL(page.url()).search).toBe('');

  await press('Add email address');
  await page.getByRole('textbox', { name: /^Name/ }).fill('Orders');
  await page.getByRole('textbox', { name: 'Support address' }).fill('orders@sample.example');
  await press('Create');
  expect(await page.getByRole('textbox', { name: 'Forwarding address' }).inputValue()).toContain(
    '@inbound.',
  );

  await page.goto(url('/local/customer'));
  await page.locator('form', { hasText: '+971 4 555 0177' }).getByRole('button').click();
  await page
    .locator('[type=file]')
    .setInputFiles({ name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('4 m') });
  // The log must show the tags as typed. Had they been taken as markup, only “Hello” would be text
  // and the wait would fail.
  await page.getByRole('textbox').fill('<b>Hello</b>');
  await page.keyboard.press('Enter');
  await page.getByRole('log').getByText('<b>Hello</b>').waitFor();
  const href = await page.getByRole('link', { name: 'plan.txt' }).getAttribute('href');
  // `page.request` shares the cookies of the page, so the file is fetched as this customer and
  // compared with what was attached.
  expect(await (await page.request.get(url(href ?? ''))).text()).toBe('4 m');
});

/*
 * Runs the dashboard in a browser while pieces of its code fail to arrive, and checks that the
 * failure is shown in place and can be recovered from. Bundle requests are aborted by a route and
 * later let through by removing it, so one page lives through both states. Where all bundles are
 * cut, that happens after the first load, because the page could not start without them. A second
 * helper alters the start page so that it names other bundles, which turns the offer to retry into
 * an offer to open a new version.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { enterUndrawnOffice, openInSheet, sheetOf } from '#tests/support/in-sheet.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

/**
 * Playwright lifts a route by the pattern it was set with, so cutting and restoring have to share
 * this value.
 */
const CODE = '**/bundle/**';
const cutCode = (page: Page) => page.route(CODE, (route) => route.abort());

/** As a page that is open already learns of it. */
const replaceVersion = (page: Page) =>
  page.route(url('/'), async (route) => {
    // The real start page is fetched first. Its status and headers are kept, and the body alone is
    // exchanged.
    const former = await route.fetch();
    // A string pattern replaces the first match only: src="/bundle/main.js" would become
    // src="/bundle/newer-main.js".
    const body = (await former.text()).replace('src="/bundle/', 'src="/bundle/newer-');
    await route.fulfill({ response: former, body });
  });

test('a page whose code does not arrive says so inside the dashboard, and comes later', async () => {
  const page = await newVisitor({ as: 'admin', language: 'ar', theme: 'dark' });
  await page.goto(url('/app/sample/admin'));
  const link = page.getByRole('main').locator('a[href$="/access/security"]:visible').first();
  await link.waitFor();
  await cutCode(page);
  await link.click();
  const retry = page.getByRole('main').getByRole('button', { name: 'حاول مرة أخرى' });
  // The code is still cut, so this retry cannot succeed, and the button has to be offered again.
  await retry.click();
  await retry.waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.unroute(CODE);
  await retry.click();
  await page.getByRole('definition').first().waitFor();
});

test('code that a new version replaced leads to that version, and what was typed stays', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/mail/campaigns/new'));
  const name = page.getByLabel('Campaign name');
  await name.fill('Half a thought');
  await page.getByRole('navigation').getByRole('button', { name: 'Back' }).click();
  await cutCode(page);
  await replaceVersion(page);
  await page.locator('nav a[href$="/finance"]').click();
  const open = page.getByRole('main').getByRole('button', { name: 'Open the new version' });

  // The wait for the new tab starts before the click, or a quick tab could be missed. The routes
  // belong to the first page, so the new tab loads its code unhindered.
  const [newer] = await Promise.all([page.context().waitForEvent('page'), open.click()]);
  await newer.getByRole('heading', { name: 'Overview', level: 1 }).waitFor();
  await newer.close();
  const go = (steps: number) => page.evaluate((by) => history.go(by), steps);
  // Two entries back, past the page that Back led to, lies the form.
  await go(-2);
  expect(await name.inputValue()).toBe('Half a thought');

  // With nothing typed any more, the same button leads on in this tab instead of opening another.
  await name.fill('');
  await go(2);
  await open.waitFor();
  await page.unroute(CODE);
  await open.click();
  await page.getByRole('heading', { name: 'Overview', level: 1 }).waitFor();
});

test('what needs code that a new version replaced leads to that version, too', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/sign/links'));
  const show = page.getByRole('button', { name: 'QR code' }).first();
  await show.waitFor();
  await cutCode(page);
  await show.click();
  const dialog = page.getByRole('dialog');
  await dialog.getByText('Check your connection').waitFor();
  // The version changes only after the first failure, so the dialog first blames the connection
  // and then, on retry, finds the new version.
  await replaceVersion(page);
  await dialog.getByRole('button', { name: 'Try again' }).click();
  await dialog.getByRole('button', { name: 'Open the new version' }).waitFor();
  expect(await dialog.getByRole('button', { name: 'Try again' }).count()).toBe(0);
});

test('without the messenger, Home counts unread messages itself, and Messages offers to try again', async () => {
  const page = await newVisitor({ as: 'owner' });
  const messenger = '**/bundle/dock-provider*.js';
  await page.route(messenger, (route) => route.abort());
  await page.goto(url('/app/sample'));
  await page.getByRole('region', { name: 'Unread messages' }).waitFor();
  await page.goto(url('/app/sample/messages'));
  const retry = page.getByRole('main').getByRole('button', { name: 'Try again' });
  await retry.waitFor();
  await page.unroute(messenger);
  await retry.click();
  await page.getByRole('main').getByRole('region', { name: 'Messages' }).waitFor();
});

test('the office keeps running when a dialog or a page of its sheet does not arrive', async () => {
  const page = await newVisitor({ as: 'owner' });
  await enterUndrawnOffice(page, url());
  // A handle holds this very element, where a locator would also accept a canvas drawn anew. Its
  // isConnected at the end therefore shows that the office was not rebuilt.
  const canvas = await page.locator('canvas').first().elementHandle();
  const retry = page.getByRole('dialog').getByRole('button', { name: 'Try again' });

  await cutCode(page);
  await page.evaluate(() =>
    dispatchEvent(new CustomEvent('velkari:open-dashboard', { detail: { path: 'settings' } })),
  );
  await retry.waitFor();
  await page.unroute(CODE);
  await retry.click();
  await sheetOf(page).waitFor();

  // The sheet itself has arrived by now, so this second cut hits the page inside it.
  await cutCode(page);
  const sheet = await openInSheet(page, url(), 'admin/access/security');
  await sheet.getByText('Check your connection').waitFor();
  await page.unroute(CODE);
  await sheet.getByRole('button', { name: 'Try again' }).click();
  await sheet.getByRole('definition').first().waitFor();
  expect(await canvas?.evaluate(({ isConnected }) => isConnected)).toBe(true);
});

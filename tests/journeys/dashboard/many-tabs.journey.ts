/*
 * Opens several tabs in one browser context, which share cookies and storage, and checks that they
 * act as one. The tests count the streams opened by all tabs, let the session end and return, and
 * change the language in one tab to see it in another. What matters each time is the tab that was
 * not touched, which has to follow by itself.
 */
import { expect, test } from 'vitest';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import { signInAs } from '#tests/support/sign-in.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, clock } = prepareVisits();

test('ten tabs of a support agent share one stream, and none stalls', async () => {
  const first = await newVisitor({ as: 'support' });
  const computer = first.context();
  let streams = 0;
  // Listening on the context instead of a page catches the requests of tabs that are opened later
  // as well.
  computer.on('request', (request) => {
    if (request.url().includes('/support/stream')) streams++;
  });
  for (let count = 0; count < 10; count++) {
    const tab = count === 0 ? first : await computer.newPage();
    await tab.goto(url('/app/sample'));
    await tab.getByRole('button', { name: 'Notifications' }).waitFor();
  }
  expect(streams).toBe(1);

  await first.close();
  // The count is of streams ever opened, so two means that a remaining tab opened one after the
  // first had gone.
  await expect.poll(() => streams).toBe(2);

  // Requests made through the context carry the same cookies as its tabs.
  const sessionStatus = async () =>
    (await computer.request.get(url('/api/v1/product/auth/session'))).status();
  expect(await sessionStatus()).toBe(200);
  await clock().advance(400 * DAY_MS);
  expect(await sessionStatus()).toBe(401);
});

test('a form outlasts a new sign-in in another tab, and its page goes and comes with the session', async () => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url('/app/sample'));
  await page.getByRole('button', { name: 'New task' }).click();
  await page.getByRole('dialog').getByRole('textbox').first().fill('Water the palms');

  // This replaces the session beneath the open form, which then has to be saved under the new one.
  await signInAs(page, url(), 'manager');
  const other = await page.context().newPage();
  await other.goto(url('/app/sample'));
  await other.getByRole('button', { name: 'Account' }).waitFor();
  await page.getByRole('button', { name: 'Create task' }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  await other.getByRole('button', { name: 'Account' }).click();
  await other.getByRole('menuitem', { name: 'Sign out' }).click();
  // Nobody acts in this tab: it follows the other's sign-out and keeps its own address for the
  // return.
  await expectAddress(page, '/sign-in?next=%2Fapp%2Fsample');

  await other.getByLabel('Work email').fill('manager@sample.example');
  await other.getByLabel('Password').fill(SAMPLE_PASSWORD);
  await other.getByRole('button', { name: 'Sign in' }).click();
  await expectAddress(page, '/app/sample');
});

test('a change of language holds in all tabs', async () => {
  const page = await newVisitor({ as: 'employee' });
  const other = await page.context().newPage();
  for (const tab of [page, other]) await tab.goto(url('/app/sample'));
  await page.getByRole('button', { name: 'التبديل إلى العربية' }).click();
  // The Arabic name of the account button shows that the untouched tab has changed its language.
  await other.getByRole('button', { name: 'الحساب' }).waitFor();
});

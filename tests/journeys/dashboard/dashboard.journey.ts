/*
 * Tests the frame around the dashboard's pages: badges, search, menus, the drawer on a phone,
 * ringing calls and accessibility. Most tests begin with `openHome`, which returns once the page
 * is ready for use, and then follow the focus with `focusedText`. Calls come in two ways, as an
 * answer faked in the browser or as a real ring through the service.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { ring } from '#tests/support/areas/calls.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

/**
 * This `test` hands `newVisitor` to each test as a fixture, so it is taken from the arguments and
 * not from here.
 */
const { url, test } = prepareVisits();

async function openHome(page: Page): Promise<Page> {
  // Half-faded text would count as too pale.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.goto(url('/app/sample'));
  await page.locator('.ws-enter:enabled').waitFor();
  return page;
}

/**
 * The label comes first because a button with only an icon has no useful text. Without a label
 * `ariaLabel` is null and the text is used.
 */
const focusedText = (page: Page) =>
  page.locator(':focus').evaluate((element) => element.ariaLabel ?? element.textContent);

test('a notification leads to its task, and a visit clears the rest of the badge', async ({
  newVisitor,
  expect,
}) => {
  const page = await openHome(await newVisitor({ as: 'owner' }));
  // The pattern asks for a digit after "Work", so the link is found only while it bears a count.
  // Once the badge is cleared this locator matches nothing.
  const workBadge = page.getByRole('navigation').getByRole('link', { name: /^Work\s*\d/ });
  await expect.poll(() => workBadge.textContent()).toContain('3 new');

  await page.getByRole('button', { name: 'Notifications' }).click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: 'Approve the lobby lighting plan' })
    .click();
  await expectAddress(page, `/app/sample/work/tasks/${sampleId('task lighting')}`);
  await page.getByRole('button', { name: 'My work' }).waitFor();
  await page.goBack();
  // Opening one of the three notices marks only that one as read, so 3 becomes 2. Visiting the
  // area then clears the others.
  await expect.poll(() => workBadge.textContent()).toContain('2 new');

  await workBadge.click();
  await page.locator('.app-bell .vk-dot').waitFor({ state: 'detached' });
  expect(await page.locator('.app-nav-badge').count()).toBe(0);
});

test('by keyboard alone: skip to the page, search, change the language, sign out', async ({
  newVisitor,
  expect,
}) => {
  const page = await openHome(await newVisitor({ as: 'manager' }));
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  // The first Tab reaches the link that skips the navigation, Enter follows it, and the next Tab
  // must land on the page's own first control.
  await press('Tab', 'Enter', 'Tab');
  expect(await focusedText(page)).toBe('New task');

  // On this layout the K key yields another letter, so a shortcut that looked at `key` alone would
  // not answer. The event carries `code` as well, which names the key by its place.
  const onArabicKeyboard = { key: 'ن', code: 'KeyK', ctrlKey: true };
  await page.locator('body').dispatchEvent('keydown', onArabicKeyboard);
  await page.getByRole('combobox').fill('home');
  await page.getByRole('option', { name: 'Company overview' }).waitFor();
  await press('Control+k', 'Control+k');
  // Before any source has answered, when only the assistant is on offer.
  await page.keyboard.type('marina bay lobby');
  await press('Enter');
  await expectAddress(page, `/app/sample/work/projects/${sampleId('project marina')}`);

  await page.getByRole('button', { name: 'Account' }).press('Enter');
  await press('ArrowDown', 'Enter');
  await page.locator('html[dir="rtl"]').waitFor();
  // The menu is in Arabic by now, so the entry is reached by its position and not by an English
  // name.
  await press('ArrowDown', 'ArrowUp', 'Enter');
  await expect.poll(() => new URL(page.url()).pathname).toBe('/sign-in');
});

test('on a phone the areas lie in a drawer that holds the focus, and nothing spills sideways', async ({
  newVisitor,
  expect,
}) => {
  const page = await openHome(
    await newVisitor({ as: 'restricted', viewport: { width: 390, height: 844 } }),
  );
  const sidebar = page.getByRole('navigation');
  // The difference is 0 when the content fits. A row 400 px wide in a box of 390 px would give 10.
  // The two zeros expected stand for the top bar and the main part.
  const spill = await page
    .locator('.app-topbar, main')
    .evaluateAll((boxes) => boxes.map((box) => box.scrollWidth - box.clientWidth));
  expect([await sidebar.isVisible(), spill]).toEqual([false, [0, 0]]);

  await page.getByRole('button', { name: 'Navigation' }).press('Enter');
  // Going back from the drawer's start must come round to its last control, which shows that the
  // focus cannot leave it.
  await page.keyboard.press('Shift+Tab');
  expect(await focusedText(page)).toBe('Enter the office');
  expect(await sidebar.getByRole('link', { name: 'Administration' }).count()).toBe(0);
  await page.keyboard.press('Escape');
  // Closing hands the focus back to the button that opened the drawer, and the Enter that follows
  // relies on that.
  await expect.poll(() => focusedText(page)).toBe('Navigation');

  await page.keyboard.press('Enter');
  await sidebar.getByRole('link', { name: 'Settings' }).click();
  await sidebar.waitFor({ state: 'hidden' });
});

test('a ringing call can be declined or answered from any page', async ({ newVisitor }) => {
  const page = await openHome(await newVisitor({ as: 'employee' }));
  // The faked call names the signed-in person as its recipient, as a call meant for them would.
  const recipientId = samplePerson('employee').accountId;
  const call = {
    id: 'call-1',
    type: 'direct_call',
    callStatus: 'ringing',
    recipientId,
    title: 'Layla',
  };
  // Every poll gets the same ringing call, even after it was declined, so the second half can
  // answer it without a new one.
  await page.route(/meetings\?callStatus=ringing/, (route) => route.fulfill({ json: [call] }));
  // The page asks for ringing calls again when its window gains the focus, which spares the test a
  // wait for the next regular poll.
  const pollAgain = () => page.evaluate(() => window.dispatchEvent(new Event('focus')));

  await pollAgain();
  // The wait for the request is set up before the click, or a quick request could be missed.
  const declined = page.waitForRequest('**/meetings/call-1/action');
  await page.getByRole('button', { name: 'Decline' }).click();
  expect((await declined).postDataJSON()).toEqual({ action: 'decline_call' });
  await page.getByRole('alertdialog').waitFor({ state: 'detached' });

  await pollAgain();
  const answered = page.waitForRequest('**/meetings/call-1/join');
  await page.getByRole('button', { name: 'Answer' }).click();
  await answered;
  await expectAddress(page, '/app/sample');
});

test('a call is answered over an open dialog, which keeps what is typed', async ({
  newVisitor,
  expect,
}) => {
  const page = await newVisitor({ as: 'sales' });
  await page.goto(url('/app/sample/customers?new=1'));
  const dialog = page.getByRole('dialog');
  const name = dialog.getByRole('textbox').first();
  await name.fill('Harbour Books');
  await ring(url(), 'admin', 'sales');
  const answer = page.getByRole('button', { name: 'Answer' });
  await answer.waitFor();

  // Starting from "Close", two steps back must pass "Decline" and then "Answer". The call's
  // buttons thus belong to the round of the focus although the dialog is open.
  await dialog.getByRole('button', { name: 'Close' }).focus();
  for (const stop of ['Decline', 'Answer']) {
    await page.keyboard.press('Shift+Tab');
    expect(await focusedText(page)).toBe(stop);
  }
  await answer.click();
  await page.locator('.meeting-pill').getByText('1 person connected').waitFor();
  // With the answer given its button is gone, and the focus must return to where it was in the
  // dialog. The typed name shows that the dialog was not built anew.
  expect([await name.inputValue(), await focusedText(page)]).toEqual(['Harbour Books', 'Close']);

  await page.setViewportSize({ width: 390, height: 600 });
  await page.keyboard.press('Shift+Tab');
  // The press goes to "Leave" only if the Shift+Tab before it put the focus there; otherwise the
  // locator finds nothing and times out.
  await page
    .locator('.meeting-pill')
    .getByRole('button', { name: 'Leave' })
    .and(page.locator(':focus'))
    .press('Enter');
  await page.locator('.meeting-pill').waitFor({ state: 'detached' });
  expect([await name.inputValue(), await focusedText(page)]).toEqual(['Harbour Books', 'Close']);
});

// `test.for` passes the whole row as the first argument and the fixtures as the second, so `look`
// can be spread straight into the visitor.
test.for([
  { theme: 'light', language: 'en' },
  { theme: 'dark', language: 'ar' },
] as const)(
  'the frame, its layers and the kit are accessible: $theme, $language',
  async (look, { newVisitor }) => {
    const page = await openHome(await newVisitor({ as: 'finance', ...look }));
    // Faults are gathered over all layers and compared once at the end, so one run reports them
    // all.
    const faults = await accessibilityFaults(page);
    for (const [opener, layer] of [
      ['.app-bell', '.app-activity'],
      ['.app-search-btn', '.app-search-results'],
      ['.app-profile', '.app-menu'],
    ] as const) {
      await page.locator(opener).click();
      await page.locator(layer).waitFor();
      faults.push(...(await accessibilityFaults(page)));
      // Each layer is closed before the next opener is clicked, as an open one could lie over it.
      await page.keyboard.press('Escape');
    }
    await page.goto(url('/preview/kit'));
    await page.locator('.app-table').waitFor();
    expect([...faults, ...(await accessibilityFaults(page))]).toEqual([]);
  },
);

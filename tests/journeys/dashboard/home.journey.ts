/*
 * Checks the home page of the dashboard: which cards each role gets, how tasks are handled on it,
 * how cards fail and recover, and whether late answers move what is already drawn. Cards are found
 * by their accessible names, and a page counts as loaded once its columns hold nothing marked as
 * awaited. Tests that need the finished page go through one helper that calms motion, opens the
 * address and waits for that state. The test of the layout opens the page itself, since it has to
 * stop the clock and hold back answers first.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { pendingAnswer } from '#core/async/testing/pending-answer.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits({ strictness: 'specified' });

const card = (page: Page, name: string) => page.getByRole('region', { name, exact: true });
/**
 * Until the columns exist the selector matches nothing, so this cannot pass too early on an empty
 * page.
 */
const loaded = (page: Page) => page.locator('.ws-columns:not(:has([data-awaited]))').waitFor();

async function openHome(page: Page): Promise<void> {
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.goto(url('/app/sample'));
  await loaded(page);
}

const TEAM = ['Needs attention', 'Team workload'];
const COMMON = ['Project progress', 'Upcoming meetings', 'Unread messages'];

// A name in neither list is left open: "Waiting for you" is required for the owner, ruled out for
// the restricted member, and not checked for manager and employee.
test.each([
  { as: 'owner', sees: [...TEAM, ...COMMON, 'The company', 'Waiting for you'], misses: [] },
  { as: 'manager', sees: [...TEAM, ...COMMON], misses: ['The company'] },
  { as: 'employee', sees: COMMON, misses: [...TEAM, 'The company'] },
  { as: 'restricted', sees: [], misses: [...TEAM, ...COMMON, 'The company', 'Waiting for you'] },
])('the $as sees their own day, and is refused nothing', async ({ as, sees, misses }) => {
  const page = await newVisitor({ as });
  const refused: string[] = [];
  // Listening starts before the page is opened, so that refusals during the first load count too.
  page.on('response', (answer) => answer.status() >= 400 && refused.push(answer.url()));
  await openHome(page);
  const cards = await page
    .locator('.ws-column .app-card')
    .evaluateAll((all) => all.map((one) => one.ariaLabel));
  expect(cards).toEqual(
    expect.arrayContaining([...sees, 'My tasks', 'Recent activity', 'Offices']),
  );
  // The check above tolerates additional cards, so those a role must not see need a check of their
  // own.
  expect(misses.filter((name) => cards.includes(name))).toEqual([]);
  expect(await page.locator('.app-stat').last().textContent()).toContain(
    as === 'restricted' ? 'Completed today' : 'Active projects',
  );
  expect(refused).toEqual([]);
  expect(await accessibilityFaults(page)).toEqual([]);
});

test('a task is made, and a blocked one dealt with, without leaving the page', async () => {
  const page = await newVisitor({ as: 'manager' });
  await openHome(page);
  await page.getByRole('button', { name: 'New task' }).click();
  await page.getByRole('dialog').getByRole('textbox').first().fill('Call the landlord');
  // The wait is set up before Enter is pressed, since an answer that came sooner would be missed.
  const reloaded = page.waitForResponse(/work\/my/);
  await page.keyboard.press('Enter');
  await reloaded;

  const attention = card(page, 'Needs attention');
  // The row is remembered by its task's id, because a locator that asks for "Blocked" would stop
  // matching as soon as the task moves.
  const id = await attention
    .locator('.wk-row', { hasText: 'Blocked' })
    .first()
    .getAttribute('data-task-id');
  const row = attention.locator(`[data-task-id="${id}"]`);
  await row.locator('.wk-row-tools button').last().click();
  await page.getByRole('menu').getByText('In progress').click();
  // The menu says it too while the task moves.
  await row.getByText('Blocked', { exact: true }).first().waitFor({ state: 'detached' });
});

test('cards that fail say so and recover, and leave the others standing', async () => {
  const page = await newVisitor({ as: 'owner' });
  const broken = /work\/my|hr\/approvals|\/worlds$/;
  await page.route(broken, (route) => route.abort());
  await openHome(page);
  // This card's data is not cut, so it has to fill although its neighbours fail.
  await card(page, 'Project progress').getByRole('progressbar').first().waitFor();
  // A number that could not be loaded shows as a dash, not as a zero that would pass for a count.
  expect(await page.locator('.app-stat strong').first().textContent()).toBe('—');

  await card(page, 'Offices').getByRole('alert').waitFor();
  await page.unroute(broken);
  for (const name of ['My tasks', 'Offices']) {
    await card(page, name).locator('.app-resource-error button').click();
    await card(page, name).getByRole('listitem').first().waitFor();
  }
});

test.each([1440, 390])(
  'nothing jumps at %i px when the topmost cards are answered last',
  async (width) => {
    const page = await newVisitor({ as: 'owner', viewport: { width, height: 900 } });
    // The clock is replaced before the page loads, so that the page's timers run on it from the
    // start. It can only be moved forward, hence a pause one second ahead.
    await page.clock.install();
    await page.clock.pauseAt(Date.now() + 1000);
    // Both kinds of request wait on this one promise and go on to the service when it is resolved.
    const { promise: released, resolve } = pendingAnswer<void>();
    await page.route(/hr\/approvals|communications\/meetings$/, (route) =>
      released.then(() => route.continue()),
    );
    await page.goto(url('/app/sample'));
    // The page's timers stand still but for these steps, so a slow machine cannot outlast its patience.
    while ((await page.locator('.ws-projects li, .ws-worlds li').count()) < 4)
      await page.clock.runFor(10);

    // Each entry joins a name with its distance from the top, so a card that slips from 120 to 140
    // yields a different text.
    const places = () =>
      page
        .locator('.ws-home :is(.app-card, .vk-btn)')
        .evaluateAll((all) =>
          all
            .filter(
              (one) =>
                one.checkVisibility({ visibilityProperty: true }) && !one.matches('.ws-possible'),
            )
            .map((one) => `${one.ariaLabel ?? one.className} ${one.getBoundingClientRect().top}`),
        );
    const before = await places();
    resolve();
    // The clock is still paused, so it has to be moved by hand until the late answers are drawn.
    while ((await page.locator('[data-awaited]').count()) > 0) await page.clock.runFor(10);
    await loaded(page);
    // New cards may appear, but whatever stood there before must be found at the same height.
    expect(await places()).toEqual(expect.arrayContaining(before));
  },
);

test('in the office it loads offices and news itself, and offers no way in', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'home');
  await card(page, 'Offices').getByRole('listitem').first().waitFor();
  // The list is already filled here, so the missing entrance is not merely one that has yet to be
  // drawn.
  expect(await page.locator('.ws-enter').count()).toBe(0);
  await card(page, 'Recent activity').getByRole('button').first().waitFor();
  await card(page, 'Unread messages').waitFor();
  await card(page, 'Recent files').getByRole('button', { name: 'View all' }).click();
  await sheet.locator('.fl-file').first().waitFor();
});

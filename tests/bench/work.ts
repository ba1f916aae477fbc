/*
 * Measures moving a card on the task board by keyboard, with 20 cards as the baseline and then
 * with 500. Both sets live in the same app, and a label of their own keeps them apart, as the
 * board is opened filtered by it. For each set the same card is moved back and forth, and the
 * median time of the drop is taken. Between two moves the page is left to reload its tasks and
 * come to rest.
 */
import type { Page } from 'playwright';
import { addTask } from '#service/areas/work/tasks/task-changes.ts';
import { sampleActor, samplePerson } from '#service/sample/people.ts';
import { sampleCompanyOf, startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { signInAs } from '#tests/support/sign-in.ts';

/**
 * Odd, so that the sorted times have a true middle: index 10 of 0 to 20.
 */
const MOVES = 21;
const LANES = ['open', 'in_progress', 'blocked', 'completed'] as const;

/** From the key that drops a card to the painted frame: among 500 cards, beside 20. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  await signInAs(page, app.origin, 'owner');
  const owner = sampleActor(sampleCompanyOf(app), 'owner', {
    daysAgo: 1,
  });

  async function timeAmong(cards: number) {
    // The id contains the number of cards, so the board of 500 doesn't show the 20 from before.
    const label = { id: `among-${cards}`, name: 'Bench', color: '#0891b2' };
    await app.service.store.transaction(() => {
      for (let index = 0; index < cards; index++) {
        // Dealt out in turn, the cards fill the four lanes evenly: 5 each for 20, 125 each for
        // 500. The wait below looks for that number in the lane's name, so `cards` has to be a
        // multiple of four.
        addTask(owner, {
          name: `Measure room ${index} of the second floor`,
          status: LANES[index % LANES.length],
          due_on: '2040-03-09',
          labels: [label],
          assignee_ids: [samplePerson('employee').memberId],
        });
      }
    });
    await page.goto(`${app.origin}/app/sample/work/tasks?scope=all&label=${label.id}`);
    await page.getByRole('button', { name: 'Board' }).click();
    await page.getByRole('region', { name: `Completed (${cards / LANES.length})` }).waitFor();
    return timeMoves(page);
  }

  const baseline = await timeAmong(20);
  return [{ name: 'work.board.move', value: await timeAmong(500), unit: 'ms', baseline }];
}

/** One card, to and fro between "In progress" and "Blocked". */
async function timeMoves(page: Page): Promise<number> {
  await page.locator('[data-status="in_progress"] .wk-card').first().focus();
  const times: number[] = [];
  while (times.length < MOVES) {
    // Space picks the card up and the arrow carries it to the next lane; neither is timed. Even
    // moves go right to "Blocked", odd ones back, so the number of cards in a lane varies by one
    // at most.
    await page.keyboard.press('Space');
    await page.keyboard.press(times.length % 2 === 0 ? 'ArrowRight' : 'ArrowLeft');
    // Listened for before the drop, since the response could otherwise arrive before anyone waits
    // for it. It is awaited only after the time is taken.
    const reloaded = page.waitForResponse(/work\/tasks\?/);
    times.push(
      await page.evaluate(async () => {
        // Begun inside a frame, so that no waiting for the next one is counted.
        await new Promise(requestAnimationFrame);
        const start = performance.now();
        const enter = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true });
        // Sent from within the page and not through `page.keyboard`, so that the way from the
        // runner to the browser isn't part of the time. It relies on the card still having the
        // focus.
        document.activeElement?.dispatchEvent(enter);
        await new Promise((painted) => setTimeout(painted));
        return performance.now() - start;
      }),
    );
    await (await reloaded).finished();
    // The reloaded tasks still have to be worked into the board. Waiting until the browser is idle
    // keeps that work out of the next move.
    await page.evaluate(() => new Promise((idle) => requestIdleCallback(idle)));
  }
  return times.sort((a, b) => a - b)[Math.floor(MOVES / 2)] ?? Number.NaN;
}

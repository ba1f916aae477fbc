/*
 * Walks one page from a person's own work through task lists, calendar, team and goals, with a
 * picture at each stop. `show` waits for its parts before it shoots. Steps build on the state left
 * by those before them, such as a ticked row or an open task panel.
 */
import type { Page } from 'playwright';
import { sampleId } from '#service/sample/ids.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const WORK = '/app/sample/work';

export const draw = (folder: string) => drawScreens(folder, WORK, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  async function show(screen: string, path: string | null, ...parts: string[]) {
    if (path !== null) await page.goto(new URL(WORK + path, page.url()).href);
    for (const part of parts) await page.locator(part).first().waitFor();
    await shoot(screen);
  }
  await show('my-work', null, '.wk-row');
  // Appends to the current address, so it must run while the page still stands on the bare work
  // address.
  await page.goto(`${page.url()}/tasks?scope=all`);
  await page.locator('.wk-row .app-check').nth(1).click();
  await show('list', null, '.wk-bulk-bar');
  await page.keyboard.press('Control+b');
  await show('board', null, '.wk-card');
  const marina = `/tasks?scope=all&project=${sampleId('project marina')}`;
  // Waits for both parts in turn: a card shows that the board is there, a comment that the task's
  // panel has filled.
  await show('panel', `${marina}&task=${sampleId('task desk')}`, '.wk-card', '.wk-comment');
  await page.locator('.wk-comment').last().scrollIntoViewIfNeeded();
  await page.locator('.wk-composer textarea').fill('@a');
  await show('comments', null, '.wk-mentions');
  await show('calendar', '/calendar', '.wk-days');
  await page.locator('.app-toolbar-end .app-segmented button').nth(1).click();
  await show('week', null, '[data-view="week"]');
  await show('team', '/team', '.wk-team-load');
  await show('goals', '/goals', '.wk-goal');
  await page.locator('.wk-key-result button').first().click();
  await show('key-result', null, '.app-dialog');
}

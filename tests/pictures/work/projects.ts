/*
 * Walks one page through the projects area and takes a picture at each stop. `show` opens an
 * address if it has one, waits for a telling element, then shoots. The order matters: a stop
 * without an address pictures what the click before it opened.
 */
import type { Page } from 'playwright';
import { sampleId } from '#service/sample/ids.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const PROJECTS = '/app/sample/work/projects';

export const draw = (folder: string) => drawScreens(folder, PROJECTS, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  async function show(screen: string, path: string | null, part: string) {
    // The path starts with a slash, so only the origin of the current address is kept. With null
    // the page stays, and so does its open dialog.
    if (path !== null) await page.goto(new URL(PROJECTS + path, page.url()).href);
    await page.locator(part).first().waitFor();
    await shoot(screen);
  }
  const marina = `/${sampleId('project marina')}`;
  await page.locator('button.wk-projects-title').click();
  await show('list', null, 'button.wk-project-row');
  await page.locator('.wk-projects .app-segmented button').last().click();
  await show('cards', null, '.wk-project-cards');
  await show('overview', marina, '.wk-update-text');
  await page.locator('.app-page-actions .vk-btn-primary').click();
  await show('edit', null, '.app-dialog');
  await show('board', `${marina}/board`, '.wk-card');
  await show('timeline', `${marina}/timeline`, '.wk-timeline');
  await page.goto(new URL(`${PROJECTS}${marina}/flow`, page.url()).href);
  // The flow is opened apart from `show` because this key press must come between loading and
  // shooting.
  await page.locator('.wk-flow-node rect').last().press('Enter');
  await show('flow', null, '.wk-flow-details strong');
  await show('milestones', `${marina}/milestones`, '.wk-milestone');
  await show('files', `${marina}/files`, '.app-table');
  await show('updates', `${marina}/updates`, '.wk-update-text');
}

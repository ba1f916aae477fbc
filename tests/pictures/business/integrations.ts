/*
 * Photographs the places where linked files and outside services appear: the files area, a
 * project, a task and the automations. The project and the task are opened by address, with ids
 * worked out from their sample names, so no list has to be searched for them.
 */
import type { Page } from 'playwright';
import { sampleId } from '#service/sample/ids.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const HOME = '/app/sample';

export const draw = (folder: string) =>
  drawScreens(folder, `${HOME}/files?tab=external`, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const open = (path: string) => page.goto(new URL(`${HOME}/${path}`, page.url()).href);
  await page.locator('.ig-rows').nth(1).waitFor();
  await shoot('linked-files');

  await open(`work/projects/${sampleId('project marina')}/files`);
  await page.locator('.ig-rows').nth(2).scrollIntoViewIfNeeded();
  await shoot('project');

  await page.locator('.ig-stack > .app-card-head [aria-haspopup]').click();
  await page.getByRole('menuitem').last().click();
  await page.locator('.app-dialog .ig-rows button').click();
  // The third row is awaited, so the picture shows at least three.
  await page.locator('.app-dialog .ig-rows > li').nth(2).waitFor();
  await shoot('browser');

  await open(`work/tasks/${sampleId('task lighting')}`);
  // A click on a summary toggles its section, so this counts on both starting closed.
  await page.locator('summary', { hasText: 'OneDrive' }).click();
  await page.locator('summary', { hasText: 'GitHub' }).click();
  await page.locator('.ig-rows').nth(1).scrollIntoViewIfNeeded();
  await shoot('task');

  await open('settings?section=automations');
  await page.locator('.st-recipe').first().waitFor();
  await shoot('automations');
}

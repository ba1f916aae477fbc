import type { Locator, Page } from 'playwright';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';
import { IN_OFFICE, MODEST, paceFrames } from './in-office.ts';

export const sheetOf = (page: Page): Locator => page.locator('.velkari-workspace-sheet');

/**
 * Shows a path below the company's home, such as "files?upload=1", in the office's sheet. A page
 * that is signed in and not yet in an office first enters the small one, of which nothing is drawn.
 * Dialogs and drawers lie outside the sheet that is returned.
 */
export async function openInSheet(page: Page, origin: string, path: string): Promise<Locator> {
  const hud = page.locator('.velkari-hud');
  if ((await hud.count()) === 0) await enterUndrawnOffice(page, origin);
  await page.evaluate(
    (detail) => dispatchEvent(new CustomEvent('velkari:open-dashboard', { detail })),
    { path },
  );
  await sheetOf(page).waitFor();
  return sheetOf(page);
}

export async function enterUndrawnOffice(page: Page, origin: string): Promise<void> {
  await page.addInitScript(skipDrawing);
  await page.addInitScript(paceFrames, IN_OFFICE);
  await page.addInitScript((modest) => {
    const key = 'kari:preferences:v1';
    const stored = location.origin === 'null' ? null : localStorage.getItem(key);
    if (!stored) return;
    const { state, version } = JSON.parse(stored);
    localStorage.setItem(key, JSON.stringify({ state: { ...modest, ...state }, version }));
  }, MODEST);
  await page.goto(new URL('/sample/studio', origin).href);
  await page.locator('.velkari-capsule').waitFor();
  await page.locator('.velkari-loading').waitFor({ state: 'detached' });
}

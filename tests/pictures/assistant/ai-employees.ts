/*
 * Photographs the settings screens for AI employees in the sample company. A table pairs each
 * picture's name with a path and a selector, and the walk opens them in order, waiting for the
 * selector before each shot. One more picture follows from a button on the last screen.
 */
import type { Page } from 'playwright';
import { sampleId } from '#service/sample/ids.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const SETTINGS = '/app/sample/ailune/settings';
const NOOR = `employees/${sampleId('ai noor')}`;

const SCREENS: Record<string, [path: string, shown: string]> = {
  overview: ['overview', '.aie-person'],
  settings: ['ailune', '.vk-toggle'],
  checkins: ['checkins', '.app-radio-cards'],
  roster: ['employees', '.aie-person'],
  knowledge: ['knowledge', '.aie-person'],
  approvals: ['approvals', '.aie-person'],
  employee: [NOOR, '.app-stats'],
  tools: [`${NOOR}?tab=tools`, '.aie-list'],
  autonomy: [`${NOOR}?tab=autonomy`, '.app-radio-cards'],
  memory: [`${NOOR}?tab=memory`, '.aie-fact'],
  hire: ['employees/new', '.app-radio-cards'],
};

export const draw = (folder: string) => drawScreens(folder, SETTINGS, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  for (const [screen, [path, shown]] of Object.entries(SCREENS)) {
    await page.goto(new URL(`${SETTINGS}/${path}`, page.url()).href);
    await page.locator(shown).first().waitFor();
    await shoot(screen);
  }
  // Pressed on the page the loop ended on, so 'hire' has to remain the last entry of SCREENS.
  await page.locator('.aie-actions button').click();
  await shoot('hire-identity');
}

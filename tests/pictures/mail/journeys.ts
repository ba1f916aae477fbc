/*
 * Takes four sections of the mail area through the same steps: a picture of the list, then one of
 * its first record.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const AREA = '/app/sample/mail';

/** Lists, segments, sign-up forms and automations, each with one of its records. */
export const draw = (folder: string) => drawScreens(folder, `${AREA}/lists`, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  for (const section of ['lists', 'segments', 'forms', 'automations']) {
    await page.goto(new URL(`${AREA}/${section}`, page.url()).href);
    // Records have the section in their address; the link ending in /new has it too and is passed
    // over.
    const record = page.locator(`main a[href*="/${section}/"]:not([href$="/new"])`).first();
    await record.waitFor();
    await shoot(section);
    await record.click();
    await page.locator('main .app-card').nth(1).waitFor();
    await shoot(`${section}-one`);
  }
}

/*
 * Finds campaigns by their names in the list and photographs them at the addresses their links
 * give. The draft comes first, with its steps opened through the query, and then three sent
 * campaigns, each from the top and at its last recipient.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const AREA = '/app/sample/mail/campaigns';

/** The list, a campaign with each of its rows open, and the reports of sent ones. */
export const draw = (folder: string) => drawScreens(folder, AREA, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  // Leaves the page on the list, which the picture right after the first call relies on.
  const addressOf = async (name: string) => {
    await page.goto(new URL(AREA, page.url()).href);
    return page.getByRole('link', { name, exact: true }).getAttribute('href');
  };
  const open = async (path: string) => {
    await page.goto(new URL(path, page.url()).href);
    await page.locator('main .app-card').nth(1).waitFor();
  };
  const draft = await addressOf('New season preview');
  await shoot('list');
  await open(`${draft}`);
  await page.locator('.mail-checks').first().waitFor();
  await shoot('wizard');
  // The numbers are the steps in the address, while the pictures follow the order written here.
  // The settings come last although their step is 1, because the two pictures after the loop go on
  // from them.
  for (const [row, step] of Object.entries({
    audience: 3,
    sender: 2,
    subject: 5,
    design: 4,
    settings: 1,
  })) {
    await open(`${draft}?step=${step}`);
    await page.locator('main form').waitFor();
    await shoot(row);
  }
  // Still in the last row, which has the most to set.
  await page.locator('main input[type="radio"]').nth(2).check();
  await shoot('smart-send');
  await page.locator('main input[type="radio"]').last().check();
  await page.locator('main input[type="radio"]').last().scrollIntoViewIfNeeded();
  await shoot('ab-test');
  for (const name of ['Studio news', 'Private preview', 'Spring collection']) {
    await open(`${await addressOf(name)}`);
    await page.locator('.mail-recipient').first().waitFor();
    // Studio news becomes studio-news, and its second picture studio-news-recipients.
    await shoot(name.toLowerCase().replaceAll(' ', '-'));
    await page.locator('.mail-recipient').last().scrollIntoViewIfNeeded();
    await shoot(`${name.toLowerCase().replaceAll(' ', '-')}-recipients`);
  }
}

/*
 * Shows the meetings area: its home, the captures of one sample meeting and four settings pages.
 */
import { sampleId } from '#service/sample/ids.ts';
import { drawScreens } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/meetings', async (page, shoot) => {
    // Read before the first navigation, because the later addresses are built by appending to it.
    const home = page.url();
    await page.locator('.app-list-entry').first().waitFor();
    await shoot('home');

    await page.goto(`${home}?meeting=${sampleId('meeting budget')}`);
    await page.locator('.cm-tab-rows .vk-btn-secondary').click();
    await page.locator('.cm-transcript').scrollIntoViewIfNeeded();
    await shoot('captures');

    for (const name of ['meetings', 'recording', 'guest-policy', 'settings']) {
      await page.goto(`${home}/settings/${name}`);
      // Playwright's wait is strict, so a settings page has to hold exactly one element that
      // matches either selector.
      await page.locator('.cm-policy, .app-table').waitFor();
      await shoot(name);
    }
  });

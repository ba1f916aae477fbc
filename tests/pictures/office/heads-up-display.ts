/*
 * Takes the heads-up display in seven looks: at rest, with its layers open, in trouble, while
 * loading and after an error. `draw` opens a fresh page for each look and passes `walkThrough` a
 * function that waits for the network to fall quiet before each picture. The layers in the table
 * are opened by real clicks, while failures are written straight into the stores of `hud`.
 * Trouble, loading and error come last, as nothing afterwards sets them back.
 */
import { join } from 'node:path';
import type { Page } from 'playwright';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage, type PageOptions } from '#tests/support/browser.ts';

const WIDE = { width: 1440, height: 900 };
const NARROW = { width: 500, height: 800 };

const LOOKS: Record<string, PageOptions & { query?: string }> = {
  'en-dark': { viewport: WIDE, theme: 'dark' },
  'en-light': { viewport: WIDE },
  'ar-dark': { viewport: WIDE, theme: 'dark', language: 'ar' },
  'ar-light': { viewport: WIDE, language: 'ar' },
  'en-dark-narrow': { viewport: NARROW, theme: 'dark' },
  'ar-light-narrow': { viewport: NARROW, language: 'ar' },
  'en-light-guest-125': { viewport: WIDE, query: 'guest', preferences: { uiScale: 1.25 } },
};

/** What opens each layer; one Escape closes it again. */
const LAYERS = {
  launcher: '.velkari-company',
  presence: '.velkari-presence',
  person: '.velkari-plate[data-session="Omar Haddad"]',
  reactions: '.velkari-control[data-optional]',
  more: '.velkari-control[aria-haspopup]',
  palette: '.velkari-bar-button[aria-label]:not([aria-expanded])',
};

export async function draw(folder: string): Promise<void> {
  await using app = await startApp({ page: 'tests/pages/hud.tsx' });
  await using browser = await launchBrowser();
  // `query` is not an option of the page, so it is split off; `guest` ends up as a bare flag in
  // the address.
  for (const [look, { query = '', ...options }] of Object.entries(LOOKS)) {
    const page = await openPage(browser, options);
    await page.goto(`${app.origin}/?lang=${options.language}&${query}`);
    await walkThrough(page, async (screen) => {
      await page.waitForLoadState('networkidle');
      await page.screenshot({
        path: join(folder, `${screen}-${look}.png`),
        animations: 'disabled',
      });
    });
    await page.context().close();
  }
}

async function walkThrough(page: Page, shoot: (screen: string) => Promise<void>): Promise<void> {
  await page.locator('.velkari-capsule').waitFor();
  await page.locator('.velkari-loading').waitFor({ state: 'detached' });
  await shoot('office');

  // The layers share one page, so a layer that needed more than one Escape would still be open
  // when the next opener is clicked.
  for (const [layer, opener] of Object.entries(LAYERS)) {
    await page.locator(opener).click();
    if (layer === 'palette') await page.getByRole('listbox').waitFor();
    await shoot(layer);
    await page.keyboard.press('Escape');
  }

  await page.evaluate(() => hud.ui.getState().setModal('scratchpad'));
  await page.locator('.velkari-scratchpad').waitFor();
  await shoot('scratchpad');
  await page.keyboard.press('Escape');

  await page.evaluate(() => {
    hud.live.setState({ connection: 'failed' });
    hud.voice.setState({ muted: true, error: 'mic_denied' });
    hud.ui.setState({ navigating: true, toast: 'Someone is already using this seat.' });
    // The reaction comes from the same session that the selector of the `person` layer names.
    const detail = { sessionId: 'Omar Haddad', reaction: 'wave' };
    dispatchEvent(new CustomEvent('velkari:reaction', { detail }));
  });
  await page.locator('.velkari-bar-button[data-tone]').click();
  await shoot('trouble');

  // The toast set for the trouble picture is cleared here, so that it does not show up in this
  // one.
  await page.evaluate(() => hud.ui.setState({ loading: 62, toast: null }));
  await shoot('loading');
  await page.evaluate(() => hud.ui.setState({ error: 'Failed to fetch' }));
  await shoot('error');
}

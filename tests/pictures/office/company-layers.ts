/*
 * Shows the sheet, the dialogs and the settings that lie over the office, in four looks, on a page
 * driven largely through the stores in `hud`. `draw` answers two kinds of request itself, waits
 * until loading is over and runs `showCompany` and `showSettings` on the same page. `showCompany`
 * has to close its last layer at the end, since `showSettings` starts by clicking controls beneath
 * it.
 */
import { join } from 'node:path';
import type { Page } from 'playwright';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage, type PageOptions } from '#tests/support/browser.ts';

const WIDE = { width: 1280, height: 800 };
const NARROW = { width: 500, height: 800 };

const LOOKS: Record<string, PageOptions> = {
  'en-dark': { viewport: WIDE, theme: 'dark' },
  'ar-light': { viewport: WIDE, language: 'ar' },
  'en-light-narrow': { viewport: NARROW },
  'ar-dark-narrow': { viewport: NARROW, theme: 'dark', language: 'ar' },
};

/**
 * Only the third item has been read, which agrees with `unread: 2`. The kind doubles as the id, so
 * a kind may appear once; 9e5 milliseconds place the items 15 minutes before the module is loaded.
 */
const NEWS = {
  unread: 2,
  items: [
    { kind: 'task_assigned', title: 'Confirm the lease terms', actor_name: 'Sarah Nasser' },
    { kind: 'support_sla_risk', title: 'لم يصلني طلبي بعد' },
    { kind: 'task_commented', title: 'Plan the move', actor_name: 'Omar Haddad', read_at: 'read' },
  ].map((item) => ({ ...item, id: item.kind, created_at: new Date(Date.now() - 9e5) })),
};

type Shoot = (screen: string) => Promise<void>;

/** The sheet and the dialogs over the office, on the still picture of the heads-up display's page. */
export async function draw(folder: string): Promise<void> {
  await using app = await startApp({ page: 'tests/pages/hud.tsx' });
  await using browser = await launchBrowser();
  for (const [look, options] of Object.entries(LOOKS)) {
    const page = await openPage(browser, options);
    // Routes are registered before the page is opened, so that its first requests get these
    // answers as well.
    await page.route('**/notifications?*', (route) => route.fulfill({ json: NEWS }));
    await page.route('**/api/**/worlds', (route) => route.fulfill({ json: [] }));
    await page.goto(`${app.origin}/?lang=${options.language}&complete`);
    await page.locator('.velkari-capsule').waitFor();
    await page.locator('.velkari-loading').waitFor({ state: 'detached' });
    const shoot: Shoot = async (screen) => {
      await page.screenshot({
        path: join(folder, `${screen}-${look}.png`),
        animations: 'disabled',
      });
    };
    await showCompany(page, shoot);
    await showSettings(page, shoot);
    await page.context().close();
  }
}

async function showCompany(page: Page, shoot: Shoot): Promise<void> {
  await page.evaluate(() => hud.ui.getState().openArea('home'));
  await page.locator('.velkari-workspace-sheet .app-card').first().waitFor();
  await shoot('sheet');

  // The request and the knock are in the store before the dialogs open. The knock names the
  // world's second room, or an empty id if there is none.
  await page.evaluate(() => {
    const roomId = hud.ui.getState().world?.rooms[1]?.id ?? '';
    hud.live.setState({
      guestRequests: [{ visitId: 'visit', name: 'Anna Schwarzenberger-Hohenfels' }],
      knocks: [{ knockId: 'knock', name: 'Omar Haddad', roomId }],
    });
  });
  const dialogs = [
    ['notifications', '.velkari-notices'],
    ['people', '.velkari-row .vk-badge'],
    ['screen', '.velkari-display'],
    ['profile', '.velkari-row .vk-avatar-lg'],
  ] as const;
  for (const [modal, drawn] of dialogs) {
    await page.evaluate((name) => {
      // The id of the first screen in the world goes along with each of the dialogs; it is
      // undefined if the world has none.
      const { world, setModal } = hud.ui.getState();
      setModal(name, world?.entities.find(({ entityType }) => entityType === 'screen')?.id);
    }, modal);
    await page.locator(drawn).waitFor();
    await shoot(modal);
  }
  // The sheet too: on a narrow screen it covers the controls.
  await page.evaluate(() => hud.ui.getState().setModal(null));
}

async function showSettings(page: Page, shoot: Shoot): Promise<void> {
  for (const [index, kind] of ['audio', 'video'].entries()) {
    await page.locator('.velkari-caret').nth(index).click();
    // The second label is awaited, so at least two have to be listed.
    await page.locator('.velkari-device-rows label').nth(1).waitFor();
    await shoot(kind);
    await page.keyboard.press('Escape');
  }
  await page.evaluate(() => hud.ui.getState().setModal('settings'));
  const panel = page.getByRole('tabpanel');
  await panel.waitFor();
  // Tabs are named by index, which keeps the file names alike in both languages.
  for (const [index, tab] of (await page.getByRole('tab').all()).entries()) {
    await tab.click();
    await page.waitForLoadState('networkidle');
    // Rounded up so that the remainder gets a picture: 1700 pixels of content in a panel of 700
    // give 3. Scrolling stops at the bottom, so the last two pictures then overlap.
    const screens = await panel.evaluate((all) => Math.ceil(all.scrollHeight / all.clientHeight));
    for (let screen = 0; screen < screens; screen++) {
      await shoot(`settings-${index}-${screen}`);
      await panel.evaluate((all) => all.scrollBy(0, all.clientHeight));
    }
  }
}

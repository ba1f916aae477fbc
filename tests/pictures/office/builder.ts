/*
 * Leads the office builder through its panels, dialogs and error states in four looks. For each
 * look `draw` opens a fresh page, signs the owner in and hands `walkThrough` a function that adds
 * the look to the file name. The walk mixes presses on the page with direct calls to the engine,
 * and each step starts from the state the last one left. Two requests are intercepted so that
 * conflicts and a failed save appear on demand.
 */
import { join } from 'node:path';
import type { Page } from 'playwright';
import { startApp } from '#tests/support/app.ts';
import { engineOf } from '#tests/support/areas/in-builder.ts';
import { launchBrowser, openPage, type PageOptions } from '#tests/support/browser.ts';
import type { Shoot } from '#tests/support/screens.ts';
import { signInAs } from '#tests/support/sign-in.ts';

const WIDE = { width: 1440, height: 900 };
const NARROW = { width: 500, height: 844 };

const LOOKS: Record<string, PageOptions> = {
  'en-dark': { viewport: WIDE, theme: 'dark' },
  'ar-light': { viewport: WIDE, language: 'ar' },
  'en-light-narrow': { viewport: NARROW },
  'ar-dark-narrow': { viewport: NARROW, theme: 'dark', language: 'ar' },
};

const CONFLICTS = [
  { kind: 'desk', id: 'desk', label: 'Yusuf Demir' },
  { kind: 'event', id: 'event', label: 'قاعة الأرز' },
];

/** The builder and its dialogs over the small office. */
export async function draw(folder: string): Promise<void> {
  // Disposal runs in reverse order, also after an error: the browser closes before the app it
  // talks to.
  await using app = await startApp();
  await using browser = await launchBrowser();
  for (const [look, options] of Object.entries(LOOKS)) {
    const preferences = { quality: 'low', shadows: false, reducedMotion: true };
    const page = await openPage(browser, { ...options, preferences });
    await signInAs(page, app.origin, 'owner');
    await page.goto(`${app.origin}/sample/studio`);
    await walkThrough(page, (screen) =>
      page.screenshot({ path: join(folder, `${screen}-${look}.png`), animations: 'disabled' }),
    );
    await page.context().close();
  }
}

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  // Sends the click event directly, without Playwright's checks that the element is visible and
  // uncovered. An index of -1 means the last match.
  const press = (selector: string, index: number) =>
    page.locator(selector).nth(index).dispatchEvent('click');
  const engine = await engineOf(page);
  const select = async (kind: 'entity' | 'wall' | 'room', id: string) => {
    await engine.evaluate((office, selection) => office.selectObject(selection), { kind, id });
  };
  await engine.evaluate((office) => office.buildMode(true, 'desktop'));
  await page.locator('.builder-head').waitFor();
  await shoot('start');
  await press('[role="tab"]', 0);
  await press('.builder-chips button', 3);
  await select('entity', 'chair-1');
  // `complete` is undefined while there is no image, which counts as false, so this waits for the
  // first tile's image to appear and finish loading.
  await page.waitForFunction(
    () => document.querySelector<HTMLImageElement>('.builder-tile img')?.complete,
  );
  await shoot('catalogue');

  await press('[role="tab"]', 2);
  await select('wall', 'meeting-wall-0');
  await shoot('office');

  await press('[role="tab"]', 1);
  await select('room', 'meeting');
  if (await page.locator('.builder-inspector').isHidden()) await press('.builder-hint button', -1);
  await shoot('scene');

  // In place before the button is pressed, so that the office check reports these two conflicts
  // whatever the real layout is.
  await page.route('**/office-check', (route) => route.fulfill({ json: { conflicts: CONFLICTS } }));
  await press('.builder-head .vk-btn-primary', 0);
  await page.getByRole('alertdialog').waitFor();
  await shoot('conflicts');
  // From here the snapshot request fails at the network, so confirming the conflicts ends in the
  // problem message.
  await page.route('**/snapshot', (route) => route.abort());
  await press('.vk-dialog .vk-btn-danger', 0);
  await page.locator('.builder-problem').waitFor();
  await engine.evaluate((office) => office.setBuildTool('floor'));
  await shoot('problem');

  await engine.evaluate((office) => office.saveWorldCopy('Autumn layout'));
  await press('.builder-bar-button', 2);
  await page.locator('.velkari-saved-worlds').waitFor();
  await shoot('library');
  await press('.velkari-library [role="tab"]', 1);
  await page.locator('.velkari-templates').waitFor();
  await shoot('templates');
}

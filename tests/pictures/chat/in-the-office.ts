/*
 * Photographs the office chat with two people signed in. The manager's page stays in the office
 * for the whole run and is never photographed: it turns its camera on and writes the message that
 * becomes the bubble. The owner's page is opened anew for each look and goes from the bubble
 * through the list to the thread, first wide and then narrow.
 */
import { join } from 'node:path';
import type { Page } from 'playwright';
import { startApp } from '#tests/support/app.ts';
import { rowOf, say } from '#tests/support/areas/chat.ts';
import { launchBrowser, openPage, type PageOptions } from '#tests/support/browser.ts';
import { button, MODEST, paceFrames, plateOf } from '#tests/support/in-office.ts';
import { enterUndrawnOffice } from '#tests/support/in-sheet.ts';
import type { Shoot } from '#tests/support/screens.ts';
import { signInAs } from '#tests/support/sign-in.ts';

const LOOKS: Record<string, PageOptions> = {
  'en-light': { viewport: { width: 1280, height: 800 } },
  'ar-dark': { viewport: { width: 1280, height: 800 }, language: 'ar', theme: 'dark' },
};

/** The chat window, a bubble and a video tile over the small office. */
export async function draw(folder: string): Promise<void> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const sarah = await openPage(browser);
  await signInAs(sarah, app.origin, 'manager');
  await enterUndrawnOffice(sarah, app.origin);
  await sarah.locator('.app-chat-launcher').click();
  // The manager's thread stays open for both looks, so say can write into it at once.
  await rowOf(sarah, 'Layla Haddad').click();
  for (const [look, options] of Object.entries(LOOKS)) {
    const page = await openPage(browser, { ...options, preferences: MODEST });
    await signInAs(page, app.origin, 'owner');
    // Has to come before goto, since an init script runs just in documents loaded after it was
    // added.
    await page.addInitScript(paceFrames, { perSecond: 1, whileShown: '.velkari-hud' });
    await page.goto(`${app.origin}/sample/studio`);
    await walkThrough(page, sarah, (screen) =>
      page.screenshot({ path: join(folder, `${screen}-${look}.png`) }),
    );
    // Unloads the office, so this page no longer runs it when the next look signs in as the same
    // owner.
    await page.goto('about:blank');
  }
}

async function walkThrough(page: Page, sarah: Page, shoot: Shoot): Promise<void> {
  await page.locator('.app-chat-launcher-badge').waitFor();
  await plateOf(page, 'Sarah Mitchell').waitFor();
  // The pattern fits the button in either state, so it is surely there when isVisible, which
  // doesn't wait, asks about it. If the first look left the camera on, the second skips the click.
  await button(sarah, /^Turn the camera/).waitFor();
  if (await button(sarah, 'Turn the camera on').isVisible())
    await button(sarah, 'Turn the camera on').click();
  await page.locator('.velkari-huddle video').waitFor();
  await say(sarah, 'Do you have five minutes for the lighting plan?');
  await page.locator('.velkari-chat-bubble').waitFor();
  await shoot('bubble');
  await page.locator('.app-chat-launcher').click();
  await shoot('list');
  await rowOf(page, 'Sarah Mitchell').click();
  await page.locator('.app-chat-msg').first().waitFor();
  await page.locator('.velkari-huddle figcaption button').first().click();
  await shoot('thread');
  await page.setViewportSize({ width: 520, height: 844 });
  await shoot('thread-narrow');
  await page.keyboard.press('Escape');
  await shoot('tile-narrow');
}

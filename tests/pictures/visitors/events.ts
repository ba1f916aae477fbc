/*
 * Walks through visitor events, zones and the public office settings. Events are followed from the
 * list into one event and on to its editor; zones and the office are loaded by address. Two small
 * helpers do the repeated work: `shootAt` brings the end of a long page into view, and
 * `shootFirstDialog` opens, shoots and closes a table's dialog.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const VISITORS = '/app/sample/admin/visitors';

export const draw = (folder: string) => drawScreens(folder, `${VISITORS}/events`, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const open = (path: string) => page.goto(new URL(`${VISITORS}/${path}`, page.url()).href);
  async function shootAt(selector: string, screen: string) {
    // Scrolling through `evaluate` also waits for the element to exist, so no separate wait is
    // needed.
    await page
      .locator(selector)
      .last()
      .evaluate((part) => part.scrollIntoView({ block: 'end' }));
    await shoot(screen);
  }
  async function shootFirstDialog(screen: string) {
    await page.locator('.app-table .vk-btn').first().click();
    await page
      .locator('[role=dialog] :is(option[value=lobby-seat-1], li)')
      .first()
      .waitFor({ state: 'attached' });
    await shoot(screen);
    await page.keyboard.press('Escape');
  }

  await shootAt('.app-table', 'events');
  await page.locator('.vs-event-name a').first().click();
  await page.locator('.vs-event-link button').click();
  await page.locator('[role=dialog] .vk-btn-primary').click();
  // The picture in the link's card is there only after the dialog has been confirmed.
  await shootAt('.vs-event-link img', 'event');
  await page.locator('.vs-event-toolbar a').last().click();
  await page.locator('.vs-event-areas').waitFor();
  await shoot('editor');
  await shootAt('.vs-actions', 'editor-end');

  await open('zones');
  await shootAt('.app-table', 'zones');
  await shootFirstDialog('zone');

  await open('office');
  await page.locator('.app-check-list').first().waitFor();
  await shoot('office');
  await shootAt('.vs-form > .vk-btn', 'office-end');
  // The locator looks the tabs up afresh at each use, so it still holds after the page has
  // changed.
  const tabs = page.locator('.app-admin-page [role=tab]');
  await tabs.nth(1).click();
  await shoot('staff');
  await shootFirstDialog('desk');
  await tabs.nth(3).click();
  await page.locator('.app-stats').waitFor();
  await shoot('moderation');
}

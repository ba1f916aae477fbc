/*
 * Photographs the messenger's own page with its smaller views, then a thread with its details,
 * search and replies, and last the chat opened over the files page. Pictures go through shootWith,
 * which waits for a telling element first. Escape closes a view before the next button is pressed.
 */
import type { Page } from 'playwright';
import { sampleId } from '#service/sample/ids.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const PAGE = '/app/sample/messages';

export const draw = (folder: string) => drawScreens(folder, PAGE, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const visit = (path: string) => page.goto(new URL(path, page.url()).href);
  // More than one head can hold a button with the same icon, so hidden ones are left out and the
  // last visible one is taken.
  const press = (icon: string) =>
    page.locator(`.app-chat-head button:visible:has(.lucide-${icon})`).last().click();
  async function shootWith(selector: string, screen: string) {
    await page.locator(selector).first().waitFor();
    // Takes the pointer away from what was just clicked, so its hover look stays out of the
    // picture.
    await page.mouse.move(0, 0);
    await shoot(screen);
  }

  await shootWith('.app-chat-row', 'list');
  await press('smile');
  await shootWith('.app-chat-status', 'status');
  await page.keyboard.press('Escape');
  await press('bookmark');
  await shootWith('button.app-chat-entry', 'saved');
  await page.keyboard.press('Escape');
  await press('square-pen');
  await page.getByRole('menuitem').nth(2).click();
  await shootWith('label.app-chat-item', 'new-channel');

  await visit(`${PAGE}/${sampleId('chat marina')}`);
  await shootWith('.app-chat-msg', 'thread');
  await press('info');
  await shootWith('.app-chat-portrait', 'details');
  await page.keyboard.press('Escape');
  await press('search');
  // The keys go to whatever has the focus, so the search field must have taken it on opening.
  await page.keyboard.type('the');
  await shootWith('mark', 'search');
  await page.keyboard.press('Escape');
  await page.locator('.app-chat-threadlink').first().click();
  await shootWith('.app-chat-replies .app-chat-turn:nth-child(3)', 'replies');

  await visit('/app/sample/files');
  await page.locator('.app-chat-launcher').click();
  await shootWith('.app-chat-row', 'dock');
  await page.locator('.app-chat-row', { hasText: 'Saffron' }).first().click();
  await shootWith('.app-chat-msg', 'dock-thread');
}

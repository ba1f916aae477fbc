/*
 * Photographs the assistant from its welcome screen through a chat with a call to its further
 * pages. The steps build on each other: the chat picture needs both answers and the call in place.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) => drawScreens(folder, '/app/sample/ailune', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  // Read before anything is pressed, so the paths below do not depend on where the chat leads.
  const base = page.url();
  await page.locator('.ai-welcome button:enabled').first().waitFor();
  await shoot('welcome');

  await page.locator('.ai-welcome button').nth(1).click();
  // The first answer must show its sources before the next message is typed.
  await page.locator('.ai-sources').waitFor();
  await page.locator('.ai-composer textarea').fill('Draft a follow-up task for tomorrow');
  await page.keyboard.press('Enter');
  await page.locator('.ai-actions').waitFor();
  await page.locator('.ai-chat-head > button').click();
  await page.locator('.ai-call:not([data-phase="connecting"])').waitFor();
  await shoot('chat');

  const pages = {
    approvals: '.ai-approval',
    updates: '.ci-words',
    team: '.ci-days',
    today: '.ci-choices',
  };
  for (const [path, shown] of Object.entries(pages)) {
    await page.goto(`${base}/${path}`);
    await page.locator(shown).first().waitFor();
    await shoot(path);
  }
}

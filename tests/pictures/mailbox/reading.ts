/*
 * Opens three mails from the mailbox list, then three dialogs that start from an open mail. The
 * first loop returns to the list after a mail, except for the last, which stays open because the
 * second loop works on it.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) => drawScreens(folder, '/app/sample/email', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  await page.locator('.mb-row').first().waitFor();
  await shoot('list');
  for (const [place, name] of ['text', 'arabic', 'newsletter'].entries()) {
    await page
      .locator('.mb-row-open')
      .nth(place)
      .click({ position: { x: 60, y: 45 } });
    // Place 0, the `text` mail, is recognised by its attachments; places 1 and 2 wait for the
    // frame instead.
    await page.locator(place ? '.mb-frame' : '.mb-attachments').waitFor();
    await shoot(name);
    if (name !== 'newsletter') await page.goBack();
  }
  for (const [place, name] of ['task', 'ticket', 'customer'].entries()) {
    await page.locator('.mb-card-body > .mb-buttons button').last().click();
    // The names follow the order of the menu: 0 is the task, 1 the ticket, 2 the customer.
    await page.getByRole('menuitem').nth(place).click();
    await page.getByRole('dialog').locator('input, .mb-match').first().waitFor();
    await shoot(name);
    await page.keyboard.press('Escape');
  }
}

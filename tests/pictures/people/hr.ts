/*
 * Walks through the leave, approvals, attendance and schedule tabs and one employee's profile,
 * shooting each page at its top and its end. Dialogs are opened from the page that `show` has just
 * left on screen, so every `showDialog` call depends on the `show` before it.
 */
import type { Page } from 'playwright';
import { samplePerson } from '#service/sample/people.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) => drawScreens(folder, '/app/sample/people', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  async function show(query: string, screen: string, last: string) {
    // Cutting the address at the question mark keeps the path and swaps the query, so `tab=leave`
    // gives way to `tab=approvals` instead of piling up.
    await page.goto(`${page.url().split('?')[0]}?${query}`);
    // The selector names something near the foot of the page: it proves the page has loaded and is
    // also what the second shot scrolls to.
    await page.locator(last).last().waitFor();
    await shoot(screen);
    await page
      .locator(last)
      .last()
      .evaluate((element) => element.scrollIntoView());
    await shoot(`${screen}-end`);
  }

  async function showDialog(opener: string, screen: string, prepare?: () => Promise<unknown>) {
    await page.locator(opener).first().click();
    await page.locator('.app-dialog .app-form').waitFor();
    await prepare?.();
    await shoot(screen);
    // The dialog has to go before the next opener is clicked, as several openers are pressed on
    // the same page.
    await page.keyboard.press('Escape');
  }

  await show('tab=leave', 'leave', '.hr-lines');
  await showDialog('.app-page-actions button', 'leave-dialog', () =>
    page.locator('.vk-date select').first().selectOption('28'),
  );
  await show('tab=approvals', 'approvals', '.hr-inbox-section');
  await showDialog('.app-row-actions .vk-btn-secondary', 'decision');
  await show('tab=attendance', 'attendance', '.hr-table-card:has([aria-pressed])');
  await showDialog('.hr-my-day .app-card-head button', 'correction');
  await showDialog('.hr-day-notice button', 'settings');
  await show('tab=schedules', 'schedules', '.hr-assignments');
  await showDialog('.app-halves .app-card-head button', 'editor', () =>
    page.locator('.hr-day-tools button').first().click(),
  );
  // One selector serves twice: as the sign that the profile panel is ready and as the button that
  // opens its dialog.
  const profileButton = '.pp-panel .app-card-head button';
  await show(`member=${samplePerson('employee').accountId}`, 'profile', profileButton);
  await showDialog(profileButton, 'profile-dialog');
}

/*
 * Follows agreements from the home screen through the list, an open envelope, a finished one and
 * the templates, and ends with a new contract for a person. `show` takes a path when it should go
 * to another page; calls without one shoot the page as the previous click left it. Envelopes are
 * addressed by `sampleId`, so the walk relies on those names being in the sample data.
 */
import type { Page } from 'playwright';
import { sampleId } from '#service/sample/ids.ts';
import { drawScreens, type Shoot, stepsOf } from '#tests/support/screens.ts';

export const draw = (folder: string) => drawScreens(folder, '/app/sample', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const { show } = stepsOf(page, shoot);
  // Tabs are found by position, counted from zero, since their labels change with the language: 1
  // leads to the activity and 2 to the files.
  const panelTab = (index: number) => page.locator('.sign-detail .app-segmented button').nth(index);

  await show('home', '.ws-signing');
  await show('overview', '.sign-row', 'sign');
  await show('list', '.sign-row', 'sign/documents');
  await show('panel', '.sign-track', `sign/envelopes/${sampleId('envelope northlight')}`);
  await page.locator('.sign-notice button').first().click();
  await show('correct', '.app-dialog');
  await show('completed', '.sign-track', `sign/envelopes/${sampleId('envelope marina')}`);
  await panelTab(1).click();
  await show('activity', '.sign-history');
  await panelTab(2).click();
  await page.locator('.sign-section-head').scrollIntoViewIfNeeded();
  await show('files', '.sign-seal');
  await show('templates', '.app-sections-body .app-list', 'sign/templates');
  await page.locator('.app-sections-body .app-list .vk-btn-secondary').last().click();
  await show('use-template', '.app-dialog');

  // Goes there directly because the people page itself is not shot, only the contracts of the
  // person picked on it.
  await page.goto(new URL('/app/sample/people', page.url()).href);
  await page.getByText('Hana Saleh').first().click();
  await page.locator('.sign-contracts').scrollIntoViewIfNeeded();
  await shoot('contracts');
  await page.locator('.sign-contracts-card .app-card-head button').click();
  // The role fields awaited below come with the chosen template.
  await page.locator('.app-dialog select').first().selectOption('Design agreement');
  await show('new-contract', '.sign-other-roles');
}

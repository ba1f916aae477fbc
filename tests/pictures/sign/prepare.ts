/*
 * Shoots the preparation of an agreement, first as a new one started from a stored file and then
 * on an existing draft. The draft already has a document, recipients and fields, so the wizard's
 * steps can be visited without filling them in.
 */
import type { Page } from 'playwright';
import { sampleId } from '#service/sample/ids.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const FROM_FILE = `/app/sample/sign?new=1&file=${sampleId('file survey')}`;

export const draw = (folder: string) => drawScreens(folder, FROM_FILE, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  // Counts from zero: the draft opens on the documents at 0, and recipients, fields and review are
  // 1, 2 and 3.
  const step = (index: number) => page.locator('.sign-steps button').nth(index).click();
  await page.locator('.sign-choices input').first().waitFor();
  await shoot('new');

  const draft = `/app/sample/sign/envelopes/${sampleId('envelope saffron')}/prepare`;
  await page.goto(new URL(draft, page.url()).href);
  await page.locator('.sign-item').waitFor();
  await shoot('documents');

  await step(1);
  await shoot('recipients');
  await page.locator('.sign-recipient .vk-btn').first().click();
  await page.locator('.sign-channel-note').waitFor();
  await shoot('verification');
  // The verification dialog would otherwise cover the step buttons.
  await page.keyboard.press('Escape');

  await step(2);
  await page.locator('.sign-field-box').first().click();
  // Selecting a field does not mean the page beneath it is painted, so the drawn state is awaited.
  await page.locator('.sign-editor-desk canvas[data-state=drawn]').waitFor();
  await shoot('fields');

  await step(3);
  await shoot('review');
  await page.locator('.sign-wizard-foot').scrollIntoViewIfNeeded();
  await shoot('review-end');
}

/*
 * Photographs the mail editor with three templates. The first shows the canvas, a selected text
 * and picture, and two panels of the rail; the others show an Arabic mail and one edited as code.
 * Templates are opened by an address made from their key.
 */
import type { Page } from 'playwright';
import { sampleId } from '#service/sample/ids.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const editorOf = (key: string) =>
  `/app/sample/mail/templates/${sampleId(`mail template ${key}`)}/edit`;

export const draw = (folder: string) => drawScreens(folder, editorOf('new-arrivals'), walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  // Counted from zero, so 1 and 2 are the second and third buttons.
  const pressRail = (at: number) => page.locator('.mail-editor-rail > button').nth(at).click();
  await page.locator('.mail-block').first().waitFor();
  await shoot('canvas');
  await page.locator('.mail-block[data-type=text]').first().click();
  await shoot('text');
  await page.locator('.mail-block[data-type=image]').first().click();
  await shoot('picture');
  await pressRail(1);
  await shoot('style');
  await pressRail(2);
  await shoot('check');
  await page.goto(new URL(editorOf('lantern-nights'), page.url()).href);
  await page.locator('.mail-block[data-type=button]').first().click();
  await shoot('arabic-mail');
  await page.goto(new URL(editorOf('welcome'), page.url()).href);
  // The editing area of CodeMirror, awaited here in place of a block.
  await page.locator('.cm-content').waitFor();
  await shoot('code');
}

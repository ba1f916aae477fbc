/*
 * Opens the page of the headset's apps in English and in Arabic, and takes a warning on the
 * console as a sign of text cut or covered.
 */
import { expect, test } from 'vitest';
import { prepareOffice } from './stage.ts';

const { computer, url } = prepareOffice({ page: 'tests/pages/xr-apps.ts' });

test.each(['en', 'ar'])(
  'in "%s" no app of the headset cuts or covers what it says',
  async (lang) => {
    const page = await computer('owner');
    const problems: string[] = [];
    // Listening starts before the page loads, so warnings from the first drawing count as well.
    page.on('console', (message) => {
      if (message.type() === 'warning') problems.push(message.text());
    });
    await page.goto(url(`/?lang=${lang}`));
    await page.locator('[data-drawn]').waitFor();
    expect(problems).toEqual([]);
  },
);

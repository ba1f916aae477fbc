/*
 * Checks which code and texts a page downloads, by searching its loaded scripts for marker
 * strings. The tests open a path through scriptsOf, which starts watching before it navigates so
 * that early scripts are counted, and pass the collected text to unitsIn. The office test expects
 * the full set of marks, so a mark that vanished from the code fails there instead of letting the
 * absence checks pass emptily.
 */
import { expect, test } from 'vitest';
import { watchScripts } from '#tests/support/loaded-scripts.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

/** Texts by which a unit shows in a bundle; each is checked to be there where it belongs. */
const MARKS = {
  '3D engine': 'gl_FragColor',
  "office's texts": 'Walking to your destination',
  'shared dictionary': 'Company overview',
};

async function scriptsOf(path: string, as?: string) {
  const page = await newVisitor({ as, viewport: { width: 800, height: 500 } });
  const loaded = watchScripts(page);
  await page.goto(url(path));
  await page.locator('h1').or(page.locator('canvas')).first().waitFor({ state: 'attached' });
  return { page, loaded };
}

const unitsIn = (text: string) =>
  Object.entries(MARKS).flatMap(([unit, mark]) => (text.includes(mark) ? [unit] : []));

test.each(['/', '/sign-up', '/forgot-password', '/join'])(
  '%s loads little and nothing of the office',
  async (path) => {
    const { page, loaded } = await scriptsOf(path);
    // Scripts that arrive after the heading would otherwise escape both the size limit and the
    // search.
    await page.waitForLoadState('networkidle');
    const { text, compressedKB } = await loaded();
    expect(compressedKB).toBeLessThan(150);
    expect(unitsIn(text)).toEqual([]);
  },
);

test('the dashboard loads no area and nothing of the office', async () => {
  const { page, loaded } = await scriptsOf('/app/sample', 'owner');
  await page.locator('.ws-office h2').waitFor();
  expect(unitsIn((await loaded()).text)).toEqual(['shared dictionary']);
});

test('the office brings what the other pages leave out', async () => {
  const { loaded } = await scriptsOf('/sample/studio', 'owner');
  // Polled, because scripts may still be arriving once the first heading or canvas is attached.
  // The order agrees because unitsIn walks MARKS just as Object.keys does.
  await expect.poll(async () => unitsIn((await loaded()).text)).toEqual(Object.keys(MARKS));
});

/*
 * Checks that a browser page can be passed from one test to the next without traces. It records
 * what a fresh page shows on two origins, leaves marks of every kind it can read back, hands the
 * page on, and compares the records of the next use with the first.
 */
import { expect, test } from 'vitest';
import { leavePage, takePage } from '#tests/support/used-pages.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, service } = prepareVisits();

/**
 * This function runs inside the page, so it can use the page's globals but nothing from the file
 * around it.
 */
const marksOf = () => ({
  stored: [localStorage.getItem('mark'), sessionStorage.getItem('mark'), document.cookie],
  added: 'mark' in globalThis,
  entries: history.length,
  isWide: innerWidth === 777,
});

test('a page that is handed on knows nothing of who used it', async ({ task }) => {
  const page = await takePage({ viewport: { width: 777, height: 555 } });
  const origins = [url(), service().secondOrigin];
  const visitAll = async () => {
    const marks = [];
    for (const origin of origins) {
      await page.goto(`${origin}/health`);
      marks.push(await page.evaluate(marksOf));
    }
    return marks;
  };
  const untouched = await visitAll();
  await page.addInitScript(() => {
    Object.assign(globalThis, { mark: true });
    localStorage.setItem('mark', 'left');
    sessionStorage.setItem('mark', 'left');
  });
  await page.context().addCookies(origins.map((at) => ({ name: 'mark', value: 'left', url: at })));
  await page.setViewportSize({ width: 400, height: 400 });
  const [, used] = await visitAll();
  expect(used).toMatchObject({ stored: ['left', 'left', 'mark=left'], added: true, isWide: false });
  // The page is handed on while offline, so the next visits succeed only if that is undone too.
  await page.context().setOffline(true);
  await leavePage(page, { task });

  // It has to be the same page: a new one would be clean without proving anything.
  expect(await takePage({ viewport: { width: 777, height: 555 } })).toBe(page);
  expect(await visitAll()).toEqual(untouched);
  await leavePage(page, { task });
});

import type { Page } from 'playwright';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';

const TICKS = 60;

/** From ticking a box to the painted frame: in the middle of a list, and after reading all of it. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp({ page: 'tests/pages/long-table.tsx' });
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  await page.goto(`${app.origin}/?rows=30`);
  const baseline = await timeTick(page);
  await page.goto(`${app.origin}/?rows=3000`);
  const value = await timeTick(page);
  await page.evaluate(async () => {
    for (let top = 0; top < document.body.scrollHeight; top += innerHeight) {
      scrollTo(0, top);
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
    }
  });
  return [
    { name: 'table.tick', value, unit: 'ms', baseline },
    { name: 'table.tick.read', value: await timeTick(page), unit: 'ms', baseline },
  ];
}

async function timeTick(page: Page): Promise<number> {
  await page.getByRole('table').waitFor();
  await page.evaluate(() => scrollTo(0, (document.body.scrollHeight - innerHeight) / 2));
  const box = await page.waitForFunction(() =>
    document
      .elementFromPoint(100, innerHeight / 2)
      ?.closest('tr')
      ?.querySelector('input'),
  );
  const times = await box.evaluate(async (input, ticks) => {
    input?.focus(); // as a real click does
    const taken: number[] = [];
    while (taken.length < ticks) {
      // Begun inside a frame, so that no waiting for the next one is counted.
      await new Promise(requestAnimationFrame);
      const start = performance.now();
      input?.click();
      await new Promise((painted) => setTimeout(painted));
      taken.push(performance.now() - start);
    }
    return taken;
  }, TICKS);
  return times.sort((a, b) => a - b)[TICKS / 2] ?? Number.NaN;
}

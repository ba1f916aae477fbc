import type { Page } from 'playwright';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figure.ts';
import { MODEST, microphone } from '#tests/support/in-office.ts';
import { signInAs } from '#tests/support/sign-in.ts';

/** Each step ends at a mark on the page's timeline. */
const STEPS = {
  'code-and-data': 'velkari:world-load-start',
  furniture: 'velkari:world-placed',
  joining: 'velkari:world-warm-start',
  shaders: 'velkari:world-ready',
  reveal: 'velkari:world-revealed',
  'first-step': 'walking',
};

/** From the click on the dashboard to walking, in a browser that has never shown an office. */
export async function measure(): Promise<Figure[]> {
  const app = await startApp();
  async function enter(name: string, opener: string): Promise<Figure[]> {
    const browser = await launchBrowser();
    try {
      const viewport = { width: 640, height: 400 };
      const page = await openPage(browser, { viewport, preferences: MODEST });
      page.setDefaultTimeout(300_000);
      await signInAs(page, app.origin, 'employee');
      await page.goto(`${app.origin}/app/sample`);
      return await timeSteps(page, name, opener);
    } finally {
      await browser.close();
    }
  }

  try {
    return [
      ...(await enter('office.enter', '.ws-office .vk-btn-primary')),
      ...(await enter('office.enter.small', '.ws-other-offices button')),
    ];
  } finally {
    await app.close();
  }
}

async function timeSteps(page: Page, name: string, opener: string): Promise<Figure[]> {
  await page.evaluate(() => addEventListener('click', () => performance.mark('clicked'), true));
  await page.locator(opener).click();
  await microphone(page).waitFor();
  await page.evaluate(async () => {
    const place = () => document.querySelector('.velkari-map .self')?.getAttribute('transform');
    const standing = place();
    while (place() === standing) {
      dispatchEvent(new KeyboardEvent('keydown', { key: 's' }));
      await new Promise(requestAnimationFrame);
    }
    performance.mark('walking');
  });

  const [clicked = 0, ...ends] = await page.evaluate(
    (marks) => marks.map((mark) => performance.getEntriesByName(mark)[0]?.startTime ?? Number.NaN),
    ['clicked', ...Object.values(STEPS)],
  );
  const steps = Object.keys(STEPS).map((step, index) => ({
    name: `${name}.${step}`,
    value: (ends[index] ?? Number.NaN) - (ends[index - 1] ?? clicked),
    unit: 'ms',
  }));
  return [{ name, value: (ends.at(-1) ?? Number.NaN) - clicked, unit: 'ms' }, ...steps];
}

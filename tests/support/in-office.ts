import type { Page } from 'playwright';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';
import { takePage } from './used-pages.ts';

/** As little to draw as the preferences allow. */
export const MODEST = { quality: 'low', renderScale: 0.5, shadows: false, reducedMotion: true };

/** Keys that walk along the plan's axes in the isometric view. */
const WALKING_KEYS = { east: ['w', 'd'], west: ['a', 's'], north: ['w', 'a'] };

export const SMALL_WINDOW = { width: 720, height: 480 };

/** The fewest frames at which people still walk at their full speed. Loading keeps its own pace. */
export const IN_OFFICE = { perSecond: 20, whileShown: '.velkari-hud' };

/** Runs in the page, and gives it fewer frames. Glass is not blurred anew for each of them. */
export function paceFrames({ perSecond, whileShown }: typeof IN_OFFICE): void {
  const frameMs = 1000 / perSecond;
  const request = requestAnimationFrame.bind(window);
  const cancel = cancelAnimationFrame.bind(window);
  // Negative ids are timers.
  window.requestAnimationFrame = (draw) =>
    document.querySelector(whileShown)
      ? -window.setTimeout(() => draw(performance.now()), frameMs - (performance.now() % frameMs))
      : request(draw);
  window.cancelAnimationFrame = (id) => (id < 0 ? clearTimeout(-id) : cancel(id));

  const unblurred = new CSSStyleSheet();
  unblurred.replaceSync('*, ::before, ::backdrop { backdrop-filter: none !important }');
  document.adoptedStyleSheets.push(unblurred);
}

/** Computes no pixel of the office: without a graphics card, two people could only crawl. */
export async function openComputer(faults: string[], open = takePage): Promise<Page> {
  const page = await open({
    viewport: SMALL_WINDOW,
    preferences: MODEST,
  });
  page.on('pageerror', (fault) => faults.push(String(fault)));
  await page.addInitScript(skipDrawing);
  await page.addInitScript(paceFrames, IN_OFFICE);
  return page;
}

export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

export const microphone = (page: Page) => button(page, /^Microphone/);

export const voiceLine = (page: Page) => page.locator('.velkari-voice');

export const plateOf = (page: Page, name: string, ending = '') =>
  button(page, new RegExp(`^${name} · .*${ending}$`));

export function seesPeople(page: Page, count: number): Promise<void> {
  return page.getByText(`${count} here`, { exact: true }).waitFor();
}

export async function seesPlace(page: Page, place: string): Promise<void> {
  // Coming in and walking there each get their own time.
  const line = page.locator('.velkari-place');
  await line.waitFor();
  await line.getByText(place).waitFor();
}

/**
 * Walks until the own mark on the map has passed `goal` on that axis. The keys are pressed and
 * released inside the page: on a busy machine a message from outside would come metres too late.
 */
export async function walk(page: Page, way: keyof typeof WALKING_KEYS, goal: number) {
  await page.evaluate(
    async ({ keys, way, goal }) => {
      const press = (type: string) => {
        for (const key of keys) window.dispatchEvent(new KeyboardEvent(type, { key }));
      };
      const hasArrived = () => {
        const mark = document.querySelector<SVGPathElement>('.velkari-map .self');
        const { e: x = Number.NaN, f: y = Number.NaN } = mark?.transform.baseVal[0]?.matrix ?? {};
        return { east: x >= goal, west: x <= goal, north: -y >= goal }[way];
      };
      const deadline = performance.now() + 30_000;
      while (!hasArrived() && performance.now() < deadline) {
        press('keydown');
        await new Promise(requestAnimationFrame);
      }
      press('keyup');
      if (!hasArrived()) throw new Error(`The way ${way} to ${goal} is blocked.`);
    },
    { keys: WALKING_KEYS[way], way, goal },
  );
}

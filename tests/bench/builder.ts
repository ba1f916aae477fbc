import type { Page } from 'playwright';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figure.ts';
import { type Builder, startBuilding } from '#tests/support/in-builder.ts';
import { signInAs } from '#tests/support/sign-in.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';

const FRAMES = { perRun: 90, runs: 5 };

/** A piece for the floor, and one for desks, which has to look for what lies under the pointer. */
const DRAGGED = { 'builder.drag': 'Two-seat sofa', 'builder.drag.on-desks': 'laptop' };

/** Script per frame in the headquarters while a tile is dragged over it, beside standing still. */
export async function measure(): Promise<Figure[]> {
  const [app, browser] = await Promise.all([startApp(), launchBrowser()]);
  try {
    const page = await openPage(browser, { preferences: { quality: 'high', renderScale: 0.5 } });
    page.setDefaultTimeout(300_000);
    await page.addInitScript(skipDrawing);
    await signInAs(page, app.origin, 'owner');
    await page.goto(`${app.origin}/sample/hq`);
    const builder = await startBuilding(page);
    await page.addStyleTag({ content: '::before { backdrop-filter: none !important }' });
    // A still waits until all furniture has arrived.
    await builder.engine.evaluate((office) => office.captureStill('current', 16));

    const baseline = await scriptPerFrameMs(page, builder, false);
    const figures: Figure[] = [];
    for (const [name, piece] of Object.entries(DRAGGED)) {
      await page.getByRole('searchbox').fill(piece);
      const dataTransfer = await page.evaluateHandle(() => new DataTransfer());
      await page.locator('[draggable="true"]').first().dispatchEvent('dragstart', { dataTransfer });
      figures.push({
        name,
        value: await scriptPerFrameMs(page, builder, true),
        unit: 'ms',
        baseline,
      });
    }
    return figures;
  } finally {
    await Promise.all([browser.close(), app.close()]);
  }
}

/** By the thread's own clock, which stands still while the machine does something else. */
async function scriptPerFrameMs(page: Page, { engine }: Builder, isDragging: boolean) {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  async function scriptMs(): Promise<number> {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return (metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? Number.NaN) * 1000;
  }

  const runs: number[] = [];
  for (let run = 0; run < FRAMES.runs; run++) {
    const before = await scriptMs();
    await engine.evaluate(
      async (office, { frames, isDragging }) => {
        const canvas = document.querySelector('#world-canvas');
        for (let frame = 0; frame < frames; frame++) {
          const at = { clientX: 380 + frame * 6, clientY: 380 + 200 * Math.sin(frame / 7) };
          await new Promise((drawn) =>
            office.prepareScene().onAfterRenderObservable.addOnce(() => {
              if (isDragging) canvas?.dispatchEvent(new DragEvent('dragover', at));
              drawn(null);
            }),
          );
        }
      },
      { frames: FRAMES.perRun, isDragging },
    );
    runs.push(((await scriptMs()) - before) / FRAMES.perRun);
  }
  await devtools.detach();
  return Math.min(...runs);
}

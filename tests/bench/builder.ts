/*
 * Measures the script time that a frame costs in the headquarters while a new tile or a placed
 * piece is dragged about. `measure` prepares one page and takes the figure for standing still,
 * which is the baseline of all three drags. Each drag starts its gesture, lets `scriptPerFrameMs`
 * run `sweep` in the page, and then checks in the scene that something followed the pointer. The
 * drags share the page, so they run one after the other.
 */
import type { Page } from 'playwright';
import { startApp } from '#tests/support/app.ts';
import { type Builder, startBuilding } from '#tests/support/areas/in-builder.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { signInAs } from '#tests/support/sign-in.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';

type Movement = 'dragover' | 'pointermove' | null;

/**
 * A figure rests on five runs of 90 frames, each run giving its own mean per frame.
 */
const FRAMES = { perRun: 90, runs: 5 };

/** Script per frame in the headquarters while something is dragged over it, beside standing still. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const page = await openPage(browser, { preferences: { quality: 'high', renderScale: 0.5 } });
  page.setDefaultTimeout(120_000);
  // An init script only affects documents loaded after it is added, so it comes before the
  // navigation.
  await page.addInitScript(skipDrawing);
  await signInAs(page, app.origin, 'owner');
  await page.goto(`${app.origin}/sample/hq`);
  const builder = await startBuilding(page);
  await page.addStyleTag({ content: '::before { backdrop-filter: none !important }' });
  // A still waits until all furniture has arrived.
  await builder.engine.evaluate((office) => office.captureStill('current', 16));

  const baseline = await scriptPerFrameMs(page, builder, null);
  const values = {
    // It has to look for the desk under the pointer.
    'builder.drag.on-desks': await dragTile(page, builder, 'Desktop computer'),
    'builder.drag': await dragTile(page, builder, 'Two-seat sofa'),
    'builder.drag.placed': await dragPlacedPiece(page, builder),
  };
  return Object.entries(values).map(([name, value]) => ({ name, value, unit: 'ms', baseline }));
}

async function dragTile(page: Page, builder: Builder, name: string): Promise<number> {
  // The object has to live in the page, because a drag event made there cannot carry one from
  // Node.
  const dataTransfer = await page.evaluateHandle(() => new DataTransfer());
  await page.getByRole('searchbox').fill(name);
  await page.getByTitle(name, { exact: true }).dispatchEvent('dragstart', { dataTransfer });
  const ms = await scriptPerFrameMs(page, builder, 'dragover');
  // Without this check, a drag that the builder ignored would pass as a very cheap one.
  const isShown = await builder.engine.evaluate((office) =>
    office.prepareScene().getMeshByName('placement-preview')?.isEnabled(),
  );
  if (!isShown) throw new Error(`${name} did not follow the pointer.`);
  return ms;
}

async function dragPlacedPiece(page: Page, builder: Builder): Promise<number> {
  await page.getByRole('button', { name: 'Place near me' }).click();
  await page.getByRole('button', { name: 'Duplicate' }).waitFor();
  // Relies on the piece just placed being the last of the entities. Its position is kept as the
  // start for the check below.
  const piece = (await builder.office()).entities.at(-1);
  const { x = 0, z = 0 } = piece?.transform.position ?? {};
  await page.mouse.move(...(await builder.onPage([x, z])), { steps: 2 });
  // The button is still held when this method returns, so `measure` runs it as the last drag.
  await page.mouse.down();
  const ms = await scriptPerFrameMs(page, builder, 'pointermove');
  const now = await builder.engine.evaluate((office, id) => {
    const mesh = office.prepareScene().meshes.find((shown) => office.pieceOf(shown)?.id === id);
    return mesh?.getAbsolutePosition().asArray();
  }, piece?.id);
  // Only the way along the floor counts: indexes 0 and 2 are x and z, and the height is left out.
  // A mesh that is not found counts as not moved.
  const hasMoved = now && Math.hypot(now[0] - x, now[2] - z) > 1;
  if (!hasMoved) throw new Error('The piece did not follow the pointer.');
  return ms;
}

/** By the thread's own clock, which stands still while the machine does something else. */
async function scriptPerFrameMs(page: Page, { engine }: Builder, movement: Movement) {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  async function scriptMs(): Promise<number> {
    const { metrics } = await devtools.send('Performance.getMetrics');
    // The metric is a running total in seconds, so callers take the difference of two readings. A
    // growth of 0.18 s over 90 frames is 180 ms, or 2 ms per frame. A missing metric becomes `NaN`
    // and stays visible in the result.
    return (metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? Number.NaN) * 1000;
  }

  const runs: number[] = [];
  for (let run = 0; run < FRAMES.runs; run++) {
    const before = await scriptMs();
    await engine.evaluate(sweep, { frames: FRAMES.perRun, movement });
    runs.push(((await scriptMs()) - before) / FRAMES.perRun);
  }
  await devtools.detach();
  // The lowest run is taken because disturbances add script time to a run rather than remove it.
  return Math.min(...runs);
}

/** Runs in the page: from outside, a busy machine would not get a movement into every frame. */
async function sweep(office: WorldEngine, run: { frames: number; movement: Movement }) {
  const canvas = document.querySelector('#world-canvas');
  const Moved = run.movement === 'dragover' ? DragEvent : PointerEvent;
  const mouse = { pointerId: 1, pointerType: 'mouse', button: -1, buttons: 1 };
  for (let frame = 0; frame < run.frames; frame++) {
    // Over 90 frames x goes from 380 to 914 in steps of 6, while y swings by up to 200 about 380,
    // one full wave in some 44 frames. The pointer is thus at a new place in each frame.
    const at = { ...mouse, clientX: 380 + frame * 6, clientY: 380 + 200 * Math.sin(frame / 7) };
    // Each turn waits for a finished render before it sends one movement, which keeps movements
    // and frames one to one. Without a movement the loop only lets the same number of frames go
    // by.
    await new Promise((drawn) =>
      office.prepareScene().onAfterRenderObservable.addOnce(() => {
        if (run.movement) canvas?.dispatchEvent(new Moved(run.movement, at));
        drawn(null);
      }),
    );
  }
}

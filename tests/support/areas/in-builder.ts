/*
 * Lets a test build in the 3D office with a real mouse. `engineOf` digs the engine out of React's
 * tree; `startBuilding` opens build mode and returns actions that take floor positions. `onPage`
 * turns each position into a pixel through the camera's current matrix, and `settled` keeps
 * presses and readings behind the scene's last edit.
 */
import { Matrix, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { JSHandle, Page } from 'playwright';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';

interface Fiber {
  return: Fiber | null;
  memoizedProps: { value?: Partial<WorldEngine> } | null;
}

/** The page's own engine, which it hands to nobody but its components. */
export async function engineOf(page: Page): Promise<JSHandle<WorldEngine>> {
  await page.locator('.velkari-toast').waitFor({ state: 'attached' });
  return page.locator('.velkari-toast').evaluateHandle((element) => {
    // React stores an element's fiber under a key with a random ending, so only the start can be
    // matched.
    let fiber: Fiber | null = Object.entries(element).find(([key]) =>
      key.startsWith('__reactFiber'),
    )?.[1];
    // Climbs through the parents to the first whose `value` has `getWorld`, as a context
    // provider's props do.
    while (fiber && !fiber.memoizedProps?.value?.getWorld) fiber = fiber.return;
    return fiber?.memoizedProps?.value as WorldEngine;
  });
}

export type Builder = Awaited<ReturnType<typeof startBuilding>>;

type Spot = readonly [x: number, z: number];

/** Enters build mode as a person does, and gives the hand that works on the office's floor. */
export async function startBuilding(page: Page) {
  const engine = await engineOf(page);
  await page.locator('.velkari-company').click();
  await page.getByRole('button', { name: 'Build the office' }).click();
  await page.locator('.builder-tile').first().waitFor();

  /** Presses are not taken while an edit is on its way into the scene. */
  const settled = () =>
    engine.evaluate(async (office) => {
      await office.awaitSync();
      // Waits for one more drawn frame after the sync, so the matrix and the picture match the
      // edit.
      await new Promise((drawn) => office.prepareScene().onAfterRenderObservable.addOnce(drawn));
    });

  async function onPage([x, z]: Spot): Promise<[number, number]> {
    await settled();
    // Spread into plain numbers, which can leave the page; the matrix is rebuilt from them on this
    // side.
    const view = await engine.evaluate((office) => [
      ...office.prepareScene().getTransformMatrix().m,
    ]);
    const clipped = Vector3.TransformCoordinates(new Vector3(x, 0, z), Matrix.FromArray(view));
    const { width = 0, height = 0 } = page.viewportSize() ?? {};
    // Clip space runs from -1 to 1 with y upwards, pixels from the top left. In a viewport of 1280
    // by 800, clip (0.5, 0.5) becomes (960, 200). This takes the scene to fill the viewport.
    return [((1 + clipped.x) / 2) * width, ((1 - clipped.y) / 2) * height];
  }

  // Presses wherever the pointer already rests, so callers must first move it onto what is to be
  // dragged.
  async function dragTo(spot: Spot): Promise<void> {
    const end = await onPage(spot);
    await page.mouse.down();
    await page.mouse.move(...end, { steps: 8 });
    await page.mouse.up();
    await settled();
  }

  return {
    engine,
    onPage,
    async office(): Promise<WorldDocument> {
      await settled();
      return engine.evaluate((office) => office.getWorld() as WorldDocument);
    },
    async click(spot: Spot): Promise<void> {
      await page.mouse.click(...(await onPage(spot)));
    },
    async drag(from: Spot, to: Spot): Promise<void> {
      await page.mouse.move(...(await onPage(from)), { steps: 2 });
      await dragTo(to);
    },
    async bring(piece: string, to: Spot): Promise<void> {
      await page.getByRole('searchbox').fill(piece);
      // The hover puts the pointer on the first tile found, where `dragTo` then presses.
      await page.locator('.builder-tile > [draggable]').first().hover();
      await dragTo(to);
    },
  };
}

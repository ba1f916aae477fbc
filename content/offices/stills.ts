import { floorAreas } from '#rules/office/geometry/floor-geometry.ts';
import { edgesOf } from '#rules/office/geometry/plane.ts';
import type { WorldDocument, WorldFloor } from '#rules/office/world-document.ts';
import type { View } from '#tests/pages/office-scene.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';

/** Gives a PNG. Stills of one floor in a row share the work of building it. */
export type TakeStill = (world: WorldDocument, floor: WorldFloor, view: View) => Promise<Buffer>;

/** Of a length along the floor's diagonal, what the view from above shows of it. */
const FORESHORTENING = Math.sin(0.88);
/** For the back walls above the floor and the slab below it. */
const HEADROOM_M = 1.6;

/** Offices are drawn by the 3D engine, so their pictures are taken in a browser. */
export async function withStills(
  viewport: { width: number; height: number },
  work: (take: TakeStill) => Promise<void>,
): Promise<void> {
  await using app = await startApp({ page: 'tests/pages/office-scene.ts' });
  await using browser = await launchBrowser();
  const page = await openPage(browser, { viewport });
  await page.goto(app.origin);
  let shown: WorldFloor | undefined;
  await work(async (world, floor, view) => {
    if (floor !== shown) {
      await page.evaluate((office) => window.officeScene.open(office), onlyFloor(world, floor));
      shown = floor;
    }
    const backdrop = String(world.metadata.backgroundImage);
    const still = await page.evaluate((wanted) => window.officeScene.shoot(wanted), {
      backdrop,
      ...view,
    });
    return Buffer.from(still.pngBase64, 'base64');
  });
}

/** The whole floor from the south-west. */
export function overview(floor: WorldFloor): View {
  // How far up the picture each corner lies, measured on the floor.
  const depths = floorAreas(floor)
    .map(edgesOf)
    .flatMap(({ x0, x1, z0, z1 }) => [(x0 + z0) * Math.SQRT1_2, (x1 + z1) * Math.SQRT1_2]);
  const [near, far] = [Math.min(...depths), Math.max(...depths)];
  const { x, z } = floor.bounds;
  const shift = (((near + far) / 2) * Math.SQRT2 - x - z) / 2;
  return {
    half: ((far - near) * FORESHORTENING) / 2 + HEADROOM_M,
    target: [x + shift, floor.elevation + 1, z + shift],
  };
}

function onlyFloor(world: WorldDocument, floor: WorldFloor): WorldDocument {
  const isHere = ({ floorId }: { floorId: string }) => floorId === floor.id;
  return {
    ...world,
    floors: [floor],
    rooms: world.rooms.filter(isHere),
    walls: world.walls.filter(isHere),
    entities: world.entities.filter(isHere),
  };
}

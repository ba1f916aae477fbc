/*
 * Draws PNG stills of the world templates, without a page or a running app. For each template id
 * it builds the world, then walks its floors and writes one overview per floor, with three closer
 * cameras added on the floor where people arrive. All the shots go through the one `take` that
 * `withStills` hands in, so they share a 1280 by 800 frame.
 */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { overview, withStills } from '#content/offices/stills.ts';
import { drawUpTemplate } from '#content/offices/templates.ts';
import { WORLD_TEMPLATE_IDS } from '#rules/office/catalogue/templates.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { View } from '#tests/pages/office-scene.ts';

/** Every floor of every template as a whole, and what the three cameras show on arrival. */
export async function draw(folder: string): Promise<void> {
  await withStills({ width: 1280, height: 800 }, async (take) => {
    for (const id of WORLD_TEMPLATE_IDS) {
      const world = drawUpTemplate(id);
      const entrance = world.spawnPoints.find(({ id }) => id === world.settings.defaultSpawnPoint);
      for (const floor of world.floors) {
        // If no spawn point matches the default one, `entrance?.floorId` is undefined, matches no
        // floor, and only overviews are written.
        const arrival = entrance?.floorId === floor.id ? viewsAt(entrance.position) : {};
        for (const [name, view] of Object.entries({ [floor.id]: overview(floor), ...arrival })) {
          await writeFile(join(folder, `${id}-${name}.png`), await take(world, floor, view));
        }
      }
    }
  });
}

function viewsAt({ x, y, z }: Vec3): Record<string, View> {
  // An entrance at (10, 0, 5) puts the third-person eye at (7, 2.3, 2), looking at (10, 1.1, 5).
  // The eye-height camera looks along the same diagonal, towards positive x and z.
  return {
    isometric: { half: 6.8, target: [x, y + 0.7, z] },
    'third-person': { eye: [x - 3, y + 2.3, z - 3], target: [x, y + 1.1, z] },
    'eye-height': { eye: [x, y + 1.65, z], target: [x + 7, y + 1.05, z + 7] },
  };
}

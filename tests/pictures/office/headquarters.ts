/*
 * Saves the headquarters in seven pictures: three standpoints, each by day and by evening, and the
 * whole floor. `withPeopledOffice` supplies the world and a function that turns a world and a
 * standpoint into a PNG; the code here picks the views and names the files.
 */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { withPeopledOffice } from '#content/scenes/peopled-office.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { Standpoint } from '#tests/pages/office-pictures.ts';

const STANDPOINTS: Record<string, Standpoint> = {
  isometric: { camera: 'isometric', x: 3, z: 2.5, heading: 225 },
  'third-person': { camera: 'third-person', x: 6.3, z: 3.9, heading: 38 },
  'eye-height': { camera: 'first-person', x: 7.9, z: 4.3, heading: 42 },
};

/** The headquarters' ground floor as the engine shows it, with people, by day and by evening. */
export function draw(folder: string): Promise<void> {
  const save = (name: string, png: Buffer) => writeFile(join(folder, `${name}.png`), png);
  return withPeopledOffice({ width: 1600, height: 1000 }, async (shoot, day) => {
    for (const [name, standpoint] of Object.entries(STANDPOINTS)) {
      await save(`${name}-day`, await shoot(day, standpoint));
      await save(`${name}-evening`, await shoot(inTheEvening(day), standpoint));
    }
    await save('whole-floor', await shoot(day));
  });
}

/**
 * Copies the world with other light and background and leaves the original alone, as `day` is shot
 * again afterwards.
 */
function inTheEvening(world: WorldDocument): WorldDocument {
  const lighting = { ambient: 3, sun: 0.62, direction: { x: 0.7, y: -0.42, z: 0.56 } };
  return { ...world, lighting, metadata: { ...world.metadata, backgroundImage: 'midnight-kari' } };
}

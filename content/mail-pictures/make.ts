import { writePublicFile } from '#content/shared/public-folder.ts';
import { drawScene } from './draw-scene.ts';
import { SCENES } from './scenes.ts';

/** The pictures in the ready-made mail designs. JPEG, since not every mail program knows WebP. */
export async function make(): Promise<void> {
  for (const [name, scene] of Object.entries(SCENES))
    await writePublicFile(`/mail/${name}.jpg`, await drawScene(scene));
}

/*
 * Draws the pictures and the light one after another and writes each to its public address as soon
 * as it is done. The work comes from the drawing modules; this one only pairs results with
 * addresses. A failure ends the run and leaves the files written so far in place.
 */
import { writePublicFile } from '#content/shared/public-folder.ts';
import {
  backgroundPictureUrl,
  backgroundThumbUrl,
  WORLD_BACKGROUNDS,
} from '#rules/office/catalogue/backgrounds.ts';
import {
  PICTURE_SURFACES,
  STUDIO_ENVIRONMENT_URL,
  surfacePictureUrl,
} from '#rules/office/catalogue/surface-pictures.ts';
import { drawBackdrop } from './backdrops/backdrop-pictures.ts';
import { drawFloors } from './floors/floor-pictures.ts';
import { makeStudioEnvironment } from './studio-environment.ts';
import { drawSurface } from './textures/surface-textures.ts';

/** The repeating floor pictures, the backdrops with their thumbnails, and the studio's light. */
export async function make(): Promise<void> {
  for (const name of PICTURE_SURFACES) {
    await writePublicFile(surfacePictureUrl(name), await drawSurface(name));
  }
  for (const { id } of WORLD_BACKGROUNDS) {
    const address = backgroundPictureUrl(id);
    // Checked before drawing, since a picture without an address could not be written anywhere.
    if (!address) throw new Error(`The backdrop ${id} has no address`);
    const { picture, thumbnail } = await drawBackdrop(id);
    await writePublicFile(address, picture);
    await writePublicFile(backgroundThumbUrl(id), thumbnail);
  }
  for (const { url, picture } of await drawFloors()) await writePublicFile(url, picture);
  await writePublicFile(STUDIO_ENVIRONMENT_URL, await makeStudioEnvironment());
}

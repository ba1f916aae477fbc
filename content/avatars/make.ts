/*
 * Builds the models one after another and writes each as a GLB file, with the catalogue last, so a
 * failure leaves the index unwritten.
 */
import { writePublicFile } from '#content/shared/public-folder.ts';
import { WARDROBE_INDEX_FILE } from '#world/avatar/wardrobe.ts';
import { CATALOGUE, MODELS } from './models.ts';
import { toGlb } from './output/model-file.ts';

export async function make(): Promise<void> {
  for (const [address, model] of MODELS) await writePublicFile(address, await toGlb(model()));
  await writePublicFile(WARDROBE_INDEX_FILE, `${JSON.stringify(CATALOGUE, null, 2)}\n`);
}

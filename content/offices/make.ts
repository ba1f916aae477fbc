import sharp from 'sharp';
import { writePublicFile } from '#content/shared/public-folder.ts';
import { templateUrl, WORLD_TEMPLATE_IDS } from '#rules/office/catalogue/templates.ts';
import { overview, withStills } from './stills.ts';
import { drawUpTemplate, templateText } from './templates.ts';

/** Drawn larger than they are kept, which smooths thin legs and leaves. */
const DRAWN = { width: 1920, height: 1080 };
const PICTURES = [
  { ending: '.webp', width: 1280 },
  { ending: '-card.webp', width: 480 },
];

/** The documents first: they take a moment, the preview and card pictures beside them minutes. */
export async function make(): Promise<void> {
  const templates = WORLD_TEMPLATE_IDS.map((id) => [templateUrl(id), drawUpTemplate(id)] as const);
  for (const [address, world] of templates) await writePublicFile(address, templateText(world));

  await withStills(DRAWN, async (take) => {
    for (const [address, world] of templates) {
      const [ground] = world.floors;
      if (!ground) throw new Error(`${world.name} has no floor`);
      const still = await take(world, ground, overview(ground));
      for (const { ending, width } of PICTURES) {
        const picture = await sharp(still).resize(width).webp({ quality: 82 }).toBuffer();
        await writePublicFile(address.replace(/\.json$/, ending), picture);
      }
    }
  });
}

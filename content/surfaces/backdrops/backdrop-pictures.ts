/*
 * Turns a backdrop's id into a large JPEG and a small WebP. The id picks a seed and a scene
 * function, the scene fills a fresh painting, and sharp rasterises the painting's SVG.
 */
import sharp from 'sharp';
import { autumnCourtyard, emeraldGarden, jacarandaDusk, mistyMountains } from './green-scenes.ts';
import { copperCharcoal, midnightKari, urbanBlueHour } from './night-scenes.ts';
import { arabianOasis, coastalLagoon, sageCloudscape } from './open-scenes.ts';
import { Painting, WIDTH } from './painting.ts';

/** Each keeps its middle quiet, where the office stands, and its detail at the sides. */
const SCENES: Record<string, { seed: number; paint(painting: Painting): void }> = {
  'emerald-garden': { seed: 1, paint: emeraldGarden },
  'midnight-kari': { seed: 2, paint: midnightKari },
  'coastal-lagoon': { seed: 3, paint: coastalLagoon },
  'misty-mountains': { seed: 4, paint: mistyMountains },
  'arabian-oasis': { seed: 5, paint: arabianOasis },
  'jacaranda-dusk': { seed: 6, paint: jacarandaDusk },
  'autumn-courtyard': { seed: 7, paint: autumnCourtyard },
  'urban-blue-hour': { seed: 8, paint: urbanBlueHour },
  'sage-cloudscape': { seed: 9, paint: sageCloudscape },
  'copper-charcoal': { seed: 10, paint: copperCharcoal },
};

/** Half the way around a viewer, so it needs more than a screen's width. */
const PICTURE_WIDTH_PX = 3200;
const THUMBNAIL_WIDTH_PX = 320;
const SVG_DPI = 72;

/**
 * The fixed seed makes the scene's random draws repeat from run to run. An id without a scene
 * rejects before anything is painted.
 */
export async function drawBackdrop(id: string): Promise<{ picture: Buffer; thumbnail: Buffer }> {
  const scene = SCENES[id];
  if (!scene) throw new Error(`No scene is painted for the backdrop ${id}`);
  const painting = new Painting(scene.seed);
  scene.paint(painting);
  // 72 * 3200 / 1600 = 144 dpi, so the vectors are rasterised at full width instead of being
  // enlarged afterwards.
  const density = (SVG_DPI * PICTURE_WIDTH_PX) / WIDTH;
  const picture = await sharp(Buffer.from(painting.toSvg()), { density })
    .jpeg({ quality: 88, mozjpeg: true })
    .toBuffer();
  // Scaled down from the finished picture, which saves rendering the SVG twice.
  const thumbnail = await sharp(picture)
    .resize(THUMBNAIL_WIDTH_PX)
    .webp({ quality: 82 })
    .toBuffer();
  return { picture, thumbnail };
}

/*
 * Checks the finished pictures in the public folder: that terrazzo can be drawn again byte for
 * byte, that tiles repeat without a seam, and that backdrops end in even rows. Apart from the
 * terrazzo, the pictures are read as they lie on disk, so a changed painter shows here only after
 * they are made again.
 */
import { readFile } from 'node:fs/promises';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { publicPath } from '#content/shared/public-folder.ts';
import {
  backgroundPictureUrl,
  backgroundThumbUrl,
  WORLD_BACKGROUNDS,
} from '#rules/office/catalogue/backgrounds.ts';
import { PICTURE_SURFACES, surfacePictureUrl } from '#rules/office/catalogue/surface-pictures.ts';
import { drawSurface } from './textures/surface-textures.ts';
import { TILE_PX } from './textures/tile.ts';

// The bytes depend on the JPEG encoder as well as on the painter, so a change in either fails
// this.
test('a floor picture is made with the same bytes as the committed one', async () => {
  const committed = await readFile(publicPath(surfacePictureUrl('vkTerrazzo')));
  expect((await drawSurface('vkTerrazzo')).equals(committed)).toBe(true);
});

test.each(PICTURE_SURFACES)('%s meets itself without a seam', async (name) => {
  // The quarter turn makes columns into rows, so the same comparison covers the left and right
  // edges too.
  for (const turn of [0, 90]) {
    const grey = await sharp(publicPath(surfacePictureUrl(name)))
      .rotate(turn)
      .greyscale()
      .raw()
      .toBuffer();
    const stepBelow = (row: number) => {
      // The row after the last is the first, as it is when the tile repeats.
      const next = (row + 1) % TILE_PX;
      const line = grey.subarray(row * TILE_PX, (row + 1) * TILE_PX);
      return line.reduce(
        (sum, value, x) => sum + Math.abs(value - grey.readUInt8(next * TILE_PX + x)),
        0,
      );
    };
    const inside = Array.from({ length: TILE_PX - 1 }, (_, row) => stepBelow(row));
    // The step across the edge may be at most a fifth larger than the largest one inside: with
    // 5000 inside, it must stay below 6000.
    expect(stepBelow(TILE_PX - 1)).toBeLessThan(1.2 * Math.max(...inside));
  }
});

test.each(WORLD_BACKGROUNDS)(
  '$id has a thumbnail, and ends that a dome can stretch',
  async ({ id }) => {
    expect(await sharp(publicPath(backgroundThumbUrl(id))).metadata()).toMatchObject({
      format: 'webp',
    });
    const picture = sharp(publicPath(backgroundPictureUrl(id) ?? ''));
    const { data, info } = await picture.greyscale().raw().toBuffer({ resolveWithObject: true });
    // The top and bottom rows, each of which may vary by less than 8 grey levels.
    for (const row of [data.subarray(0, info.width), data.subarray(-info.width)]) {
      expect(Math.max(...row) - Math.min(...row)).toBeLessThan(8);
    }
  },
);

/*
 * Finds the painter for a surface's name, runs it and encodes the pixels as a JPEG picture.
 * Nothing is kept, so each call paints the tile anew.
 */
import sharp from 'sharp';
import type { PictureSurface } from '#rules/office/catalogue/surface-pictures.ts';
import { marble, pavers, stone, terrazzo } from './mineral-surfaces.ts';
import { carpet, grass, wool } from './soft-surfaces.ts';
import { TILE_PX, type Tile } from './tile.ts';
import { deck, oak } from './wood-surfaces.ts';

/** The office's light brightens everything, so these are darker than they should look. */
const SURFACE_TILES: Record<PictureSurface, () => Tile> = {
  vkOak: oak,
  // A carpet uses its seed and the two after it, so 1 and 5 give the two carpets no noise in
  // common.
  vkCarpetGrey: () => carpet('#a3a49d', 1),
  vkCarpetSage: () => carpet('#98a593', 5),
  vkWool: wool,
  vkTerrazzo: terrazzo,
  vkMarble: marble,
  vkStone: stone,
  vkPavers: pavers,
  vkDeck: deck,
  vkGrass: grass,
};

export function drawSurface(name: PictureSurface): Promise<Buffer> {
  // Has to match how `Tile` stores its pixels: three bytes each, without alpha.
  const raw = { width: TILE_PX, height: TILE_PX, channels: 3 } as const;
  return sharp(SURFACE_TILES[name]().pixels, { raw })
    .jpeg({ quality: 80, mozjpeg: true })
    .toBuffer();
}

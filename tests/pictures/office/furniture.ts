/*
 * Lays the thumbnails of the furniture catalogue out on numbered contact sheets of up to 35
 * pieces, each with its caption.
 */
import { join } from 'node:path';
import sharp from 'sharp';
import { addressesOf } from '#content/furniture/asset-record.ts';
import { CATALOGUE } from '#content/furniture/catalogue.ts';
import { THUMBNAIL_SIZE } from '#content/furniture/output/thumbnail.ts';
import { publicPath } from '#content/shared/public-folder.ts';

const COLUMNS = 7;
const ROWS = 5;
const CELL_HEIGHT = THUMBNAIL_SIZE + 16;

/** Contact sheets of the whole catalogue, from its thumbnails. */
export async function draw(folder: string): Promise<void> {
  const perSheet = COLUMNS * ROWS;
  for (let first = 0; first < CATALOGUE.length; first += perSheet) {
    // The index restarts on each sheet: 9 gives column 2 and row 1. `first` counts on through the
    // catalogue, so 35 makes `sheet-2`.
    const cells = CATALOGUE.slice(first, first + perSheet).flatMap(({ id, name }, index) => {
      const left = (index % COLUMNS) * THUMBNAIL_SIZE;
      const top = Math.floor(index / COLUMNS) * CELL_HEIGHT;
      // The caption starts 4 pixels above the thumbnail's lower edge and is 18 high, so it ends 2
      // pixels before the next row. It follows the thumbnail because later layers lie on top.
      return [
        { input: publicPath(addressesOf(id).thumbnail), left, top },
        { input: caption(`${id.slice(3)} ${name}`), left, top: top + THUMBNAIL_SIZE - 4 },
      ];
    });
    const size = { width: COLUMNS * THUMBNAIL_SIZE, height: ROWS * CELL_HEIGHT };
    await sharp({ create: { ...size, channels: 3, background: '#f3f1ea' } })
      .composite(cells)
      .toFile(join(folder, `sheet-${first / perSheet + 1}.png`));
  }
}

function caption(text: string): Buffer {
  return Buffer.from(
    `<svg width="${THUMBNAIL_SIZE}" height="18"><text x="50%" y="13" text-anchor="middle"
      font-family="sans-serif" font-size="12" fill="#444">${text}</text></svg>`,
  );
}

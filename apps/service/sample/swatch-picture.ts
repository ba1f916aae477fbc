/*
 * Builds a PNG by hand: one row of pixels is made from the colours, repeated over the whole
 * height, compressed and wrapped in chunks with checksums.
 */
import { crc32, deflateSync } from 'node:zlib';

/** A real picture: upright bands of colour, like swatches laid side by side. */
export function swatchPicture(...colours: string[]): Buffer {
  const [bandWidth, height] = [120, 360];
  // Six hex digits fill three bytes, so 360 bytes make the 120 pixels of a band.
  const bands = colours.map((colour) => Buffer.alloc(bandWidth * 3, colour, 'hex'));
  // PNG puts a filter byte before each row; 0 means unfiltered.
  const row = Buffer.concat([Buffer.of(0), ...bands]);
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 8, 2, 0, 0, 0]);
  header.writeUInt32BE(bandWidth * colours.length);
  header.writeUInt32BE(height, 4);
  return Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    pngChunk('IHDR', header),
    pngChunk('IDAT', deflateSync(Buffer.alloc(row.length * height, row), { level: 1 })),
    pngChunk('IEND', Buffer.alloc(0)),
  ]);
}

function pngChunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type), data]);
  const chunk = Buffer.concat([Buffer.alloc(4), body, Buffer.alloc(4)]);
  // The length counts the data alone, while the checksum covers the type as well.
  chunk.writeUInt32BE(data.length);
  chunk.writeUInt32BE(crc32(body), chunk.length - 4);
  return chunk;
}

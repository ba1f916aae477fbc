/*
 * Writes a PNG by hand: a header, the deflated pixel rows and an empty end, each framed by `chunk`
 * with its length and checksum.
 */
import { crc32, deflateSync } from 'node:zlib';

const COLOURS = ['2f5d50', '8aa393', 'e4d8c3', 'c98f5a', '7a4a32'];
const [STRIPE, HEIGHT] = [112, 140];

/** A PNG of five fabric colours side by side. */
export function swatchPicture(): Buffer {
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 8, 2, 0, 0, 0]);
  header.writeUInt32BE(STRIPE * COLOURS.length, 0);
  header.writeUInt32BE(HEIGHT, 4);
  // One row is a zero filter byte and 112 pixels of three bytes per colour: 1 + 5 × 112 × 3 = 1681
  // bytes.
  const row = `00${COLOURS.map((colour) => colour.repeat(STRIPE)).join('')}`;
  return Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(Buffer.from(row.repeat(HEIGHT), 'hex'))),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function chunk(name: string, data: Buffer): Buffer {
  const whole = Buffer.concat([Buffer.alloc(4), Buffer.from(name), data, Buffer.alloc(4)]);
  whole.writeUInt32BE(data.length, 0);
  // The checksum covers the name and the data, but not the length before them.
  whole.writeUInt32BE(crc32(whole.subarray(4, -4)), whole.length - 4);
  return whole;
}

import { Refusal } from '#service/frame/refusals.ts';

export type PictureType = 'image/png' | 'image/jpeg' | 'image/gif' | 'image/webp';

export interface Picture {
  type: PictureType;
  width: number;
  height: number;
}

type Size = [width: number, height: number];

interface Format {
  type: PictureType;
  /** Matches the first bytes, in hexadecimal. */
  signature: RegExp;
  sizeOf(content: Buffer): Size;
}

export const SIGNATURE_BYTES = 16;

const FORMATS: readonly Format[] = [
  {
    type: 'image/png',
    signature: /^89504e470d0a1a0a0000000d49484452/,
    sizeOf: (content) => [content.readUInt32BE(16), content.readUInt32BE(20)],
  },
  {
    type: 'image/gif',
    signature: /^474946383[79]61/,
    sizeOf: (content) => [content.readUInt16LE(6), content.readUInt16LE(8)],
  },
  { type: 'image/jpeg', signature: /^ffd8ff/, sizeOf: jpegSize },
  { type: 'image/webp', signature: /^52494646.{8}57454250565038(20|4c|58)/, sizeOf: webpSize },
];

/** By the first bytes: a file's name and its declared type are only the sender's word. */
export function pictureTypeOf(content: Buffer): PictureType | undefined {
  return formatOf(content)?.type;
}

/** Refuses what is no picture of these types, or has a side of more than `maxSide` pixels. */
export function checkPicture(
  content: Buffer,
  rules: { types?: readonly PictureType[]; maxSide?: number } = {},
): Picture {
  const { types = ['image/png', 'image/jpeg', 'image/webp'], maxSide = Infinity } = rules;
  const picture = findPicture(content);
  if (!picture || !types.includes(picture.type)) {
    throw new Refusal(400, 'FILE_CONTENT_MISMATCH', 'The file is not a picture of a known type.');
  }
  if (Math.max(picture.width, picture.height) > maxSide) {
    throw new Refusal(400, 'IMAGE_TOO_LARGE', `A side may have at most ${maxSide} pixels.`);
  }
  return picture;
}

export function findPicture(content: Buffer): Picture | undefined {
  const format = formatOf(content);
  if (!format) return undefined;
  try {
    const [width, height] = format.sizeOf(content);
    return width > 0 && height > 0 ? { type: format.type, width, height } : undefined;
  } catch (failure) {
    // It ends before it has told its size.
    if (failure instanceof RangeError) return undefined;
    throw failure;
  }
}

function formatOf(content: Buffer): Format | undefined {
  const start = content.toString('hex', 0, SIGNATURE_BYTES);
  return FORMATS.find(({ signature }) => signature.test(start));
}

/** Steps from segment to segment up to the frame's header; a thumbnail lies inside a segment. */
function jpegSize(content: Buffer): Size {
  let isOnItsSide = false;
  for (let at = 2; content.readUInt8(at) === 0xff; ) {
    const marker = content.readUInt8(at + 1);
    const isFrame = marker >> 4 === 0xc && ![0xc4, 0xc8, 0xcc].includes(marker);
    if (isFrame) {
      const [height, width] = [content.readUInt16BE(at + 5), content.readUInt16BE(at + 7)];
      return isOnItsSide ? [height, width] : [width, height];
    }
    const end = at + (marker === 0xff ? 1 : 2 + content.readUInt16BE(at + 2));
    if (marker === 0xe1) isOnItsSide ||= orientationIn(content.subarray(at + 4, end)) >= 5;
    at = end;
  }
  return [0, 0];
}

/** How a phone was held, from 1 to 8. Browsers turn the picture by it; from 5 on, by a quarter. */
function orientationIn(segment: Buffer): number {
  if (segment.toString('latin1', 0, 6) !== 'Exif\0\0') return 1;
  const facts = segment.subarray(6);
  const isLittleEndian = facts.toString('latin1', 0, 2) === 'II';
  const read = (at: number, bytes: number) =>
    isLittleEndian ? facts.readUIntLE(at, bytes) : facts.readUIntBE(at, bytes);
  try {
    const list = read(4, 4);
    const places = Array.from({ length: read(list, 2) }, (_, index) => list + 2 + index * 12);
    const place = places.find((at) => read(at, 2) === 0x0112);
    return place ? read(place + 8, 2) : 1;
  } catch (failure) {
    // Damaged facts leave the picture as it is stored.
    if (failure instanceof RangeError) return 1;
    throw failure;
  }
}

function webpSize(content: Buffer): Size {
  const coding = content.toString('latin1', 12, 16);
  if (coding === 'VP8X') return [content.readUIntLE(24, 3) + 1, content.readUIntLE(27, 3) + 1];
  if (coding === 'VP8L') {
    const bits = content.readUInt32LE(21);
    return [(bits & 0x3fff) + 1, ((bits >> 14) & 0x3fff) + 1];
  }
  return [content.readUInt16LE(26) & 0x3fff, content.readUInt16LE(28) & 0x3fff];
}

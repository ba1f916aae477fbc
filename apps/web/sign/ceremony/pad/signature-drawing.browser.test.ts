/*
 * Browser tests for the signature pad's helpers: initials, the text order of names in mixed
 * scripts, and uploaded pictures. Drawings are judged on a real canvas, by data URL or by single
 * pixels.
 */
import { expect, test } from 'vitest';
import { decodePicture, drawName, drawPicture, initialsOf, PAD } from './signature-drawing.ts';

test.each([
  [' noura  al saleh ', 'NAS'],
  ['a b c d e', 'ABCD'],
  ['نورة صالح', 'ن\u200cص'],
  ['', ''],
])('the initials of "%s" are "%s"', (name, initials) => {
  expect(initialsOf(name)).toBe(initials);
});

// The mark sets the direction of the name's first letters, right to left for the Arabic start and
// left to right for the Latin one. Drawing with or without it must come out the same.
test.each([
  ['د. ليلى Haddad', '\u202b'],
  ['Dr Ann ليلى حدّاد', '\u202a'],
])('the typed name "%s" is drawn in the order in which it was typed', (name, inThatOrder) => {
  const drawn = (text: string) => {
    const surface = Object.assign(document.createElement('canvas'), PAD).getContext('2d');
    if (!surface) throw new Error('Nothing to draw on.');
    drawName(surface, text);
    return surface.canvas.toDataURL();
  };
  expect(drawn(name)).toBe(drawn(inThatOrder + name));
});

test('a tall picture is fitted and centred; other types, sizes and false pictures are refused', async () => {
  const tall = new OffscreenCanvas(100, 900);
  tall.getContext('2d')?.fillRect(0, 0, 100, 900);
  const png = await tall.convertToBlob();
  const decode = (parts: BlobPart[], type = 'image/png') =>
    decodePicture(new File(parts, 'mine', { type }));
  expect(await decode([png], 'image/gif')).toBeNull();
  // Filled up to 2,097,153 bytes, one more than 2 MiB.
  expect(await decode([png, new Uint8Array(2_097_153 - png.size)])).toBeNull();
  expect(await decode(['no picture'])).toBeNull();

  const picture = await decode([png]);
  const surface = Object.assign(document.createElement('canvas'), PAD).getContext('2d');
  if (!picture || !surface) throw new Error('Nothing to draw.');
  drawPicture(surface, picture);
  const isInked = (x: number, y: number) => surface.getImageData(x, y, 1, 1).data[3] === 255;
  // The 100 by 900 picture shrinks to 20 by 180: x 290 to 309 and y 10 to 189 are inked, and the
  // pixels just outside stay clear.
  expect([isInked(290, 10), isInked(309, 189)]).toEqual([true, true]);
  expect([isInked(289, 10), isInked(300, 9), isInked(300, 190)]).toEqual([false, false, false]);
});

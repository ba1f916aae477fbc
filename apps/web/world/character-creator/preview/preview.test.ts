/*
 * Checks which shot a preview address leads to, and which outfit files are refused, without
 * opening a stage. One helper splits an address as the route would, another builds tiny model
 * files, and a third runs the two file checks in the order the review page uses.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { checkSelfContained, readOutfitFile } from './outfit-file.ts';
import { planShot } from './thumbnail-shot.ts';

function shotAt(address: string) {
  const { pathname, searchParams } = new URL(address, 'http://localhost/');
  // The path starts with a slash, so '/look/cafe' splits into an empty text, 'look' and 'cafe'.
  const [, kind = '', id = ''] = pathname.split('/');
  return planShot(kind, id, searchParams);
}

test.each([
  ['hair/hair-short', { appearance: { presetId: 'business', hair: 'short' }, isStill: true }],
  ['top/none', { appearance: { wardrobe: { top: null, outerwear: 'outerwear-blazer' } } }],
  ['look/unheard-of', { appearance: { presetId: 'business' } }],
  [
    'look/gulf?hair=curls&headwear=none',
    { appearance: { hair: 'curls', wardrobe: { headwear: null } } },
  ],
  ['look/cafe?hair=braids', { appearance: { hair: 'curls', hairItemId: 'braids' } }],
  ['look/cafe?top=Top-Shirt', { appearance: { wardrobe: { top: 'top-tee' } } }],
  ['look/cafe?action=wave&angle=left', { action: 'wave', isStill: false, viewpoint: { alpha: 0 } }],
  ['look/cafe?action=run', { action: 'idle', isStill: true }],
  [
    'look/cafe?outfit=suit',
    { appearance: { outfitId: 'suit' }, viewpoint: { radius: 3.15 }, isStill: false },
  ],
])('the preview of %s', (address, shot) => {
  // Compares only the fields a row names, so a row can leave out the rest of the shot.
  expect(shotAt(address)).toMatchObject(shot);
});

test.each([
  ['outfit/suit', 'Unknown thumbnail kind outfit'],
  ['hair/mullet', 'Unknown hair style mullet'],
  ['skin/green', 'Unknown skin tint green'],
])('%s is refused', (address, message) => {
  expect(() => shotAt(address)).toThrow(message);
});

/**
 * Writes just the parts of the header that are read: the magic at 0 and the JSON length at 12,
 * with the JSON from 20. The padding makes an empty description 8 bytes long, so the file has 28,
 * the smallest size accepted. A declared length of 9 then points to byte 29 and counts as cut off.
 */
function modelFile(description: object, declaredLength?: number) {
  const json = Buffer.from(JSON.stringify(description).padEnd(8));
  const header = Buffer.alloc(20);
  header.write('glTF');
  header.writeUInt32LE(declaredLength ?? json.length, 12);
  return Buffer.concat([header, json]);
}

async function review(content: Buffer, expectedDigest: string | null = null): Promise<string> {
  const file = new Blob([new Uint8Array(content)]);
  const { bytes, digest } = await readOutfitFile(file, expectedDigest);
  checkSelfContained(bytes);
  return digest;
}

const EMBEDDED_ONLY = 'Use embedded, uncompressed GLB resources.';

// Each row passes the checks that come before its own. The 27 bytes start with the right magic and
// fail by size alone, while 40 zero bytes are long enough but lack the magic.
test.each([
  ['too large', Buffer.alloc(64 * 1024 * 1024 + 1), 'Maximum outfit size is 64 MiB.'],
  ['too short', modelFile({}).subarray(0, 27), 'Invalid GLB.'],
  ['of another format', Buffer.alloc(40), 'Invalid GLB.'],
  ['cut off', modelFile({}, 9), 'Invalid GLB JSON.'],
  ['naming a buffer', modelFile({ buffers: [{ uri: 'a.bin' }] }), EMBEDDED_ONLY],
  ['naming a picture', modelFile({ images: [{}, { uri: '//elsewhere/a.png' }] }), EMBEDDED_ONLY],
  ['in need of a decoder', modelFile({ extensionsRequired: ['packed'] }), EMBEDDED_ONLY],
])('an outfit file that is %s is refused', async (_, content, message) => {
  await expect(review(content)).rejects.toThrow(message);
});

test('an outfit file must be the version that was asked for', async () => {
  // A buffer without an address and an empty list of extensions must both pass. The file refused
  // below differs in content, and so in digest.
  const content = modelFile({ buffers: [{}], extensionsRequired: [] });
  const digest = createHash('sha256').update(content).digest('hex');
  expect(await review(content, digest)).toBe(digest);
  await expect(review(modelFile({}), digest)).rejects.toThrow('SHA256 mismatch');
});

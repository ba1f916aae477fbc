import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import * as fontkit from 'fontkit';

export const ARABIC = /\p{scx=Arab}/u;
const GREEK = /\p{sc=Grek}/u;
const ARABIC_FONT = 'ibm-plex-sans-arabic/files/ibm-plex-sans-arabic-arabic';
/** The first one that has a letter writes it. */
const OTHER_FONTS = [
  'geist-sans/files/geist-sans-latin',
  'ibm-plex-sans/files/ibm-plex-sans-cyrillic',
  'ibm-plex-sans/files/ibm-plex-sans-cyrillic-ext',
  'ibm-plex-sans/files/ibm-plex-sans-greek',
  'ibm-plex-sans/files/ibm-plex-sans-vietnamese',
  'ibm-plex-sans/files/ibm-plex-sans-latin-ext',
];

export interface Face {
  file: Buffer;
  has(letter: string): boolean;
  /** From left to right, with the place of each letter. */
  layout(run: string): fontkit.GlyphRun;
}

let loading: Promise<[arabic: Face, ...others: Face[]]> | undefined;

export function loadFaces() {
  loading ??= Promise.all([loadFace(ARABIC_FONT), ...OTHER_FONTS.map(loadFace)]);
  return loading;
}

async function loadFace(font: string): Promise<Face> {
  // Only .woff can be embedded.
  const path = createRequire(import.meta.url).resolve(`@fontsource/${font}-400-normal.woff`);
  const file = await readFile(path);
  const parsed = fontkit.create(file);
  if ('fonts' in parsed) throw new Error(`${path} holds several fonts.`);
  return {
    file,
    has: (letter) => parsed.hasGlyphForCodePoint(letter.codePointAt(0) ?? 0),
    layout: (run) => parsed.layout(run),
  };
}

export function faceFor(letter: string, [arabic, ...others]: readonly Face[]): Face | undefined {
  if (ARABIC.test(letter)) return arabic?.has(letter) ? arabic : undefined;
  // The first font has a few Greek letters, which would stand out in a name.
  const candidates = GREEK.test(letter) ? others.toReversed() : others;
  return candidates.find((face) => face.has(letter));
}

import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import type { PDFDocument, PDFPage } from '@cantoo/pdf-lib';
import createBidi from 'bidi-js';
import * as fontkit from 'fontkit';

const ARABIC = /\p{scx=Arab}/u;
const RUNS = /\p{scx=Arab}+|\P{scx=Arab}+/gu;
const UNSEEN = /[\s\p{Default_Ignorable_Code_Point}]/u;
const FONT_FILES = {
  latin: '@fontsource/geist-sans/files/geist-sans-latin-400-normal.woff',
  arabic: '@fontsource/ibm-plex-sans-arabic/files/ibm-plex-sans-arabic-arabic-400-normal.woff',
};
const bidi = createBidi();

export type Pen = Awaited<ReturnType<typeof createPen>>;

/** Writes single lines in Latin and Arabic letters, joined and ordered as a browser shows them. */
export async function createPen(pdf: PDFDocument) {
  pdf.registerFontkit(fontkit);
  // Only .woff can be embedded, and only as a subset does every reader show it.
  const latin = await pdf.embedFont(await readFont('latin'), { subset: true });
  const arabic = await pdf.embedFont(await readFont('arabic'), { subset: true });

  const runsOf = (text: string) =>
    Array.from(inVisualOrder(text).matchAll(RUNS), ([run]) =>
      // The font engine joins Arabic in reading order, and turns it round again itself.
      ARABIC.test(run) ? { font: arabic, run: [...run].reverse().join('') } : { font: latin, run },
    );

  return {
    widthOf: (text: string, size: number) =>
      runsOf(text).reduce((sum, { font, run }) => sum + font.widthOfTextAtSize(run, size), 0),
    /** `x` is the left end and `y` the baseline. */
    write(page: PDFPage, text: string, { x, y, size }: { x: number; y: number; size: number }) {
      let left = x;
      for (const { font, run } of runsOf(text)) {
        page.drawText(run, { font, size, x: left, y });
        left += font.widthOfTextAtSize(run, size);
      }
    },
  };
}

/** The letters that would be drawn as empty boxes. */
export async function unwritableLettersIn(text: string): Promise<Set<string>> {
  const [latin, arabic] = await Promise.all([readFont('latin'), readFont('arabic')]);
  const fonts = { latin: fontkit.create(latin), arabic: fontkit.create(arabic) };
  const letters = [...new Set(text)].filter((letter) => {
    const font = ARABIC.test(letter) ? fonts.arabic : fonts.latin;
    const hasGlyph = !('fonts' in font) && font.hasGlyphForCodePoint(letter.codePointAt(0) ?? 0);
    return !hasGlyph && !UNSEEN.test(letter);
  });
  return new Set(letters);
}

export function isRightToLeft(text: string): boolean {
  return bidi.getEmbeddingLevels(text).paragraphs[0]?.level === 1;
}

function readFont(script: keyof typeof FONT_FILES): Promise<Buffer> {
  return readFile(createRequire(import.meta.url).resolve(FONT_FILES[script]));
}

function inVisualOrder(text: string): string {
  const order = bidi.getEmbeddingLevels(text);
  const mirrored = bidi.getMirroredCharactersMap(text, order.levels);
  return bidi
    .getReorderedIndices(text, order)
    .map((index) => mirrored.get(index) ?? text[index])
    .join('');
}

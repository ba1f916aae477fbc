import type { PDFDocument, PDFFont, PDFPage } from '@cantoo/pdf-lib';
import createBidi from 'bidi-js';
import * as fontkit from 'fontkit';
import { ARABIC, faceFor, loadFaces } from './writable-letters.ts';

const UNSEEN = /[\s\p{Default_Ignorable_Code_Point}]/u;
const bidi = createBidi();

export type Pen = Awaited<ReturnType<typeof createPen>>;

/** Writes single lines, joined and ordered as a browser shows them. */
export async function createPen(pdf: PDFDocument) {
  pdf.registerFontkit(fontkit);
  const faces = await loadFaces();
  // Only as a subset does every reader show a font.
  const embedded = faces.map(({ file }) => pdf.embedFont(file, { subset: true }));
  const fonts = new Map((await Promise.all(embedded)).map((font, at) => [faces[at], font]));

  function runsOf(text: string) {
    const runs: { font: PDFFont; run: string; isArabic: boolean }[] = [];
    for (const letter of inVisualOrder(withPlainHyphens(text))) {
      const font = fonts.get(faceFor(letter, faces) ?? faces[1]);
      if (!font) throw new Error('There is no font.');
      const last = runs.at(-1);
      if (last?.font === font) last.run += letter;
      else runs.push({ font, run: letter, isArabic: ARABIC.test(letter) });
    }
    return runs.map(({ font, run, isArabic }) => ({
      font,
      // The font engine joins Arabic in reading order, and turns it round again itself.
      run: isArabic ? [...run].reverse().join('') : run,
    }));
  }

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
  const faces = await loadFaces();
  const letters = [...new Set(withPlainHyphens(text))];
  return new Set(letters.filter((letter) => !faceFor(letter, faces) && !UNSEEN.test(letter)));
}

export function isRightToLeft(text: string): boolean {
  return bidi.getEmbeddingLevels(text).paragraphs[0]?.level === 1;
}

/** Pasted text has hyphens that never end a line; no font has them. */
function withPlainHyphens(text: string): string {
  return text.replaceAll('\u2011', '-');
}

function inVisualOrder(text: string): string {
  const order = bidi.getEmbeddingLevels(text);
  const mirrored = bidi.getMirroredCharactersMap(text, order.levels);
  return bidi
    .getReorderedIndices(text, order)
    .map((index) => mirrored.get(index) ?? text[index])
    .join('');
}

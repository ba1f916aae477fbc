/*
 * Writes a run glyph by glyph, so that each mark gets the height its font lays down. `face`
 * supplies the places and widths, `font` the codes to show, and both must describe the same glyphs
 * in the same order.
 */
import {
  beginText,
  endText,
  type PDFFont,
  PDFHexString,
  type PDFPage,
  popGraphicsState,
  pushGraphicsState,
  setFillingGrayscaleColor,
  setFontAndSize,
  setTextMatrix,
  showText,
} from '@cantoo/pdf-lib';
import type { Face } from './writable-letters.ts';

const UNITS_PER_SIZE = 1000;

interface Place {
  font: PDFFont;
  face: Face;
  size: number;
  x: number;
  y: number;
}

export function hasMarks(run: string): boolean {
  return /\p{M}/u.test(run);
}

/** `drawText` sets all marks to one height, where a vowel below its letter reads as another above. */
export function drawWithMarks(page: PDFPage, run: string, { font, face, size, x, y }: Place): void {
  const { glyphs, positions } = face.layout(run);
  // Four hex digits make one glyph's code, and its index also finds the position and width.
  const codes = font.encodeText(run).asString().match(/.{4}/g) ?? [];
  const scale = size / UNITS_PER_SIZE;
  let left = x;
  const drawn = codes.flatMap((code, at) => {
    const { xOffset = 0, yOffset = 0 } = positions[at] ?? {};
    // The offset moves this glyph alone, while `left` advances by the plain width. At size 12, an
    // offset of 500 units is 6 points.
    const place = setTextMatrix(1, 0, 0, 1, left + xOffset * scale, y + yOffset * scale);
    left += (glyphs[at]?.advanceWidth ?? 0) * scale;
    return [place, showText(PDFHexString.of(code))];
  });
  const key = page.node.newFontDictionary(font.name, font.ref);
  page.pushOperators(
    pushGraphicsState(),
    setFillingGrayscaleColor(0),
    beginText(),
    setFontAndSize(key, size),
    ...drawn,
    endText(),
    popGraphicsState(),
  );
}

import type { PDFDocument, PDFFont, PDFPage } from '@cantoo/pdf-lib';
import createBidi from 'bidi-js';
import { withoutDirections } from '#rules/texts/bidi.ts';
import { copyableLetters } from './copyable-letters.ts';
import { drawWithMarks, hasMarks } from './vowel-marks.ts';
import { ARABIC, type Face, faceFor, loadFaces } from './writable-letters.ts';

const UNSEEN = /[\s\p{Default_Ignorable_Code_Point}]/u;
const bidi = createBidi();

export type Pen = Awaited<ReturnType<typeof createPen>>;

/** Where a line stands in its paragraph; `end` lies behind its last letter. */
interface Span {
  start: number;
  end: number;
  width: number;
}

export interface Line {
  width: number;
  /** As its whole paragraph reads, whatever this line begins with. */
  isRightToLeft: boolean;
  /** It ends inside a word that is longer than a line. */
  cutsWord: boolean;
  /** `x` is the left end and `y` the baseline. */
  write(page: PDFPage, at: { x: number; y: number }): void;
}

/** Writes text, joined and ordered as a browser shows it. */
export async function createPen(pdf: PDFDocument) {
  pdf.registerFontkit(copyableLetters);
  const faces = await loadFaces();
  // Only as a subset does every reader show a font.
  const embedded = faces.map(({ file }) => pdf.embedFont(file, { subset: true }));
  const fonts = new Map((await Promise.all(embedded)).map((font, at) => [faces[at], font]));

  function runsOf(inVisualOrder: string) {
    const runs: { font: PDFFont; face: Face; run: string; isArabic: boolean }[] = [];
    for (const letter of inVisualOrder) {
      const face = faceFor(letter, faces) ?? faces[1];
      const font = fonts.get(face);
      if (!face || !font) throw new Error('There is no font.');
      const last = runs.at(-1);
      if (last?.font === font) last.run += letter;
      else runs.push({ font, face, run: letter, isArabic: ARABIC.test(letter) });
    }
    return runs.map(({ run, isArabic, ...drawn }) => ({
      ...drawn,
      // The font engine joins Arabic in reading order, and turns it round again itself.
      run: isArabic ? [...run].reverse().join('') : run,
    }));
  }

  const known = new Map<string, number>();
  /** Of a word or a letter at size 1, measured only once: a text is tried in many sizes. */
  function widthOf(part: string): number {
    let width = known.get(part);
    if (width === undefined) {
      const runs = runsOf(orderOf(part).inVisualOrder(0, part.length));
      width = runs.reduce((sum, { font, run }) => sum + font.widthOfTextAtSize(run, 1), 0);
      known.set(part, width);
    }
    return width;
  }

  function linesOfParagraph(text: string, size: number, room: number): Line[] {
    const paragraph = orderOf(text);
    return breakLines(text, room / size, widthOf).map(({ start, end, width }) => ({
      width: width * size,
      isRightToLeft: paragraph.isRightToLeft,
      cutsWord: /^\S/.test(text.slice(end)),
      write(page, { x, y }) {
        let left = x;
        for (const { font, face, run } of runsOf(paragraph.inVisualOrder(start, end))) {
          if (hasMarks(run)) drawWithMarks(page, run, { font, face, size, x: left, y });
          else page.drawText(run, { font, size, x: left, y });
          left += font.widthOfTextAtSize(run, size);
        }
      },
    }));
  }

  return {
    canWrite: (text: string) => unwritableAmong(text, faces).length === 0,
    /** Broken between words, and inside one only when it is longer than `room`. */
    linesOf: (text: string, size: number, room = Number.POSITIVE_INFINITY): Line[] =>
      withPlainHyphens(text)
        .split(/\r?\n/)
        .flatMap((line) => linesOfParagraph(line.trim().replace(/\s+/g, ' '), size, room)),
  };
}

/** The letters that would be drawn as empty boxes. */
export async function unwritableLettersIn(text: string): Promise<Set<string>> {
  return new Set(unwritableAmong(text, await loadFaces()));
}

function unwritableAmong(text: string, faces: Awaited<ReturnType<typeof loadFaces>>): string[] {
  const letters = [...new Set(withPlainHyphens(text))];
  return letters.filter((letter) => !faceFor(letter, faces) && !UNSEEN.test(letter));
}

/** Pasted text has hyphens of its own, among them one that never ends a line; no font has them. */
function withPlainHyphens(text: string): string {
  return text.replace(/[\u2010\u2011]/g, '-');
}

/** As its letters stand from left to right. */
export function inVisualOrder(text: string): string {
  return orderOf(text).inVisualOrder(0, text.length);
}

function breakLines(text: string, room: number, widthOf: (part: string) => number): Span[] {
  const lines: Span[] = [];
  for (const { index: start, 0: word } of text.matchAll(/\S+/g)) {
    const end = start + word.length;
    const width = widthOf(word);
    const added = widthOf(' ') + width;
    const last = lines.at(-1);
    if (last && last.width + added <= room) {
      last.end = end;
      last.width += added;
    } else if (width <= room) lines.push({ start, end, width });
    else lines.push(...cutWord({ start, end, width }, room, (at) => widthOf(text.charAt(at))));
  }
  return lines.length > 0 ? lines : [{ start: 0, end: 0, width: 0 }];
}

function cutWord({ start, end }: Span, room: number, widthAt: (at: number) => number): Span[] {
  const pieces: Span[] = [];
  for (let at = start; at < end; at++) {
    const last = pieces.at(-1);
    const width = widthAt(at);
    if (last && last.width + width <= room) {
      last.end++;
      last.width += width;
    } else pieces.push({ start: at, end: at + 1, width });
  }
  return pieces;
}

/** Found before a paragraph is broken, or a line that begins in the other script would turn round. */
function orderOf(paragraph: string) {
  const order = bidi.getEmbeddingLevels(paragraph);
  const mirrored = bidi.getMirroredCharactersMap(paragraph, order.levels);
  return {
    isRightToLeft: order.paragraphs[0]?.level === 1,
    // What sets a name apart has done its work by then, and would leave a gap.
    inVisualOrder: (start: number, end: number) =>
      withoutDirections(
        bidi
          .getReorderedIndices(paragraph, order, start, end - 1)
          .slice(start, end)
          .map((index) => mirrored.get(index) ?? paragraph[index])
          .join(''),
      ),
  };
}

/*
 * Fits a text into a box and writes it line by line. The pen breaks the text at a given size, and
 * the size shrinks until the lines fit.
 */
import type { PDFPage } from '@cantoo/pdf-lib';
import type { Box } from './boxes.ts';
import type { Line, Pen } from './pdf-writing.ts';

const SMALLEST_SIZE = 2;
const LINE_HEIGHT = 1.25;

interface Setting {
  largestSize: number;
  /** Else in the middle. */
  fromTop?: boolean;
  /** Else where its script begins. */
  place?: 'centre' | 'right';
}

/** Smaller until all of it fits: nothing that was agreed may be cut off. */
export function writeInBox(
  page: PDFPage,
  pen: Pen,
  text: string,
  box: Box,
  { largestSize, fromTop, place }: Setting,
): void {
  // One line may fill the box at most: a height of 10 allows a size of 8.
  let size = Math.min(largestSize, box.height / LINE_HEIGHT);
  let lines = pen.linesOf(text, size, box.width);
  // The 0.01 absorbs rounding, since a single line can fill the height exactly.
  const overflows = () =>
    lines.length * size * LINE_HEIGHT > box.height + 0.01 || lines.some((line) => line.cutsWord);
  // Stops at the first size of 2 or less, so 2.1 may still become 1.89.
  while (size > SMALLEST_SIZE && overflows()) {
    size *= 0.9;
    lines = pen.linesOf(text, size, box.width);
  }
  const height = lines.length * size * LINE_HEIGHT;
  const top = box.y + (fromTop ? box.height : (box.height + height) / 2);
  const leftOf = ({ width, isRightToLeft }: Line) => {
    const room = box.width - width;
    if (place === 'centre') return room / 2;
    return place === 'right' || isRightToLeft ? room : 0;
  };
  for (const [index, line] of lines.entries())
    line.write(page, {
      x: box.x + leftOf(line),
      y: top - (index * LINE_HEIGHT + 0.95) * size,
    });
}

import { concatTransformationMatrix, type PDFPage, pushGraphicsState } from '@cantoo/pdf-lib';

/** In points, from a bottom left corner. */
export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Around two corners in any order, once a matrix has moved them. */
export function boundsOf(
  [x1 = 0, y1 = 0, x2 = 0, y2 = 0]: readonly number[],
  [a = 1, b = 0, c = 0, d = 1, e = 0, f = 0]: readonly number[] = [],
): Box {
  const xs = [x1, x2].flatMap((x) => [y1, y2].map((y) => a * x + c * y + e));
  const ys = [x1, x2].flatMap((x) => [y1, y2].map((y) => b * x + d * y + f));
  const [x, y] = [Math.min(...xs), Math.min(...ys)];
  return { x, y, width: Math.max(...xs) - x, height: Math.max(...ys) - y };
}

/** 0, 90, 180 or 270. Readers take any other angle for none. */
export function quarterTurn(angle: number): number {
  return angle % 90 === 0 ? ((angle % 360) + 360) % 360 : 0;
}

/**
 * Until the next `popGraphicsState`, what is drawn stands upright in a part of the page that is seen
 * turned. Gives that part as it is seen, from its own corner.
 */
export function enterTurned(page: PDFPage, { x, y, width: w, height: h }: Box, turn: number): Box {
  const matrices: Record<number, Parameters<typeof concatTransformationMatrix>> = {
    90: [0, 1, -1, 0, x + w, y],
    180: [-1, 0, 0, -1, x + w, y + h],
    270: [0, -1, 1, 0, x, y + h],
  };
  page.pushOperators(
    pushGraphicsState(),
    concatTransformationMatrix(...(matrices[turn] ?? [1, 0, 0, 1, x, y])),
  );
  const [width, height] = turn === 90 || turn === 270 ? [h, w] : [w, h];
  return { x: 0, y: 0, width, height };
}

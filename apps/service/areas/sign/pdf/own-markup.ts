/*
 * Draws an annotation as one SVG path, made from its own entries. Its subtype picks the points: a
 * unit shape stretched over each marked text line or over the rectangle, or the annotation's own
 * coordinates. By the same subtype the path is then closed, filled or only stroked. A subtype
 * without points leaves the page untouched.
 */
import { BlendMode, grayscale, LineCapStyle, type PDFDict, type PDFPage } from '@cantoo/pdf-lib';
import { boundsOf } from './boxes.ts';
import { colorOf, entry, listOf, numberOf, numbersIn, textOf } from './pdf-entries.ts';

type Point = readonly [x: number, y: number];

/**
 * 48 points round the middle of a unit square, so that `fit` can stretch them into any ellipse:
 * step 0 gives [1, 0.5] and step 12 gives [0.5, 1]. The first is not repeated at the end, because
 * the path is closed.
 */
const CIRCLE = Array.from({ length: 48 }, (_, step): Point => {
  const angle = (step / 24) * Math.PI;
  return [0.5 + Math.cos(angle) / 2, 0.5 + Math.sin(angle) / 2];
});
const SQUARE: Point[] = [
  [0, 0],
  [1, 0],
  [1, 1],
  [0, 1],
];

/** A struck-out clause, ink or a shape without a picture: readers draw it from its points. */
export function drawMarkup(page: PDFPage, markup: PDFDict): void {
  const kind = textOf(entry(markup, 'Subtype'));
  const border = entry(entry(markup, 'BS'), 'W') ?? listOf(entry(markup, 'Border'))[2];
  const borderWidth = numberOf(border, 1);
  // A stroke without points would leave a bare M in the path.
  const lines = linesOf(markup, kind, borderWidth).filter((line) => line.length > 0);
  if (lines.length === 0) return;
  const isMarker = kind === 'Highlight';
  const isClosed = isMarker || ['Square', 'Circle', 'Polygon'].includes(kind);
  // An empty C is still an entry: it gives no ink, while a missing one gives black.
  const ink = entry(markup, 'C') ? colorOf(entry(markup, 'C')) : grayscale(0);
  const filling = isClosed ? colorOf(entry(markup, 'IC')) : undefined;
  const opacity = Math.min(Math.max(numberOf(entry(markup, 'CA'), 1), 0), 1);
  // The library turns SVG's downward y round, so y is negated beforehand: a point at 10, 700 is
  // written as 10.00,-700.00 and lands at 700 again.
  const point = ([x, y]: Point) => `${x.toFixed(2)},${(-y).toFixed(2)}`;
  // All lines share one path and are painted at once, so marks that overlap are not multiplied
  // twice.
  const path = lines.map((line) => `M${line.map(point).join('L')}${isClosed ? 'Z' : ''}`);
  page.drawSvgPath(path.join(''), {
    ...{ x: 0, y: 0, opacity, borderOpacity: opacity, borderWidth },
    color: isMarker ? ink : filling,
    borderColor: isMarker || borderWidth === 0 ? undefined : ink,
    borderLineCap: LineCapStyle.Round,
    blendMode: isMarker ? BlendMode.Multiply : undefined,
  });
}

function linesOf(markup: PDFDict, kind: string, borderWidth: number): Point[][] {
  const numbers = (key: string) => numbersIn(entry(markup, key));
  const overText = (shape: Point[]) => cornersOfText(markup).map((one) => fit(shape, one));
  // The border of a shape lies within its place.
  const within = (shape: Point[]) => fit(shape, numbers('Rect'), borderWidth / 2);
  switch (kind) {
    case 'StrikeOut':
      return overText(acrossAt(0.5));
    case 'Underline':
    case 'Squiggly':
      return overText(acrossAt(0.08));
    case 'Highlight':
      return overText(SQUARE);
    case 'Ink':
      return listOf(entry(markup, 'InkList')).map((stroke) => pointsOf(numbersIn(stroke)));
    case 'Line':
      return [pointsOf(numbers('L'))];
    case 'PolyLine':
    case 'Polygon':
      return [pointsOf(numbers('Vertices'))];
    case 'Square':
      return [within(SQUARE)];
    case 'Circle':
      return [within(CIRCLE)];
    default:
      return [];
  }
}

function acrossAt(height: number): Point[] {
  return [
    [0, height],
    [1, height],
  ];
}

/**
 * Maps 0 to 1 onto the bounds, less `edge` on both sides: with x 20, width 100 and edge 1, 0
 * becomes 21 and 1 becomes 119.
 */
function fit(shape: readonly Point[], corners: readonly number[], edge = 0): Point[] {
  const { x, y, width, height } = boundsOf(corners);
  return shape.map(([right, up]) => [
    x + edge + right * (width - 2 * edge),
    y + edge + up * (height - 2 * edge),
  ]);
}

/** Of each marked line. Programs disagree on the order of its four points. */
function cornersOfText(markup: PDFDict): number[][] {
  const points = pointsOf(numbersIn(entry(markup, 'QuadPoints')));
  // Four points make a line, and a rest is dropped: nine points give two lines.
  return Array.from({ length: Math.floor(points.length / 4) }, (_, line) => {
    const corners = points.slice(line * 4, line * 4 + 4);
    const [xs, ys] = [corners.map(([x]) => x), corners.map(([, y]) => y)];
    return [Math.min(...xs), Math.min(...ys), Math.max(...xs), Math.max(...ys)];
  });
}

function pointsOf(numbers: readonly number[]): Point[] {
  return Array.from({ length: Math.floor(numbers.length / 2) }, (_, at) => [
    numbers[2 * at] ?? 0,
    numbers[2 * at + 1] ?? 0,
  ]);
}

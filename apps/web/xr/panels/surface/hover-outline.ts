import type { HitRegion } from '#xr/panels/painter/hit-region.ts';
import { type PanelShape, surfacePoint } from './panel-curve.ts';

/** A rounded rectangle in canvas pixels. */
export interface HoverShape {
  x: number;
  y: number;
  w: number;
  h: number;
  radius: number;
}

/**
 * A point on the outline of any rounded rectangle: where between the centres of its corners, from 0
 * to 1, and in which direction from there.
 */
interface OutlinePoint {
  across: number;
  down: number;
  x: number;
  y: number;
}

const CORNER_STEPS = 6;
const EDGE_POINTS = 12;

const TOP = [
  ...corner(0, 0, Math.PI),
  ...edge((share) => ({ across: share, down: 0, x: 0, y: -1 })),
  ...corner(1, 0, -Math.PI / 2),
];
const BOTTOM = TOP.map((point) => ({ ...point, down: 1 - point.down, y: -point.y }));
const OUTLINE = [
  ...corner(1, 0, -Math.PI / 2),
  ...corner(1, 1, 0),
  ...edge((share) => ({ across: 1 - share, down: 1, x: 0, y: 1 })),
  ...corner(0, 1, Math.PI / 2),
  ...corner(0, 0, Math.PI),
  ...edge((share) => ({ across: share, down: 0, x: 0, y: -1 })),
];

export const FILL_VERTICES = 2 * TOP.length;
export const RING_VERTICES = 2 * OUTLINE.length;
export const FILL_INDICES = stripIndices(TOP.length, TOP.length - 1);
export const RING_INDICES = stripIndices(OUTLINE.length, OUTLINE.length);

export function shapeOf({ rect, radius }: Pick<HitRegion, 'rect' | 'radius'>): HoverShape {
  return { ...rect, radius };
}

/** The inner area as columns, each from the upper edge to the lower one. */
export function writeFill(positions: Float32Array, panel: PanelShape, shape: HoverShape): void {
  writePairs(positions, panel, TOP, shape, BOTTOM, shape);
}

/** The band between the shape and the same one grown by `width`. */
export function writeRing(
  positions: Float32Array,
  panel: PanelShape,
  shape: HoverShape,
  width: number,
): void {
  writePairs(positions, panel, OUTLINE, grown(shape, width), OUTLINE, shape);
}

/** Its corners are never rounder than a half circle. */
export function grown({ x, y, w, h, radius }: HoverShape, by: number): HoverShape {
  const width = w + 2 * by;
  const height = h + 2 * by;
  const rounded = Math.max(0, Math.min(radius + by, width / 2, height / 2));
  return { x: x - by, y: y - by, w: width, h: height, radius: rounded };
}

function writePairs(
  positions: Float32Array,
  panel: PanelShape,
  firsts: readonly OutlinePoint[],
  firstShape: HoverShape,
  seconds: readonly OutlinePoint[],
  secondShape: HoverShape,
): void {
  firsts.forEach((first, index) => {
    writePoint(positions, 2 * index, panel, first, firstShape);
    writePoint(positions, 2 * index + 1, panel, seconds[index] ?? first, secondShape);
  });
}

function writePoint(
  positions: Float32Array,
  vertex: number,
  panel: PanelShape,
  at: OutlinePoint,
  { x, y, w, h, radius }: HoverShape,
): void {
  const px = x + radius + at.across * (w - 2 * radius) + at.x * radius;
  const py = y + radius + at.down * (h - 2 * radius) + at.y * radius;
  const point = surfacePoint(panel, px, py);
  positions[3 * vertex] = point.x;
  positions[3 * vertex + 1] = point.y;
  positions[3 * vertex + 2] = point.z;
}

/** A quarter circle from that angle on; angles run clockwise, y points down. */
function corner(across: number, down: number, from: number): OutlinePoint[] {
  return Array.from({ length: CORNER_STEPS + 1 }, (_, step) => {
    const angle = from + ((step / CORNER_STEPS) * Math.PI) / 2;
    return { across, down, x: Math.cos(angle), y: Math.sin(angle) };
  });
}

function edge(pointAt: (share: number) => OutlinePoint): OutlinePoint[] {
  return Array.from({ length: EDGE_POINTS }, (_, index) =>
    pointAt((index + 1) / (EDGE_POINTS + 1)),
  );
}

/** Quads between neighbouring pairs of vertices; with as many quads as pairs the band closes. */
function stripIndices(pairs: number, quads: number): number[] {
  return Array.from({ length: quads }, (_, quad) => {
    const [a, b] = [2 * quad, 2 * ((quad + 1) % pairs)];
    return [a, b, b + 1, a, b + 1, a + 1];
  }).flat();
}

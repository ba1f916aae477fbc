// A floor is the rectangle of its bounds, or the union of the upright areas of its shape.

import type { PlanRect, WorldFloor } from '#rules/office/world-document.ts';
import { CellGrid, edgesContain } from './cell-grid.ts';
import { type Footprint, footprintCorners, footprintInside, RIM_MARGIN_M } from './footprint.ts';
import {
  clamp,
  EPSILON_M,
  edgesAround,
  edgesOf,
  type PlanPoint,
  pointInRect,
  type RectEdges,
  rectOf,
  roundToThousandth,
} from './plane.ts';

type Areas = readonly PlanRect[];
type FloorPlan = Pick<WorldFloor, 'bounds' | 'shape'>;

/**
 * An absent shape and one with an empty list of areas count alike: the bounds are then the floor.
 */
export function isShaped(floor: FloorPlan): boolean {
  return Boolean(floor.shape?.areas.length);
}

/**
 * Returns the floor's own list when it has one, not a copy, so callers must not change it.
 */
export function floorAreas(floor: FloorPlan): PlanRect[] {
  return floor.shape?.areas.length ? floor.shape.areas : [floor.bounds];
}

function inAny(rectangles: readonly RectEdges[], point: PlanPoint): boolean {
  return rectangles.some((edges) => edgesContain(edges, point));
}

/**
 * Testing one centre per cell is enough because no rectangle's edge runs through a cell.
 */
export function unionGrid(rectangles: readonly RectEdges[]): CellGrid {
  return new CellGrid(rectangles, (centre) => inAny(rectangles, centre));
}

/** The union, as rectangles that do not overlap. */
export function floorAreaRectangles(areas: Areas): PlanRect[] {
  return unionGrid(areas.map(edgesOf)).toRectangles();
}

/**
 * The whole floor is rebuilt from the grid, so existing areas may come back merged or split
 * differently, and overlaps disappear.
 */
export function addFloorArea(areas: Areas, edges: RectEdges): PlanRect[] {
  return unionGrid([...areas.map(edgesOf), edges]).toRectangles();
}

/** May leave nothing. */
export function cutFloorArea(areas: Areas, edges: RectEdges): PlanRect[] {
  const rectangles = areas.map(edgesOf);
  const remains = (centre: PlanPoint) => inAny(rectangles, centre) && !edgesContain(edges, centre);
  // The edges of the cut become grid lines too; otherwise a cell could lie partly inside it and be
  // kept or dropped whole.
  return new CellGrid([...rectangles, edges], remains).toRectangles();
}

/** Stretches a new piece over narrow gaps, so that it joins the areas beside it. */
export function snapAreaToNeighbours(areas: Areas, edges: RectEdges, distance = 1): RectEdges {
  const piece = { ...edges };
  // Touching pieces have no gap and overlapping ones a negative gap, so neither is moved.
  const isBridged = (gap: number) => gap > EPSILON_M && gap <= distance;
  // Each area is compared with the piece as stretched so far, so the order counts. A left edge at
  // 5 goes to 4.2 and then to 3.4 if the areas ending there come in that order; in the reverse
  // order 3.4 is too far at first, and the edge stops at 4.2.
  for (const area of areas.map(edgesOf)) {
    const sharesZ = Math.min(piece.z1, area.z1) - Math.max(piece.z0, area.z0) > EPSILON_M;
    const sharesX = Math.min(piece.x1, area.x1) - Math.max(piece.x0, area.x0) > EPSILON_M;
    if (sharesZ && isBridged(piece.x0 - area.x1)) piece.x0 = area.x1;
    if (sharesZ && isBridged(area.x0 - piece.x1)) piece.x1 = area.x0;
    if (sharesX && isBridged(piece.z0 - area.z1)) piece.z0 = area.z1;
    if (sharesX && isBridged(area.z0 - piece.z1)) piece.z1 = area.z0;
  }
  return piece;
}

export function areasCover(areas: Areas, edges: RectEdges): boolean {
  const { x0, x1, z0, z1 } = edges;
  const rectangles = areas.map(edgesOf);
  // Clipped areas add no lines beyond the rectangle asked about, so the grid has no cells outside
  // it that could count as uncovered.
  const clipped = rectangles.map((area) => ({
    x0: clamp(area.x0, x0, x1),
    x1: clamp(area.x1, x0, x1),
    z0: clamp(area.z0, z0, z1),
    z1: clamp(area.z1, z0, z1),
  }));
  const grid = new CellGrid([edges, ...clipped], (centre) => inAny(rectangles, centre));
  // A rectangle too thin to hold a cell is judged by its centre.
  if (grid.columns === 0 || grid.rows === 0) {
    // Edges that round to the same thousandth leave a grid without cells, and `isFull` is true for
    // an empty grid, even off the floor.
    return inAny(rectangles, { x: (x0 + x1) / 2, z: (z0 + z1) / 2 });
  }
  return grid.isFull();
}

export function areasBounds(areas: Areas): PlanRect {
  const corners = areas.map(edgesOf).flatMap(({ x0, x1, z0, z1 }) => [
    { x: x0, z: z0 },
    { x: x1, z: z1 },
  ]);
  return rectOf(edgesAround(corners));
}

/** In square metres; overlaps count once. */
export function floorAreaSize(areas: Areas): number {
  const size = floorAreaRectangles(areas).reduce((sum, { width, depth }) => sum + width * depth, 0);
  return roundToThousandth(size);
}

export function pointOnFloor(floor: FloorPlan, point: PlanPoint, margin = 0): boolean {
  if (!isShaped(floor)) return pointInRect(point, floor.bounds, margin);
  // On a shaped floor a negative margin counts as none.
  if (margin <= 0) return inAny(floorAreas(floor).map(edgesOf), point);
  // The areas must cover the whole square around the point together; it may cross a seam but not a
  // gap.
  return areasCover(floorAreas(floor), edgesAround([point], margin));
}

/** Whether the upright box around the points lies on the floor, with `margin` to spare. */
export function pointsOnFloor(
  floor: FloorPlan,
  points: readonly PlanPoint[],
  margin = RIM_MARGIN_M,
): boolean {
  const box = edgesAround(points, margin);
  if (isShaped(floor)) return areasCover(floorAreas(floor), box);
  // Two opposite corners settle it for a plain rectangle. A shape may have holes or notches
  // between them and needs the full cover test above.
  const bounds = edgesOf(floor.bounds);
  return (
    edgesContain(bounds, { x: box.x0, z: box.z0 }) && edgesContain(bounds, { x: box.x1, z: box.z1 })
  );
}

/**
 * On a shaped floor the upright box around the corners must fit, which for a turned footprint is
 * larger than the footprint: a 1 m square at 45 degrees needs about 1.41 m each way, plus the
 * margin.
 */
export function footprintOnFloor(footprint: Footprint, floor: FloorPlan): boolean {
  return isShaped(floor)
    ? pointsOnFloor(floor, footprintCorners(footprint))
    : footprintInside(footprint, floor.bounds);
}

import type { PlanRect } from '#rules/office/world-document.ts';
import type { CellGrid } from './cell-grid.ts';
import { unionGrid } from './floor-geometry.ts';
import { edgesOf, type PlanPoint } from './plane.ts';

/** Named after the side of the floor that it bounds: beyond a "south" edge, Z is smaller. */
export interface OutlineEdge {
  from: PlanPoint;
  to: PlanPoint;
  side: 'south' | 'north' | 'west' | 'east';
}

/** `dx` and `dz` point away from the floor. */
export interface FloorCorner extends PlanPoint {
  dx: 1 | -1;
  dz: 1 | -1;
}

/** The boundary of the union as straight edges, each running towards greater X or Z. */
export function floorOutline(areas: readonly PlanRect[]): OutlineEdge[] {
  const grid = unionGrid(areas.map(edgesOf));
  const outline: OutlineEdge[] = [];
  for (const edge of [...cellSidesAlongX(grid), ...cellSidesAlongZ(grid)]) {
    const last = outline.at(-1);
    if (last?.side === edge.side && last.to.x === edge.from.x && last.to.z === edge.from.z) {
      last.to = edge.to;
    } else {
      outline.push(edge);
    }
  }
  return outline;
}

function* cellSidesAlongX(grid: CellGrid): Iterable<OutlineEdge> {
  for (let j = 0; j <= grid.rows; j++) {
    for (const side of ['south', 'north'] as const) {
      const [inside, outside] = side === 'south' ? [j, j - 1] : [j - 1, j];
      for (let i = 0; i < grid.columns; i++) {
        if (grid.isCovered(i, inside) && !grid.isCovered(i, outside)) {
          yield { from: grid.pointAt(i, j), to: grid.pointAt(i + 1, j), side };
        }
      }
    }
  }
}

function* cellSidesAlongZ(grid: CellGrid): Iterable<OutlineEdge> {
  for (let i = 0; i <= grid.columns; i++) {
    for (const side of ['west', 'east'] as const) {
      const [inside, outside] = side === 'west' ? [i, i - 1] : [i - 1, i];
      for (let j = 0; j < grid.rows; j++) {
        if (grid.isCovered(inside, j) && !grid.isCovered(outside, j)) {
          yield { from: grid.pointAt(i, j), to: grid.pointAt(i, j + 1), side };
        }
      }
    }
  }
}

/** The four cells that meet at a grid point, and the way from each through the point. */
const CELLS_AT_POINT = [
  { di: -1, dj: -1, dx: 1, dz: 1 },
  { di: 0, dj: -1, dx: -1, dz: 1 },
  { di: -1, dj: 0, dx: 1, dz: -1 },
  { di: 0, dj: 0, dx: -1, dz: -1 },
] as const;

/** The convex corners only: neither inner ones nor those where two areas touch diagonally. */
export function floorCorners(areas: readonly PlanRect[]): FloorCorner[] {
  const grid = unionGrid(areas.map(edgesOf));
  const corners: FloorCorner[] = [];
  for (let i = 0; i <= grid.columns; i++) {
    for (let j = 0; j <= grid.rows; j++) {
      const [cell, another] = CELLS_AT_POINT.filter(({ di, dj }) => grid.isCovered(i + di, j + dj));
      if (cell && !another) corners.push({ ...grid.pointAt(i, j), dx: cell.dx, dz: cell.dz });
    }
  }
  return corners;
}

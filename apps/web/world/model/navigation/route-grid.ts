import type { CollisionWorld } from '#world/model/collision-world.ts';
import { pointOnFloor } from '#world/model/floor-geometry.ts';
import { clamp, edgesOf, type PlanPoint } from '#world/model/plane.ts';
import type { Vec3, WorldFloor } from '#world/model/world-document.ts';

export type Obstacles = Pick<CollisionWorld, 'isFree'>;

/** A little more than a body, so that a walker who rounds a corner does not scrape along it. */
const CLEARANCE_M = 0.38;
const STEPS = [
  { across: 1, up: 0 },
  { across: -1, up: 0 },
  { across: 0, up: 1 },
  { across: 0, up: -1 },
];

/** Square cells over one floor, numbered row by row. It remembers answers: use it for one search. */
export class RouteGrid {
  readonly #floor: WorldFloor;
  readonly #cellSize: number;
  readonly #obstacles: Obstacles;
  readonly #corner: PlanPoint;
  readonly #columns: number;
  readonly #rows: number;
  readonly #walkable = new Map<number, boolean>();

  constructor(floor: WorldFloor, cellSize: number, obstacles: Obstacles) {
    const { x0, z0 } = edgesOf(floor.bounds);
    this.#floor = floor;
    this.#cellSize = cellSize;
    this.#obstacles = obstacles;
    this.#corner = { x: x0, z: z0 };
    this.#columns = Math.ceil(floor.bounds.width / cellSize);
    this.#rows = Math.ceil(floor.bounds.depth / cellSize);
  }

  /** The nearest cell for a point beyond the grid. */
  cellAt({ x, z }: PlanPoint): number {
    const column = Math.floor((x - this.#corner.x) / this.#cellSize);
    const row = Math.floor((z - this.#corner.z) / this.#cellSize);
    return clamp(row, 0, this.#rows - 1) * this.#columns + clamp(column, 0, this.#columns - 1);
  }

  centreOf(cell: number): Vec3 {
    return {
      x: this.#corner.x + (this.#columnOf(cell) + 0.5) * this.#cellSize,
      y: this.#floor.elevation,
      z: this.#corner.z + (this.#rowOf(cell) + 0.5) * this.#cellSize,
    };
  }

  stepsBetween(a: number, b: number): number {
    const across = Math.abs(this.#columnOf(a) - this.#columnOf(b));
    return across + Math.abs(this.#rowOf(a) - this.#rowOf(b));
  }

  isWalkable(cell: number): boolean {
    let walkable = this.#walkable.get(cell);
    if (walkable === undefined) {
      const centre = this.centreOf(cell);
      walkable = pointOnFloor(this.#floor, centre) && this.#isClear(centre, CLEARANCE_M);
      this.#walkable.set(cell, walkable);
    }
    return walkable;
  }

  *reachableFrom(cell: number): Iterable<number> {
    for (const { across, up } of STEPS) {
      const column = this.#columnOf(cell) + across;
      const row = this.#rowOf(cell) + up;
      if (column < 0 || column >= this.#columns || row < 0 || row >= this.#rows) continue;
      const neighbour = row * this.#columns + column;
      if (this.isWalkable(neighbour) && this.#isOpenBetween(cell, neighbour)) yield neighbour;
    }
  }

  /** On a coarse grid a whole wall fits between the clearances of two neighbouring centres. */
  #isOpenBetween(a: number, b: number): boolean {
    const uncheckedRadius = this.#cellSize / 2 - CLEARANCE_M;
    if (uncheckedRadius <= 0) return true;
    const from = this.centreOf(a);
    const to = this.centreOf(b);
    return this.#isClear({ x: (from.x + to.x) / 2, z: (from.z + to.z) / 2 }, uncheckedRadius);
  }

  /** Doors do not count: they open for whoever comes near. */
  #isClear(point: PlanPoint, radius: number): boolean {
    return this.#obstacles.isFree(point, this.#floor.id, radius, true);
  }

  #columnOf(cell: number): number {
    return cell % this.#columns;
  }

  #rowOf(cell: number): number {
    return Math.floor(cell / this.#columns);
  }
}

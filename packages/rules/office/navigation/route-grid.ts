import { pointOnFloor } from '#rules/office/geometry/floor-geometry.ts';
import { toLocal, toWorld } from '#rules/office/geometry/footprint.ts';
import { clamp, edgesOf, type PlanPoint, planarDistance } from '#rules/office/geometry/plane.ts';
import {
  BODY_RADIUS_M,
  type Collider,
  type CollisionWorld,
} from '#rules/office/space/collision-world.ts';
import type { Vec3, WorldFloor } from '#rules/office/world-document.ts';

export type Obstacles = Pick<CollisionWorld, 'isFree' | 'colliders'>;

/** A little more than a body, so that a walker who rounds a corner does not scrape along it. */
const CLEARANCE_M = 0.38;
/** For one who squeezes through: hardly more than a body, so that no corner catches it. */
const GAP_CLEARANCE_M = BODY_RADIUS_M + 0.01;
const GAP_PROBES_M = 0.15;
/** Where a gap is looked for in a cell, from the centre outwards, as shares of its size. */
const OFFSETS = [0, -0.2, 0.2, -0.4, 0.4];
/** Either side of a door: the clearance from the thickest wall. */
const DOORWAY_DEPTH_M = 0.65;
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
  readonly #squeezes: boolean;
  readonly #corner: PlanPoint;
  readonly #columns: number;
  readonly #rows: number;
  readonly #doors: Collider[];
  readonly #waypoints = new Map<number, Vec3 | undefined>();

  /** Who squeezes through also takes gaps that leave a body hardly any room. */
  constructor(floor: WorldFloor, cellSize: number, obstacles: Obstacles, squeezes = false) {
    const { x0, z0 } = edgesOf(floor.bounds);
    this.#floor = floor;
    this.#cellSize = cellSize;
    this.#obstacles = obstacles;
    this.#squeezes = squeezes;
    this.#doors = [...obstacles.colliders.values()].filter(
      ({ door, floorId }) => door && floorId === floor.id,
    );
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

  stepsBetween(a: number, b: number): number {
    const across = Math.abs(this.#columnOf(a) - this.#columnOf(b));
    return across + Math.abs(this.#rowOf(a) - this.#rowOf(b));
  }

  /** Where a walker crosses the cell: its centre, except in a doorway. None when it is blocked. */
  waypointIn(cell: number): Vec3 | undefined {
    if (!this.#waypoints.has(cell)) this.#waypoints.set(cell, this.#findWaypoint(cell));
    return this.#waypoints.get(cell);
  }

  /** One can stand beside a desk although the centre of that cell is too near it. */
  admit(place: PlanPoint): void {
    const cell = this.cellAt(place);
    if ((!this.#squeezes && this.waypointIn(cell)) || !pointOnFloor(this.#floor, place)) return;
    if (!this.#isClear(place, BODY_RADIUS_M)) return;
    this.#waypoints.set(cell, { x: place.x, y: this.#floor.elevation, z: place.z });
  }

  *reachableFrom(cell: number): Iterable<number> {
    const from = this.waypointIn(cell) ?? this.#centreOf(cell);
    for (const { across, up } of STEPS) {
      const column = this.#columnOf(cell) + across;
      const row = this.#rowOf(cell) + up;
      if (column < 0 || column >= this.#columns || row < 0 || row >= this.#rows) continue;
      const neighbour = row * this.#columns + column;
      const to = this.waypointIn(neighbour);
      if (to && this.#isOpenBetween(from, to)) yield neighbour;
    }
  }

  #findWaypoint(cell: number): Vec3 | undefined {
    const centre = this.#centreOf(cell);
    if (!pointOnFloor(this.#floor, centre)) return undefined;
    const inDoorway = this.#movedIntoDoorway(centre);
    if (inDoorway && this.#isClear(inDoorway, CLEARANCE_M)) return { ...centre, ...inDoorway };
    if (this.#isClear(centre, CLEARANCE_M)) return centre;
    return this.#squeezes ? this.#findGap(centre) : undefined;
  }

  #findGap({ x, y, z }: Vec3): Vec3 | undefined {
    const offsets = OFFSETS.map((share) => share * this.#cellSize);
    return offsets
      .flatMap((across) => offsets.map((up) => ({ x: x + across, y, z: z + up })))
      .find((spot) => this.#isClear(spot, GAP_CLEARANCE_M));
  }

  /**
   * Doors snap to the grid's lines, where the centres on both sides are too near a jamb: the usual
   * door would be no way through. Such a cell is crossed in the middle of the opening instead.
   */
  #movedIntoDoorway(centre: PlanPoint): PlanPoint | undefined {
    const halfDiagonal = this.#cellSize * Math.SQRT1_2;
    for (const door of this.#doors) {
      if (planarDistance(door, centre) > halfDiagonal + DOORWAY_DEPTH_M) continue;
      const { x, z } = toLocal(door, centre);
      const touchesMiddle = Math.abs(x) <= halfDiagonal && Math.abs(z) <= DOORWAY_DEPTH_M;
      const grazesJamb = Math.abs(x) + CLEARANCE_M > door.width / 2;
      if (touchesMiddle && grazesJamb) return toWorld(door, { x: 0, z });
    }
    return undefined;
  }

  /** On a coarse grid a whole wall fits between the clearances of two neighbouring waypoints. */
  #isOpenBetween(from: PlanPoint, to: PlanPoint): boolean {
    if (this.#squeezes) return this.#fitsBetween(from, to);
    if (this.#cellSize <= 2 * CLEARANCE_M) return true;
    const radius = Math.max(BODY_RADIUS_M, this.#cellSize / 2 - CLEARANCE_M);
    return this.#isClear({ x: (from.x + to.x) / 2, z: (from.z + to.z) / 2 }, radius);
  }

  #fitsBetween(from: PlanPoint, to: PlanPoint): boolean {
    const probes = Math.ceil(planarDistance(from, to) / GAP_PROBES_M);
    for (let probe = 1; probe < probes; probe++) {
      const share = probe / probes;
      const point = { x: from.x + (to.x - from.x) * share, z: from.z + (to.z - from.z) * share };
      if (!this.#isClear(point, BODY_RADIUS_M)) return false;
    }
    return true;
  }

  /** Doors do not count: they open for whoever comes near. */
  #isClear(point: PlanPoint, radius: number): boolean {
    return this.#obstacles.isFree(point, this.#floor.id, radius, true);
  }

  #centreOf(cell: number): Vec3 {
    return {
      x: this.#corner.x + (this.#columnOf(cell) + 0.5) * this.#cellSize,
      y: this.#floor.elevation,
      z: this.#corner.z + (this.#rowOf(cell) + 0.5) * this.#cellSize,
    };
  }

  #columnOf(cell: number): number {
    return cell % this.#columns;
  }

  #rowOf(cell: number): number {
    return Math.floor(cell / this.#columns);
  }
}

import { type PlanPoint, pointInRect } from '#rules/office/geometry/plane.ts';
import type { Vec3, WorldDocument } from '#rules/office/world-document.ts';
import { OpenList } from './open-list.ts';
import { type Obstacles, RouteGrid } from './route-grid.ts';

interface Visit {
  cell: number;
  cost: number;
  total: number;
  sequence: number;
  from?: Visit;
}

const MAX_EXPANDED_CELLS = 20_000;

/** Finds walking routes on one floor. Reads the document and the obstacles anew at every call. */
export class GridNavigator {
  readonly #world: WorldDocument;
  readonly #obstacles: Obstacles;

  constructor(world: WorldDocument, obstacles: Obstacles) {
    this.#world = world;
    this.#obstacles = obstacles;
  }

  /** A point for each cell after the start's, then the target itself; empty without a route. */
  path(start: PlanPoint, target: Vec3, floorId: string): Vec3[] {
    return this.#search(start, target, floorId, { squeezes: false });
  }

  /**
   * Where there is no such route, one through narrow gaps: by the keys one also gets between a desk
   * and its chair. Slower where no way leads at all.
   */
  pathThroughGaps(start: PlanPoint, target: Vec3, floorId: string): Vec3[] {
    const route = this.path(start, target, floorId);
    return route.length > 0 ? route : this.#search(start, target, floorId, { squeezes: true });
  }

  #search(
    start: PlanPoint,
    target: Vec3,
    floorId: string,
    { squeezes }: { squeezes: boolean },
  ): Vec3[] {
    const floor = this.#world.floors.find(({ id }) => id === floorId);
    if (!floor || !pointInRect(target, floor.bounds)) return [];
    const grid = new RouteGrid(floor, this.#world.settings.gridSize, this.#obstacles, squeezes);
    grid.admit(target);
    if (squeezes) grid.admit(start);
    const arrival = findWay(grid, grid.cellAt(start), grid.cellAt(target));
    if (!arrival) return [];

    const cells: number[] = [];
    for (let visit = arrival; visit.from; visit = visit.from) cells.push(visit.cell);
    return [...cells.reverse().flatMap((cell) => grid.waypointIn(cell) ?? []), { ...target }];
  }
}

/** A*. Of equally good cells the one opened first wins, so that every client finds the same route. */
function findWay(grid: RouteGrid, start: number, goal: number): Visit | undefined {
  if (goal !== start && !grid.waypointIn(goal)) return undefined;
  const best = new Map<number, Visit>();
  const open = new OpenList<Visit>();

  const reach = (cell: number, cost: number, from?: Visit): void => {
    const known = best.get(cell);
    if (known && known.cost <= cost) return;
    const total = cost + grid.stepsBetween(cell, goal);
    const visit = { cell, cost, total, sequence: known?.sequence ?? best.size, from };
    best.set(cell, visit);
    open.add(visit);
  };

  reach(start, 0);
  let expanded = 0;
  for (let visit = open.take(); visit && expanded < MAX_EXPANDED_CELLS; visit = open.take()) {
    const isOvertaken = best.get(visit.cell) !== visit;
    if (isOvertaken) continue;
    if (visit.cell === goal) return visit;
    for (const neighbour of grid.reachableFrom(visit.cell)) reach(neighbour, visit.cost + 1, visit);
    expanded++;
  }
  return undefined;
}

/*
 * Changes the outline of a floor by adding or erasing rectangles, setting its edge or dropping its
 * shape. Drawing and edge changes work out the new areas and hand them to `reshape`, which checks
 * their number and extent and that nothing is stranded before it writes to the floor. Failures are
 * thrown as sentences for the user.
 */
import { MAX_PLAN_SIZE_M } from '#rules/office/basic-schemas.ts';
import {
  addFloorArea,
  areasBounds,
  cutFloorArea,
  floorAreaRectangles,
  floorAreas,
  snapAreaToNeighbours,
} from '#rules/office/geometry/floor-geometry.ts';
import { EPSILON_M, type RectEdges } from '#rules/office/geometry/plane.ts';
import {
  type FloorEdge,
  MAX_FLOOR_AREAS,
  type PlanRect,
  type WorldDocument,
  type WorldFloor,
} from '#rules/office/world-document.ts';
import { findById } from './entities.ts';
import { findOffFloorItem, isEntryOnFloor, type OffFloorItem } from './floor-fit.ts';

export type FloorMode = 'add' | 'erase';

export const MIN_FLOOR_PIECE_M = 1;
export const FLOOR_PIECE_TOO_SMALL = 'Draw at least 1 × 1 m of floor';

/** Carries the Arabic name, which cannot be had from the English sentence. */
export class OffFloorError extends Error {
  readonly nameAr: string;

  constructor({ name, nameAr }: OffFloorItem) {
    super(`${name} would be off the floor`);
    this.nameAr = nameAr;
  }
}

export function drawFloor(
  world: WorldDocument,
  floorId: string,
  mode: FloorMode,
  piece: RectEdges,
): void {
  // The tolerance accepts a piece of 1 m that rounding has made slightly smaller.
  if (Math.min(piece.x1 - piece.x0, piece.z1 - piece.z0) < MIN_FLOOR_PIECE_M - EPSILON_M) {
    throw new Error(FLOOR_PIECE_TOO_SMALL);
  }
  const floor = findById(world.floors, floorId);
  if (!floor) throw new Error('Unknown floor');
  const before = floorAreas(floor);
  // Only added pieces are pulled to the floor beside them, which closes narrow gaps; erasing cuts
  // just where it was drawn.
  const areas =
    mode === 'add'
      ? addFloorArea(before, snapAreaToNeighbours(before, piece))
      : cutFloorArea(before, piece);
  if (areas.length === 0) throw new Error('A floor keeps at least one area');
  reshape(world, floor, areas, floor.shape?.edge ?? 'grass');
}

/**
 * Gives a plain rectangular floor a shape too, made of its present areas. An unknown floor is
 * ignored here, while `drawFloor` throws.
 */
export function changeFloorEdge(world: WorldDocument, floorId: string, edge: FloorEdge): void {
  const floor = findById(world.floors, floorId);
  if (floor) reshape(world, floor, floorAreaRectangles(floorAreas(floor)), edge);
}

/** Strands nothing: the new rectangle contains all the old areas. */
export function dropFloorShape(world: WorldDocument, floorId: string): void {
  const floor = findById(world.floors, floorId);
  if (!floor?.shape) return;
  floor.bounds = areasBounds(floor.shape.areas);
  delete floor.shape;
}

function reshape(
  world: WorldDocument,
  floor: WorldFloor,
  areas: PlanRect[],
  edge: FloorEdge,
): void {
  if (areas.length > MAX_FLOOR_AREAS) {
    throw new Error('This floor has too many pieces. Join some of them');
  }
  const bounds = areasBounds(areas);
  if (Math.max(bounds.width, bounds.depth) > MAX_PLAN_SIZE_M) {
    throw new Error('A floor stays within 500 × 500 m');
  }
  const plan = { bounds, shape: { areas, edge } };
  // Has to come before the search, or an entry point that nothing uses would block the cut. The
  // world's entry points are already replaced if the search then fails, so the caller must discard
  // this world on an error.
  dropUnusedEntries(world, { ...floor, ...plan });
  const stranded = findOffFloorItem(world, { ...floor, ...plan });
  if (stranded) throw new OffFloorError(stranded);
  Object.assign(floor, plan);
}

/** Nobody sees an entry point, or can remove it: one to which nothing leads goes with its floor. */
function dropUnusedEntries(world: WorldDocument, floor: WorldFloor): void {
  const { settings, portals, spawnPoints } = world;
  const used = [settings.defaultSpawnPoint, ...portals.map(({ targetSpawnId }) => targetSpawnId)];
  // Keeps entry points that are in use even when they lose their floor, so that `findOffFloorItem`
  // can report them.
  world.spawnPoints = spawnPoints.filter(
    ({ id, floorId, position }) =>
      used.includes(id) || floorId !== floor.id || isEntryOnFloor(floor, position),
  );
}

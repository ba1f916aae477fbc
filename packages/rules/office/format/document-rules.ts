// The rules that span several fields. Their sentences are matched whole for translation.
import { edgesOf, planarDistance } from '#rules/office/geometry/plane.ts';
import type {
  PlanRect,
  WallDoor,
  WorldDocument,
  WorldEntity,
  WorldWall,
} from '#rules/office/world-document.ts';

/**
 * The editing code uses this limit and sentence too, so an edit and the document check refuse a
 * wall in the same words. The sentence states the number, so they change together.
 */
export const MIN_WALL_LENGTH_M = 0.5;
export const WALL_TOO_SHORT = 'Wall must be at least 0.5 meters long';
const DOOR_END_MARGIN_M = 0.12;
const DOOR_GAP_M = 0.15;
const AREA_OVERHANG_M = 0.01;
/** A measure that meets its limit on paper must not fail by binary rounding. */
const SLACK = 1e-9;
/** Pairs grow with the square: a hostile wall could otherwise ask for billions of issues. */
const MAX_REPORTED_OVERLAPS = 1000;

/**
 * Yields one sentence per fault, and nothing for a sound wall. It takes a single wall, and
 * findDocumentFaults does not call it.
 */
export function* findWallFaults(wall: WorldWall): Iterable<string> {
  const length = planarDistance(wall.start, wall.end);
  if (length < MIN_WALL_LENGTH_M - SLACK) yield WALL_TOO_SHORT;
  for (const { id, offset, width } of wall.doors) {
    // The wall left between the opening and the nearer end. A 0.9 m door at 0.5 m on a 2 m wall
    // leaves 0.05 m, which is too little; at 0.57 m it leaves just the 0.12 m required.
    const margin = Math.min(offset, length - offset) - width / 2;
    if (margin < DOOR_END_MARGIN_M - SLACK) yield `Door ${id} must fit inside the wall`;
  }
  yield* Array<string>(countOverlappingPairs(wall.doors)).fill('Door openings overlap');
}

function countOverlappingPairs(doors: readonly WallDoor[]): number {
  // The gap is added to the far end only, so that it counts once per pair. Doors 0.9 m wide at 1
  // and 2 m give 0.55 to 1.6 and 1.55 to 2.6, which clash; with the second at 2.05 m they do not.
  const spans = doors
    .map(({ offset, width }) => ({ from: offset - width / 2, to: offset + width / 2 + DOOR_GAP_M }))
    .sort((a, b) => a.from - b.from);
  let pairs = 0;
  for (const [index, { to }] of spans.entries()) {
    // Sorted by start, so the first span that begins late enough ends the search for this door.
    // Infinity does the same at the end of the list.
    for (let next = index + 1; (spans[next]?.from ?? Infinity) < to - SLACK; next++) pairs++;
    if (pairs >= MAX_REPORTED_OVERLAPS) return MAX_REPORTED_OVERLAPS;
  }
  return pairs;
}

export function* findDocumentFaults(world: WorldDocument): Iterable<string> {
  yield* duplicateIds(world);
  yield* unknownPlaces(world);
  yield* unknownDestinations(world);
  yield* floorFaults(world);
  yield* parentFaults(world.entities);
}

function idsOf(records: readonly { id: string }[]): Set<string> {
  return new Set(records.map(({ id }) => id));
}

/**
 * All kinds of record share one set of ids, so a door may not have the id of a room. An id used
 * three times is reported twice.
 */
function* duplicateIds(world: WorldDocument): Iterable<string> {
  const lists = [
    world.buildings,
    world.floors,
    world.rooms,
    world.walls,
    world.walls.flatMap((wall) => wall.doors),
    world.zones,
    world.entities,
    world.characters,
    world.spawnPoints,
    world.portals,
    world.navigation,
  ];
  const seen = new Set<string>();
  for (const list of lists) {
    for (const { id } of list) {
      if (seen.has(id)) yield `Duplicate ID: ${id}`;
      seen.add(id);
    }
  }
}

function* unknownPlaces(world: WorldDocument): Iterable<string> {
  const floorIds = idsOf(world.floors);
  const roomIds = idsOf(world.rooms);
  const lists: { id: string; floorId: string; roomId?: string }[][] = [
    world.rooms,
    world.walls,
    world.zones,
    world.entities,
    world.spawnPoints,
    world.navigation,
  ];
  for (const list of lists) {
    for (const { id, floorId, roomId } of list) {
      if (!floorIds.has(floorId)) yield `${id}: unknown floor ${floorId}`;
      // A record without a room is fine; one that names a room must name an existing one.
      if (roomId && !roomIds.has(roomId)) yield `${id}: unknown room ${roomId}`;
    }
  }
}

function* unknownDestinations(world: WorldDocument): Iterable<string> {
  const spawnIds = idsOf(world.spawnPoints);
  if (!spawnIds.has(world.settings.defaultSpawnPoint)) yield 'Default spawn point does not exist';
  // The default spawn point is checked even when there are no portals.
  if (world.portals.length === 0) return;
  const entityIds = idsOf(world.entities);
  for (const { id, entityId, targetSpawnId } of world.portals) {
    if (!spawnIds.has(targetSpawnId) || !entityIds.has(entityId)) yield `Invalid portal ${id}`;
  }
}

function* floorFaults(world: WorldDocument): Iterable<string> {
  const floorsOf = new Map(world.buildings.map(({ id, floorIds }) => [id, new Set(floorIds)]));
  for (const { id, buildingId, bounds, shape } of world.floors) {
    // Catches both a floor whose building does not exist and one that its building does not list.
    if (!floorsOf.get(buildingId)?.has(id)) yield `Invalid building link for ${id}`;
    for (const area of shape?.areas ?? []) {
      if (overhang(area, bounds) > AREA_OVERHANG_M + SLACK) {
        yield `${id}: a floor area lies outside its bounds`;
      }
    }
  }
}

/**
 * The furthest reach over any of the four edges. It is negative when the area lies wholly within:
 * 1 to 9 inside 0 to 10 on both axes gives -1.
 */
function overhang(area: PlanRect, bounds: PlanRect): number {
  const inner = edgesOf(area);
  const outer = edgesOf(bounds);
  return Math.max(
    outer.x0 - inner.x0,
    inner.x1 - outer.x1,
    outer.z0 - inner.z0,
    inner.z1 - outer.z1,
  );
}

type ChainEnd = 'root' | 'broken' | 'cycle';

/**
 * Reports every entity whose chain ends badly, not just the one with the bad link, so children of
 * a broken piece are named too.
 */
function* parentFaults(entities: readonly WorldEntity[]): Iterable<string> {
  const byId = new Map(entities.map((entity) => [entity.id, entity]));
  const knownEnds = new Map<WorldEntity, ChainEnd>();
  for (const entity of entities) {
    if (!entity.parentId) continue;
    const end = followChain(entity, byId, knownEnds);
    if (end === 'broken') yield `Invalid parent for ${entity.id}`;
    if (end === 'cycle') yield `Cyclic entity parent: ${entity.id}`;
  }
}

/** All links of a chain share its end, so each is walked once however long the chain is. */
function followChain(
  first: WorldEntity,
  byId: ReadonlyMap<string, WorldEntity>,
  knownEnds: Map<WorldEntity, ChainEnd>,
): ChainEnd {
  const chain = new Set<WorldEntity>();
  const walk = (): ChainEnd => {
    let link = first;
    while (link.parentId) {
      chain.add(link);
      const parent = byId.get(link.parentId);
      // A parent on another floor counts as no parent at all.
      if (!parent || parent.floorId !== link.floorId) return 'broken';
      // The chain is asked first, because its links get a known end only after the walk. With a
      // under b and b under a, the walk meets a again and stops; without this test it would go
      // round forever.
      const known = chain.has(parent) ? 'cycle' : knownEnds.get(parent);
      if (known) return known;
      link = parent;
    }
    return 'root';
  };
  const end = walk();
  // Whatever hangs below a cycle or a broken link is recorded with that same end.
  for (const link of chain) knownEnds.set(link, end);
  return end;
}

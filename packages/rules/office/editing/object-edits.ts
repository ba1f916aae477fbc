// Like the other edits, these change the working copy that they are given, or throw a sentence.

import { type PlanPoint, snapRightAngle } from '#rules/office/geometry/plane.ts';
import { descendantsOf } from '#rules/office/parent-tree.ts';
import { deepCopy } from '#rules/office/plain-data.ts';
import { findAreaAt } from '#rules/office/space/zone-locator.ts';
import type { EntityTransform, WorldDocument, WorldEntity } from '#rules/office/world-document.ts';
import { findById, isWallMounted, newId, shiftEntity } from './entities.ts';
import { moveWithDescendants } from './move-with-descendants.ts';
import { overlappedEntities, validatePlacement } from './placement-rules.ts';
import { hangsBeside, stayOnWall } from './wall-mounts.ts';

const COPY_STEP_M = 0.5;
const STEP_ON_SURFACE_M = 0.25;
const COPY_STEPS = 15;
const COPY_DIRECTIONS: readonly PlanPoint[] = [
  { x: 1, z: 0 },
  { x: 0, z: 1 },
  { x: -1, z: 0 },
  { x: 0, z: -1 },
];

export function transformObject(world: WorldDocument, id: string, wanted: EntityTransform): void {
  const entity = findById(world.entities, id);
  if (!entity) return;
  const transform = { ...wanted, rotation: { x: 0, y: snapRightAngle(wanted.rotation.y), z: 0 } };
  const moved = { ...entity, transform };
  if (isWallMounted(entity)) stayOnWall(world, moved);
  // An overlap that was there before must not pin the object to its place.
  const ignored = [
    ...descendantsOf(world.entities, [entity]),
    ...overlappedEntities(world, entity),
  ];
  const reason = validatePlacement(
    world,
    moved,
    ignored.map((other) => other.id),
  );
  if (reason) throw new Error(reason);
  moveWithDescendants(world, entity, moved.transform);
  entity.properties = moved.properties;
  enterRoomAtPlace(world, entity);
}

/** A room moves its objects along and must hold them, so they belong to the one they stand in. */
function enterRoomAtPlace(world: WorldDocument, entity: WorldEntity): void {
  const room = findAreaAt(world.rooms, entity.transform.position, entity.floorId);
  for (const moved of [entity, ...descendantsOf(world.entities, [entity])]) {
    if (room) moved.roomId = room.id;
    else delete moved.roomId;
  }
}

/** Together with what stands on them and the portals that they are. */
export function removeObjects(world: WorldDocument, objects: readonly WorldEntity[]): void {
  const ids = new Set([...objects, ...descendantsOf(world.entities, objects)].map(({ id }) => id));
  world.entities = world.entities.filter(({ id }) => !ids.has(id));
  world.portals = world.portals.filter(({ entityId }) => !ids.has(entityId));
}

/**
 * Puts a copy, with copies of all that stands on it, at the nearest free place: on the same piece
 * if it stands on one, since beside that it would hang in the air, and on the same wall.
 */
export function duplicateObject(world: WorldDocument, source: WorldEntity, copyId: string): void {
  const copyAt = (shift: PlanPoint, parentId?: string): WorldEntity => {
    const name = `${source.name} copy`;
    const copy = { ...shiftedCopy(source, shift), id: copyId, name, parentId };
    if (isWallMounted(copy)) stayOnWall(world, copy);
    return copy;
  };
  const isFree = (copy: WorldEntity) =>
    !validatePlacement(world, copy) && (!isWallMounted(copy) || hangsBeside(world, copy, source));
  const nearestFree = (step: number, parentId?: string) =>
    copyShifts(step)
      .map((shift) => copyAt(shift, parentId))
      .find(isFree);
  const onSurface = source.parentId && nearestFree(STEP_ON_SURFACE_M, source.parentId);
  const copy = onSurface || nearestFree(COPY_STEP_M);
  if (!copy) throw new Error('No free space nearby');

  const below = new Set(descendantsOf(world.entities, [source]));
  const [from, to] = [source.transform.position, copy.transform.position];
  const shift = { x: to.x - from.x, z: to.z - from.z };
  const copyIds = new Map<string | undefined, string>([[source.id, copyId]]);
  const copiesBelow = world.entities
    .filter((entity) => below.has(entity))
    .map((entity) => {
      const id = newId('object');
      copyIds.set(entity.id, id);
      return { ...shiftedCopy(entity, shift), id };
    });
  for (const child of copiesBelow) child.parentId = copyIds.get(child.parentId);
  world.entities.push(copy, ...copiesBelow);
  enterRoomAtPlace(world, copy);
}

function shiftedCopy(entity: WorldEntity, { x, z }: PlanPoint): WorldEntity {
  const copy = deepCopy(entity);
  shiftEntity(copy, x, z);
  return copy;
}

function copyShifts(step: number): PlanPoint[] {
  const distances = Array.from({ length: COPY_STEPS }, (_, index) => (index + 1) * step);
  return distances.flatMap((distance) =>
    COPY_DIRECTIONS.map(({ x, z }) => ({ x: x * distance, z: z * distance })),
  );
}

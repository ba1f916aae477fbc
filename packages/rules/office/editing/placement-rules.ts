// The sentences of the editing rules are matched whole for translation: keep their wording.
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { footprintOnFloor } from '#rules/office/geometry/floor-geometry.ts';
import {
  type Footprint,
  footprintCorners,
  footprintOverlap,
  signedDistance,
  wallFootprint,
} from '#rules/office/geometry/footprint.ts';
import { EPSILON_M } from '#rules/office/geometry/plane.ts';
import type { EntityType, WorldDocument, WorldEntity } from '#rules/office/world-document.ts';
import { colliderFootprints, entityFootprint, findById } from './entities.ts';

/**
 * Height difference up to which two objects can collide: 0.4 still counts as the same level, 0.41
 * does not.
 */
const SAME_LEVEL_M = 0.4;
/**
 * What a seat may be pushed under without counting as an overlap.
 */
const TAKES_A_SEAT: readonly EntityType[] = ['desk', 'table', 'reception', 'booth'];

/** Why the entity may not stand where it is, or nothing. It need not be in the document. */
export function validatePlacement(
  world: WorldDocument,
  entity: WorldEntity,
  ignoredIds: readonly string[] = [],
): string | undefined {
  // The first fault found is the one reported. The floor comes first because the next check needs
  // its shape.
  const floor = findById(world.floors, entity.floorId);
  if (!floor) return 'Unknown floor';
  if (!footprintOnFloor(entityFootprint(entity), floor)) return 'Keep the object inside the floor';
  if (!assetRegistry.get(entity.assetId)) return 'Asset not installed';
  // Something on a surface is tested against its parent only, not against its neighbours there,
  // and `ignoredIds` has no effect on it.
  const fault = entity.parentId
    ? surfaceFault(world, entity)
    : overlapFault(world, entity, ignoredIds);
  return fault ?? (crossesWall(world, entity) ? 'Overlaps a wall' : undefined);
}

/** The solid objects on the entity's level that it runs into. Things on surfaces run into none. */
export function overlappedEntities(world: WorldDocument, entity: WorldEntity): WorldEntity[] {
  if (!entity.collision || entity.parentId) return [];
  // Compares the solid parts and not the whole outline, so an object can stand in the gap between
  // another's parts.
  const parts = colliderFootprints(entity);
  return world.entities.filter(
    (other) =>
      other.id !== entity.id &&
      other.visible &&
      other.collision &&
      other.floorId === entity.floorId &&
      Math.abs(other.transform.position.y - entity.transform.position.y) <= SAME_LEVEL_M &&
      colliderFootprints(other).some((part) => overlapsAny(part, parts)),
  );
}

function surfaceFault(world: WorldDocument, entity: WorldEntity): string | undefined {
  const parent = findById(world.entities, entity.parentId);
  if (!parent) return 'Surface no longer exists';
  if (!assetRegistry.get(entity.assetId)?.placement.surface) {
    return 'This asset cannot be placed on a surface';
  }
  const surface = entityFootprint(parent);
  const corners = footprintCorners(entityFootprint(entity));
  // A positive distance lies outside the surface. The tolerance lets an object end flush with the
  // edge: on a desk that reaches x = 1, a mug at 0.95 fits and one at 0.96 hangs over.
  const overhangs = corners.some((corner) => signedDistance(corner, surface) > EPSILON_M);
  return overhangs ? 'Keep the object on its parent surface' : undefined;
}

function overlapFault(
  world: WorldDocument,
  entity: WorldEntity,
  ignoredIds: readonly string[],
): string | undefined {
  // Only direct children are exempt here. A caller that moves a whole stack must pass the deeper
  // ones in `ignoredIds`. Seats are tested both ways round, since either the chair or the desk may
  // be the one being placed.
  const obstacle = overlappedEntities(world, entity).find(
    (other) =>
      !ignoredIds.includes(other.id) &&
      other.parentId !== entity.id &&
      !slidesUnder(entity, other) &&
      !slidesUnder(other, entity),
  );
  return obstacle && `Overlaps ${obstacle.name}`;
}

function slidesUnder(seat: WorldEntity, top: WorldEntity): boolean {
  return seat.entityType === 'seat' && TAKES_A_SEAT.includes(top.entityType);
}

function crossesWall(world: WorldDocument, entity: WorldEntity): boolean {
  // An object that is not solid may overlap others but still not stand in a wall, so its whole
  // outline is used.
  const parts = entity.collision ? colliderFootprints(entity) : [entityFootprint(entity)];
  // The wall that an object hangs on is left out, as it would otherwise block its own picture.
  return world.walls.some(
    (wall) =>
      wall.floorId === entity.floorId &&
      wall.id !== entity.properties.wallId &&
      overlapsAny(wallFootprint(wall), parts),
  );
}

/**
 * Footprints that merely touch do not overlap, so desks can stand edge to edge.
 */
function overlapsAny(footprint: Footprint, others: readonly Footprint[]): boolean {
  return others.some((other) => footprintOverlap(footprint, other));
}

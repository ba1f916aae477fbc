/*
 * Works out the object that a click would create and whether it may stay there, without changing
 * the world. A new entity starts at the pointed place, is then lifted onto a surface or hung on a
 * wall or ceiling if its asset calls for that, and finally goes through the placement rules.
 * Preview and real placement share this path, so they cannot disagree about the same world.
 */
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { snapRightAngle } from '#rules/office/geometry/plane.ts';
import { numberOr } from '#rules/office/plain-data.ts';
import { findAreaAt } from '#rules/office/space/zone-locator.ts';
import type { Vec3, WorldDocument, WorldEntity } from '#rules/office/world-document.ts';
import { createEntity, findById, requireAsset } from './entities.ts';
import { validatePlacement } from './placement-rules.ts';
import { fallsInsideWall, hangOnWall, wallsNear } from './wall-mounts.ts';

export interface PlacementRequest {
  assetId: string;
  point: Vec3;
  floorId: string;
  yaw: number;
  /** The object under the pointer. */
  surfaceId?: string;
}

/**
 * The entity is present even when there is a reason against it, so a preview can still show it.
 */
export interface Placement {
  entity: WorldEntity;
  /** Why it may not be placed there. */
  reason: string | undefined;
}

const DEFAULT_SURFACE_HEIGHT_M = 0.8;
const DEFAULT_MOUNT_HEIGHT_M = 1.5;
/**
 * How far from the pointed place a wall is looked for.
 */
const WALL_REACH_M = 1;

/** The object that a click would place: on a surface, the floor, a wall or the ceiling. */
export function planPlacement(world: WorldDocument, request: PlacementRequest): Placement {
  const { assetId, point, floorId, yaw, surfaceId } = request;
  // An unknown asset throws here and does not come back as a reason.
  const asset = requireAsset(assetId);
  const entity = createEntity(assetId, point, floorId, snapRightAngle(yaw));
  const room = findAreaAt(world.rooms, point, floorId);
  if (room) entity.roomId = room.id;
  // An asset that takes no surfaces ignores the object under the pointer, and an id that is gone
  // counts as none.
  const parent = asset.placement.surface ? findById(world.entities, surfaceId) : undefined;
  if (parent) standOn(parent, entity);
  // Hanging is the last resort: an asset that may stand on the floor is not hung, even if it could
  // be.
  const unsupported = parent || asset.placement.floor ? undefined : hang(world, entity, asset);
  return { entity, reason: unsupported ?? validatePlacement(world, entity) };
}

function standOn(parent: WorldEntity, entity: WorldEntity): void {
  const usual = assetRegistry.get(parent.assetId)?.properties.surfaceHeight;
  // The parent's own height wins over the catalogue's, and the default steps in when neither is a
  // number. A top of 0.75 on a parent at height 0 with y scale 2 puts the object at 1.5.
  const top = numberOr(parent.properties.surfaceHeight ?? usual, DEFAULT_SURFACE_HEIGHT_M);
  entity.parentId = parent.id;
  entity.transform.position.y = parent.transform.position.y + top * parent.transform.scale.y;
}

/** For an asset that cannot stand on the floor. Answers why it cannot hang here either. */
function hang(world: WorldDocument, entity: WorldEntity, asset: CatalogAsset): string | undefined {
  const { position } = entity.transform;
  if (asset.placement.wall) {
    // Being near is not enough: beside a wall that ends at z = 2, a point at z = 2.1 finds no
    // hold.
    const hit = wallsNear(world, position, entity.floorId, WALL_REACH_M).find(fallsInsideWall);
    if (!hit) return 'Place this object against a wall';
    hangOnWall(entity, hit, numberOr(asset.properties.mountHeight, DEFAULT_MOUNT_HEIGHT_M));
    return undefined;
  }
  if (!asset.placement.ceiling) return 'Place this object on a desk or table';
  const floor = findById(world.floors, entity.floorId);
  // Puts the object's top at the ceiling. With an unknown floor the height stays as it was, and
  // the validation that follows names the fault.
  if (floor) position.y = floor.elevation + floor.height - asset.dimensions.height;
  return undefined;
}

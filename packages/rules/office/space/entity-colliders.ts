import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import type { CollisionWorld } from './collision-world.ts';
import { entityColliderParts, entityWalkSurfaces } from './entity-parts.ts';

/** What hangs higher than this above its floor neither blocks nor carries anybody. */
const ACTIVITY_HEIGHT_M = 1.8;
const UNKNOWN_HEIGHT_M = 1.8;

/** Replaces what the entity blocks and what it lets people walk on. */
export function setEntityColliders(
  collisions: CollisionWorld,
  entity: WorldEntity,
  floorElevation: number,
): void {
  const { id, floorId, transform } = entity;
  const asset = assetRegistry.get(entity.assetId);
  const baseY = transform.position.y;
  const isActive = entity.visible && !entity.parentId && baseY - floorElevation < ACTIVITY_HEIGHT_M;
  const body = {
    floorId,
    baseY,
    height: (asset?.dimensions.height ?? UNKNOWN_HEIGHT_M) * transform.scale.y,
    enabled: isActive && entity.collision,
  };
  const surfaces = isActive ? entityWalkSurfaces(entity, asset) : [];
  collisions.setParts(
    id,
    entityColliderParts(entity, asset).map((part) => ({ ...part, ...body })),
  );
  collisions.setSurfaces(
    id,
    surfaces.map((surface) => ({ ...surface, floorId })),
  );
}

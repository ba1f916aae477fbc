/*
 * Creates entities from catalogue assets and answers the questions the editing code asks about
 * them: which footprint they have, which wall they hang on, which item has an id. Creation needs a
 * known asset and throws without one. The footprint functions pass on whatever the registry
 * returns, so they can also be asked about an entity whose asset is unknown.
 */
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import type { Footprint } from '#rules/office/geometry/footprint.ts';
import { deepCopy } from '#rules/office/plain-data.ts';
import { entityColliderParts, sizedFootprint } from '#rules/office/space/entity-parts.ts';
import type { Vec3, WorldDocument, WorldEntity } from '#rules/office/world-document.ts';

const DEFAULT_FOOTPRINT_M = 1;

export function newId(kind: 'object' | 'wall' | 'door' | 'room'): string {
  return `${kind}-${crypto.randomUUID()}`;
}

/**
 * Accepts an undefined id, so an optional reference such as a wall's `roomId` can be passed as it
 * is.
 */
export function findById<Item extends { id: string }>(
  items: readonly Item[],
  id: string | undefined,
): Item | undefined {
  return items.find((item) => item.id === id);
}

export function requireAsset(assetId: string): CatalogAsset {
  const asset = assetRegistry.get(assetId);
  if (!asset) throw new Error(`Unknown asset: ${assetId}`);
  return asset;
}

export function createEntity(
  assetId: string,
  position: Vec3,
  floorId: string,
  rotation = 0,
): WorldEntity {
  const asset = requireAsset(assetId);
  // Properties, interactions and tags are copied, so that editing one object does not alter the
  // asset or other objects made from it.
  return {
    id: newId('object'),
    name: asset.name,
    floorId,
    entityType: asset.entityType,
    assetId,
    transform: {
      // Field by field: the 3D engine's vectors keep their coordinates behind getters.
      position: { x: position.x, y: position.y, z: position.z },
      rotation: { x: 0, y: rotation + asset.defaultRotation, z: 0 },
      scale: { x: 1, y: 1, z: 1 },
    },
    properties: deepCopy(asset.properties),
    collision: asset.collision,
    visible: true,
    interactions: [...asset.interactions],
    tags: [...asset.tags],
    permissions: { roles: [], public: true },
  };
}

export function entityFootprint(entity: WorldEntity): Footprint {
  return sizedFootprint(entity, assetRegistry.get(entity.assetId), DEFAULT_FOOTPRINT_M);
}

export function colliderFootprints(entity: WorldEntity): Footprint[] {
  return entityColliderParts(entity, assetRegistry.get(entity.assetId));
}

export function isWallMounted(entity: WorldEntity): boolean {
  return Boolean(entity.properties.wallId);
}

export function mountedOn(world: WorldDocument, wallId: string): WorldEntity[] {
  return world.entities.filter((entity) => entity.properties.wallId === wallId);
}

/**
 * Changes the entity in place and leaves its height, and whatever stands on it, where they are.
 */
export function shiftEntity({ transform }: WorldEntity, dx: number, dz: number): void {
  transform.position.x += dx;
  transform.position.z += dz;
}

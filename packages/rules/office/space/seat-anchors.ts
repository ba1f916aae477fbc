import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { signedDistance, toWorld } from '#rules/office/geometry/footprint.ts';
import { numberOr } from '#rules/office/plain-data.ts';
import type { Vec3, WorldEntity } from '#rules/office/world-document.ts';
import { entityFrame, sizedFootprint } from './entity-parts.ts';

export interface SeatAnchor {
  position: Vec3;
  /** In degrees. */
  yaw: number;
}

/** How near to a seat's footprint somebody must stand to sit down on it. */
export const SEAT_REACH_M = 1.1;
const MAX_HEIGHT_GAP_M = 0.6;
const DEFAULT_SEAT_SIZE_M = 0.6;
const CHAIR_HEIGHT_M = 0.46;
const SOFA_HEIGHT_M = 0.42;

/** Where a seated person is placed; the entity's own place when its asset has no such anchor. */
export function seatAnchor(
  entity: WorldEntity,
  asset: CatalogAsset | undefined,
  anchorName = 'sitPoint',
): SeatAnchor {
  const { position, rotation, scale } = entity.transform;
  const anchor = asset?.anchors[anchorName];
  if (!anchor) return { position: { ...position }, yaw: rotation.y };
  const offset = { x: anchor.position.x * scale.x, z: anchor.position.z * scale.z };
  const { x, z } = toWorld(entityFrame(entity), offset);
  return {
    position: { x, y: position.y + anchor.position.y * scale.y, z },
    yaw: rotation.y + anchor.rotation.y,
  };
}

export function seatHeight(entity: WorldEntity, asset: CatalogAsset | undefined): number {
  const usual = entity.entityType === 'sofa' ? SOFA_HEIGHT_M : CHAIR_HEIGHT_M;
  const stated = entity.properties.seatHeight ?? asset?.properties.seatHeight ?? usual;
  return numberOr(stated, CHAIR_HEIGHT_M) * entity.transform.scale.y;
}

/** 0 inside the footprint; infinite from too far above or below. */
export function distanceToFootprint(
  point: Vec3,
  entity: WorldEntity,
  asset: CatalogAsset | undefined,
): number {
  if (Math.abs(point.y - entity.transform.position.y) > MAX_HEIGHT_GAP_M) return Infinity;
  return Math.max(0, signedDistance(point, sizedFootprint(entity, asset, DEFAULT_SEAT_SIZE_M)));
}

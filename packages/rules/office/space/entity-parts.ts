// The rectangles that a placed object takes up, blocks and lets people walk on.
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { type Footprint, type Frame, toWorld } from '#rules/office/geometry/footprint.ts';
import { isRecord, numberOr } from '#rules/office/plain-data.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';

/** Rises from `from` at its local -depth/2 edge to `to` at the other; heights are above the floor. */
export interface WalkPart extends Footprint {
  from: number;
  to: number;
}

type Part = Readonly<Record<string, unknown>>;

const DEFAULT_PART_SIZE_M = 0.5;

export function entityFrame({ transform }: WorldEntity): Frame {
  return { x: transform.position.x, z: transform.position.z, rotation: transform.rotation.y };
}

/** The entity's own size, else its asset's, else `fallbackSize`, scaled and turned with it. */
export function sizedFootprint(
  entity: WorldEntity,
  asset: CatalogAsset | undefined,
  fallbackSize: number,
): Footprint {
  return placeEntityPart(entity, {
    width: numberOr(entity.properties.width, asset?.dimensions.width ?? fallbackSize),
    depth: numberOr(entity.properties.depth, asset?.dimensions.depth ?? fallbackSize),
  });
}

/** A box given in the entity's own frame, as it lies in the world. */
function placeEntityPart(entity: WorldEntity, part: Part): Footprint {
  const { scale } = entity.transform;
  const frame = entityFrame(entity);
  const offset = { x: numberOr(part.x, 0) * scale.x, z: numberOr(part.z, 0) * scale.z };
  const { x, z } = toWorld(frame, offset);
  return {
    x,
    z,
    width: numberOr(part.width, DEFAULT_PART_SIZE_M) * scale.x,
    depth: numberOr(part.depth, DEFAULT_PART_SIZE_M) * scale.z,
    rotation: frame.rotation + numberOr(part.rotation, 0),
  };
}

/** An empty `colliders` list blocks nothing; without a list the whole object blocks. */
export function entityColliderParts(
  entity: WorldEntity,
  asset: CatalogAsset | undefined,
): Footprint[] {
  const parts = listedParts(entity, asset, 'colliders');
  if (!parts) return [sizedFootprint(entity, asset, DEFAULT_PART_SIZE_M)];
  return parts.map((part) => placeEntityPart(entity, part));
}

export function entityWalkSurfaces(
  entity: WorldEntity,
  asset: CatalogAsset | undefined,
): WalkPart[] {
  const lift = entity.transform.scale.y;
  return (listedParts(entity, asset, 'walk') ?? []).map((part) => {
    const from = numberOr(part.from, 0);
    return {
      ...placeEntityPart(entity, part),
      from: from * lift,
      to: numberOr(part.to, from) * lift,
    };
  });
}

function listedParts(
  entity: WorldEntity,
  asset: CatalogAsset | undefined,
  key: 'colliders' | 'walk',
): Part[] | undefined {
  return [entity.properties[key], asset?.properties[key]].find(Array.isArray)?.filter(isRecord);
}

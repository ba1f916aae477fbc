// Objects that still name retired furniture are refitted to a current asset, or removed. This runs
// before validation, so nothing about the document can be taken for granted.

import { clamp, roundToThousandth } from '#rules/office/geometry/plane.ts';
import { descendantsOf } from '#rules/office/parent-tree.ts';
import { deepCopy, isRecord } from '#rules/office/plain-data.ts';
import type { EntityType, Interaction, Vec3 } from '#rules/office/world-document.ts';

export interface LegacyTarget {
  assetId: string;
  entityType: EntityType;
  /** "floor", "panel" or "wall"; any other value scales the piece evenly and only a little. */
  fit: string;
  width: number;
  depth: number;
  height: number;
  properties: Record<string, unknown>;
  interactions: readonly Interaction[];
  collision: boolean;
}

/** The sizes are the retired piece's, for objects that do not state their own. */
type LegacyEntry = readonly [target: string, width: number, depth: number, height: number];

export interface LegacyTable {
  /** 0 removes the object. */
  assets: Readonly<Record<string, LegacyEntry | 0>>;
  targets: Readonly<Record<string, LegacyTarget>>;
}

type Unchecked = Record<string, unknown>;

/** Gets its first rows when a piece of the furniture pack is retired. */
const LEGACY_ASSETS: LegacyTable = { assets: {}, targets: {} };

const RETIRED_PROPERTIES = [
  'width',
  'depth',
  'height',
  'surfaceHeight',
  'seatHeight',
  'colliders',
  'walk',
  'mountHeight',
  'recipe',
  'color',
  'coffee',
];
const LOWEST_MOUNT_M = 0.3;
const DEFAULT_MOUNT_M = 1;

export function isLegacyAssetId(id: unknown, table = LEGACY_ASSETS): id is string {
  return typeof id === 'string' && Object.hasOwn(table.assets, id);
}

/** Changes the document's entities in place. */
export function convertLegacyAssets(document: Unchecked, table = LEGACY_ASSETS): Unchecked {
  if (!Array.isArray(document.entities)) return document;
  const entities = document.entities.filter(isRecord);
  const removed = new Set<Unchecked>();
  for (const entity of entities) {
    if (!isLegacyAssetId(entity.assetId, table)) continue;
    const entry = table.assets[entity.assetId];
    const target = entry && table.targets[entry[0]];
    if (entry && target && !entity.parentId) refitLegacyEntity(entity, target, entry);
    else removed.add(entity);
  }
  if (removed.size === 0) return document;
  for (const below of descendantsOf(entities, [...removed])) removed.add(below);
  document.entities = document.entities.filter((entity) => !removed.has(entity));
  return document;
}

function refitLegacyEntity(entity: Unchecked, target: LegacyTarget, entry: LegacyEntry): void {
  const properties = recordOrEmpty(entity.properties);
  const transform = recordOrEmpty(entity.transform);
  const scale = recordOrEmpty(transform.scale);
  const [, width, depth, height] = entry;
  transform.scale = fittedScale(target.fit, {
    x: (sizeOr(properties.width, width) * sizeOr(scale.x, 1)) / target.width,
    y: (sizeOr(properties.height, height) * sizeOr(scale.y, 1)) / target.height,
    z: (sizeOr(properties.depth, depth) * sizeOr(scale.z, 1)) / target.depth,
  });
  const { position } = transform;
  if (target.fit === 'wall' && isRecord(position) && sizeOr(position.y, 0) < LOWEST_MOUNT_M) {
    position.y = sizeOr(target.properties.mountHeight, DEFAULT_MOUNT_M);
  }
  const kept = Object.entries(properties).filter(([key]) => !RETIRED_PROPERTIES.includes(key));
  const ownUses = Array.isArray(entity.interactions)
    ? entity.interactions.filter((use) => use === 'screen' || use === 'profile')
    : [];
  Object.assign(entity, {
    transform,
    properties: {
      ...deepCopy(target.properties),
      ...Object.fromEntries(kept),
      legacyAssetId: entity.assetId,
    },
    assetId: target.assetId,
    entityType: target.entityType,
    interactions: [...new Set([...target.interactions, ...ownUses])],
    collision: entity.collision !== false && target.collision,
  });
}

/** `ratio` is the old object's size over the new asset's, per axis. */
function fittedScale(fit: string, ratio: Vec3): Vec3 {
  const within = (value: number, min: number, max: number) =>
    roundToThousandth(clamp(value, min, max));
  if (fit === 'floor') return { x: within(ratio.x, 0.25, 6), y: 1, z: within(ratio.z, 0.25, 6) };
  if (fit === 'panel') return { x: within(ratio.x, 0.25, 4), y: within(ratio.y, 0.25, 1.5), z: 1 };
  const even =
    fit === 'wall' ? within(ratio.x, 0.5, 1.6) : within(Math.min(ratio.x, ratio.z), 0.7, 1.3);
  return { x: even, y: even, z: even };
}

function sizeOr(value: unknown, fallback: number): number {
  return typeof value === 'number' && Number.isFinite(value) && value > 0 ? value : fallback;
}

function recordOrEmpty(value: unknown): Unchecked {
  return isRecord(value) ? value : {};
}

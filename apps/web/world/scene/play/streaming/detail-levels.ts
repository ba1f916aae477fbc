import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';

/** Within it, furniture is there before the office is shown, and a headset keeps loading. */
export const NEARBY_RADIUS_M = 27;
const HYSTERESIS_M = 2;

/**
 * 0 for the full model, k for the asset's k-th lighter one. Given the level on show, a threshold
 * has to be passed by a margin, so that a piece standing near one does not swap back and forth.
 */
export function detailLevel(entity: WorldEntity, distance: number, shownLevel?: number): number {
  const lighterModels = assetRegistry.get(entity.assetId)?.lod;
  if (!lighterModels) return 0;
  let level = 0;
  for (const model of lighterModels) {
    if (distance < model.distance + margin(level, shownLevel)) break;
    level++;
  }
  return level;
}

function margin(level: number, shownLevel: number | undefined): number {
  if (shownLevel === undefined) return 0;
  return shownLevel > level ? -HYSTERESIS_M : HYSTERESIS_M;
}

export function nearestFirst(a: { distance: number }, b: { distance: number }): number {
  return a.distance - b.distance;
}

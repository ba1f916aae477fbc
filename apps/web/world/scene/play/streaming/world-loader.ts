/*
 * Loads an office for the first time, reporting progress on the way. `load` sets up the
 * architecture and all collisions, then has `loadNearby` create the furniture around the arrival
 * point, nearest first. That loop works in short slices and gives the page a turn between them. An
 * aborted signal makes it throw, so the reports that would follow are never made.
 */
import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { Vec3, WorldDocument } from '#rules/office/world-document.ts';
import type { ArchitectureBuilder } from '#world/scene/office/architecture.ts';
import type { EntityManager } from '#world/scene/office/entity-manager.ts';
import { LOADING_STEPS } from '#world/vocabulary/loading-steps.ts';
import { detailLevel, NEARBY_RADIUS_M, nearestFirst } from './detail-levels.ts';
import { yieldToPage } from './yield-to-page.ts';

export interface LoadCentre {
  position: Vec3;
  floorId: string;
}

type Entities = Pick<
  EntityManager,
  'entities' | 'prefetch' | 'createOrSkip' | 'registerCollisions'
>;

/**
 * Furniture runs from 30 to 30 + 57 = 87, which leaves room below the 90 for light. Half the
 * pieces done gives 58.5.
 */
const PERCENT = { architecture: 24, furnitureFrom: 30, furnitureSpan: 57, light: 90 };

/** The first load of an office: its architecture, and the furniture around where one arrives. */
export class WorldLoader {
  /** How long it works before the page gets a turn. */
  sliceMs = 12;

  async load(
    world: WorldDocument,
    architecture: Pick<ArchitectureBuilder, 'build' | 'setViewedFloor'>,
    entities: Entities,
    report: (percent: number, sentence: string) => void,
    signal: AbortSignal,
    start?: LoadCentre,
  ): Promise<void> {
    report(PERCENT.architecture, LOADING_STEPS.architecture);
    // Throws when the world names a default spawn point that it does not contain.
    const centre = start ?? defaultSpawnPoint(world);
    // The files travel while the walls go up.
    void entities.prefetch(furnitureAround(centre, world));
    architecture.setViewedFloor(centre.floorId);
    architecture.build(world);
    // Covers the whole world, not just the surroundings, so pieces that are not loaded yet already
    // block the way.
    entities.registerCollisions(world.entities);
    await this.loadNearby(world, entities, centre, signal, (share) => {
      const percent = PERCENT.furnitureFrom + PERCENT.furnitureSpan * share;
      report(percent, LOADING_STEPS.furniture);
    });
    report(PERCENT.light, LOADING_STEPS.light);
  }

  /** Once the signal is aborted, nothing more is created or reported. */
  async loadNearby(
    world: WorldDocument,
    entities: Entities,
    centre: LoadCentre,
    signal: AbortSignal,
    reportShare?: (share: number) => void,
  ): Promise<void> {
    // Pieces that already exist are left out, so a repeated call creates only what is missing.
    const wanted = furnitureAround(centre, world).filter(
      ({ entity }) => !entities.entities.has(entity.id),
    );
    // Not awaited here: the first pieces can be created while files for later ones are still on
    // their way.
    const prefetching = entities.prefetch(wanted);
    let sliceStart = performance.now();
    for (const [index, { entity, lod }] of wanted.entries()) {
      throwIfCancelled(signal);
      await entities.createOrSkip(entity, lod);
      // Time is checked only between pieces, so one slow piece may overrun the slice. Within a
      // slice nothing is reported.
      if (performance.now() - sliceStart <= this.sliceMs) continue;
      // The signal may have been aborted while the piece was being created.
      throwIfCancelled(signal);
      // The second of three pieces gives 2/3. An empty list never gets here, so there is no
      // division by zero.
      reportShare?.((index + 1) / wanted.length);
      await yieldToPage();
      sliceStart = performance.now();
    }
    await prefetching;
    // Also covers an empty list and an abort during the last piece or the prefetch.
    throwIfCancelled(signal);
    // The last pieces may have fitted into a slice without a report, and with no pieces there was
    // none at all.
    reportShare?.(1);
  }
}

/** What stands before the office is shown, nearest first. */
export function furnitureAround(centre: LoadCentre, world: WorldDocument) {
  // The floor is compared first, since `planarDistance` would not tell a piece upstairs from one
  // beside the centre. No level is on show yet, so `detailLevel` applies its thresholds without a
  // margin.
  return world.entities
    .filter(({ floorId }) => floorId === centre.floorId)
    .map((entity) => {
      const distance = planarDistance(entity.transform.position, centre.position);
      return { entity, distance, lod: detailLevel(entity, distance) };
    })
    .filter(({ distance }) => distance < NEARBY_RADIUS_M)
    .sort(nearestFirst);
}

export function defaultSpawnPoint({ spawnPoints, settings }: WorldDocument): LoadCentre {
  const spawn = spawnPoints.find(({ id }) => id === settings.defaultSpawnPoint);
  if (!spawn) throw new Error(`Spawn point "${settings.defaultSpawnPoint}" was not found.`);
  return spawn;
}

/**
 * The name "AbortError" lets a caller tell a cancellation from a real failure.
 */
function throwIfCancelled(signal: AbortSignal): void {
  if (signal.aborted) throw new DOMException('Loading cancelled', 'AbortError');
}

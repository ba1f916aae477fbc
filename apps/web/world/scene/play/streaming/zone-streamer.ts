import { logger } from '#core/kit/logger.ts';
import { type PlanPoint, planarDistance } from '#rules/office/geometry/plane.ts';
import type { WorldDocument, WorldEntity } from '#rules/office/world-document.ts';
import type { EntityManager } from '#world/scene/office/entity-manager.ts';
import { detailLevel, NEARBY_RADIUS_M, nearestFirst } from './detail-levels.ts';
import { shareTimeWithPage } from './yield-to-page.ts';

type Entities = Pick<
  EntityManager,
  'entities' | 'canTry' | 'prefetch' | 'createOrSkip' | 'replaceLOD' | 'remove'
>;

interface Range {
  cadenceSeconds: number;
  loadWithin: number;
  showWithin: number;
  newPerPass: number;
}

interface Job {
  entity: WorldEntity;
  distance: number;
  lod: number;
}

interface Batch {
  creations: Job[];
  levelChanges: Job[];
}

/** A headset draws every frame twice, on a small processor. */
const LIMITED: Range = {
  cadenceSeconds: 0.5,
  loadWithin: NEARBY_RADIUS_M,
  showWithin: 35,
  newPerPass: 12,
};
const WHOLE_FLOOR: Range = {
  cadenceSeconds: 0.2,
  loadWithin: Infinity,
  showWithin: Infinity,
  newPerPass: 24,
};
const LEVEL_CHANGES_PER_PASS = 4;

/** Brings in the furniture that is still missing, and shows each piece as its distance deserves. */
export class ZoneStreamer {
  readonly #world: WorldDocument;
  readonly #entities: Entities;
  readonly #onLoaded: () => void;
  #elapsed = 0;
  #isPending = false;
  #isDisposed = false;

  /** The owner of `world` keeps it up to date in place. */
  constructor(world: WorldDocument, entities: Entities, onLoaded: () => void) {
    this.#world = world;
    this.#entities = entities;
    this.#onLoaded = onLoaded;
  }

  update(
    dt: number,
    position: PlanPoint,
    floorId: string,
    building: boolean,
    wholeFloor = false,
  ): void {
    if (this.#isDisposed) return;
    const range = building || wholeFloor ? WHOLE_FLOOR : LIMITED;
    this.#elapsed += dt;
    if (this.#elapsed < range.cadenceSeconds || this.#isPending) return;
    this.#elapsed = 0;

    const batch = this.#survey(position, floorId, range, building);
    if (batch.creations.length > 0 || batch.levelChanges.length > 0) void this.#run(batch);
  }

  /** A batch under way stops before its next piece. */
  dispose(): void {
    this.#isDisposed = true;
  }

  /** Switches what is loaded on or off, never unloading it, and lists the most urgent work. */
  #survey(position: PlanPoint, floorId: string, range: Range, building: boolean): Batch {
    const creations: Job[] = [];
    const levelChanges: Job[] = [];
    for (const entity of this.#world.entities) {
      const isHere = entity.visible && entity.floorId === floorId;
      const distance = isHere ? planarDistance(entity.transform.position, position) : Infinity;
      const instance = this.#entities.entities.get(entity.id);
      const isShown = distance < range.showWithin;
      if (instance && instance.root.isEnabled(false) !== isShown) instance.root.setEnabled(isShown);
      if (distance >= range.loadWithin) continue;

      const lod = building ? 0 : detailLevel(entity, distance, instance?.lod);
      if (lod === instance?.lod) continue;
      const job = { entity, distance, lod };
      if (instance) levelChanges.push(job);
      else if (this.#entities.canTry(entity.id)) creations.push(job);
    }
    creations.sort(nearestFirst);
    // Those of later passes too, so that these find their files waiting.
    if (creations.length > 0) void this.#entities.prefetch(creations);
    return {
      creations: creations.slice(0, range.newPerPass),
      levelChanges: levelChanges.sort(nearestFirst).slice(0, LEVEL_CHANGES_PER_PASS),
    };
  }

  async #run({ creations, levelChanges }: Batch): Promise<void> {
    this.#isPending = true;
    const share = shareTimeWithPage();
    try {
      for (const job of creations) {
        if (this.#isDisposed) return;
        await this.#create(job);
        await share();
      }
      for (const { entity, lod } of levelChanges) {
        if (this.#isDisposed) return;
        await this.#entities.replaceLOD(entity.id, lod);
        await share();
      }
      if (!this.#isDisposed) this.#onLoaded();
    } catch (failure) {
      if (!this.#isDisposed) logger.warn('Zone asset could not stream', failure);
    } finally {
      this.#isPending = false;
    }
  }

  /** The document may change during every wait: the piece is looked up before and after. */
  async #create({ entity: { id: entityId }, lod }: Job): Promise<void> {
    const entity = this.#find(entityId);
    if (!entity) return;
    await this.#entities.createOrSkip(entity, lod);
    if (!this.#find(entityId)) this.#entities.remove(entityId);
  }

  #find(entityId: string): WorldEntity | undefined {
    return this.#world.entities.find(({ id }) => id === entityId);
  }
}

import { logger } from '#core/kit/logger.ts';
import { toRadians } from '#rules/office/geometry/plane.ts';
import type { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { setEntityColliders } from '#rules/office/space/entity-colliders.ts';
import type { FloorElevation } from '#rules/office/space/floor-elevation.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import type { AssetInstancer, WantedEntity } from './asset-instancer.ts';
import {
  disposeVisual,
  type EntityInstance,
  type EntityVisual,
  type LoadedEntities,
} from './entity-instance.ts';
import { addTags } from './mesh-tags.ts';

type Assets = Pick<AssetInstancer, 'instantiate' | 'prefetch'>;

const RETRY_AFTER_MS = 30_000;

/** Keeps the scene's objects, and what they block, in step with the document's entities. */
export class EntityManager {
  /** While set, objects of other floors are created and synced switched off. */
  viewedFloorId: string | undefined;

  readonly #assets: Assets;
  readonly #collisions: CollisionWorld;
  readonly #floorElevation: FloorElevation;
  readonly #instances = new Map<string, EntityInstance>();
  readonly #failed = new Map<string, { entity: WorldEntity; retryAt: number }>();
  readonly #lifetime = new AbortController();
  #animated: EntityInstance[] = [];
  /** The document's entities as last told. */
  #registered = new Map<string, WorldEntity>();
  #revision = 0;

  constructor(assets: Assets, collisions: CollisionWorld, floorElevation: FloorElevation) {
    this.#assets = assets;
    this.#collisions = collisions;
    this.#floorElevation = floorElevation;
  }

  get entities(): LoadedEntities {
    return this.#instances;
  }

  /** Rises whenever an object comes, goes or may have moved. */
  get revision(): number {
    return this.#revision;
  }

  async create(entity: WorldEntity, lod = 0): Promise<EntityInstance> {
    const existing = this.#instances.get(entity.id);
    if (existing) return existing;
    const visual = await this.#assets.instantiate(entity, lod);
    const rival = this.#instances.get(entity.id);
    if (rival) {
      disposeVisual(visual);
      return rival;
    }
    return this.#store(visual, entity, lod);
  }

  /** Never fails: an entity that cannot be built is left out and rests for a while. */
  async createOrSkip(entity: WorldEntity, lod = 0): Promise<EntityInstance | undefined> {
    try {
      const instance = await this.create(entity, lod);
      this.#failed.delete(entity.id);
      // The document may have changed during the wait.
      const latest = this.#registered.get(entity.id) ?? entity;
      const isCurrent = latest === instance.definition || this.#adopt(latest);
      return isCurrent ? instance : this.createOrSkip(latest, lod);
    } catch (failure) {
      if (this.#lifetime.signal.aborted) return undefined;
      this.#failed.set(entity.id, { entity, retryAt: performance.now() + RETRY_AFTER_MS });
      logger.warn(`Entity skipped: ${entity.assetId}`, failure);
      return undefined;
    }
  }

  canTry(entityId: string): boolean {
    return performance.now() >= (this.#failed.get(entityId)?.retryAt ?? 0);
  }

  prefetch(items: readonly WantedEntity[]): Promise<void> {
    return this.#assets.prefetch(items);
  }

  /** The old instance stays on show until the new one stands, and for good if that fails. */
  async replaceLOD(entityId: string, lod: number): Promise<void> {
    const old = this.#instances.get(entityId);
    if (!old || old.lod === lod) return;
    const visual = await this.#assets.instantiate(old.definition, lod);
    if (this.#instances.get(entityId) !== old) {
      disposeVisual(visual);
      return;
    }
    this.#store(visual, old.definition, lod).root.setEnabled(old.root.isEnabled(false));
    this.#release(old);
  }

  /** Takes the document's whole list: furniture blocks the way before its model has arrived. */
  registerCollisions(entities: readonly WorldEntity[]): void {
    const byId = new Map(entities.map((entity) => [entity.id, entity]));
    for (const id of this.#registered.keys()) {
      if (!byId.has(id)) this.#collisions.remove(id);
    }
    this.#registered = byId;
    for (const entity of entities) this.collide(entity);
  }

  collide(entity: WorldEntity): void {
    setEntityColliders(this.#collisions, entity, this.#floorElevation(entity.floorId));
  }

  sync(entityId: string): void {
    const instance = this.#instances.get(entityId);
    if (!instance) return;
    this.#place(instance);
    this.collide(instance.definition);
  }

  remove(entityId: string): void {
    const instance = this.#instances.get(entityId);
    if (instance) this.#release(instance);
    this.#instances.delete(entityId);
    this.#collisions.remove(entityId);
  }

  update(dt: number): void {
    for (const instance of this.#animated) {
      if (instance.root.isEnabled()) instance.animate?.(dt);
    }
  }

  /**
   * Takes the document's whole list. What is missing is created on the given floor only, since the
   * streamer brings the others when somebody goes there; what cannot be built is skipped.
   */
  async reconcile(entities: readonly WorldEntity[], floorId?: string): Promise<void> {
    this.registerCollisions(entities);
    for (const id of this.#instances.keys()) {
      if (!this.#registered.has(id)) this.remove(id);
    }
    const missing = entities
      .filter((entity) => !this.#adopt(entity))
      .filter((entity) => floorId === undefined || entity.floorId === floorId)
      .filter((entity) => this.#deservesTry(entity));
    void this.prefetch(missing.map((entity) => ({ entity, lod: 0 })));
    for (const entity of missing) await this.createOrSkip(entity);
  }

  dispose(): void {
    this.#lifetime.abort();
    for (const id of this.#instances.keys()) this.remove(id);
    this.registerCollisions([]);
  }

  /** An entity that failed rests, unless it has been changed since. */
  #deservesTry(entity: WorldEntity): boolean {
    const failed = this.#failed.get(entity.id);
    return !failed || this.canTry(entity.id) || !looksAlike(failed.entity, entity);
  }

  /** Whether an instance now shows the entity. One that looks different is taken away. */
  #adopt(entity: WorldEntity): boolean {
    const instance = this.#instances.get(entity.id);
    if (!instance) return false;
    if (!looksAlike(instance.definition, entity)) {
      this.#release(instance);
      this.#instances.delete(entity.id);
      return false;
    }
    instance.definition = entity;
    this.sync(entity.id);
    return true;
  }

  #store(visual: EntityVisual, definition: WorldEntity, lod: number): EntityInstance {
    const { signal } = this.#lifetime;
    if (signal.aborted) disposeVisual(visual);
    signal.throwIfAborted();
    const instance = { ...visual, definition, lod };
    addTags(instance.root, { entityId: definition.id });
    this.#instances.set(definition.id, instance);
    if (instance.animate) this.#animated.push(instance);
    this.#place(instance);
    // What is registered blocks the way already.
    if (this.#registered.get(definition.id) !== definition) this.collide(definition);
    return instance;
  }

  #place({ root, definition }: EntityInstance): void {
    this.#revision += 1;
    const { position, rotation, scale } = definition.transform;
    root.position.set(position.x, position.y, position.z);
    root.rotationQuaternion = null;
    root.rotation.set(toRadians(rotation.x), toRadians(rotation.y), toRadians(rotation.z));
    root.scaling.set(scale.x, scale.y, scale.z);
    const isInView = this.viewedFloorId === undefined || this.viewedFloorId === definition.floorId;
    root.setEnabled(definition.visible && isInView);
  }

  #release(instance: EntityInstance): void {
    this.#revision += 1;
    disposeVisual(instance);
    this.#animated = this.#animated.filter((other) => other !== instance);
  }
}

function looksAlike(a: WorldEntity, b: WorldEntity): boolean {
  return a.assetId === b.assetId && JSON.stringify(a.properties) === JSON.stringify(b.properties);
}

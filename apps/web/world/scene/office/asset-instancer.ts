/*
 * Makes the visual for one entity and falls back from model to plain shapes where the catalogue
 * permits it. Employees take a path of their own; other entities are looked up in the asset
 * registry, and their model comes from containers shared between entities. Loading takes time, so
 * `dispose` aborts a common signal, which is checked again after waiting so that nothing is made
 * for a scene that is being taken down.
 */
import { CubeTexture } from '@babylonjs/core/Materials/Textures/cubeTexture.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { logger } from '#core/kit/logger.ts';
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import type { EntityVisual } from './entity-instance.ts';
import { createEmployeeVisual } from './furniture/employee-visual.ts';
import { FurniturePrototypes } from './furniture/furniture-prototypes.ts';
import { ModelContainers } from './furniture/model-containers.ts';
import { createModelVisual } from './furniture/model-visual.ts';
import { ProceduralFurniture } from './furniture/procedural-furniture.ts';

/**
 * `lod` 0 stands for the asset's main model; 1 is the first entry of its list of simpler ones.
 */
export interface WantedEntity {
  entity: WorldEntity;
  lod: number;
}

/** Turns an entity into meshes: from its model, from plain shapes, or as a dressed figure. */
export class AssetInstancer {
  readonly #scene: Scene;
  readonly #materials: MaterialLibrary;
  readonly #containers: ModelContainers;
  readonly #prototypes: FurniturePrototypes;
  readonly #environments: CubeTexture[] = [];
  /**
   * Aborted once, by `dispose`, and not renewed: the instancer cannot be used again.
   */
  readonly #lifetime = new AbortController();

  /** `templateId` says which furniture to expect. */
  constructor(scene: Scene, materials: MaterialLibrary, templateId?: unknown) {
    this.#scene = scene;
    this.#materials = materials;
    this.#containers = new ModelContainers(scene, templateId);
    this.#prototypes = new FurniturePrototypes(new ProceduralFurniture(scene, materials));
  }

  get cacheSize(): number {
    return this.#containers.size;
  }

  /** After `dispose` it rejects with an "AbortError" and makes nothing. */
  async instantiate(entity: WorldEntity, lod = 0): Promise<EntityVisual> {
    const { signal } = this.#lifetime;
    signal.throwIfAborted();
    if (entity.entityType === 'employee') {
      return createEmployeeVisual(entity, this.#scene, this.#materials);
    }
    const asset = assetRegistry.get(entity.assetId);
    const model = this.modelFor(entity, lod);
    const fromModel = asset && model ? await this.#tryModel(entity, asset, model) : undefined;
    if (fromModel) return fromModel;
    // `dispose` may have come while the model was loading.
    signal.throwIfAborted();
    // The entity's own properties win over those of its asset. An unknown asset adds none, and the
    // entity is still built from shapes.
    const properties = { ...asset?.properties, ...entity.properties };
    return this.#prototypes.instantiate({ ...entity, properties });
  }

  modelFor(entity: WorldEntity, lod: number): string | undefined {
    if (entity.entityType === 'employee') return undefined;
    const asset = assetRegistry.get(entity.assetId);
    // With two entries, `lod` 2 takes the second. `lod` 0 looks at index -1 and `lod` 3 past the
    // end; both find nothing and get the main model.
    return asset?.lod[lod - 1]?.model ?? asset?.model;
  }

  /** Never fails: a file that cannot be had is reported when its entity is created. */
  async prefetch(items: readonly WantedEntity[]): Promise<void> {
    // Entities without a model drop out through the empty array, and the set asks for a shared
    // file once.
    const urls = new Set(items.flatMap(({ entity, lod }) => this.modelFor(entity, lod) ?? []));
    await Promise.all([...urls].map((url) => this.#containers.prefetch(url)));
  }

  /** A prefiltered environment that lives as long as the instancer. */
  environment(url: string): CubeTexture {
    const texture = CubeTexture.CreateFromPrefilteredData(url, this.#scene);
    this.#environments.push(texture);
    return texture;
  }

  dispose(): void {
    this.#lifetime.abort();
    this.#containers.dispose();
    this.#prototypes.dispose();
    // `splice` empties the list, so a second `dispose` finds no textures to dispose of again.
    for (const texture of this.#environments.splice(0)) {
      // The scene lets go first, but only if it has not been given another environment meanwhile.
      if (this.#scene.environmentTexture === texture) this.#scene.environmentTexture = null;
      texture.dispose();
    }
  }

  /** Gives nothing when the model failed and the asset may be built from shapes instead. */
  async #tryModel(
    entity: WorldEntity,
    asset: CatalogAsset,
    url: string,
  ): Promise<EntityVisual | undefined> {
    const { signal } = this.#lifetime;
    // The promise itself is kept, because `forget` needs it to tell which load failed.
    const loading = this.#containers.get(url);
    try {
      const model = await loading;
      signal.throwIfAborted();
      return createModelVisual(entity, asset, model, this.#materials);
    } catch (cause) {
      // Comes first, so that an abort is passed on as such and not reported as a broken asset.
      // Errors from `createModelVisual` also end up below.
      signal.throwIfAborted();
      this.#containers.forget(url, loading);
      if (!asset.procedural) throw new Error(`Unable to load ${asset.id}`, { cause });
      logger.warn(`Asset ${asset.id} failed. Using procedural fallback.`, cause);
      return undefined;
    }
  }
}

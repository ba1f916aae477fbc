import type { AssetContainer } from '@babylonjs/core/assetContainer.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { isOwnModel } from '#rules/office/catalogue/built-in-packs.ts';
import { loadModelFile } from '#world/scene/model-file.ts';
import { hideSource } from '#world/scene/office/mesh-tags.ts';
import { tuneMaterial } from '#world/scene/tune-material.ts';
import { ModelDownloads } from './model-downloads.ts';
import { PackMaterials } from './pack-materials.ts';
import { PackModel } from './pack-model.ts';

/** Above this, cut-out leaves thin out to nothing in the distance. */
const HIGHEST_ALPHA_CUT_OFF = 0.3;

export type Model = PackModel | AssetContainer;

/** Each model file is loaded once; whoever asks meanwhile shares the download. */
export class ModelContainers {
  readonly #scene: Scene;
  readonly #byUrl = new Map<string, Promise<Model>>();
  /** Includes forgotten ones, whose instances may still be on show. */
  readonly #loaded = new Set<Model>();
  readonly #packMaterials: PackMaterials;
  readonly #downloads: ModelDownloads;
  #isDisposed = false;

  constructor(scene: Scene, templateId?: unknown) {
    this.#scene = scene;
    this.#packMaterials = new PackMaterials(scene);
    this.#downloads = new ModelDownloads(templateId);
  }

  get size(): number {
    return this.#byUrl.size;
  }

  /** Only fetches the file, unless it is known already. Never fails. */
  async prefetch(url: string): Promise<void> {
    if (!this.#byUrl.has(url)) await this.#downloads.start(url);
  }

  /** A load that fails is not remembered: the next caller tries the file again. */
  get(url: string): Promise<Model> {
    const known = this.#byUrl.get(url);
    if (known) return known;
    const loading = this.#load(url).catch((failure: unknown) => {
      this.forget(url, loading);
      throw failure;
    });
    this.#byUrl.set(url, loading);
    return loading;
  }

  /** Leaves a newer load of the same file alone. */
  forget(url: string, loading: Promise<Model>): void {
    if (this.#byUrl.get(url) === loading) this.#byUrl.delete(url);
  }

  /** Files still under way are released when they arrive. */
  dispose(): void {
    this.#isDisposed = true;
    this.#downloads.dispose();
    for (const model of this.#loaded) model.dispose();
    this.#packMaterials.dispose();
    this.#loaded.clear();
    this.#byUrl.clear();
  }

  async #load(url: string): Promise<Model> {
    const bytes = await this.#downloads.take(url);
    const isOwn = isOwnModel(url);
    const container = isOwn ? undefined : await loadModelFile(url, bytes, this.#scene);
    if (this.#isDisposed) {
      container?.dispose();
      throw new Error(`${url} arrived after its office was closed`);
    }
    if (container) enterScene(container);
    const model = container ?? new PackModel(bytes, this.#packMaterials, this.#scene);
    this.#loaded.add(model);
    for (const mesh of model.meshes) {
      hideSource(mesh);
      // As nearly all its copies will: a source is compiled even if it never gets an instance.
      mesh.receiveShadows = true;
    }
    return model;
  }
}

/**
 * Instances are drawn with their source's shaders, and the scene renews shaders only for its own
 * meshes. Left outside, the sources would miss every later change of shadows or tone mapping.
 */
function enterScene({ scene, meshes, materials, textures, geometries }: AssetContainer): void {
  for (const material of materials) {
    if (
      material instanceof PBRMaterial &&
      material.transparencyMode === PBRMaterial.PBRMATERIAL_ALPHATEST
    ) {
      material.alphaCutOff = Math.min(material.alphaCutOff, HIGHEST_ALPHA_CUT_OFF);
    }
    tuneMaterial(material);
  }
  for (const mesh of meshes) scene.addMesh(mesh);
  for (const material of materials) scene.addMaterial(material);
  for (const texture of textures) scene.addTexture(texture);
  for (const geometry of geometries) scene.addGeometry(geometry);
}

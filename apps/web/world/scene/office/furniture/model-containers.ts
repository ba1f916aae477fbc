import type { AssetContainer } from '@babylonjs/core/assetContainer.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { FURNITURE_PACK } from '#world/model/catalogue/built-in-packs.ts';
import { loadModelFile } from '#world/scene/model-file.ts';
import { hideSource } from '#world/scene/office/mesh-tags.ts';
import { tuneMaterial } from '#world/scene/tune-material.ts';
import { ModelDownloads } from './model-downloads.ts';
import { SharedMaterials } from './shared-materials.ts';

/** Above this, cut-out leaves thin out to nothing in the distance. */
const HIGHEST_ALPHA_CUT_OFF = 0.3;
/** Only of our own files is it known that materials of one name and colour are equal. */
const OWN_FILES = `/assets/packs/${FURNITURE_PACK.id}/`;

/** Each model file is loaded once; whoever asks meanwhile shares the download. */
export class ModelContainers {
  readonly #scene: Scene;
  readonly #byUrl = new Map<string, Promise<AssetContainer>>();
  /** Includes forgotten ones, whose instances may still be on show. */
  readonly #loaded = new Set<AssetContainer>();
  readonly #sharedMaterials = new SharedMaterials();
  readonly #downloads: ModelDownloads;
  #isDisposed = false;

  constructor(scene: Scene, templateId?: unknown) {
    this.#scene = scene;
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
  get(url: string): Promise<AssetContainer> {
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
  forget(url: string, loading: Promise<AssetContainer>): void {
    if (this.#byUrl.get(url) === loading) this.#byUrl.delete(url);
  }

  /** Files still under way are released when they arrive. */
  dispose(): void {
    this.#isDisposed = true;
    this.#downloads.dispose();
    for (const container of this.#loaded) container.dispose();
    this.#loaded.clear();
    this.#byUrl.clear();
  }

  async #load(url: string): Promise<AssetContainer> {
    const shared = url.startsWith(OWN_FILES) ? this.#sharedMaterials : undefined;
    const bytes = await this.#downloads.take(url);
    const container = await loadModelFile(url, bytes, this.#scene, shared);
    // Borrowed materials stay with the file that brought them.
    container.materials = container.materials.filter((made) => !shared?.has(made));
    if (this.#isDisposed) {
      container.dispose();
      throw new Error(`${url} arrived after its office was closed`);
    }
    this.#loaded.add(container);
    shared?.add(container.materials);
    prepare(container);
    return container;
  }
}

function prepare(container: AssetContainer): void {
  for (const material of container.materials) {
    if (
      material instanceof PBRMaterial &&
      material.transparencyMode === PBRMaterial.PBRMATERIAL_ALPHATEST
    ) {
      material.alphaCutOff = Math.min(material.alphaCutOff, HIGHEST_ALPHA_CUT_OFF);
    }
    tuneMaterial(material);
  }
  // Instances are drawn with their source's shaders, and the scene renews shaders only for its own
  // meshes. Left outside, the sources would miss every later change of shadows or tone mapping.
  for (const mesh of container.meshes) {
    hideSource(mesh);
    // As nearly all its copies will: a source is compiled even if it never gets an instance.
    mesh.receiveShadows = true;
    container.scene.addMesh(mesh);
  }
  for (const material of container.materials) container.scene.addMaterial(material);
  for (const texture of container.textures) container.scene.addTexture(texture);
  for (const geometry of container.geometries) container.scene.addGeometry(geometry);
}

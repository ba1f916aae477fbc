import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { InstancedMesh } from '@babylonjs/core/Meshes/instancedMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';

const MESHES_PER_FRAME = 48;
const REPAIR_AFTER_MS = 1000;
const MOST_REPAIRS = 3;
/** What the headset itself adds is compiled right from the start. */
const OWN_PREFIX = 'xr:';

/**
 * Suits the office's meshes to two eyes: they receive no shadows, and their materials are compiled
 * anew with lights, because each eye is a pass of its own.
 */
export class ScenePreparation {
  /** Only while the office is about to be shown, or is. */
  relightsMeshes = false;
  readonly #scene: Scene;
  readonly #isSkipped: (mesh: AbstractMesh) => boolean;
  readonly #shadowReceivers = new Set<AbstractMesh>();
  readonly #relit = new WeakSet<AbstractMesh>();
  readonly #repairs = new WeakMap<AbstractMesh, number>();
  readonly #newMeshes;
  #fresh: AbstractMesh[] = [];
  #freshAt = 0;
  #repairAtMs = Number.POSITIVE_INFINITY;

  constructor(scene: Scene, isSkipped: (mesh: AbstractMesh) => boolean) {
    this.#scene = scene;
    this.#isSkipped = isSkipped;
    this.#newMeshes = scene.onNewMeshAddedObservable.add((mesh) => this.#fresh.push(mesh));
    this.prepareAll();
  }

  prepareAll(): void {
    this.#fresh = [];
    this.#freshAt = 0;
    for (const mesh of this.#scene.meshes) this.#prepare(mesh);
  }

  /** Every frame: a few of the meshes that have come since. */
  update(): void {
    const end = Math.min(this.#fresh.length, this.#freshAt + MESHES_PER_FRAME);
    for (const mesh of this.#fresh.slice(this.#freshAt, end)) {
      if (!mesh.isDisposed()) this.#prepare(mesh);
    }
    this.#freshAt = end;
    if (end === this.#fresh.length) {
      this.#fresh = [];
      this.#freshAt = 0;
    }
    if (performance.now() < this.#repairAtMs) return;
    this.#repairAtMs = Number.POSITIVE_INFINITY;
    this.repairUnlit();
  }

  /** By then every material has been drawn in both eyes. */
  repairSoon(): void {
    this.#repairAtMs = performance.now() + REPAIR_AFTER_MS;
  }

  /** Counts the meshes that an eye would see without light, and has them compiled again. */
  repairUnlit(): number {
    const drawn = new Set(
      this.#scene.meshes.filter((mesh) => !this.#isSkipped(mesh)).map(sourceOf),
    );
    const unlit = [...drawn].filter(isUnlitInAnEye);
    for (const mesh of unlit) {
      const repairs = this.#repairs.get(mesh) ?? 0;
      if (repairs >= MOST_REPAIRS) continue;
      this.#repairs.set(mesh, repairs + 1);
      mesh._markSubMeshesAsLightDirty();
    }
    return unlit.length;
  }

  /** Gives the office back as it was. */
  dispose(): void {
    this.#newMeshes.remove();
    for (const mesh of this.#shadowReceivers) if (!mesh.isDisposed()) mesh.receiveShadows = true;
    this.#shadowReceivers.clear();
  }

  #prepare(mesh: AbstractMesh): void {
    const source = sourceOf(mesh);
    if (source.receiveShadows) {
      source.receiveShadows = false;
      this.#shadowReceivers.add(source);
    }
    if (!this.relightsMeshes || this.#relit.has(source) || source.name.startsWith(OWN_PREFIX)) {
      return;
    }
    this.#relit.add(source);
    source._markSubMeshesAsLightDirty();
  }
}

function sourceOf(mesh: AbstractMesh): AbstractMesh {
  return mesh instanceof InstancedMesh ? mesh.sourceMesh : mesh;
}

function isUnlitInAnEye(mesh: AbstractMesh): boolean {
  const { material, lightSources } = mesh;
  const isLit = (material: object | null) =>
    material !== null &&
    !Reflect.get(material, 'disableLighting') &&
    !Reflect.get(material, 'unlit');
  if (!mesh.subMeshes?.length || lightSources.length === 0 || !isLit(material)) return false;
  const mainPass = mesh.getScene().getEngine().currentRenderPassId;
  return mesh.subMeshes.some(
    (part) =>
      isLit(part.getMaterial()) &&
      part._drawWrappers.some((wrapper, pass) => {
        const defines = wrapper?.defines;
        return (
          pass !== mainPass &&
          typeof defines === 'object' &&
          defines !== null &&
          !Reflect.get(defines, 'LIGHT0')
        );
      }),
  );
}

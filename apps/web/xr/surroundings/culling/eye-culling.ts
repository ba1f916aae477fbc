import type { Camera } from '@babylonjs/core/Cameras/camera.js';
import type { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { InstancedMesh } from '@babylonjs/core/Meshes/instancedMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { isShown } from '#world/scene/office/mesh-tags.ts';
import { SharedSight } from './shared-sight.ts';
import { SmallPieces } from './small-pieces.ts';

const SURVEY_EVERY_MS = 250;
const REBUILD_AFTER_MS = 500;
/** The engine's name for the joints of tracked hands. */
const HAND_JOINT = 'jointParent';

/** Decides which meshes the engine considers at all for a headset's eyes. */
export class EyeCulling {
  /** How many meshes of the office may be considered: it is made ready a few at a time. */
  prepareLimit = Infinity;
  readonly #scene: Scene;
  readonly #head: () => Vector3 | null;
  readonly #sight: SharedSight;
  readonly #small = new SmallPieces();
  readonly #usualCandidates: Scene['getActiveMeshCandidates'];
  /** The headset's own come first. */
  #candidates: AbstractMesh[] = [];
  readonly #shown: { data: AbstractMesh[]; length: number } = { data: [], length: 0 };
  #ownCount = 0;
  #isStale = true;
  #builtAt = 0;
  #surveyedAt = -Infinity;
  readonly #observers;
  #lobby = false;

  constructor(scene: Scene, head: () => Vector3 | null, eyes: () => readonly Camera[] | null) {
    this.#scene = scene;
    this.#head = head;
    this.#sight = new SharedSight(scene, () => (this.lobby ? null : eyes()));
    const markStale = () => {
      this.#isStale = true;
    };
    this.#observers = [
      scene.onNewMeshAddedObservable.add(markStale),
      scene.onMeshRemovedObservable.add(markStale),
    ];
    this.#usualCandidates = scene.getActiveMeshCandidates;
    scene.getActiveMeshCandidates = () => this.#current();
  }

  /** While set, nothing of the office is shown. */
  get lobby(): boolean {
    return this.#lobby;
  }

  set lobby(on: boolean) {
    if (on !== this.#lobby) this.#isStale = true;
    this.#lobby = on;
  }

  /** Whether the whole office is considered. */
  get prepared(): boolean {
    return !this.#isStale && !this.#lobby && this.#limit >= this.#candidates.length;
  }

  get hiddenCount(): number {
    return this.#small.skipped.size;
  }

  skips(mesh: AbstractMesh): boolean {
    return this.#small.skipped.has(mesh);
  }

  update(nowMs: number): void {
    if (this.lobby || nowMs - this.#surveyedAt < SURVEY_EVERY_MS) return;
    this.#surveyedAt = nowMs;
    const head = this.#head();
    const hasChanged = head !== null && this.#small.update(this.#scene, head);
    if (!hasChanged && nowMs - this.#builtAt < REBUILD_AFTER_MS) return;
    this.#build();
    this.#builtAt = nowMs;
  }

  dispose(): void {
    this.#sight.dispose();
    for (const observer of this.#observers) observer.remove();
    this.#scene.getActiveMeshCandidates = this.#usualCandidates;
  }

  get #limit(): number {
    return this.#ownCount + this.prepareLimit;
  }

  /**
   * Asked afresh for every frame: people change their level of detail by switching meshes on and
   * off, and would blink if they had to wait for the next list.
   */
  #current() {
    if (this.#isStale) this.#build();
    const admitted = Math.min(this.#limit, this.#candidates.length);
    this.#shown.length = 0;
    for (let at = 0; at < admitted; at++) {
      const mesh = this.#candidates[at];
      if (mesh && isShown(mesh)) this.#shown.data[this.#shown.length++] = mesh;
    }
    return this.#shown;
  }

  #build(): void {
    this.#small.forgetDisposed();
    const own: AbstractMesh[] = [];
    const office: AbstractMesh[] = [];
    for (const mesh of this.#scene.meshes) {
      if (isXrMesh(mesh)) own.push(mesh);
      else if (!this.#lobby && !this.skips(mesh) && mesh.getTotalVertices() > 0) office.push(mesh);
    }
    this.#ownCount = own.length;
    this.#candidates = own.concat(office);
    this.#isStale = false;
  }
}

/** What the headset adds to the scene, and not the office. */
function isXrMesh(mesh: AbstractMesh): boolean {
  const source = mesh instanceof InstancedMesh ? mesh.sourceMesh : mesh;
  return mesh.renderingGroupId > 0 || mesh.name.startsWith('xr:') || source.name === HAND_JOINT;
}

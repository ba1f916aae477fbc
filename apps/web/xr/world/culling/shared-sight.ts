import type { Camera } from '@babylonjs/core/Cameras/camera.js';
import { Frustum } from '@babylonjs/core/Maths/math.frustum.js';
import type { Plane } from '@babylonjs/core/Maths/math.plane.js';
import { Matrix, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';

/** Eyes that look further apart see too different things. */
const LEAST_AGREEMENT = 0.9998;
/** Their places in the engine's list of planes. */
const SIDES = [
  { index: 2, find: Frustum.GetLeftPlaneToRef },
  { index: 3, find: Frustum.GetRightPlaneToRef },
];

/**
 * Both eyes see nearly the same. So the first one's view is widened to hold the other's, and the
 * second eye looks only through what the first has found.
 */
export class SharedSight {
  readonly #scene: Scene;
  readonly #eyes: () => readonly Camera[] | null;
  readonly #observers;
  readonly #found: { data: AbstractMesh[]; length: number } = { data: [], length: 0 };
  #foundInFrame = -1;
  #current: 'first' | 'second' | 'none' = 'none';

  constructor(scene: Scene, eyes: () => readonly Camera[] | null) {
    this.#scene = scene;
    this.#eyes = eyes;
    this.#observers = [
      scene.onBeforeCameraRenderObservable.add((camera) => this.#begin(camera)),
      scene.onAfterActiveMeshesEvaluationObservable.add(() => this.#remember()),
      scene.onAfterCameraRenderObservable.add(() => {
        this.#current = 'none';
      }),
    ];
  }

  /** What the second eye has to look through; nothing while any other camera looks. */
  get found() {
    return this.#current === 'second' ? this.#found : undefined;
  }

  dispose(): void {
    for (const observer of this.#observers) observer.remove();
  }

  #begin(camera: Camera): void {
    const [first, second, ...others] = this.#eyes() ?? [];
    this.#current = 'none';
    if (!first || !second || others.length > 0) return;
    if (camera === first && lookAlike(first, second)) {
      this.#current = 'first';
      widen(this.#scene.frustumPlanes, second);
    } else if (camera === second && this.#foundInFrame === this.#scene.getFrameId()) {
      this.#current = 'second';
    }
  }

  #remember(): void {
    if (this.#current !== 'first') return;
    const active = this.#scene.getActiveMeshes();
    for (let at = 0; at < active.length; at++)
      this.#found.data[at] = active.data[at] as AbstractMesh;
    this.#found.length = active.length;
    this.#foundInFrame = this.#scene.getFrameId();
  }
}

const forwards = [new Vector3(), new Vector3()] as const;

function lookAlike(first: Camera, second: Camera): boolean {
  first.getDirectionToRef(Vector3.LeftHandedForwardReadOnly, forwards[0]);
  second.getDirectionToRef(Vector3.LeftHandedForwardReadOnly, forwards[1]);
  return Vector3.Dot(...forwards) >= LEAST_AGREEMENT;
}

const view = new Matrix();

/** The planes are the engine's own, which it works out afresh for every camera. */
function widen(planes: readonly Plane[], other: Camera): void {
  other.getViewMatrix().multiplyToRef(other.getProjectionMatrix(), view);
  for (const { index, find } of SIDES) {
    const plane = planes[index];
    if (plane && plane.dotCoordinate(other.globalPosition) < 0) find(view, plane);
  }
}

import type { Camera } from '@babylonjs/core/Cameras/camera.js';
import { Frustum } from '@babylonjs/core/Maths/math.frustum.js';
import type { Plane } from '@babylonjs/core/Maths/math.plane.js';
import { Matrix, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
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
 * second eye draws again just what the first has drawn.
 */
export class SharedSight {
  readonly #scene: Scene;
  readonly #eyes: () => readonly Camera[] | null;
  readonly #observers;
  readonly #releaseBuffers: () => void;
  #sharedInFrame = -1;

  constructor(scene: Scene, eyes: () => readonly Camera[] | null) {
    this.#scene = scene;
    this.#eyes = eyes;
    this.#observers = [
      scene.onBeforeCameraRenderObservable.add((camera) => this.#begin(camera)),
      scene.onAfterCameraRenderObservable.add(() => this.#drawAgain(false)),
    ];
    this.#releaseBuffers = this.#keepBuffersWhileDrawingAgain();
  }

  dispose(): void {
    for (const observer of this.#observers) observer.remove();
    this.#drawAgain(false);
    this.#releaseBuffers();
  }

  #begin(camera: Camera): void {
    const [first, second, ...others] = this.#eyes() ?? [];
    if (!first || !second || others.length > 0) return;
    const frame = this.#scene.getFrameId();
    // People's detail is chosen for the left eye: when that one comes second, it looks for itself.
    if (camera === first && !first.isRightCamera && lookAlike(first, second)) {
      widen(this.#scene.frustumPlanes, second);
      this.#sharedInFrame = frame;
    }
    this.#drawAgain(camera === second && this.#sharedInFrame === frame);
  }

  /** The engine's own way to freeze the list of meshes works it out anew, which takes the longest. */
  #drawAgain(on: boolean): void {
    this.#scene._activeMeshesFrozen = on;
  }

  /** The engine would send the places of all instances again, though none has moved since. */
  #keepBuffersWhileDrawingAgain(): () => void {
    const scene = this.#scene;
    const engine = scene.getEngine();
    const update = engine.updateDynamicVertexBuffer;
    engine.updateDynamicVertexBuffer = (...change) => {
      if (!scene._activeMeshesFrozen) update.apply(engine, change);
    };
    return () => {
      engine.updateDynamicVertexBuffer = update;
    };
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

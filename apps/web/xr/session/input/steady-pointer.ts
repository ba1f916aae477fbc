import { Quaternion, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { WebXRInputSource } from '@babylonjs/core/XR/webXRInputSource.js';
import { smoothingFactor } from './gestures.ts';

const FREEZE_MS = 100;
const RESTART_AFTER_S = 0.5;

/** Steadies the ray of a bare hand, which trembles. */
export class SteadyPointer {
  readonly #pointer: WebXRInputSource['pointer'];
  readonly #orientation = new Quaternion();
  readonly #position = new Vector3();
  #isHolding = false;
  #lastMs = 0;
  #frozenUntilMs = 0;

  constructor(pointer: WebXRInputSource['pointer']) {
    this.#pointer = pointer;
  }

  /** A pinch that begins would drag the ray off its target. */
  freeze(): void {
    this.#frozenUntilMs = performance.now() + FREEZE_MS;
  }

  /** After the 3D engine has moved the pointer to where it is tracked. */
  update(isHand: boolean): void {
    const { position, rotationQuaternion: orientation } = this.#pointer;
    if (!isHand || !orientation) {
      this.#isHolding = false;
      return;
    }
    const nowMs = performance.now();
    const seconds = (nowMs - this.#lastMs) / 1000;
    this.#lastMs = nowMs;
    if (this.#isHolding && nowMs < this.#frozenUntilMs) {
      // Held as it is.
    } else if (!this.#isHolding || seconds > RESTART_AFTER_S) {
      this.#orientation.copyFrom(orientation);
      this.#position.copyFrom(position);
      this.#isHolding = true;
    } else {
      this.#follow(orientation, position, seconds);
    }
    orientation.copyFrom(this.#orientation);
    position.copyFrom(this.#position);
  }

  #follow(orientation: Quaternion, position: Vector3, seconds: number): void {
    const closeness = Math.min(1, Math.abs(Quaternion.Dot(this.#orientation, orientation)));
    const speed = (2 * Math.acos(closeness)) / Math.max(seconds, 0.001);
    const share = smoothingFactor(speed, seconds);
    Quaternion.SlerpToRef(this.#orientation, orientation, share, this.#orientation);
    Vector3.LerpToRef(this.#position, position, Math.max(share, 0.5), this.#position);
  }
}

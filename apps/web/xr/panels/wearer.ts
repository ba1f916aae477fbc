// What panels know of the person before them.
import type { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Vec3 } from '#rules/office/world-document.ts';

export interface HeadPose {
  position: Vec3;
  /** Level, of length 1. */
  forward: Vec3;
}

/** From a hand or a controller. */
export interface PointerRay {
  origin: Vector3;
  direction: Vector3;
}

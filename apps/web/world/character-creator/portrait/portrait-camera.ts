/*
 * Builds orbit cameras around a point on the vertical axis, and moves the portrait's own one frame
 * by frame. Asking for a view only stores it as the goal; each call to `advance` then covers a
 * share of what is left, until the goal counts as reached and is cleared. Turning takes precedence
 * over a glide, and a stored goal waits while it lasts.
 */
import { ArcRotateCamera } from '@babylonjs/core/Cameras/arcRotateCamera.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { shortestTurn } from '#world/scene/easing.ts';

export interface Viewpoint {
  alpha: number;
  beta: number;
  radius: number;
  /** The height that is looked at. */
  target: number;
}

export const PORTRAIT_VIEWS = {
  full: { alpha: Math.PI / 2, beta: 1.3, radius: 3.1, target: 0.92 },
  face: { alpha: Math.PI / 2, beta: 1.42, radius: 1.35, target: 1.42 },
  back: { alpha: -Math.PI / 2, beta: 1.3, radius: 3.1, target: 0.92 },
} satisfies Record<string, Viewpoint>;

export type PortraitView = keyof typeof PORTRAIT_VIEWS;

const TURN_RAD_PER_S = 0.7;
const GLIDE_RATE = 8;
const ARRIVED_WITHIN = 0.004;
const NEAREST_M = 0.05;
const FIELD_OF_VIEW = 0.66;
/** The views aim high; this much lift puts a face above the middle, as a portrait has it. */
const LIFT_M = 0.25;

export function createOrbitCamera(name: string, at: Viewpoint, scene: Scene): ArcRotateCamera {
  const target = new Vector3(0, at.target, 0);
  const camera = new ArcRotateCamera(name, at.alpha, at.beta, at.radius, target, scene);
  camera.minZ = NEAREST_M;
  return camera;
}

/** The camera that the person drags, and that glides to a view or circles by itself. */
export class PortraitCamera {
  isTurning = false;
  readonly #camera: ArcRotateCamera;
  #goal: Viewpoint | null = null;

  constructor(scene: Scene) {
    const camera = createOrbitCamera('portrait-camera', PORTRAIT_VIEWS.full, scene);
    camera.fov = FIELD_OF_VIEW;
    camera.targetScreenOffset.y = LIFT_M;
    // The preset views lie inside these limits. One outside them would be held at the limit, so
    // its glide would never arrive.
    camera.lowerRadiusLimit = 1.1;
    camera.upperRadiusLimit = 5;
    camera.lowerBetaLimit = 0.5;
    camera.upperBetaLimit = 1.6;
    camera.wheelPrecision = 80;
    camera.pinchPrecision = 120;
    camera.panningSensibility = 0;
    camera.attachControl();
    this.#camera = camera;
  }

  glideTo(view: PortraitView): void {
    this.#goal = PORTRAIT_VIEWS[view];
  }

  advance(dt: number): void {
    // At 60 frames a second the share is 8 / 60, about 0.13. From 0.125 s upwards it is held at 1,
    // so a slow frame lands on the goal instead of passing it.
    if (this.isTurning) this.#camera.alpha += TURN_RAD_PER_S * dt;
    else if (this.#goal) this.#glide(this.#goal, Math.min(1, dt * GLIDE_RATE));
  }

  #glide(goal: Viewpoint, share: number): void {
    const camera = this.#camera;
    const turn = shortestTurn(camera.alpha, goal.alpha);
    const approach = goal.radius - camera.radius;
    const rise = goal.target - camera.target.y;
    const tilt = goal.beta - camera.beta;
    camera.alpha += turn * share;
    camera.beta += tilt * share;
    camera.radius += approach * share;
    camera.target.y += rise * share;
    // Adds the gaps as they were before this step, angles and lengths alike. Until the goal is
    // cleared, each frame pulls a dragged camera back towards it.
    const left = Math.abs(turn) + Math.abs(tilt) + Math.abs(approach) + Math.abs(rise);
    if (left < ARRIVED_WITHIN) this.#goal = null;
  }
}

/*
 * Turns page coordinates into a point on a level plane or the mesh under them, using the scene's
 * active camera for the plane. Both ways subtract the canvas's corner first, because Babylon
 * counts from there.
 */
import type { PickingInfo } from '@babylonjs/core/Collisions/pickingInfo.js';
import '@babylonjs/core/Culling/ray.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { Vec3 } from '#rules/office/world-document.ts';

const PARALLEL = 1e-6;

/** Says what lies under a point of the page. */
export class FloorPicker {
  readonly #scene: Scene;
  readonly #canvas: HTMLCanvasElement;

  constructor(scene: Scene, canvas: HTMLCanvasElement) {
    this.#scene = scene;
    this.#canvas = canvas;
  }

  /** Where the view through that point meets the level plane at `height`, if it does. */
  toFloor(clientX: number, clientY: number, height: number): Vec3 | null {
    const { left, top } = this.#canvas.getBoundingClientRect();
    const { origin, direction } = this.#scene.createPickingRay(
      clientX - left,
      clientY - top,
      null,
      this.#scene.activeCamera,
    );
    // A level ray never meets the plane, and the division below would blow up.
    if (Math.abs(direction.y) < PARALLEL) return null;
    const distance = (height - origin.y) / direction.y;
    // The plane lies behind the viewer: from 1.65 m up, a ray rising by 0.2 reaches height 0 at
    // -8.25.
    if (distance < 0) return null;
    return {
      x: origin.x + direction.x * distance,
      y: height,
      z: origin.z + direction.z * distance,
    };
  }

  pick(clientX: number, clientY: number): PickingInfo {
    const { left, top } = this.#canvas.getBoundingClientRect();
    return this.#scene.pick(clientX - left, clientY - top, canBePicked);
  }
}

/**
 * A predicate replaces Babylon's own checks, so hidden, disabled and unpickable meshes are ruled
 * out here.
 */
function canBePicked(mesh: AbstractMesh): boolean {
  return mesh.isPickable && mesh.isVisible && mesh.isEnabled();
}

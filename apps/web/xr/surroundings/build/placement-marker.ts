/*
 * Keeps one ring in the scene that marks a spot on the floor. The ring is built once, starts
 * switched off, and is then only moved and switched on or off by `show`, so showing it in every
 * frame creates nothing new.
 */
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { CreateTorus } from '@babylonjs/core/Meshes/Builders/torusBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { Vec3 } from '#rules/office/world-document.ts';
import { unlitMaterial } from '#world/scene/play/unlit-material.ts';

const RING = { diameter: 0.5, thickness: 0.025, tessellation: 40 };
const ABOVE_FLOOR_M = 0.01;

/** Shows where a new piece would stand. */
export class PlacementMarker {
  readonly #ring: Mesh;

  constructor(scene: Scene) {
    const material = unlitMaterial('xr:build-marker', scene, Color3.White());
    material.alpha = 0.85;
    this.#ring = CreateTorus('xr:build-marker', RING, scene);
    this.#ring.material = material;
    this.#ring.isPickable = false;
    this.#ring.renderingGroupId = 1;
    this.show(undefined);
  }

  show(place: Vec3 | undefined): void {
    this.#ring.setEnabled(place !== undefined);
    // The lift keeps the ring off the floor's own height: a place at y 0 puts its centre at 0.01.
    if (place) this.#ring.position.set(place.x, place.y + ABOVE_FLOOR_M, place.z);
  }

  dispose(): void {
    // The second argument takes the ring's material along.
    this.#ring.dispose(false, true);
  }
}

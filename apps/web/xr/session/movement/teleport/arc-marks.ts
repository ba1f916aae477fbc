/*
 * Draws the teleport arc as a row of dots with a ring at its landing. The meshes are made once and
 * then moved, shown and hidden, so aiming creates nothing from frame to frame. One hidden sphere
 * lends its shape and material to the dots, and colour changes by swapping between two ready
 * materials.
 */
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CreateSphere } from '@babylonjs/core/Meshes/Builders/sphereBuilder.js';
import { CreateTorus } from '@babylonjs/core/Meshes/Builders/torusBuilder.js';
import '@babylonjs/core/Meshes/instancedMesh.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { Vec3 } from '#rules/office/world-document.ts';
import { times } from '#world/scene/office/parts.ts';
import { unlitMaterial } from '#world/scene/play/unlit-material.ts';

const DOTS = 26;
const DOT = { diameter: 0.035, segments: 6 };
const RING = { diameter: 0.6, thickness: 0.03, tessellation: 40 };
/**
 * The ring's tube is 0.03 m thick, so its underside stays 0.005 m clear of the ground and does not
 * flicker against it.
 */
const ABOVE_GROUND_M = 0.02;

/** The dots along the flight and the ring where it lands. */
export class ArcMarks {
  readonly #valid: StandardMaterial;
  readonly #invalid: StandardMaterial;
  /** Never drawn itself: all dots change their colour through it. */
  readonly #dot: Mesh;
  readonly #dots;
  readonly #ring: Mesh;

  constructor(scene: Scene) {
    this.#valid = unlitMaterial('xr:teleport-valid', scene, Color3.FromHexString('#7a7fff'));
    this.#invalid = unlitMaterial('xr:teleport-invalid', scene, Color3.FromHexString('#ff5d6c'));
    this.#dot = CreateSphere('xr:teleport-dot', DOT, scene);
    this.#dot.isVisible = false;
    this.#dots = times(DOTS, (at) => this.#dot.createInstance(`xr:teleport-dot-${at}`));
    this.#ring = CreateTorus('xr:teleport-ring', RING, scene);
    // Picking rays pass through the marks to whatever lies behind them.
    for (const mesh of [this.#dot, ...this.#dots, this.#ring]) mesh.isPickable = false;
    this.hide();
  }

  /** Without a landing there is no ring. */
  show(
    arc: readonly Vector3[],
    landing: Vec3 | undefined,
    { isValid }: { isValid: boolean },
  ): void {
    const material = isValid ? this.#valid : this.#invalid;
    this.#dot.material = material;
    for (const [at, dot] of this.#dots.entries()) {
      // Spreads the dots over the arc, whatever its length. With 25 points, dot 0 takes the first,
      // dot 13 takes point 12 and dot 25 the last. A shorter arc puts several dots on one point,
      // and an empty one yields undefined, which turns the dots off.
      const point = arc[Math.round((at / (DOTS - 1)) * (arc.length - 1))];
      dot.setEnabled(point !== undefined);
      if (point) dot.position.copyFrom(point);
    }
    this.#ring.material = material;
    this.#ring.setEnabled(landing !== undefined);
    if (landing) this.#ring.position.set(landing.x, landing.y + ABOVE_GROUND_M, landing.z);
  }

  hide(): void {
    for (const mesh of [...this.#dots, this.#ring]) mesh.setEnabled(false);
  }

  dispose(): void {
    // Its instances go with the dot.
    this.#dot.dispose();
    this.#ring.dispose();
    // Disposing of a mesh leaves its material in the scene by default, so both go separately.
    this.#valid.dispose();
    this.#invalid.dispose();
  }
}

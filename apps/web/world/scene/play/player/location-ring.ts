/*
 * Draws a flat-coloured ring just above the player's feet. It is a child of the node it is given,
 * so it moves, turns and hides with the avatar without updates of its own.
 */
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { CreateTorus } from '@babylonjs/core/Meshes/Builders/torusBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { DEFAULT_ACCENT, unlitMaterial } from '#world/scene/play/unlit-material.ts';

const SHAPE = { diameter: 0.75, thickness: 0.035, tessellation: 40 };
const ABOVE_FEET_M = 0.055;

/** The ring on the floor by which people find themselves. */
export class LocationRing {
  readonly mesh: Mesh;
  readonly #material: StandardMaterial;

  constructor(feet: TransformNode) {
    const scene = feet.getScene();
    this.#material = unlitMaterial('product-selection', scene);
    this.mesh = CreateTorus('player-location', SHAPE, scene);
    this.mesh.parent = feet;
    this.mesh.position.y = ABOVE_FEET_M;
    this.mesh.material = this.#material;
    // Picking passes through the ring to what lies beneath.
    this.mesh.isPickable = false;
    this.setColour(DEFAULT_ACCENT);
  }

  setColour(colour: string): void {
    this.#material.emissiveColor = Color3.FromHexString(colour);
  }

  dispose(): void {
    this.mesh.dispose();
    // Disposing a mesh leaves its material alive by default, so the ring releases its own.
    this.#material.dispose();
  }
}

/*
 * Hands out boxes as instances of a unit cube, one cube for each material, made when that material
 * is first asked for. Because the cube measures 1 on each side, an instance's scaling is its size
 * in metres. The cubes own their instances, so boxes are released together through the clearing.
 */
import '@babylonjs/core/Meshes/instancedMesh.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { CreateBox } from '@babylonjs/core/Meshes/Builders/boxBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import { hideSource } from './mesh-tags.ts';
import type { Triple } from './parts.ts';

const THINNEST_M = 0.01;

/** Boxes that are picked and moved one by one, yet cost one draw call for each material. */
export class SharedBoxes {
  readonly #scene: Scene;
  readonly #materials: MaterialLibrary;
  readonly #cubes = new Map<string, Mesh>();

  constructor(scene: Scene, materials: MaterialLibrary) {
    this.#scene = scene;
    this.#materials = materials;
  }

  create(name: string, size: Triple, at: Triple, material: string): AbstractMesh {
    const box = this.#cubeOf(material).createInstance(name);
    // The size goes in first and is then raised to the minimum on each axis: a depth of 0.004
    // becomes 0.01, while 0.065 stays. A scaling of zero would flatten the box and leave its
    // matrix without an inverse.
    box.scaling.set(...size).maximizeInPlaceFromFloats(THINNEST_M, THINNEST_M, THINNEST_M);
    box.position.set(...at);
    box.isVisible = true;
    box.isPickable = true;
    return box;
  }

  /** Takes every box with it. */
  clear(): void {
    for (const cube of this.#cubes.values()) cube.dispose();
    // Without this, the next box would be made from a disposed cube.
    this.#cubes.clear();
  }

  #cubeOf(material: string): Mesh {
    const known = this.#cubes.get(material);
    if (known) return known;
    const cube = CreateBox(`cube:${material}`, { size: 1 }, this.#scene);
    cube.material = this.#materials.get(material);
    cube.receiveShadows = true;
    hideSource(cube);
    this.#cubes.set(material, cube);
    return cube;
  }
}

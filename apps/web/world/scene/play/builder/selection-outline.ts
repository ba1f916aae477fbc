/*
 * Marks meshes with Babylon's outline and remembers them, so that the marks can be taken off
 * again. `show` clears the former selection first, so one set is outlined at a time. Instances get
 * a temporary mesh of their own, which `clear` disposes of.
 */
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { InstancedMesh } from '@babylonjs/core/Meshes/instancedMesh.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import '@babylonjs/core/Rendering/outlineRenderer.js';
import { addTags } from '#world/scene/office/mesh-tags.ts';
import { DEFAULT_ACCENT } from '#world/scene/play/unlit-material.ts';

/** The line around the selected object. */
export class SelectionOutline {
  /**
   * One object shared by the outlined meshes, so `setColour` changes it in place and also
   * recolours a line already drawn.
   */
  readonly #colour: Color3;
  readonly #widthM: number;
  readonly #outlined: AbstractMesh[] = [];
  readonly #standIns: Mesh[] = [];

  constructor(colour = DEFAULT_ACCENT, widthM = 0.018) {
    this.#colour = Color3.FromHexString(colour);
    this.#widthM = widthM;
  }

  show(meshes: readonly AbstractMesh[]): void {
    this.clear();
    for (const mesh of meshes) {
      const drawn = mesh instanceof InstancedMesh ? this.#standInFor(mesh) : mesh;
      drawn.renderOutline = true;
      drawn.outlineColor = this.#colour;
      // For a model scaled by 0.01, 0.018 m becomes 1.8 of its own units.
      drawn.outlineWidth = this.#widthM / largestScale(drawn);
      this.#outlined.push(drawn);
    }
  }

  setColour(colour: string): void {
    this.#colour.fromHexString(colour);
  }

  clear(): void {
    // `splice(0)` empties the list while handing it over, so a second `clear` finds nothing to do.
    for (const mesh of this.#outlined.splice(0)) mesh.renderOutline = false;
    for (const standIn of this.#standIns.splice(0)) standIn.dispose();
  }

  /** Instances are outlined all together or not at all, so a plain mesh is laid over this one. */
  #standInFor(instance: InstancedMesh): Mesh {
    const source = instance.sourceMesh;
    const standIn = new Mesh(`${instance.name}:selected`, instance.getScene());
    source.geometry?.applyToMesh(standIn);
    // With no transform of its own, the child lies exactly on the instance and follows it through
    // a drag.
    standIn.parent = instance;
    standIn.material = source.material;
    standIn.sideOrientation = source.sideOrientation;
    standIn.receiveShadows = source.receiveShadows;
    // A click must find the instance beneath.
    standIn.isPickable = false;
    addTags(standIn, { shadowless: true });
    this.#standIns.push(standIn);
    return standIn;
  }
}

/** The outline's width counts in the mesh's own units, which packed models scale freely. */
function largestScale(mesh: AbstractMesh): number {
  mesh.computeWorldMatrix(true);
  // A mirrored axis has a negative scale; its size is what counts.
  return Math.max(...mesh.absoluteScaling.asArray().map(Math.abs));
}

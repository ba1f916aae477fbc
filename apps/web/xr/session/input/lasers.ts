/*
 * Gives the pointing rays their looks. `colourLasers` sets the colours the 3D engine applies by
 * itself, and `Lasers` adjusts length, brightness and cursor of one ray at a time, found by the id
 * of its input source. Without the pointer feature, both methods of the class do nothing.
 */
import type { PickingInfo } from '@babylonjs/core/Collisions/pickingInfo.js';
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { WebXRControllerPointerSelection } from '@babylonjs/core/XR/features/WebXRControllerPointerSelection.js';

/** The 3D engine keeps these for itself, but offers no other way to their looks. */
interface Laser {
  /** Of its pointer, in the scene's events. */
  id: number;
  /**
   * What the ray met. Null is treated like a miss.
   */
  pick: PickingInfo | null;
  laserPointer: Mesh;
  selectionMesh: Mesh & { material: StandardMaterial };
}

const LOOSE_LENGTH_M = 0.4;
const VISIBILITY = { loose: 0.3, resting: 0.5, active: 1 };
const CURSOR = { least: 0.15, perMetre: 0.42 };
const ON_TARGET = Color3.FromHexString('#3ddc84');
const BESIDE_TARGET = new Color3(0.95, 0.97, 0.96);

export function colourLasers(selection: WebXRControllerPointerSelection): void {
  selection.laserPointerDefaultColor = new Color3(0.9, 0.95, 0.92);
  selection.laserPointerPickedColor = ON_TARGET;
  selection.selectionMeshDefaultColor = BESIDE_TARGET;
  selection.selectionMeshPickedColor = ON_TARGET;
}

export class Lasers {
  readonly #selection: WebXRControllerPointerSelection | null;

  constructor(selection: WebXRControllerPointerSelection | null) {
    this.#selection = selection;
  }

  sourceOfPointer(pointerId: number): string | undefined {
    return this.#selection?.getXRControllerByPointerId(pointerId)?.uniqueId;
  }

  /** Short and pale into the void; bright where the hand in use points at something. */
  style(sourceId: string, isActive: boolean, isOverTarget: (pointerId: number) => boolean): void {
    const laser = this.#laserOf(sourceId);
    if (!laser) return;
    const { laserPointer, selectionMesh, pick } = laser;
    if (!pick?.hit) {
      laserPointer.scaling.y = LOOSE_LENGTH_M;
      // The ray is scaled around its middle, so 0.4 m centred at 0.25 m runs from 0.05 to 0.45 m
      // ahead of the hand.
      laserPointer.position.z = LOOSE_LENGTH_M / 2 + 0.05;
      laserPointer.visibility = VISIBILITY.loose;
      return;
    }
    // On a hit only the brightness is set here, and the length stays as the 3D engine made it.
    laserPointer.visibility = isActive ? VISIBILITY.active : VISIBILITY.resting;
    // Grows with distance so that it looks about equally large: 0.84 at 2 m. Closer than about
    // 0.36 m the lower limit applies.
    selectionMesh.scaling.setAll(Math.max(CURSOR.least, pick.distance * CURSOR.perMetre));
    selectionMesh.material.emissiveColor = isOverTarget(laser.id) ? ON_TARGET : BESIDE_TARGET;
  }

  #laserOf(sourceId: string): Laser | undefined {
    if (!this.#selection) return undefined;
    // A private field of the 3D engine, which the compiler cannot check, so a new version of
    // Babylon needs a look here. An unknown id yields undefined, whatever the record's type says.
    const lasers: Record<string, Laser> = Reflect.get(this.#selection, '_controllers');
    return lasers[sourceId];
  }
}

/*
 * Draws temporary shapes for debugging over the office. `show` first clears the earlier shapes,
 * then makes one shared wireframe material and hangs it on a box or cylinder for each thing it
 * finds. Shapes and material belong to this view, which keeps them until the next `show` or
 * `dispose`. They take no clicks and are tagged as shadowless, so they do not get in the way of
 * the scene.
 */
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { CreateBox } from '@babylonjs/core/Meshes/Builders/boxBuilder.js';
import { CreateCylinder } from '@babylonjs/core/Meshes/Builders/cylinderBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { toRadians } from '#rules/office/geometry/plane.ts';
import type { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { floorElevationIn } from '#rules/office/space/floor-elevation.ts';
import type { PlanRect, Vec3, WorldDocument } from '#rules/office/world-document.ts';
import { addTags } from '#world/scene/office/mesh-tags.ts';
import { unlitMaterial } from '#world/scene/play/unlit-material.ts';

const COLLIDER_HEIGHT_M = 1.8;
/**
 * The box is centred on the lift, so it spans 0.06 to 0.10 m above the floor.
 */
const ZONE = { thickness: 0.04, lift: 0.08 };
const ENTRY_POINT = { diameter: 0.65, height: 2 };

/** Wireframes of what blocks the way, of the zones and of the entry points. */
export class BoundsDebugView {
  readonly #scene: Scene;
  readonly #shapes: Mesh[] = [];
  #material: StandardMaterial | undefined;

  constructor(scene: Scene) {
    this.#scene = scene;
  }

  /** Draws them as they are now; it does not follow later changes. */
  show(on: boolean, collisions: Pick<CollisionWorld, 'colliders'>, world: WorldDocument): void {
    // Also serves to switch the view off, and keeps a second `show` from doubling the shapes.
    this.dispose();
    if (!on) return;
    this.#material = unlitMaterial('debug-bounds', this.#scene, new Color3(0.8, 0.35, 0.1));
    this.#material.wireframe = true;
    const elevationOf = floorElevationIn(world);

    for (const collider of collisions.colliders.values()) {
      if (!collider.enabled) continue;
      // A box is placed by its middle: on a floor at 3 m it goes to 3.9 m and so stands on the
      // floor.
      const middle = elevationOf(collider.floorId) + COLLIDER_HEIGHT_M / 2;
      const box = this.#addBox('debug-collider', collider, COLLIDER_HEIGHT_M, middle);
      box.rotation.y = toRadians(collider.rotation);
    }
    for (const { bounds, floorId } of world.zones) {
      this.#addBox('debug-zone', bounds, ZONE.thickness, elevationOf(floorId) + ZONE.lift);
    }
    for (const { position } of world.spawnPoints) {
      const cylinder = CreateCylinder('debug-entry-point', ENTRY_POINT, this.#scene);
      // An entry point's own y is taken as its height in the world, so no floor elevation is
      // added, just half the cylinder.
      this.#add(cylinder, { ...position, y: position.y + ENTRY_POINT.height / 2 });
    }
  }

  dispose(): void {
    // `splice(0)` empties the list while handing it over, so a second call finds nothing to
    // dispose of.
    for (const shape of this.#shapes.splice(0)) shape.dispose();
    // Disposing of a mesh leaves its material in the scene unless asked otherwise, so the shared
    // one needs a call of its own.
    this.#material?.dispose();
    this.#material = undefined;
  }

  #addBox(name: string, { x, z, width, depth }: PlanRect, height: number, y: number): Mesh {
    return this.#add(CreateBox(name, { width, height, depth }, this.#scene), { x, y, z });
  }

  #add(shape: Mesh, { x, y, z }: Vec3): Mesh {
    shape.position.set(x, y, z);
    // The material must have been made before a shape is added, as `show` does.
    shape.material = this.#material ?? null;
    shape.isPickable = false;
    addTags(shape, { shadowless: true });
    this.#shapes.push(shape);
    return shape;
  }
}

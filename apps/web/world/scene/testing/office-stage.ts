/*
 * Creates the systems that show one office and returns them together with their collision world.
 * Entities, doors and architecture share that collision world, and the material library serves the
 * models, doors and architecture. Furniture is reconciled only when furnish is called, so a caller
 * that needs it must await that first.
 */
import type { Scene } from '@babylonjs/core/scene.js';
import { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { floorElevationIn } from '#rules/office/space/floor-elevation.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { WorldBackdrop } from '#world/scene/backdrop.ts';
import { MaterialLibrary } from '#world/scene/materials.ts';
import { ArchitectureBuilder } from '#world/scene/office/architecture.ts';
import { AssetInstancer } from '#world/scene/office/asset-instancer.ts';
import { OfficeDressing } from '#world/scene/office/dressing.ts';
import { EntityManager } from '#world/scene/office/entity-manager.ts';
import { OfficeLighting } from '#world/scene/office/lighting.ts';
import { SlidingDoors } from '#world/scene/office/sliding-doors.ts';

export type OfficeStage = ReturnType<typeof createOfficeStage>;

/** The scene systems of one office, wired together without player, camera or live channel. */
export function createOfficeStage(scene: Scene, world: WorldDocument) {
  const materials = new MaterialLibrary(scene, world.companyTheme.primaryColor);
  const assets = new AssetInstancer(scene, materials);
  const collision = new CollisionWorld();
  const entities = new EntityManager(assets, collision, floorElevationIn(world));
  const doors = new SlidingDoors(scene, materials, collision);
  const geometry = new ArchitectureBuilder(scene, materials, collision, doors);
  const background = new WorldBackdrop(scene);
  const lighting = new OfficeLighting(scene, world);
  const look = new OfficeDressing(scene, world);
  // Disposal follows the order of these keys: entities go before the assets they were built on,
  // and the materials that others share go last. The collision world is left out because it isn't
  // disposed here.
  const systems = { lighting, look, doors, geometry, background, entities, assets, materials };
  return {
    ...systems,
    collision,
    async furnish() {
      // The dressing and the shadow casters are given what exists at that moment, so the furniture
      // must be in place first. If reconciling fails, neither step runs.
      await entities.reconcile(world.entities);
      look.sync(entities.entities);
      lighting.addCasters(scene.meshes);
    },
    dispose() {
      for (const system of Object.values(systems)) system.dispose();
    },
  };
}

/*
 * Gathers the colliders of furniture, walls and doors on all floors into one collision world,
 * which room entries are then tested against. Furniture should be in its final place before this
 * runs.
 */
import { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { setEntityColliders } from '#rules/office/space/entity-colliders.ts';
import { floorElevationIn } from '#rules/office/space/floor-elevation.ts';
import { doorFootprint, wallColliders } from '#rules/office/space/wall-layout.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';

/** What blocks a walker in the office, with every door standing open. */
export function obstaclesOf(world: WorldDocument): CollisionWorld {
  const obstacles = new CollisionWorld();
  const elevationOf = floorElevationIn(world);
  for (const entity of world.entities) {
    setEntityColliders(obstacles, entity, elevationOf(entity.floorId));
  }
  for (const wall of world.walls) {
    for (const collider of wallColliders(wall)) obstacles.add(collider);
    for (const door of wall.doors) {
      const leaf = doorFootprint(wall, door);
      // The leaf is registered under the door's id but disabled, so the opening stays passable.
      // Its floor comes from the wall.
      obstacles.add({ ...leaf, id: door.id, floorId: wall.floorId, enabled: false, door: true });
    }
  }
  return obstacles;
}

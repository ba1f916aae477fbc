/*
 * Moves an entity together with its descendants by carrying each one's offset over from the old
 * transform to the new, scaled, then turned about the vertical axis.
 */
import { toWorld } from '#rules/office/geometry/footprint.ts';
import { descendantsOf } from '#rules/office/parent-tree.ts';
import type {
  EntityTransform,
  Vec3,
  WorldDocument,
  WorldEntity,
} from '#rules/office/world-document.ts';

/** Gives the entity its new transform and takes along whatever stands on it. */
export function moveWithDescendants(
  world: WorldDocument,
  entity: WorldEntity,
  to: EntityTransform,
): void {
  const from = entity.transform;
  const turn = to.rotation.y - from.rotation.y;
  const newFrame = { x: to.position.x, z: to.position.z, rotation: turn };
  for (const { transform } of descendantsOf(world.entities, [entity])) {
    // Measured from the old position in units of the old scale: 0.3 m at scale 1 becomes 0.6 m at
    // scale 2.
    const offset = (axis: keyof Vec3) =>
      ((transform.position[axis] - from.position[axis]) * to.scale[axis]) / from.scale[axis];
    const { x, z } = toWorld(newFrame, { x: offset('x'), z: offset('z') });
    transform.position = { x, y: to.position.y + offset('y'), z };
    transform.rotation.y += turn;
  }
  entity.transform = to;
}

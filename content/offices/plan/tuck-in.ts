import { entityFootprint, isWallMounted } from '#rules/office/editing/entities.ts';
import { moveWithDescendants } from '#rules/office/editing/move-with-descendants.ts';
import { footprintCorners, footprintInside } from '#rules/office/geometry/footprint.ts';
import { edgesOf } from '#rules/office/geometry/plane.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { RoomPlan } from './room-plan.ts';

/** A little more than the builder asks for, since positions are rounded to the millimetre. */
const MARGIN_M = 0.125;

/** Moves in what leans over its room's edge: the builder could not resize a room with such a piece. */
export function tuckIn(world: WorldDocument, { id, bounds }: RoomPlan): void {
  const { x0, x1, z0, z1 } = edgesOf(bounds);
  for (const entity of world.entities) {
    const standsLoose = entity.collision && !entity.parentId && !isWallMounted(entity);
    const footprint = entityFootprint(entity);
    if (entity.roomId !== id || !standsLoose || footprintInside(footprint, bounds)) continue;
    const corners = footprintCorners(footprint);
    const inwards = (axis: 'x' | 'z', from: number, to: number) =>
      Math.max(0, ...corners.map((corner) => from + MARGIN_M - corner[axis])) -
      Math.max(0, ...corners.map((corner) => corner[axis] - (to - MARGIN_M)));
    const { x, y, z } = entity.transform.position;
    const position = { x: x + inwards('x', x0, x1), y, z: z + inwards('z', z0, z1) };
    moveWithDescendants(world, entity, { ...entity.transform, position });
  }
}

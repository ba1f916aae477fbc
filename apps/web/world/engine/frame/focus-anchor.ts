/*
 * Turns the id of the current interaction in the UI store into a labelled point on the page. An id
 * with the door prefix is looked up among the sliding doors, and other ids among the world's
 * entities. Both paths lift a point above the thing and project it through the frame's
 * `PageProjection`. The result is null when nobody can interact, the thing is gone, or the label
 * would not fit. An entity brings its own room, while a door's room is worked out from the room
 * outlines.
 */
import { findById } from '#rules/office/editing/entities.ts';
import type { PlanPoint } from '#rules/office/geometry/plane.ts';
import { floorElevationIn } from '#rules/office/space/floor-elevation.ts';
import type { PlanRect, WorldDocument } from '#rules/office/world-document.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import type { SlidingDoor } from '#world/scene/office/sliding-doors.ts';
import { DOOR_FOCUS_PREFIX, isDoorFocus, type WorldAnchors } from '#world/state/anchor-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import type { PageProjection } from './page-projection.ts';

const DOOR_LIFT_M = 2.3;
const OBJECT_LIFT_M = { height: 1.4, clearance: 0.2 };
const DOOR_BELONGS_WITHIN_M = 1.2;

/** Above the door or object that the player can use now. */
export function focusAnchor(
  view: PageProjection,
  { world, player, doors }: Systems<'world' | 'player' | 'doors'>,
): WorldAnchors['focus'] {
  const { interactionId: id, location } = worldUiStore.getState();
  if (!id || player.seated) return null;

  if (isDoorFocus(id)) {
    const door = findById(doors.doors, id.slice(DOOR_FOCUS_PREFIX.length));
    if (!door) return null;
    const foot = { x: door.x, y: floorElevationIn(world)(door.floorId), z: door.z };
    const point = view.above(foot, DOOR_LIFT_M);
    return point && { ...point, id, roomId: roomBehind(door, world, location.roomId) };
  }

  const entity = findById(world.entities, id);
  if (!entity) return null;
  const { position, scale } = entity.transform;
  // Only the height grows with the object: at a vertical scale of 2 the label hangs 1.4 * 2 + 0.2
  // = 3 m up.
  const point = view.above(position, OBJECT_LIFT_M.height * scale.y + OBJECT_LIFT_M.clearance);
  return point && { ...point, id, roomId: entity.roomId ?? null };
}

function roomBehind(door: SlidingDoor, world: WorldDocument, ownRoomId: string | null) {
  let nearestId: string | null = null;
  let reach = DOOR_BELONGS_WITHIN_M;
  for (const { id, floorId, bounds } of world.rooms) {
    const distance = distanceToEdge(door, bounds);
    // `reach` shrinks with every hit, so the nearest room wins and the first one wins a tie. The
    // player's own room is left out, which leaves the room on the other side.
    if (floorId !== door.floorId || id === ownRoomId || distance >= reach) continue;
    nearestId = id;
    reach = distance;
  }
  return nearestId;
}

function distanceToEdge(point: PlanPoint, { x, z, width, depth }: PlanRect): number {
  // `x` and `z` are the middle of the rectangle, and a point inside gets a negative distance. With
  // a 4 by 6 m room around 0, 0 the point 2.5, 1 gives max(0.5, -2) = 0.5.
  return Math.max(Math.abs(point.x - x) - width / 2, Math.abs(point.z - z) - depth / 2);
}

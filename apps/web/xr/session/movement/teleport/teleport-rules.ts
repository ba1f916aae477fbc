import { pointOnFloor } from '#rules/office/geometry/floor-geometry.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { GridNavigator } from '#rules/office/navigation/grid-navigator.ts';
import type { CollisionWorld } from '#rules/office/space/collision-world.ts';
import type { Vec3, WorldDocument } from '#rules/office/world-document.ts';
import { freeStartNear } from './free-start.ts';

export interface TeleportRequest {
  world: Pick<WorldDocument, 'floors'>;
  collision: Pick<CollisionWorld, 'heightAt' | 'isFree'>;
  navigation: Pick<GridNavigator, 'path'>;
  /** Where the avatar is. */
  from: Vec3;
  /** Where its way begins, if elsewhere: beside the chair on which it sits. */
  start?: Vec3;
  /** Where the arc met a surface, and how far that surface faces upwards. */
  hit: Vec3;
  hitNormalY: number;
  floorId: string;
}

export type TeleportResult = { ok: true; target: Vec3; path: Vec3[] } | TeleportRefusal;

interface TeleportRefusal {
  ok: false;
  reason:
    | 'unknown_floor'
    | 'outside_floor'
    | 'not_ground'
    | 'too_far'
    | 'too_close'
    | 'obstructed'
    | 'no_route';
}

const FLOOR_MARGIN_M = 0.4;
const FLATTEST_NORMAL = 0.7;
const LARGEST_STEP_M = 0.12;
const MAX_RANGE_M = 8;
const MIN_RANGE_M = 0.35;
/** A jump must not lead through a wall, so the way there on foot may be little longer. */
const LONGEST_DETOUR = 1.8;
const ALWAYS_ALLOWED_ROUTE_M = 1.5;

/** Whether somebody may jump there, and the way that others will see them run. */
export function validateTeleport(
  request: TeleportRequest,
  { maxRange = MAX_RANGE_M } = {},
): TeleportResult {
  const { world, collision, from, hit, hitNormalY, floorId } = request;
  const floor = world.floors.find(({ id }) => id === floorId);
  if (!floor) return refused('unknown_floor');
  if (!pointOnFloor(floor, hit, FLOOR_MARGIN_M)) return refused('outside_floor');

  const ground = floor.elevation + collision.heightAt(hit, floorId);
  const isLevel = hitNormalY >= FLATTEST_NORMAL;
  if (!isLevel || Math.abs(hit.y - ground) > LARGEST_STEP_M) return refused('not_ground');

  const target = { x: hit.x, y: ground, z: hit.z };
  const distance = planarDistance(from, target);
  if (distance > maxRange) return refused('too_far');
  if (distance < MIN_RANGE_M) return refused('too_close');
  if (!collision.isFree(target, floorId)) return refused('obstructed');

  const path = findRoute(request, target);
  const longest = Math.max(ALWAYS_ALLOWED_ROUTE_M, LONGEST_DETOUR * distance);
  if (path.length === 0 || routeLength(request.start ?? from, path) > longest)
    return refused('no_route');
  return { ok: true, target, path };
}

function refused(reason: TeleportRefusal['reason']): TeleportRefusal {
  return { ok: false, reason };
}

function findRoute(request: TeleportRequest, target: Vec3): Vec3[] {
  const { navigation, collision, start: from = request.from, floorId } = request;
  const direct = navigation.path(from, target, floorId);
  if (direct.length > 0) return direct;
  // Too close to furniture, the avatar stands where no route can begin.
  const start = freeStartNear(collision, from, floorId);
  const path = start ? navigation.path(start, target, floorId) : [];
  return start && path.length > 0 ? [start, ...path] : [];
}

function routeLength(start: Vec3, points: readonly Vec3[]): number {
  return points.reduce((sum, point, at) => sum + planarDistance(points[at - 1] ?? start, point), 0);
}

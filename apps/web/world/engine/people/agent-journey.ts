/*
 * Plans an AI agent's walk once and then computes where the agent stands at a given moment. A
 * journey holds the whole path with its length and speed; a stance is derived from it and the
 * clock alone, so nothing has to be advanced from frame to frame and skipped frames do no harm.
 */
import type { AiWalkPlan } from '#core/live/live-store.ts';
import { EPSILON_M, planarDistance, toDegrees } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { aiWalkSpeed, pathLength } from '#world/avatar/walking-pace.ts';
import type { AgentSeat } from './agent-records.ts';

/** The service says where from and where to; the way between is found here. */
export interface Wayfinding {
  freeSpotNear(point: Vec3, floorId: string): Vec3;
  path(from: Vec3, to: Vec3, floorId: string): Vec3[];
}

export interface Journey {
  plan: AiWalkPlan;
  path: readonly Vec3[];
  seat: AgentSeat | undefined;
  length: number;
  /** In metres a second. */
  speed: number;
}

export interface Stance {
  position: Vec3;
  /** In degrees. */
  heading: number;
  isWalking: boolean;
}

interface PathPoint {
  position: Vec3;
  /** In degrees. */
  heading: number | null;
  done: boolean;
}

const SAME_PLACE_M = 0.05;

export function planJourney(
  plan: AiWalkPlan,
  seat: AgentSeat | undefined,
  wayfinding: Wayfinding,
): Journey {
  const from = wayfinding.freeSpotNear(plan.from, plan.floorId);
  // A seat outranks the plan's own goal. The route leads to a free spot near it, since the seat
  // itself may be blocked.
  const to = wayfinding.freeSpotNear(seat?.position ?? plan.to, plan.floorId);
  const path = isSamePlace(from, to)
    ? [from]
    : startingAt(from, wayfinding.path(from, to, plan.floorId), to);
  // The last leg goes straight from the free spot onto the seat. It is added before the length is
  // measured, so the speed allows for it.
  if (seat) path.push(seat.position);
  const length = pathLength(path);
  return { plan, path, seat, length, speed: aiWalkSpeed(length, plan.walkMs) };
}

/** By the clock, not by frames: a plan that arrives in mid-walk is joined at the right point. */
export function stanceAt({ plan, path, seat, length, speed }: Journey, nowMs: number): Stance {
  // Needs nowMs and receivedAt from the same clock. With receivedAt 10000, elapsedMs 2000 and
  // nowMs 11500, the walk is 3.5 s old; at 1.2 m/s that is 4.2 m along the path.
  const seconds = (nowMs - plan.receivedAt + plan.elapsedMs) / 1000;
  const { position, heading, done } = pointAlongPath(path, seconds * speed);
  if (!done && heading !== null && length > SAME_PLACE_M) {
    return { position, heading, isWalking: true };
  }
  return {
    position: seat?.position ?? position,
    heading: seat?.rotation ?? plan.rotation,
    isWalking: false,
  };
}

function pointAlongPath(path: readonly Vec3[], distance: number): PathPoint {
  let remaining = Math.max(0, distance);
  let from = path[0] ?? { x: 0, y: 0, z: 0 };
  let heading: number | null = null;
  // The first pass compares the first point with itself, gets a null heading and moves on. For (0,
  // 0), (0, 3), (4, 3) in x and z and a distance of 5, the second leg uses up 3 and the third is
  // half done: (2, 3), heading 90.
  for (const to of path) {
    const length = planarDistance(from, to);
    heading = length < EPSILON_M ? null : toDegrees(Math.atan2(to.x - from.x, to.z - from.z));
    // The null check also keeps a leg of no length from being divided by.
    if (heading !== null && remaining <= length) {
      return { position: between(from, to, remaining / length), heading, done: false };
    }
    remaining -= length;
    from = to;
  }
  return { position: { ...from }, heading, done: true };
}

/** Where no route was found the agent walks straight. */
function startingAt(from: Vec3, route: Vec3[], to: Vec3): Vec3[] {
  const [first] = route;
  if (!first) return [from, to];
  return isSamePlace(first, from) ? route : [from, ...route];
}

function isSamePlace(a: Vec3, b: Vec3): boolean {
  return planarDistance(a, b) < SAME_PLACE_M;
}

function between(a: Vec3, b: Vec3, share: number): Vec3 {
  return {
    x: a.x + (b.x - a.x) * share,
    y: a.y + (b.y - a.y) * share,
    z: a.z + (b.z - a.z) * share,
  };
}

// Where the wearer's real room lies in the office. World coordinates are left-handed with y up, and
// a yaw looks towards (sin yaw, 0, cos yaw). The runtime tracks right-handed, with -z ahead.
import type { PlanPoint } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { shortestTurn } from '#world/scene/easing.ts';

/** The place of the tracking origin: with a floor-level space, of the real floor. */
export interface RigPose {
  position: Vec3;
  /** In radians. */
  yaw: number;
}

/** In (-π, π]. */
export function wrapAngle(angle: number): number {
  const wrapped = shortestTurn(0, angle);
  return wrapped === -Math.PI ? Math.PI : wrapped;
}

/** For a point as the runtime tracks it. */
export function rigToWorld(rig: RigPose, { x, y, z }: Vec3): Vec3 {
  return fromRig(rig, { x, y, z: -z });
}

/** Seen from the rig, but still left-handed: z is ahead. */
export function worldToRig({ position, yaw }: RigPose, point: Vec3): Vec3 {
  const { x, z } = turned({ x: point.x - position.x, z: point.z - position.z }, -yaw);
  return { x, y: point.y - position.y, z };
}

/** Undoes `worldToRig`. */
export function fromRig({ position, yaw }: RigPose, local: Vec3): Vec3 {
  const { x, z } = turned(local, yaw);
  return { x: position.x + x, y: position.y + local.y, z: position.z + z };
}

/** The pivot, usually the wearer's head, keeps its place. */
export function turnRigAbout(rig: RigPose, pivot: Vec3, angle: number): RigPose {
  const yaw = wrapAngle(rig.yaw + angle);
  const { x, z } = turned(worldToRig(rig, pivot), yaw);
  return { yaw, position: { x: pivot.x - x, y: rig.position.y, z: pivot.z - z } };
}

/** Brings what stood at `from`, usually the wearer's head, above `to`. */
export function shiftRig(
  { position, yaw }: RigPose,
  from: PlanPoint,
  to: PlanPoint,
  y: number,
): RigPose {
  return { yaw, position: { x: position.x + to.x - from.x, y, z: position.z + to.z - from.z } };
}

/** With this as its origin, the runtime's reference space reports office coordinates. */
export function rigOffsetTransform({ position: { x, y, z }, yaw }: RigPose) {
  const sin = Math.sin(yaw);
  const cos = Math.cos(yaw);
  return {
    position: { x: z * sin - x * cos, y: -y, z: x * sin + z * cos },
    orientation: { x: 0, y: Math.sin(yaw / 2), z: 0, w: Math.cos(yaw / 2) },
  };
}

function turned({ x, z }: PlanPoint, yaw: number): PlanPoint {
  const sin = Math.sin(yaw);
  const cos = Math.cos(yaw);
  return { x: x * cos + z * sin, z: z * cos - x * sin };
}

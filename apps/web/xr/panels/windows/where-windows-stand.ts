import { planarDistance, toRadians } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { shortestTurn } from '#world/scene/easing.ts';

/** The head as it was when the windows were laid out around it. */
export interface WindowAnchor extends Vec3 {
  /** From +z towards +x, in radians. */
  yaw: number;
}

const DISTANCE_M = 1.45;
const DROP_M = 0.13;
const GAP_M = 0.07;
const EMPTY_WIDTH_M = 1;
const REANCHOR = { movedM: 1, turned: toRadians(50) };

/** Whether the wearer has left the place around which the windows stand. */
export function anchorMoved(anchor: WindowAnchor | undefined, head: WindowAnchor): boolean {
  if (!anchor) return true;
  const turned = Math.abs(shortestTurn(anchor.yaw, head.yaw));
  return planarDistance(anchor, head) > REANCHOR.movedM || turned > REANCHOR.turned;
}

/** For each slot, from straight ahead. The second window opens where reading goes on. */
export function windowSlotAngles(
  widthsM: readonly (number | null)[],
  isRtl: boolean,
): [number, number, number] {
  const [ahead = 0, beside = 0, other = 0] = widthsM.map((width) =>
    angleOf(width ?? EMPTY_WIDTH_M),
  );
  const gap = Math.atan2(GAP_M, DISTANCE_M);
  const side = isRtl ? -1 : 1;
  return [0, side * (ahead + gap + beside), -side * (ahead + gap + other)];
}

/** The middle of a window, which grows upwards so that its bar stays in reach. */
export function windowSlotPosition(
  anchor: WindowAnchor,
  angle: number,
  heightM: number,
  scale: number,
): Vec3 {
  const yaw = anchor.yaw + angle;
  return {
    x: anchor.x + Math.sin(yaw) * DISTANCE_M,
    y: anchor.y - DROP_M + ((scale - 1) * heightM) / 2,
    z: anchor.z + Math.cos(yaw) * DISTANCE_M,
  };
}

/** Half of what a window takes of the view. */
function angleOf(widthM: number): number {
  return Math.atan2(widthM / 2, DISTANCE_M);
}

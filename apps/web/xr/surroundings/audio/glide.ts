import type { Vec3 } from '#rules/office/world-document.ts';

/**
 * Moves a point or a direction softly: steps would be heard as clicks. The office is left-handed
 * and the browser's sound is not, so z changes its sign.
 */
export function glideVector(
  [x, y, z]: readonly [AudioParam, AudioParam, AudioParam],
  to: Vec3,
  now: number,
  seconds: number,
): void {
  x.setTargetAtTime(to.x, now, seconds);
  y.setTargetAtTime(to.y, now, seconds);
  z.setTargetAtTime(-to.z, now, seconds);
}

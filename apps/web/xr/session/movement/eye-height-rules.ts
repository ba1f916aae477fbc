import type { Vec3 } from '#rules/office/world-document.ts';
import type { XrComfort } from '#xr/rules/xr-preferences.ts';

const THIRD_PERSON_M = { behind: 2.4, above: 0.75 };

const ASSUMED_EYE_HEIGHT_M = 1.6;

const EYES_ABOVE_SEAT_M = 0.78;

export function thirdPersonEye(position: Vec3, yaw: number, height: number): Vec3 {
  return {
    x: position.x - Math.sin(yaw) * THIRD_PERSON_M.behind,
    y: position.y + height + THIRD_PERSON_M.above,
    z: position.z - Math.cos(yaw) * THIRD_PERSON_M.behind,
  };
}

/**
 * What to add to the player's feet so that the headset's view is at eye height. `stance` is the
 * wearer's real one; `seatHeight` is that of the office chair that the player sits on.
 */
export function eyeHeightOffset(
  stance: XrComfort['stance'],
  hasFloorLevel: boolean,
  realHeadHeight: number,
  seatHeight: number | null,
): number {
  const trackedHeight = hasFloorLevel ? realHeadHeight : 0;
  if (seatHeight !== null) return seatHeight + EYES_ABOVE_SEAT_M - trackedHeight;
  return stance === 'seated' || !hasFloorLevel ? ASSUMED_EYE_HEIGHT_M - trackedHeight : 0;
}

import { Quaternion, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Vec3 } from '#rules/office/world-document.ts';
import { DEFAULT_PLACEMENT, type PanelPlacement } from '#xr/panels/default-placement.ts';
import type { HeadPose } from '#xr/panels/wearer.ts';
import type { PanelPose } from './standing-panel.ts';

/** At a point, its back turned on whoever looks from there. */
export function poseFacing(position: Vec3, lookFrom: Vec3, pitch = 0): PanelPose {
  const yaw = Math.atan2(position.x - lookFrom.x, position.z - lookFrom.z);
  return {
    position: new Vector3(position.x, position.y, position.z),
    rotation: Quaternion.FromEulerAngles(pitch, yaw, 0),
  };
}

/** Before the head. */
export function poseFromHead(head: HeadPose, placement: Partial<PanelPlacement> = {}): PanelPose {
  const { distance, side, drop, tilt } = { ...DEFAULT_PLACEMENT, ...placement };
  const { position, forward } = head;
  const target = {
    x: position.x + forward.x * distance + forward.z * side,
    y: position.y - drop,
    z: position.z + forward.z * distance - forward.x * side,
  };
  return poseFacing(target, position, tilt);
}

/** How far a panel has to lean back to turn its face towards eyes above it. */
export function pitchTowards(position: Vec3, lookFrom: Vec3): number {
  const away = Math.hypot(position.x - lookFrom.x, position.z - lookFrom.z);
  return Math.atan2(lookFrom.y - position.y, away);
}

/*
 * Scales the stronger of speed and turn rate to 0 to 0.75: speed 0.9 alone gives 0.375.
 */
import { clamp } from '#rules/office/geometry/plane.ts';

const VIGNETTE = { fullAtSpeed: 1.8, fullAtTurnRate: 1.6, strength: 0.75 };

export function vignetteStrength(speed: number, turnRate: number): number {
  const motion = Math.max(speed / VIGNETTE.fullAtSpeed, turnRate / VIGNETTE.fullAtTurnRate);
  return clamp(motion, 0, 1) * VIGNETTE.strength;
}

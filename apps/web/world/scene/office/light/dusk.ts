import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { Vec3 } from '#rules/office/world-document.ts';

/** The light under a low sun: it is amber, the fill comes from lamps, and the windows dim. */
export const DUSK_LIGHTING = {
  sunColour: '#ffc48c',
  skyColour: '#ffd8ac',
  groundColour: '#6e5440',
  /** How much the fill gains, as a share of the document's. */
  addedFill: 0.65,
  environmentIntensity: 0.27,
} as const;

/** The sky painted behind windows, in linear colour as a model's materials hold it. */
export const DUSK_BEHIND_WINDOWS = {
  albedo: new Color3(0.07, 0.2, 0.42),
  glow: new Color3(0.002, 0.012, 0.025),
};

const DUSK_BEGINS_DEGREES = 35;
const DUSK_IS_FULL_DEGREES = 25;

/** How far the evening has come when the sun shines that way: 0 by day, 1 under a low sun. */
export function duskOf({ x, y, z }: Vec3): number {
  const level = Math.hypot(x, z);
  if (level === 0) return 0;
  const degrees = (Math.atan2(-y, level) * 180) / Math.PI;
  const share = (DUSK_BEGINS_DEGREES - degrees) / (DUSK_BEGINS_DEGREES - DUSK_IS_FULL_DEGREES);
  return Math.min(1, Math.max(0, share));
}

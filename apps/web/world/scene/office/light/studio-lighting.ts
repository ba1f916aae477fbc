import type { Vec3 } from '#rules/office/world-document.ts';

/** The intensities are those that a document's `sun` of 1.7 and `ambient` of 0.9 stand for. */
export const STUDIO_LIGHTING = {
  sunColour: '#ffecd6',
  sunSpecularShare: 0.6,
  sunIntensity: 3.4,
  documentSun: 1.7,
  sunDirection: { x: 0.67, y: -0.72, z: -0.18 },
  skyColour: '#fff8ee',
  groundColour: '#d4c8b8',
  hemisphereIntensity: 0.08,
  documentAmbient: 0.9,
  environmentIntensity: 0.45,
  exposure: 0.88,
  contrast: 1.14,
} as const;

/** What documents hold whose author never chose a direction. */
export const DEFAULT_SUN_DIRECTION: Readonly<Vec3> = { x: -0.5, y: -1, z: 0.35 };
const SAME_DIRECTION = 0.001;

export function sunDirectionFor(direction: Vec3): Vec3 {
  const isUnchosen = (['x', 'y', 'z'] as const).every(
    (axis) => Math.abs(direction[axis] - DEFAULT_SUN_DIRECTION[axis]) <= SAME_DIRECTION,
  );
  return isUnchosen ? STUDIO_LIGHTING.sunDirection : direction;
}

/*
 * Paints the face by position alone, with no texture. faceColour takes a point on the head, sums
 * soft spots of flush and of shadow placed by height and distance from the middle, and mixes
 * twice: first SKIN towards FLUSH, then the result towards SKIN_SHADOW, so that shadow lies over
 * the flush.
 */
import { bump } from '#content/avatars/kit/curves.ts';
import type { Material } from '#content/avatars/part.ts';
import { EYE } from '#content/avatars/rig.ts';
import { linearColour } from '#content/shared/colour.ts';
import { mix, smoothstep, type Vec3 } from '#content/shared/vector.ts';
import { MOUTH_Y } from './head-form.ts';

export const SKIN_MATERIAL: Material = {
  name: 'VLK_MAT_SkinSourcePBR',
  colour: '#ffffff',
  roughness: 0.66,
  isDelicate: true,
};

/** Light and rather cool, because every tint multiplies it with something warm. */
export const SKIN = linearColour('#f0c9b3');
export const FLUSH = linearColour('#e39c92');
/** Skin in shadow turns red before it turns dark; grey would look ill. */
export const SKIN_SHADOW = linearColour('#a8705f');

export function faceColour([signedX, y, z]: Vec3): Vec3 {
  // Dropping the sign paints both halves alike, so a spot at x 0.044 also appears at -0.044.
  const x = Math.abs(signedX);
  const isFront = smoothstep(0.01, 0.05, z);
  const spot = (cx: number, cy: number, width: number, height: number) =>
    isFront * bump(x, cx, width) * bump(y, cy, height);
  const flush = 0.42 * spot(0.044, 1.217, 0.019, 0.015) + 0.36 * spot(0, 1.218, 0.012, 0.009);
  // The last term skips isFront, so the darkening below y 1.156 runs right round the neck.
  const shadow =
    0.3 * spot(EYE[0] - 0.005, EYE[1] + 0.007, 0.019, 0.01) +
    0.42 * spot(0, 1.2085, 0.012, 0.003) +
    0.22 * spot(0.0175, 1.213, 0.003, 0.006) +
    0.24 * spot(0, MOUTH_Y - 0.012, 0.012, 0.0035) +
    0.3 * spot(0.027, MOUTH_Y + 0.007, 0.004, 0.005) +
    0.4 * smoothstep(1.156, 1.147, y);
  return mix(mix(SKIN, FLUSH, flush), SKIN_SHADOW, shadow);
}

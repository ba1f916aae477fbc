/*
 * Shapes a pair of trouser legs that merge into a pelvis at the top. `trouserLegs` lays a grid
 * round the left leg and asks `onTrousers` for each place, which blends from the leg's surface to
 * the trunk's as it rises. The finished left leg is bound to its weights and then paired, so a cut
 * describes one leg only.
 */
import type { Figure } from '#content/avatars/body/figures.ts';
import { leftLegWeights } from '#content/avatars/body/weights.ts';
import { bump, smoothMax, steps, stretches, TURN } from '#content/avatars/kit/curves.ts';
import { grid, pair, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import { KNEE } from '#content/avatars/rig.ts';
import { lerp, mix, smoothstep, type Vec3 } from '#content/shared/vector.ts';
import { foldShade, fromFront } from './tailoring.ts';

export const WAIST_Y = 0.785;
export const TROUSER_HEM_Y = 0.062;
/**
 * Each pair is an upper height and the number of rows up to it. Rows lie about 19 mm apart between
 * 0.32 and 0.45, but 53 mm apart just below.
 */
export const LEG_ROWS = stretches(
  TROUSER_HEM_Y,
  [0.16, 5],
  [0.32, 3],
  [0.45, 7],
  [0.58, 3],
  [0.72, 6],
  [WAIST_Y, 2],
);

export interface TrouserCut {
  ease: number;
  /** The cloth falls straight from the knee to this width. */
  hemRadius: number;
  /**
   * Added to the room round the leg, and also darkens the valleys. On the pelvis the folds no
   * longer move the cloth.
   */
  folds?(angle: number, y: number): number;
  shade?(angle: number, y: number): number;
  columns?: number;
  /**
   * Replaces `LEG_ROWS`. Must not contain 0, which marks the turned-in hem.
   */
  rows?: number[];
}

/** At the hips, this much of a leg's round is its half of the pelvis; the rest is hidden inside. */
const SEAM_ANGLE = TURN / 8;

/**
 * The 270° from -45° to 225° are stretched over the trunk's half turn from front to back: 90°
 * gives a share of 0.5, the hip. The remaining 90° return from back to front in an arc 5 cm deep,
 * out of sight inside.
 */
function onPelvis({ trunk }: Figure, angle: number, y: number, ease: number): Vec3 {
  const share = (angle + SEAM_ANGLE) / (Math.PI + 2 * SEAM_ANGLE);
  if (share <= 1) return trunk.at(share * Math.PI, y, ease);
  const inside = ((angle - Math.PI - SEAM_ANGLE) / (Math.PI - 2 * SEAM_ANGLE)) * Math.PI;
  const [back, front] = [trunk.at(Math.PI, y, ease), trunk.at(0, y, ease)];
  return [-0.05 * Math.sin(inside), y, lerp(back[2], front[2], (1 - Math.cos(inside)) / 2)];
}

/** A place on the left trouser leg, with the angle from -45° to 315°. */
function onTrousers(figure: Figure, cut: TrouserCut, angle: number, y: number): Vec3 {
  const radius = figure.leg.section(y).halfWidth;
  // The straight fall widens from `hemRadius` at the ground to 1.25 times that at the knee. The
  // larger of this and the leg with its ease wins, blended over 8 mm to avoid a crease; the radius
  // is then taken off because `leg.at` wants the distance from the skin.
  const straight = lerp(cut.hemRadius, cut.hemRadius * 1.25, y / KNEE[1]) * figure.slenderness;
  const room =
    smoothMax(radius + cut.ease, straight, 0.008) - radius + (cut.folds?.(angle, y) ?? 0);
  const [x, , z] = figure.leg.at(angle, y, room);
  // Pure leg up to 0.59, pure pelvis from 0.7, half of each at 0.645.
  return mix([x, y, z], onPelvis(figure, angle, y, cut.ease), smoothstep(0.59, 0.7, y));
}

export function trouserLegs(figure: Figure, cut: TrouserCut): Shape {
  const left = grid({
    columns: steps(cut.columns ?? 16, -SEAM_ANGLE, TURN - SEAM_ANGLE),
    rows: [0, ...(cut.rows ?? LEG_ROWS)],
    isClosed: true,
    at(angle, y) {
      // The extra row lies on the leg itself, 6 mm above the hem, and turns the cloth inwards so
      // that its edge looks thick and dark.
      if (y === 0) return { position: figure.leg.at(angle, TROUSER_HEM_Y + 0.006), colour: 0.3 };
      // The inner side of the leg is at 270°, where the shifted angle is 0; it loses up to 30 % of
      // its light around 0.55.
      const betweenLegs = 0.3 * bump(fromFront(angle + Math.PI / 2), 0, 0.8) * bump(y, 0.55, 0.16);
      const colour =
        foldShade(cut.folds?.(angle, y) ?? 0) * (1 - betweenLegs) * (cut.shade?.(angle, y) ?? 1);
      return { position: onTrousers(figure, cut, angle, y), colour };
    },
  });
  return pair(skinned(left, leftLegWeights));
}

/*
 * Builds a closed mouth from two lips that meet in a dark line. `lip` lays five rows from the
 * parting outwards, following the front of the head, and the sign of its height function decides
 * whether they go up or down. The outermost row takes the colour of the face, so the lips have no
 * hard edge.
 */
import { bump, steps } from '#content/avatars/kit/curves.ts';
import { FORWARD } from '#content/avatars/kit/forms.ts';
import { grid, join, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import { linearColour } from '#content/shared/colour.ts';
import { mix, type Vec3 } from '#content/shared/vector.ts';
import type { Figure } from './figures.ts';
import { MOUTH_Y } from './head-form.ts';
import { faceColour } from './skin.ts';
import { headWeights } from './weights.ts';

const LIPS = {
  masculine: { halfWidth: 0.026, upper: 0.0036, lower: 0.0056, colour: linearColour('#d4938a') },
  feminine: { halfWidth: 0.024, upper: 0.0046, lower: 0.007, colour: linearColour('#cf6770') },
};
const PARTING = linearColour('#5e2a28');
const SMILE = 0.0068;

/** Rows of a lip from the parting outwards: share of its height, lift, and share of its colour. */
const LIP_ROWS = [
  { out: 0, lift: 0.0005, colour: 0 },
  { out: 0.16, lift: 0.0013, colour: 1 },
  { out: 0.55, lift: 0.0022, colour: 1 },
  { out: 0.95, lift: 0.0011, colour: 0.85 },
  { out: 1.2, lift: 0.0001, colour: 0 },
] as const;

/** Closed, with the corners drawn up a little. */
export function mouth(figure: Figure): Shape {
  const { halfWidth, upper, lower, colour } = LIPS[figure.name];
  const lip = (height: (across: number) => number, tone: Vec3) =>
    grid({
      columns: steps(16, -1, 1),
      rows: [0, 1, 2, 3, 4],
      facing: FORWARD,
      at(across, index) {
        const row = LIP_ROWS[index] ?? LIP_ROWS[0];
        const fullness = 1 - across ** 2;
        // Moves the rows after the first 0.0004 away from the parting, up or down with the lip,
        // which keeps some width for the dark line even at the corners.
        const hairline = index > 0 ? Math.sign(height(0)) * 0.0004 : 0;
        // The corners end 0.0068 higher than the middle.
        const parting = MOUTH_Y - 0.001 + SMILE * Math.abs(across) ** 2.2;
        const y = parting + hairline + row.out * height(across) * fullness ** 0.8;
        const position = figure.head.front(across * halfWidth, y, 0.0003 + row.lift * fullness);
        return {
          position,
          colour: index === 0 ? PARTING : mix(faceColour(position), tone, row.colour),
        };
      },
    });
  // The dip at the centre takes a quarter off: 0.0036 becomes 0.0027.
  const upperLip = lip(
    (across) => upper * (1 - 0.25 * bump(across, 0, 0.13)),
    mix(colour, PARTING, 0.15),
  );
  return skinned(
    join(
      upperLip,
      lip(() => -lower, colour),
    ),
    headWeights,
  );
}

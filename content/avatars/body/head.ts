/*
 * Builds head, ears and neck as closed grids of angle against height or ring. Head and neck take
 * their positions from the figure's lofts and colour them by place, while the ear is worked out
 * from its own rings. The head follows the head's weights and the neck the trunk's.
 */
import { bothSides, bump, steps, stretches, TURN } from '#content/avatars/kit/curves.ts';
import { grid, pair, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import { mix, radians, smoothstep } from '#content/shared/vector.ts';
import type { Figure } from './figures.ts';
import { CHIN_Y, DOME_Y, overTheDome } from './head-form.ts';
import { FLUSH, faceColour, SKIN, SKIN_SHADOW } from './skin.ts';
import { headWeights, trunkWeights } from './weights.ts';

/**
 * Degrees from the front, closely spaced over nose and eyes and sparse at the back.
 */
const COLUMNS = bothSides(stretches(0, [15, 7], [50, 8], [95, 4], [180, 4]).map(radians));
const ROWS = [
  CHIN_Y,
  1.1495,
  1.1515,
  ...stretches(1.154, [1.204, 11], [1.224, 9], [DOME_Y, 12]),
  ...steps(8)
    .slice(1)
    .map((share) => overTheDome(DOME_Y, share)),
];

export function head(figure: Figure): Shape {
  return grid({
    columns: COLUMNS,
    rows: ROWS,
    isClosed: true,
    at(angle, y) {
      const position = figure.head.at(angle, y);
      return { position, colour: faceColour(position), weights: headWeights() };
    },
  });
}

/** From the bowl of the ear over its rim to the back: share of the radius, and height. */
const EAR_RINGS = [
  [0.02, -0.002],
  [0.4, -0.001],
  [0.66, 0.0022],
  [0.84, 0.0046],
  [1, 0.002],
  [0.9, -0.004],
  [0.5, -0.014],
] as const;

export function ears({ slenderness }: Figure): Shape {
  const left = grid({
    columns: steps(12, 0, TURN),
    rows: steps(EAR_RINGS.length - 1, 0, EAR_RINGS.length - 1),
    isClosed: true,
    at(angle, ring) {
      // The last ring sinks 0.014 inwards, to about 0.066 from the middle, and so hides the ear's
      // open back inside the skull.
      const [share, height] = EAR_RINGS[Math.round(ring)] ?? EAR_RINGS[0];
      const up = Math.cos(angle) * share * 0.0205 * slenderness;
      // The last term leans the ear backwards as it rises, and the cosine makes its upper half
      // broader than the lower.
      const back = Math.sin(angle) * share * (0.0125 + 0.0022 * Math.cos(angle)) + 0.18 * up;
      return {
        position: [
          0.0795 + height + 0.42 * back + 0.06 * up,
          1.238 + up,
          -0.006 - back + 0.4 * height,
        ],
        colour: mix(mix(SKIN, FLUSH, 0.35), SKIN_SHADOW, ring < 3 ? 0.75 - 0.22 * ring : 0),
      };
    },
  });
  return pair(skinned(left, headWeights));
}

/** The neck and as much of the chest as any neckline shows. */
export function neck({ trunk }: Figure): Shape {
  const shape = grid({
    columns: steps(20, 0, TURN),
    rows: steps(11),
    isClosed: true,
    at(angle, share) {
      // The angle is measured from the front both ways round, so the two halves match. The lower
      // edge dips to 0.995 in front and stays near 1.085 behind.
      const bottom = 1.085 - 0.09 * bump(Math.min(angle, TURN - angle), 0, 0.7);
      const position = trunk.at(angle, bottom + (1.21 - bottom) * share ** 1.25);
      // Shadow gathers towards the top and front, and fades out behind z -0.06.
      const underJaw = smoothstep(1.11, 1.165, position[1] + 0.35 * position[2]);
      return {
        position,
        colour: mix(SKIN, SKIN_SHADOW, 0.08 + 0.45 * underJaw * smoothstep(-0.06, 0, position[2])),
      };
    },
  });
  return skinned(shape, trunkWeights);
}

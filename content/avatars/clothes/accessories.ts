/*
 * Builds glasses and headphones from tubes and one ring grid, and binds them wholly to the head
 * joint. Neither builder takes a figure, so the pieces have the same size on any of them. Work is
 * done at positive x and mirrored by pair; the bow of the headphones spans both sides and is
 * joined after that step, or it would be doubled.
 */
import { headWeights } from '#content/avatars/body/weights.ts';
import { path, steps, TURN } from '#content/avatars/kit/curves.ts';
import { tube, UP } from '#content/avatars/kit/forms.ts';
import { grid, join, painted, pair, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import type { Part } from '#content/avatars/part.ts';
import { EYE } from '#content/avatars/rig.ts';
import { lerp, smoothstep, type Vec3 } from '#content/shared/vector.ts';
import { cloth } from './tailoring.ts';

const LENS = { halfWidth: 0.0235, halfHeight: 0.0175, x: EYE[0] + 0.001, y: EYE[1] - 0.001 };

/** The front of the frame bends back with the face. */
const onFrame = (x: number, y: number): Vec3 => [x, y, 0.0965 - 3.6 * x * x];

function glasses(): Shape {
  // A power below 1 pushes the ellipse out towards a rounded rectangle: 0.707 at 45 degrees
  // becomes about 0.78. The sign is put back separately, because a negative number to a fractional
  // power is NaN.
  const squared = (value: number) => Math.sign(value) * Math.abs(value) ** 0.72;
  const rim = tube({
    line: (angle) =>
      onFrame(
        LENS.x + LENS.halfWidth * squared(Math.sin(angle)) * (1 + 0.06 * Math.cos(angle)),
        LENS.y + LENS.halfHeight * squared(Math.cos(angle)),
      ),
    radius: (angle) => 0.0016 + 0.0005 * Math.cos(angle),
    rows: steps(20, 0.1, TURN + 0.1),
    sides: 4,
  });
  const wire = (points: Vec3[]) =>
    tube({
      line: path(points),
      radius: () => 0.0016,
      rows: steps(2 * (points.length - 1)),
      sides: 4,
      up: UP,
    });
  // Half a bridge, from the middle plane outwards; the mirrored half meets it at x = 0.
  const bridge = wire([onFrame(0, LENS.y + 0.008), onFrame(0.011, LENS.y + 0.006)]);
  const temple = wire([
    onFrame(0.057, 1.257),
    [0.0665, 1.258, 0.062],
    [0.0765, 1.259, 0.025],
    [0.08, 1.256, -0.018],
  ]);
  return skinned(pair(join(rim, bridge, temple)), headWeights);
}

/** From the cushion at the ear outwards: distance from the middle, share of the size, shade. */
const EAR_CUP = [
  [0.078, 0.7, 0.08],
  [0.084, 1, 0.1],
  [0.094, 1, 0.1],
  [0.095, 0.96, 0.9],
  [0.106, 0.92, 1],
  [0.111, 0.7, 1],
  [0.1115, 0.55, 0.45],
  [0.113, 0.01, 0.6],
] as const;

function headphones(): Shape {
  const cup = grid({
    columns: steps(14, 0, TURN),
    rows: [...EAR_CUP.keys()],
    isClosed: true,
    at(angle, ring) {
      // The grid's rows are indices into EAR_CUP, so a ring added to the table is picked up
      // without further change.
      const [x, size, colour] = EAR_CUP[ring] ?? EAR_CUP[0];
      return {
        position: [
          x,
          1.24 + 0.031 * size * Math.cos(angle),
          -0.006 + 0.025 * size * Math.sin(angle),
        ],
        colour,
      };
    },
  });
  // At either end the bow stands at x ±0.101 and y 1.262, which is inside the cups, whose tops
  // reach about 1.27. The joint is therefore hidden; moving a cup means moving these numbers too.
  const bow = tube({
    line: (angle) => [
      0.101 * Math.sign(angle) * Math.abs(Math.sin(angle)) ** 0.85,
      1.262 + 0.12 * Math.cos(angle),
      -0.006,
    ],
    // Thin, 0.0045, where it enters the cups, and swelling to 0.0078 within 0.95 radians of the
    // crown.
    radius: (angle) => lerp(0.0045, 0.0078, smoothstep(1.45, 0.95, Math.abs(angle))),
    rows: steps(18, -Math.PI / 2, Math.PI / 2),
    sides: 8,
    flatness: 2.1,
  });
  return skinned(join(pair(cup), painted(bow, 0.85)), headWeights);
}

export const GLASSES: Part[] = [
  {
    name: 'VLK_Glasses',
    material: { ...cloth('Frame', '#2b2523', 0.35), isDelicate: true },
    shape: glasses,
  },
];
export const HEADPHONES: Part[] = [
  {
    name: 'VLK_Headphones',
    material: cloth('Headphones', '#e2dfd8', 0.5),
    covers: ['ears'],
    shape: headphones,
  },
];

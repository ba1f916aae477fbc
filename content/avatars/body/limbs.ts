/*
 * Builds the bare arms, hands, ankles and feet. The left side is modelled, given weights and then
 * mirrored with `pair`. Wrists and ankles are read from the same limb lofts as arms and legs, so
 * they fit whatever covers or continues them. `onFoot` is the shared form of the foot, from which
 * both the skin and the starts of the toes are placed.
 */
import { curve, path, steps, TURN } from '#content/avatars/kit/curves.ts';
import { tube } from '#content/avatars/kit/forms.ts';
import { Loft, sections } from '#content/avatars/kit/loft.ts';
import { grid, join, pair, type Shape, skinned, type Weights } from '#content/avatars/kit/shape.ts';
import { ANKLE, FINGERS, type Finger, WRIST } from '#content/avatars/rig.ts';
import { mix, smoothstep, type Vec3 } from '#content/shared/vector.ts';
import type { Figure } from './figures.ts';
import { FLUSH, SKIN } from './skin.ts';
import { blend, leftArmWeights, leftFootWeights, leftLegWeights } from './weights.ts';

function bare(loft: Loft, rows: number[]): Shape {
  return grid({
    columns: steps(12, 0, TURN),
    rows,
    isClosed: true,
    at: (angle, y) => ({ position: loft.at(angle, y), colour: SKIN }),
  });
}

export function bareArms({ arm }: Figure, rows: number[]): Shape {
  return pair(skinned(bare(arm, rows), leftArmWeights));
}

/**
 * Shares of the finger's radius from root to tip; the end at 0.05 all but closes the tip.
 */
const fingerRadius = curve([0, 1.08], [0.5, 1], [0.92, 0.8], [1, 0.05]);
const thumbRadius = curve([0, 1.2], [0.25, 1.35], [0.55, 0.98], [0.92, 0.8], [1, 0.05]);

function finger({ name, radius, points, joints }: Finger, slenderness: number): Shape {
  const profile = name === 'thumb' ? thumbRadius : fingerRadius;
  // Starts with the hand and passes the weight on joint by joint, over 0.3 of a segment to either
  // side of each. With four points, a place at 1/3 lies right on the second joint and is shared
  // equally between the first two bones.
  const weigh = (along: number) => {
    let weights: Weights = { handL: 1 };
    for (let joint = 0; joint < joints; joint++) {
      const beyond = smoothstep(-0.3, 0.3, along * (points.length - 1) - joint);
      weights = blend(weights, { [`${name}${joint + 1}L`]: 1 }, beyond);
    }
    return weights;
  };
  return tube({
    line: path(points),
    radius: (along) => radius * slenderness * profile(along),
    rows: [-0.12, 0.12, 0.33, 0.66, 0.92, 1],
    up: [1, 0, 0],
    paint: (along) => ({
      colour: mix(SKIN, FLUSH, 0.35 * smoothstep(0, 1, along)),
      weights: weigh(along),
    }),
  });
}

/** With the wrists, which show inside any cuff. */
export function hands({ arm, slenderness }: Figure): Shape {
  const [x, y] = WRIST;
  // Takes the section from the arm itself, so the hand meets it without a step.
  const atArm = (height: number) => {
    const section = arm.section(height);
    return [height, section.halfWidth, section.front, section.back, section.x] as const;
  };
  const palm = sections(
    [
      [y - 0.074, 0.002, 0.022, -0.021, x + 0.003],
      [y - 0.067, 0.0092 * slenderness, 0.0285, -0.027, x + 0.004],
      [y - 0.045, 0.0122 * slenderness, 0.028, -0.0275, x + 0.004],
      [y - 0.02, 0.0145 * slenderness, 0.023 * slenderness, -0.023 * slenderness, x + 0.002],
      atArm(y + 0.004),
      atArm(0.7),
    ],
    (height) => 2 + 0.8 * smoothstep(y, y - 0.05, height),
  );
  // Repeats the heights of the table above, so that the surface passes through each section given
  // there; change both together.
  const rows = [y - 0.074, y - 0.067, y - 0.045, y - 0.02, y + 0.004, 0.7];
  const fingers = FINGERS.map((each) => finger(each, slenderness));
  return pair(skinned(join(bare(new Loft(palm), rows), ...fingers), leftArmWeights));
}

const HIDDEN_ABOVE_Y = 0.1;

/** Up into the hem of any trousers or robe, and thinner up there, so that it stays inside. */
export function ankles({ leg }: Figure, colour: Vec3): Shape {
  const shape = grid({
    columns: steps(12, 0, TURN),
    rows: [0.05, 0.075, HIDDEN_ABOVE_Y, 0.28],
    isClosed: true,
    // The test is strict, so the row at 0.1 keeps its full size and the one at 0.28 is drawn in by
    // 0.011.
    at: (angle, y) => ({ position: leg.at(angle, y, y > HIDDEN_ABOVE_Y ? -0.011 : 0), colour }),
  });
  return pair(skinned(shape, leftLegWeights));
}

export const HEEL_Z = -0.042;
const TOE_Z = 0.14;

const footWidth = curve(
  [0, 0],
  [0.03, 0.016],
  [0.14, 0.0235],
  [0.42, 0.0265],
  [0.7, 0.032],
  [0.88, 0.027],
  [0.97, 0.015],
  [1, 0],
);
const footHeight = curve(
  [0, 0.048],
  [0.04, 0.062],
  [0.18, 0.068],
  [0.36, 0.067],
  [0.55, 0.046],
  [0.75, 0.032],
  [0.92, 0.026],
  [1, 0.016],
);

/**
 * A place on the left foot, which is also the last for every shoe: `along` from heel to toe, and
 * an angle from the inner edge of the sole (-90°) over the top to the outer edge.
 */
export function onFoot({ slenderness }: Figure, angle: number, along: number, lift = 0) {
  // The power below 1 makes the cross-section boxier: 0.5 becomes about 0.59. The sign is set
  // aside first, since a fractional power of a negative number is NaN.
  const round = (value: number) => Math.sign(value) * Math.abs(value) ** 0.75;
  // Length shrinks half as much as thickness: a slenderness of 0.87 gives 0.935 of 0.182, about
  // 0.17.
  const length = (TOE_Z - HEEL_Z) * (0.5 + slenderness / 2);
  const sole = 0.01;
  // The sideways lift fades out where the foot is narrower than 0.014, so a shoe still closes at
  // heel and toe. Lengthwise the lift is added at both ends. The sole stays at 0.01 whatever the
  // lift.
  return [
    ANKLE[0] +
      0.004 * along +
      round(Math.sin(angle)) *
        (footWidth(along) * slenderness + lift * Math.min(1, footWidth(along) / 0.014)),
    sole + round(Math.max(0, Math.cos(angle))) * (footHeight(along) - sole + lift),
    HEEL_Z - lift + along * (length + 2 * lift),
  ] as const;
}

export const FOOT_ROWS = [0, 0.03, 0.08, 0.18, 0.3, 0.42, 0.55, 0.68, 0.8, 0.89, 0.96, 1];
export const FOOT_COLUMNS = steps(10, -Math.PI / 2, Math.PI / 2);

export function feet(figure: Figure): Shape {
  // The skin stops at 0.89, and the toes, which start further back, cover its open end.
  const foot = grid({
    columns: FOOT_COLUMNS,
    rows: FOOT_ROWS.filter((along) => along < 0.9),
    at: (angle, along) => ({ position: onFoot(figure, angle, along), colour: SKIN }),
  });
  // Index 0 is at the inner edge and is the big toe, with the larger radius.
  const toes = [-0.95, -0.36, 0.08, 0.5, 0.95].map((angle, index) => {
    const [x, , z] = onFoot(figure, angle * 0.9, 0.84);
    const radius = index === 0 ? 0.0092 : 0.0066;
    // Each toe ends 0.0032 further back than the one before. The tips are centred one radius above
    // 0.01, so they rest level with the sole.
    const tip = z + 0.03 - index * 0.0032;
    return tube({
      line: path([
        [x * 0.86 + 0.0095, 0.021, z - 0.01],
        [x * 0.86 + 0.0095, 0.01 + radius, tip],
      ]),
      radius: (along) => radius * fingerRadius(along),
      rows: [0, 0.85, 0.96, 1],
      up: [0, 1, 0],
      paint: () => ({ colour: mix(SKIN, FLUSH, 0.25) }),
    });
  });
  // `ankles` is already mirrored and must stay outside this `pair`.
  return join(pair(skinned(join(foot, ...toes), leftFootWeights)), ankles(figure, SKIN));
}

/*
 * Builds whites, lashes, irises, glints, lids and brows as thin strips laid over the front of the
 * head. `outline` gives the edges of the eye at a place along it, and whites, irises, lids and
 * lashes all read it, so a change there moves them together. `onFace` then sets a point on the
 * head and lifts it by its layer's distance. One eye is modelled and mirrored with `pair`, except
 * for the glints. Upper lid and lashes also share `lidWeights`, which lets them close together.
 */
import { arch, curve, steps, TURN } from '#content/avatars/kit/curves.ts';
import { FORWARD } from '#content/avatars/kit/forms.ts';
import { grid, join, type Point, pair, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import { EYE } from '#content/avatars/rig.ts';
import { linearColour } from '#content/shared/colour.ts';
import { clamp, lerp, mix, scale, smoothstep, type Vec3 } from '#content/shared/vector.ts';
import type { Figure } from './figures.ts';
import { faceColour, SKIN_SHADOW } from './skin.ts';
import { headWeights } from './weights.ts';

// The eye lies in thin layers on the face. `along` runs from its inner corner (0) to the outer (1).

const HALF_WIDTH = 0.0158;
const UPPER_OPENING = 0.008;
const LOWER_OPENING = 0.0054;
const IRIS_RADIUS = 0.0087;
/**
 * Distances in front of the face. Their order decides which layer covers which, so the white must
 * stay lowest and the lashes highest; two equal values would put layers in the same place.
 */
const LIFT = { white: 0.0005, iris: 0.0008, glint: 0.0011, lid: 0.0017, lashes: 0.0021 };
const WHITE = linearColour('#f4efea');
const LASHES = linearColour('#231512');

/** How far the eyelid joint moves to shut the widest eye. */
export const LID_TRAVEL: Vec3 = [0, -0.016, 0.0012];

/**
 * Cosine spacing sets the columns closer together towards both corners: the first step is about
 * 0.017, the middle ones about 0.13.
 */
const ALONG = steps(12).map((share) => (1 - Math.cos(Math.PI * share)) / 2);

/**
 * The opening scales heights directly but the width by its square root, so 1.14 makes an eye 14%
 * taller and about 7% wider. The tilt pivots at 0.55 and raises the outer corner. The exponents
 * shift the upper curve towards the inner corner and the lower one towards the outer.
 */
function outline({ face }: Figure, along: number) {
  const tilt = EYE[1] + (along - 0.55) * 0.0018 * face.eyeOpening ** 3;
  return {
    x: EYE[0] + (2 * along - 1) * HALF_WIDTH * Math.sqrt(face.eyeOpening),
    upper: tilt + UPPER_OPENING * face.eyeOpening * arch(along ** 0.92, 1.55),
    lower: tilt - LOWER_OPENING * face.eyeOpening * arch(along ** 1.15, 1.35),
  };
}

/**
 * The lift goes straight forward along z, not along the slope of the face.
 */
function onFace({ head }: Figure, x: number, y: number, lift: number): Vec3 {
  const [, , z] = head.front(x, y);
  return [x, y, z + lift];
}

/** The share of the lid's travel that brings this part of its edge down onto the lower lid. */
function lidWeights(figure: Figure, along: number, share = 1) {
  // Lashes run past the outer corner, beyond 1; there they move as the corner itself does.
  const { upper, lower } = outline(figure, Math.min(1, along));
  // The travel is negative, hence the minus. An opening of 0.008 needs 0.008 / 0.016 = 0.5 of it.
  // An opening above 0.016 would make the head's weight negative.
  const travel = (share * (upper - lower)) / -LID_TRAVEL[1];
  return { eyelidL: travel, head: 1 - travel };
}

function strip(
  columns: number[],
  rows: number[],
  at: (along: number, row: number) => Point,
): Shape {
  // Lashes and upper lid bring weights of their own, so this relies on `skinned` filling in just
  // the points that have none.
  return skinned(grid({ columns, rows, facing: FORWARD, at }), headWeights);
}

function white(figure: Figure): Shape {
  return strip(ALONG, steps(3), (along, up) => {
    const { x, upper, lower } = outline(figure, along);
    const light = lerp(0.62, 1, arch(along, 2)) * (up === 1 ? 0.5 : 1);
    return {
      position: onFace(figure, x, lerp(lower, upper, up), LIFT.white),
      colour: scale(WHITE, light),
    };
  });
}

/** Both glints lie to the same side, as from one window. */
function glint(figure: Figure, side: number): Shape {
  return strip(steps(8, 0, TURN), [0.01, 1], (angle, out) => {
    const x = side * EYE[0] + 0.0026 + Math.sin(angle) * out * 0.0015;
    return {
      position: onFace(figure, x, EYE[1] + 0.0032 + Math.cos(angle) * out * 0.0015, LIFT.glint),
    };
  });
}

function lashes(figure: Figure): Shape {
  const isFeminine = figure.name === 'feminine';
  const thickness = isFeminine
    ? curve([0, 0.0004], [0.4, 0.0019], [0.85, 0.003], [1, 0.0032], [1.13, 0.0001])
    : curve([0, 0.0003], [0.4, 0.0014], [0.85, 0.0016], [1, 0.0012], [1.04, 0.0001]);
  return strip([...ALONG, isFeminine ? 1.13 : 1.04], [0, 1], (along, up) => {
    const { x, upper } = outline(figure, along);
    // Beyond the outer corner the lashes sweep upwards: at 1.13 by 0.13 * 0.028, about 0.0036.
    const flick = Math.max(0, along - 1) * 0.028;
    const y = upper - 0.0003 + flick + up * thickness(along);
    return {
      position: onFace(figure, x, y, LIFT.lashes),
      colour: LASHES,
      weights: lidWeights(figure, along),
    };
  });
}

export function eyes(figure: Figure): Shape {
  return join(pair(join(white(figure), lashes(figure))), glint(figure, 1), glint(figure, -1));
}

/**
 * Brightness from the centre outwards: a black pupil up to 0.42, a bright ring, then a dark rim.
 * The rows in `irises` repeat these knots, so that the changes fall on vertices.
 */
const irisLight = curve([0, 0], [0.42, 0], [0.48, 0.75], [0.8, 1], [0.92, 0.3], [1, 0.12]);

/** The lids cut into the iris above and below; a whole iris would stare. */
export function irises(figure: Figure): Shape {
  const radius = IRIS_RADIUS * Math.sqrt(figure.face.eyeOpening);
  const { x: inner } = outline(figure, 0);
  const left = strip(steps(16, 0, TURN), [0.01, 0.42, 0.48, 0.8, 0.92, 1], (angle, out) => {
    const x = EYE[0] - 0.0004 + Math.sin(angle) * out * radius;
    // Turns x back into a place along the eye, the reverse of what `outline` does: the middle of
    // the eye gives 0.5.
    const { upper, lower } = outline(figure, (x - inner) / (2 * (EYE[0] - inner)));
    // Points that would pass a lid are flattened onto its edge. In the masculine eye the iris
    // would reach 0.0097 above the centre, more than the opening of 0.008.
    const y = clamp(EYE[1] + 0.001 + Math.cos(angle) * out * radius, lower, upper);
    const underLid = lerp(1, 0.25, smoothstep(EYE[1] - 0.004, upper, y));
    return { position: onFace(figure, x, y, LIFT.iris), colour: irisLight(out) * underLid };
  });
  return pair(left);
}

/** Rows of the upper lid from its edge: height, lift, shadow, and share of the blink. */
const UPPER_LID = [
  { height: 0, lift: LIFT.lid, shadow: 0.3, blink: 1 },
  { height: 0.0028, lift: LIFT.lid, shadow: 0.08, blink: 0.45 },
  { height: 0.0043, lift: 0.0011, shadow: 0.5, blink: 0 },
  { height: 0.0062, lift: 0.0001, shadow: 0, blink: 0 },
] as const;

export function eyelids(figure: Figure): Shape {
  const upperLid = strip(ALONG, [0, 1, 2, 3], (along, row) => {
    const { height, lift, shadow, blink } = UPPER_LID[row] ?? UPPER_LID[0];
    const { x, upper } = outline(figure, along);
    // The lid is lower towards the corners, down to 0.4 of its height. Its last row has almost no
    // lift and no shadow, so it runs out into the face.
    const position = onFace(figure, x, upper + height * lerp(0.4, 1, arch(along, 2)), lift);
    const colour = mix(faceColour(position), SKIN_SHADOW, shadow);
    return { position, colour, weights: lidWeights(figure, along, blink) };
  });
  const lowerLid = strip(ALONG, [0, 0.0007, 0.003], (along, depth) => {
    const { x, lower } = outline(figure, along);
    // The depth also tells the rows apart: 0 is the dark rim, 0.0007 a faint shadow at the same
    // lift, and 0.003 plain skin on the face.
    const position = onFace(figure, x, lower + 0.0002 - depth, depth < 0.001 ? LIFT.glint : 0.0001);
    const rim = mix(SKIN_SHADOW, LASHES, along * 0.6);
    return {
      position,
      colour: mix(faceColour(position), rim, depth === 0 ? 0.9 : depth < 0.001 ? 0.3 : 0),
    };
  });
  return pair(join(upperLid, lowerLid));
}

const browHeight = curve([0, 0.02], [0.3, 0.0224], [0.64, 0.0232], [1, 0.0184]);
const browWidth = curve([0, 0.5], [0.1, 1], [0.6, 0.85], [1, 0.12]);

export function brows(figure: Figure, thickness: number): Shape {
  const raised = figure.name === 'feminine' ? 0.0016 : 0;
  const left = strip(steps(10), [-1, 0, 1], (along, across) => {
    // The thickness is that of the whole brow, so half goes to either side of the middle line:
    // 0.0062 gives 0.0031 up and 0.0031 down at full width.
    const y =
      EYE[1] +
      browHeight(along) +
      raised * arch(along * 0.8) +
      (across * thickness * browWidth(along)) / 2;
    const x = lerp(0.0135, 0.054, along) + across * 0.0008;
    return { position: onFace(figure, x, y, across === 0 ? 0.0016 : 0.0005), colour: 0.62 };
  });
  return pair(left);
}

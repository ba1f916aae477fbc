/*
 * Models hair as meshes around SKULL_CENTRE and wraps them as parts for the avatar. Sketched guide
 * lines become a smooth surface, which is fitted to the skull and covered with locks; curls are
 * separate tufts spread over the skull instead. Joined pieces simply overlap and share no
 * vertices. Joint weights come last: whatever a style leaves unweighted gets headWeights, so a
 * style that should move differently has to weigh its vertices before it returns.
 */
import { SKULL_CENTRE } from '#content/avatars/body/head-form.ts';
import { drapeWeights, headWeights } from '#content/avatars/body/weights.ts';
import { arch, bump, flow, steps, TURN } from '#content/avatars/kit/curves.ts';
import { grid, join, pair, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import type { Part } from '#content/avatars/part.ts';
import { seededRandom } from '#content/shared/random.ts';
import {
  add,
  cross,
  lerp,
  mix,
  normalize,
  scale,
  smoothstep,
  subtract,
  type Vec3,
} from '#content/shared/vector.ts';
import type { HairStyle } from '#rules/avatar/appearance.ts';
import {
  behindHairline,
  depthInHair,
  HAIR_MATERIAL,
  locks,
  onHair,
  SKULL,
  scalp,
  type Volume,
} from './locks.ts';

// Guide lines are sketched roughly; they are laid onto the hair's mass afterwards.

function combed(guides: Vec3[][], volume: Volume) {
  // Both inputs run from 0 to 1 whatever the number of guides or points. With three guides of four
  // points, across 0.5 is exactly the middle guide, and along 1/3 its second point.
  const sketch = flow(guides);
  return (across: number, along: number) => onHair(behindHairline(sketch(across, along)), volume);
}

/** Combed back and down, above the left ear round to the back of the head. */
const SIDE_GUIDES: Vec3[][] = [
  [
    [0.07, 1.272, 0.03],
    [0.078, 1.274, -0.01],
    [0.068, 1.25, -0.045],
    [0.05, 1.212, -0.055],
  ],
  [
    [0.056, 1.312, 0.048],
    [0.068, 1.314, -0.005],
    [0.056, 1.285, -0.07],
    [0.03, 1.215, -0.078],
  ],
  [
    [0.03, 1.35, -0.02],
    [0.025, 1.335, -0.065],
    [0.014, 1.285, -0.098],
    [0.006, 1.21, -0.08],
  ],
];

/**
 * Only the left side is modelled; pair mirrors it and reverses its triangles so they still face
 * outwards. The last guide ends at x 0.006, so the two halves nearly meet at the back.
 */
function sides(volume: Volume): Shape {
  return pair(
    locks({
      surface: combed(SIDE_GUIDES, volume),
      count: 8,
      halfWidth: 0.0095,
      thickness: 0.0018,
      rows: 6,
      seed: 5,
    }),
  );
}

/** Parted on the left and swept up from the forehead to the right. */
function sweep(): Shape {
  // The two bumps are multiplied, so the extra height is a mound that fades both in x and in z. At
  // its centre, from y 1.345 upwards, the sum is 0.0045 + 0.009 + 0.014 = 0.0275.
  const volume: Volume = ([x, y, z]) =>
    0.0045 +
    0.009 * smoothstep(1.28, 1.345, y) +
    0.014 * bump(z, 0.055, 0.045) * bump(x, -0.008, 0.048);
  const top: Vec3[][] = [
    [
      [-0.04, 1.314, 0.064],
      [-0.058, 1.32, 0.045],
      [-0.07, 1.312, 0.015],
      [-0.076, 1.296, -0.02],
    ],
    [
      [0, 1.316, 0.078],
      [-0.022, 1.338, 0.056],
      [-0.05, 1.342, 0.015],
      [-0.066, 1.315, -0.035],
    ],
    [
      [0.042, 1.316, 0.062],
      [0.016, 1.348, 0.044],
      [-0.022, 1.36, 0],
      [-0.05, 1.33, -0.055],
    ],
    [
      [0.05, 1.338, 0.015],
      [0.024, 1.358, -0.004],
      [-0.006, 1.356, -0.04],
      [-0.028, 1.325, -0.078],
    ],
    [
      [0.044, 1.338, -0.04],
      [0.028, 1.346, -0.052],
      [0.01, 1.338, -0.07],
      [-0.004, 1.31, -0.09],
    ],
  ];
  const swept = locks({
    surface: combed(top, volume),
    count: 17,
    halfWidth: 0.0105,
    thickness: 0.0048,
    rows: 10,
    seed: 3,
  });
  return join(scalp(volume), sides(volume), swept);
}

/** A textured crop: two tiers of short locks, combed forward. */
function crop(): Shape {
  const volume: Volume = ([, y]) => 0.003 + 0.008 * smoothstep(1.29, 1.345, y);
  const top: Vec3[][] = [
    [
      [-0.04, 1.325, -0.07],
      [-0.062, 1.325, -0.01],
      [-0.056, 1.312, 0.05],
    ],
    [
      [-0.014, 1.34, -0.07],
      [-0.034, 1.356, 0.01],
      [-0.03, 1.309, 0.076],
    ],
    [
      [0.014, 1.34, -0.07],
      [0.022, 1.358, 0.01],
      [0.016, 1.308, 0.08],
    ],
    [
      [0.04, 1.325, -0.07],
      [0.062, 1.325, -0.01],
      [0.054, 1.312, 0.052],
    ],
  ];
  const surface = combed(top, volume);
  // Lays locks on one stretch of the shared surface, so the tiers follow the same combing. The
  // seed also sets the count: seed 7 gives 12 locks and seeds 2 and 4 give 11, so neighbouring
  // tiers are spaced differently.
  const tier = (from: number, to: number, seed: number) =>
    locks({
      // Squeezes a lock's own 0 to 1 into the stretch: halfway down the tier from 0.3 to 0.78 is
      // 0.54 on the surface.
      surface: (across, along) => surface(across, lerp(from, to, along)),
      count: 11 + (seed % 2),
      halfWidth: 0.0095,
      thickness: 0.0042,
      rows: 5,
      raggedness: 0.16,
      seed,
    });
  // The stretches overlap, at 0.3 to 0.48 and at 0.6 to 0.78, so the ends of one tier cover the
  // roots of the next.
  return join(scalp(volume), sides(volume), tier(0, 0.48, 2), tier(0.3, 0.78, 7), tier(0.6, 1, 4));
}

/**
 * In radians, about 137.5 degrees. Turning by it from one place to the next keeps the places from
 * lining up in columns.
 */
const GOLDEN_ANGLE = 2.39996;
/**
 * Places tried, not curls made: those that fall outside the hair are dropped.
 */
const CURL_PLACES = 130;

function curls(): Shape {
  const volume: Volume = ([, y]) => 0.005 + 0.008 * smoothstep(1.26, 1.33, y);
  const random = seededRandom(11);
  // One step fewer than places, because steps includes both ends: 129 steps give the 130 indices 0
  // to 129.
  const roots = steps(CURL_PLACES - 1, 0, CURL_PLACES - 1)
    .map((index): Vec3 => {
      // Equal steps in height give each place an equal share of a sphere's area. They run from
      // about 0.993 down to -0.793, which leaves out the underside and keeps the square root below
      // real.
      const up = 1 - (1.8 * (index + 0.5)) / CURL_PLACES;
      const out = Math.sqrt(1 - up * up);
      return [out * Math.sin(index * GOLDEN_ANGLE), up, out * Math.cos(index * GOLDEN_ANGLE)];
    })
    .map((direction) => SKULL.project(SKULL_CENTRE, add(SKULL_CENTRE, direction)))
    .filter((root) => depthInHair(root) > 0.003);
  // All curls draw from one random sequence, in the order size, start, tone. An extra draw, or a
  // root more or less, changes every curl after it.
  const each = roots.map((root) => {
    const size = lerp(0.72, 1, smoothstep(1.24, 1.32, root[1])) * lerp(0.9, 1.15, random());
    return curl(onHair(root, volume), size, random() * TURN, lerp(0.78, 1, random()));
  });
  return join(scalp(volume, [0, 0.1, 0.25, 0.5, 0.75, 1]), ...each);
}

/** A thick curved tuft whose two ends dive into the hair. */
function curl(centre: Vec3, size: number, start: number, tone: number): Shape {
  // The three directions form a frame on the skull: up points away from its centre, east and north
  // lie flat against it. The slanted helper axis must not be parallel to up, or east would have no
  // direction. North is already of unit length, being the cross product of two perpendicular unit
  // vectors.
  const up = normalize(subtract(centre, SKULL_CENTRE));
  const east = normalize(cross(up, [0.3, 0.1, 1]));
  const north = cross(up, east);
  // Columns are angles round the tuft's cross-section, in radians. They span 3.6, a little over
  // half a turn, so the underside stays open. An open sheet needs facing to tell its outer side.
  return grid({
    columns: [-1.8, -0.55, 0.55, 1.8],
    rows: steps(6),
    facing: up,
    at(round, along) {
      // The tuft bends through 0.8 of a turn, 288 degrees, so its ends do not meet.
      const angle = start + along * 0.8 * TURN;
      const outwards = add(scale(east, Math.cos(angle)), scale(north, Math.sin(angle)));
      const swell = arch(along, 1.6);
      const radius = lerp(0.004, 0.0095, swell) * size;
      const spread = scale(outwards, 0.0098 * size + radius * Math.sin(round));
      // Sinks the ends. With size 1, the crest at either end is at 0.004 - 0.005 = -0.001, just
      // below the centre, while halfway along it stands 0.0095 above.
      const rise = scale(up, radius * Math.cos(round) - 0.005 * (1 - swell));
      // Dividing by 1.3 keeps the cosine positive out to the edges at 1.8, about 0.19 there, so
      // the shade never falls below half the tone.
      return {
        position: add(centre, add(spread, rise)),
        colour: tone * lerp(0.5, 1, swell * Math.cos(round / 1.3)),
      };
    },
  });
}

/** From the parting, round the head: the right of the face, the back, the left of the face. */
const BOB_GUIDES: Vec3[][] = [
  [
    [0.024, 1.326, 0.07],
    [-0.014, 1.316, 0.083],
    [-0.052, 1.288, 0.069],
    [-0.073, 1.24, 0.048],
    [-0.075, 1.18, 0.04],
    [-0.054, 1.128, 0.04],
  ],
  [
    [0.021, 1.356, 0.03],
    [-0.024, 1.356, 0.036],
    [-0.068, 1.318, 0.028],
    [-0.09, 1.25, 0.012],
    [-0.095, 1.18, 0.004],
    [-0.074, 1.122, 0.004],
  ],
  [
    [0.016, 1.36, -0.02],
    [-0.024, 1.356, -0.034],
    [-0.062, 1.318, -0.05],
    [-0.081, 1.25, -0.058],
    [-0.084, 1.18, -0.056],
    [-0.066, 1.124, -0.048],
  ],
  [
    [0.012, 1.356, -0.042],
    [0.004, 1.342, -0.072],
    [0, 1.305, -0.1],
    [0, 1.25, -0.11],
    [0, 1.18, -0.103],
    [0, 1.128, -0.082],
  ],
  [
    [0.016, 1.36, -0.02],
    [0.042, 1.348, -0.034],
    [0.067, 1.312, -0.05],
    [0.081, 1.25, -0.058],
    [0.084, 1.18, -0.056],
    [0.066, 1.124, -0.048],
  ],
  [
    [0.021, 1.356, 0.03],
    [0.05, 1.342, 0.03],
    [0.075, 1.306, 0.024],
    [0.09, 1.25, 0.012],
    [0.095, 1.18, 0.004],
    [0.074, 1.122, 0.004],
  ],
  [
    [0.024, 1.326, 0.07],
    [0.046, 1.314, 0.068],
    [0.066, 1.284, 0.055],
    [0.076, 1.24, 0.042],
    [0.076, 1.18, 0.036],
    [0.056, 1.128, 0.038],
  ],
];

function bob(): Shape {
  const sketch = flow(BOB_GUIDES);
  const surface = (across: number, along: number) => {
    const point = sketch(across, along);
    // Across 0 and 1 are the two edges beside the face. Hair is thinnest there and reaches its
    // full body 0.12 further in.
    const awayFromFace = smoothstep(0, 0.12, Math.min(across, 1 - across));
    const body = lerp(0.005, 0.013, awayFromFace) * smoothstep(-0.04, 0.16, along);
    // Above 1.3 the hair lies on the skull, raised by its body; below 1.24 it hangs exactly as
    // sketched. The blend between avoids a crease where it leaves the head.
    return mix(
      SKULL.project(SKULL_CENTRE, point, 0.001 + body),
      point,
      smoothstep(1.3, 1.24, point[1]),
    );
  };
  const mass = grid({
    columns: steps(30),
    rows: steps(12),
    at(across, along) {
      // Where the hair hangs free, the mass lines it: a little inside, so no lock shows through.
      const [x, y, z] = surface(across, along);
      // Pulls x and z up to 3% towards the vertical axis: at along 0.8 the guide point at x 0.095,
      // y 1.18 moves to 0.09215. The last tenth eases back to no inset, so the bottom edge stays
      // on the surface.
      const inset = 1 - 0.03 * smoothstep(1.26, 1.2, y) * smoothstep(1, 0.9, along);
      return { position: [x * inset, y, z * inset], colour: 0.56 };
    },
  });
  // The locks fade into the mass just above its edge, which gives the cut one clean line.
  const falling = locks({
    surface: (across, along) => surface(across, along * 0.965),
    count: 29,
    halfWidth: 0.0125,
    thickness: 0.0036,
    rows: 11,
    raggedness: 0,
    tip: 0.4,
    seed: 8,
  });
  // The close crop brings its own head weights, which skinned keeps, so only the mass and the
  // locks get drapeWeights. With those set, the headWeights added in hair change nothing here.
  return skinned(join(closeCrop(), mass, falling), drapeWeights);
}

/**
 * Serves as the short style and as the layer under the bob. It is weighted here because the bob
 * would otherwise give it drapeWeights.
 */
function closeCrop(): Shape {
  return skinned(
    scalp(() => 0.001, [0, 0.12, 0.28, 0.45, 0.62, 0.8, 1]),
    headWeights,
  );
}

/** Every style needs a mesh of its name; this one is a speck inside the skull. */
function none(): Shape {
  return grid({
    columns: [0, 0.001],
    rows: [0, 0.001],
    at: (x, y) => ({ position: add(SKULL_CENTRE, [x, y, 0]) }),
  });
}

/**
 * The mesh is built when shape is called, not on import, and again on every call.
 */
function hair(name: string, shape: () => Shape): Part {
  return { name, material: HAIR_MATERIAL, shape: () => skinned(shape(), headWeights) };
}

export const SWEEP = hair('VLK_Hair_Sweep', sweep);
export const BOB: Part = { ...hair('VLK_Hair_Bob', bob), covers: ['ears'] };

/**
 * The Record type makes a style without a part a compile error.
 */
export const BUILT_IN_HAIR: Record<HairStyle, Part> = {
  sweep: SWEEP,
  bob: BOB,
  curls: hair('VLK_Hair_Curls', curls),
  short: hair('VLK_Hair_Short', closeCrop),
  none: hair('VLK_Hair_None', none),
};

/**
 * The crop is not among the built-in styles; the one called short uses closeCrop.
 */
export const SHORT_HAIR: Part[] = [hair('VLK_Crop', crop)];

/*
 * Builds the ghutra with its cord, and the hijab. The cloth is first sketched freely through guide
 * points or sections, then pushed clear of the skull, head or trunk, so the sketch need not fit a
 * figure exactly. Folds come after that or are part of the clearance. Pieces that sit on the head
 * alone use headWeights; those that reach the shoulders use drapeWeights, which passes from the
 * spine to the head between y 1.085 and 1.17.
 */
import type { Figure } from '#content/avatars/body/figures.ts';
import { SKULL_CENTRE } from '#content/avatars/body/head-form.ts';
import { drapeWeights, headWeights } from '#content/avatars/body/weights.ts';
import { SKULL } from '#content/avatars/hair/locks.ts';
import { bump, curve, flow, path, smoothMax, steps, TURN } from '#content/avatars/kit/curves.ts';
import { tube, UP } from '#content/avatars/kit/forms.ts';
import { Loft, sections } from '#content/avatars/kit/loft.ts';
import { grid, join, painted, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import { type Part, trim } from '#content/avatars/part.ts';
import { mirrorPoint } from '#content/avatars/rig.ts';
import { linearColour } from '#content/shared/colour.ts';
import { add, lerp, mix, normalize, scale, smoothstep, type Vec3 } from '#content/shared/vector.ts';
import { cloth, foldShade, fromFront } from './tailoring.ts';

const CHEST_CENTRE: Vec3 = [0, 0.98, -0.01];
/** Enough to lie over a jacket. */
const OVER_CLOTHES = 0.021;

/** The left half, from the edge beside the face round to the point between the shoulder blades. */
const GHUTRA_GUIDES: Vec3[][] = [
  [
    [0, 1.309, 0.099],
    [0.042, 1.303, 0.084],
    [0.075, 1.272, 0.06],
    [0.083, 1.2, 0.046],
    [0.074, 1.12, 0.044],
    [0.062, 1.04, 0.08],
    [0.06, 0.93, 0.104],
  ],
  [
    [0, 1.352, 0.05],
    [0.046, 1.342, 0.044],
    [0.083, 1.29, 0.026],
    [0.098, 1.21, 0.016],
    [0.107, 1.135, 0.018],
    [0.11, 1.075, 0.048],
    [0.112, 1, 0.082],
  ],
  [
    [0, 1.37, 0],
    [0.048, 1.356, -0.004],
    [0.086, 1.295, -0.012],
    [0.1, 1.22, -0.018],
    [0.108, 1.165, -0.018],
    [0.12, 1.118, -0.016],
    [0.15, 1.078, -0.014],
  ],
  [
    [0, 1.37, -0.012],
    [0.038, 1.354, -0.046],
    [0.066, 1.295, -0.074],
    [0.076, 1.22, -0.08],
    [0.084, 1.15, -0.08],
    [0.096, 1.085, -0.082],
    [0.106, 1.015, -0.09],
  ],
];
/**
 * Lies in the middle plane and is therefore listed once, between the left guides and their mirror
 * images.
 */
const GHUTRA_BACK: Vec3[] = [
  [0, 1.37, -0.02],
  [0, 1.35, -0.068],
  [0, 1.295, -0.106],
  [0, 1.21, -0.11],
  [0, 1.12, -0.106],
  [0, 1.02, -0.104],
  [0, 0.9, -0.098],
];

function ghutra({ drape }: Figure): Shape {
  // Reversed so that the guides run in one sweep: left face edge, left side, back, right side,
  // right face edge. Unreversed, the sheet would jump from the back straight to the right face
  // edge and fold through itself.
  const right = GHUTRA_GUIDES.map((guide) => guide.map(mirrorPoint)).reverse();
  const sketch = flow([...GHUTRA_GUIDES, GHUTRA_BACK, ...right]);
  const shape = grid({
    columns: [-1, ...steps(64), 2],
    rows: steps(24),
    at(column, along) {
      // Columns -1 and 2 are clamped to the two edges at 0 and 1. They differ from the clamped
      // value, and that is how the turned-in strip is recognised below.
      const across = Math.min(1, Math.max(0, column));
      let point = sketch(across, along);
      // The skull counts above y 1.24 and the chest from 1.16 downwards, growing to its full
      // effect at 1.1. In between, at the neck, the guides alone decide, so the cloth hangs free
      // there.
      if (point[1] > 1.24) point = SKULL.clear(SKULL_CENTRE, point, 0.007);
      point = mix(
        point,
        drape.clear(CHEST_CENTRE, point, OVER_CLOTHES),
        smoothstep(1.16, 1.1, point[1]),
      );
      // The edge beside the face is turned in, which gives the cloth a thickness.
      if (column !== across)
        return { position: add(point, [-0.06 * point[0], -0.001, -0.009]), colour: 0.7 };
      // Near 1 on top of the shoulder, where the cloth lies flat and the folds are to vanish.
      const onShoulder = bump(point[2], -0.014, 0.05) * smoothstep(1.18, 1.11, point[1]);
      // Twelve waves across the whole cloth, slanted a little by the term in along. They start
      // below y 1.3 and are full at 1.15, so the cloth stays smooth over the crown and under the
      // cord.
      const fold =
        0.005 *
        smoothstep(1.3, 1.15, point[1]) *
        (1 - onShoulder) *
        Math.cos((across - 0.5) * TURN * 12 + along * 2);
      const outwards = normalize([point[0], 0, point[2] + 0.01]);
      return { position: add(point, scale(outwards, fold)), colour: foldShade(fold * 0.8) };
    },
  });
  return skinned(shape, drapeWeights);
}

/** The doubled black cord that holds the ghutra. */
function agal(): Shape {
  // The cosine lifts the ring by 0.007 in front and lowers it as much behind, so it sits tilted.
  const ring = (y: number) =>
    tube({
      // With its centre 0.0152 from the skull and a radius of 0.0056, the cord's inner side is at
      // 0.0096, outside the cloth's clearance of 0.007.
      line: (angle) =>
        SKULL.project(SKULL_CENTRE, SKULL.at(angle, y + 0.007 * Math.cos(angle)), 0.0152),
      radius: () => 0.0056,
      rows: steps(28, -Math.PI, Math.PI),
      up: UP,
    });
  // The two rings are 0.0085 apart, less than their thickness of 0.0112, so they touch and read as
  // one doubled cord.
  return skinned(painted(join(ring(1.316), ring(1.3245)), linearColour('#1b1b1e')), headWeights);
}

export const GHUTRA: Part[] = [
  { name: 'VLK_Ghutra', material: cloth('Ghutra', '#f5f3ee'), covers: ['ears'], shape: ghutra },
  trim('VLK_Agal', agal),
];

/** Rings from the oval round the face to the back of the head. */
function hijabHood({ head }: Figure): Shape {
  // Row 0 is the edge round the face and row 1 the back of the head; row -1 is an extra ring that
  // turns the edge in.
  return grid({
    columns: steps(40, 0, TURN),
    rows: [-1, 0, 0.022, 0.052, 0.056, 0.08, ...steps(10, 0.14, 1)],
    isClosed: true,
    at(angle, row) {
      const [across, up] = [Math.sin(angle), Math.cos(angle)];
      const y = 1.232 + (up > 0 ? 0.077 * up : -0.0795 * (-up) ** 0.75);
      // Squarer below, or the cloth would cut across the chin.
      const wide = up > 0 ? across : Math.sign(across) * Math.abs(across) ** lerp(1, 0.45, -up);
      // The width stays within 98 percent of the head's half-width at this height, so that there
      // is still a front surface to place the rim on.
      const rim = head.front(wide * Math.min(0.0655, head.section(y).halfWidth * 0.98), y);
      // This ring stays on the face itself while the next one is lifted by the gap, so the dark
      // strip between them closes the edge.
      if (row < 0) return { position: rim, colour: 0.4 };
      // The last point is the same for any angle, which draws the rings together and closes the
      // hood behind.
      const back = path([
        rim,
        [0.088 * across, 1.245 + 0.122 * up, -0.004],
        [0.066 * across, 1.255 + 0.09 * up, -0.085],
        [0.032 * across, 1.26 + 0.044 * up, -0.114],
        [0, 1.262, -0.12],
      ])(row);
      // Over the forehead the first finger's breadth is the cap worn underneath.
      const isCap = row < 0.054;
      const fold = 0.0016 * Math.sin(row * 34 + up * 3) * bump(row, 0.24, 0.2);
      // Rows 0.052 and 0.056 lie on either side of the change at 0.054, so the step from the cap
      // up to the scarf is a narrow, crisp edge. Moving the change without those rows would smear
      // it.
      const gap = isCap
        ? 0.003
        : lerp(0.0045, 0.0075, smoothstep(-1, 0, up)) + 0.008 * smoothstep(0.08, 0.3, row);
      // Folds are part of the clearance, so even their valleys stay off the head: they take at
      // most 0.0016 from a gap of at least 0.003.
      const position = head.clear(SKULL_CENTRE, back, gap + fold);
      return {
        position,
        colour: isCap ? lerp(0.9, 0.55, smoothstep(-0.2, 0.5, up)) : foldShade(fold),
      };
    },
  });
}

const SCARF = sections([
  [1.06, 0.09, 0.07, -0.08],
  [1.1, 0.076, 0.066, -0.082],
  [1.13, 0.069, 0.066, -0.084],
  [1.148, 0.069, 0.062, -0.087],
  [1.17, 0.07, 0.04, -0.09],
  [1.21, 0.074, 0.01, -0.094],
]);

/** Wound round the neck and spread over the shoulders, with folds that sag across the chest. */
function hijabWrap({ drape }: Figure): Shape {
  // Takes the larger of scarf and trunk at each height, with a soft passage between them: the
  // scarf wins at the neck, the trunk at the shoulders. Values at the back are negative, so they
  // are negated to compare and negated again. A trunk at -0.09 gives 0.108 against the scarf's
  // 0.082 at y 1.1, hence about -0.108.
  const body = new Loft((y) => {
    // Reading the trunk 0.014 lower lifts its outline by that much, which lays the cloth on top of
    // the shoulders and not just around them.
    const [scarf, trunk] = [SCARF(y), drape.section(y - 0.014)];
    return {
      ...trunk,
      halfWidth: smoothMax(scarf.halfWidth, trunk.halfWidth + 0.012, 0.02),
      front: smoothMax(scarf.front, trunk.front + OVER_CLOTHES, 0.02),
      back: -smoothMax(-scarf.back, 0.018 - trunk.back, 0.02),
    };
  });
  const hem = curve(
    [0, 0.965],
    [0.45, 0.99],
    [1.1, 1.06],
    [1.57, 1.078],
    [2.1, 1.055],
    [Math.PI, 0.99],
  );
  return grid({
    columns: steps(36, 0, TURN),
    rows: [-1, ...steps(24)],
    isClosed: true,
    at(angle, row) {
      const up = Math.max(0, row);
      // The shift of 0.18 turns the hem a little to one side, so it does not hang evenly. The top
      // ends at 1.2, above the lowest point of the face opening at about 1.15, so wrap and hood
      // overlap.
      const y = lerp(hem(fromFront(angle + 0.18)), 1.2, up);
      if (row < 0) return { position: body.at(angle, y, -0.008), colour: 0.45 };
      // The absolute sine gives broad round folds with sharp creases between them. It runs from
      // -0.6 to 0.4, so the cloth moves between about 0.0037 inwards and 0.0025 outwards.
      const wave = Math.abs(Math.sin(up * 15 + 1.5 * Math.sin(angle))) - 0.6;
      const fold = 0.0062 * wave * lerp(0.45, 1, bump(fromFront(angle), 0, 1.4));
      return {
        position: mix(body.at(angle, y), body.at(angle, y, fold), smoothstep(0, 0.1, up)),
        colour: foldShade(fold * 1.3),
      };
    },
  });
}

export const HIJAB: Part[] = [
  {
    name: 'VLK_Hijab',
    material: cloth('Hijab', '#c79f94', 0.78),
    covers: ['ears', 'neck', 'chest', 'top-collar'],
    // Hood and wrap get their weights before they are joined, since the hood must follow the head
    // alone.
    shape: (figure) =>
      join(skinned(hijabHood(figure), headWeights), skinned(hijabWrap(figure), drapeWeights)),
  },
];

/*
 * Builds the tee and the hoodie. teeCut and hoodieCut describe the cloth as functions over the
 * figure's drape: its ease, hem, neckline and folds. The body and what is sewn to it take their
 * places from that cut, so ribbing, pouch, hood and drawstrings move along when it changes.
 * Sleeves and cuffs are separate parts with ease curves of their own, which have to be kept in
 * step with the body by hand.
 */
import type { Figure } from '#content/avatars/body/figures.ts';
import { trunkWeights } from '#content/avatars/body/weights.ts';
import { bump, curve, path, steps, TURN } from '#content/avatars/kit/curves.ts';
import { tube, UP } from '#content/avatars/kit/forms.ts';
import { join, painted, pair, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import { type Part, trim } from '#content/avatars/part.ts';
import { linearColour } from '#content/shared/colour.ts';
import { lerp, smoothstep } from '#content/shared/vector.ts';
import {
  band,
  type Cut,
  cloth,
  collar,
  cuffs,
  fromFront,
  onCloth,
  onFront,
  patch,
  shell,
  sleeves,
  topBody,
  waistFolds,
} from './tailoring.ts';

const JERSEY = cloth('Tee', '#2f7f8c');
const FLEECE = cloth('Hoodie', '#d9993c', 0.95);

function teeCut({ drape, name }: Figure): Cut {
  // The first height is the neckline in front, the second at the side. The feminine figure gets
  // the deeper front, 1.064; any other name gets 1.088.
  const [front, side] = name === 'feminine' ? [1.064, 1.098] : [1.088, 1.108];
  return {
    body: drape,
    ease: curve([0.7, 0.0095], [0.85, 0.007], [1.04, 0.006], [1.11, 0.003]),
    hem: () => 0.705,
    neckline: (angle) => lerp(side, front, bump(fromFront(angle), 0, 0.75)),
    folds: waistFolds(0.002),
  };
}

function tee(figure: Figure): Shape {
  const cut = teeCut(figure);
  // Follows the neckline from the front (along 0) to the back (along 1). A positive drop goes
  // below it, a negative one above, and both shrink to 60 percent away from the front. With -0.001
  // and 0.009 the ribbing is about 0.010 wide in front and 0.006 behind.
  const edge = (drop: number) => (along: number) =>
    [
      along * Math.PI,
      cut.neckline(along * Math.PI) - drop * lerp(0.6, 1, bump(along, 0, 0.2)),
    ] as const;
  const ribbing = collar(cut, {
    inner: edge(-0.001),
    outer: edge(0.009),
    height: 0.0016,
    shade: 0.78,
  });
  return join(shell(cut), ribbing);
}

const teeSleeveEase = curve([0.92, 0.007], [1.02, 0.0055], [1.07, 0.005]);

export const TEE: Part[] = [
  ...topBody('VLK_Tee', JERSEY, tee, ['trunk', 'waistband']),
  {
    name: 'VLK_TeeSleeves',
    material: JERSEY,
    region: 'top-sleeves',
    // The cuff starts below the sleeve's end at 0.925 and reaches above it, so no gap opens
    // between them.
    shape: (figure) =>
      join(
        sleeves(figure, { ease: teeSleeveEase, end: 0.925 }),
        cuffs(figure, 0.0066, { from: 0.922, to: 0.934, shade: 0.85 }),
      ),
  },
];

function hoodieCut({ drape }: Figure): Cut {
  return {
    body: drape,
    ease: curve([0.7, 0.009], [0.745, 0.0105], [0.95, 0.011], [1.06, 0.009], [1.11, 0.005]),
    hem: () => 0.7,
    neckline: (angle) => lerp(1.11, 1.09, bump(fromFront(angle), 0, 0.7)),
    folds: waistFolds(0.002),
  };
}

function hoodie(figure: Figure): Shape {
  const cut = hoodieCut(figure);
  // Straddles the shell's lower edge at 0.7 and so covers it.
  const hem = band((angle, y, lift) => onCloth(cut, angle, y, lift), {
    from: 0.69,
    to: 0.718,
    shade: 0.8,
    columns: 32,
  });
  // One piece across the middle, with corners on both sides, so it must not go through pair.
  const pouch = patch(
    cut,
    [
      [-0.074, 0.735],
      [0.074, 0.735],
      [0.048, 0.822],
      [-0.048, 0.822],
    ],
    0.0022,
    4,
  );
  return join(shell(cut), hem, pouch);
}

/** Lying down: a roll round the neck that swells into the hood's bag between the shoulders. */
function hood(figure: Figure): Shape {
  const cut = hoodieCut(figure);
  const height = curve([0, 1.074], [0.7, 1.096], [1.6, 1.104], [Math.PI, 1.098]);
  const thickness = curve([0, 0.005], [0.5, 0.013], [1.6, 0.019], [Math.PI, 0.023]);
  // The centre line is half a radius off the cloth, so the roll sinks in by the other half and
  // leaves no slit beneath. At the back that means a radius of 0.023 with its centre 0.0115 out.
  // The rows run a little past a full turn, which buries the two ends in each other.
  const roll = tube({
    line: (angle) =>
      onCloth(cut, angle, height(fromFront(angle)), thickness(fromFront(angle)) * 0.5),
    radius: (angle) => thickness(fromFront(angle)),
    rows: steps(24, -0.06, TURN + 0.06),
    sides: 8,
    up: UP,
    paint: (_, round) => ({ colour: 0.8 + 0.2 * Math.cos(round) }),
  });
  // Hangs down the middle of the back from y 1.1, where the roll covers its start, to 0.975. The
  // radius shrinks to 0.002 there, which all but closes the tip.
  const bag = tube({
    line: (along) => onCloth(cut, Math.PI, lerp(1.1, 0.975, along), 0.004),
    radius: curve([0, 0.04], [0.3, 0.066], [0.7, 0.052], [0.92, 0.024], [1, 0.002]),
    rows: [0, 0.15, 0.3, 0.5, 0.7, 0.85, 0.95, 1],
    sides: 12,
    flatness: 0.42,
    paint: (along) => ({ colour: lerp(0.72, 0.96, smoothstep(0, 0.4, along)) }),
  });
  return skinned(join(roll, bag), trunkWeights);
}

function drawstrings(figure: Figure): Shape {
  const cut = hoodieCut(figure);
  const left = tube({
    line: path([
      onFront(cut, 0.016, 1.075, 0.006),
      onFront(cut, 0.021, 1.03, 0.003),
      onFront(cut, 0.02, 0.995, 0.003),
      onFront(cut, 0.022, 0.96, 0.003),
    ]),
    // The last stretch is thicker, as a tip on the cord.
    radius: (along) => (along > 0.85 ? 0.0028 : 0.002),
    rows: steps(8),
    sides: 4,
  });
  return skinned(painted(pair(left), linearColour('#f1ede4')), trunkWeights);
}

/**
 * Tight at the wrist, 0.005, and loose just above it, 0.013, so the sleeve looks gathered into its
 * cuff.
 */
const hoodieSleeveEase = curve([0.69, 0.005], [0.72, 0.013], [0.95, 0.011], [1.07, 0.008]);

/**
 * Hood and drawstrings share the region 'top-collar', which the hijab lists among what it covers.
 * A new piece at the neck needs the same region to go with them.
 */
export const HOODIE: Part[] = [
  ...topBody('VLK_Hoodie', FLEECE, hoodie, ['trunk', 'arms', 'waistband']),
  { name: 'VLK_Hood', material: FLEECE, region: 'top-collar', shape: hood },
  {
    name: 'VLK_HoodieSleeves',
    material: FLEECE,
    region: 'top-sleeves',
    shape: (figure) => sleeves(figure, { ease: hoodieSleeveEase, end: 0.688 }),
  },
  {
    name: 'VLK_HoodieCuffs',
    material: FLEECE,
    // Reaches 0.006 above the sleeve's end at 0.688, so the two overlap.
    shape: (figure) => cuffs(figure, 0.003, { from: 0.662, to: 0.694, shade: 0.8 }),
  },
  trim('VLK_Drawstrings', drawstrings, { region: 'top-collar' }),
];

/*
 * Builds the thobe and the abaya so that they can be worn alone or under a jacket. robeCut lays a
 * cut over the draped trunk, with withSkirt adding everything below the hips. lined then sews the
 * same pieces twice, loose and close, and divides them into ends, middle and lining. Fastenings
 * and braid go through lined as well, so they split and shift just as the cloth beneath them does.
 * Sleeves and cuffs stay outside this scheme.
 */
import { draped, type Figure } from '#content/avatars/body/figures.ts';
import { trunkWeights } from '#content/avatars/body/weights.ts';
import { bump, curve, steps } from '#content/avatars/kit/curves.ts';
import { Loft } from '#content/avatars/kit/loft.ts';
import { join, painted, pair, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import { type Part, type Region, TRIM, trim } from '#content/avatars/part.ts';
import { lerp, smoothstep, type Vec3 } from '#content/shared/vector.ts';
import { GOLD } from './shirt.ts';
import {
  buttons,
  type Cut,
  cloth,
  collar,
  cuffs,
  fromFront,
  isBeyondJacket,
  patch,
  placket,
  shell,
  showsUnderJacket,
  sleeves,
} from './tailoring.ts';

const COTTON = cloth('Thobe', '#f0eee8', 0.8);
const CREPE = cloth('Abaya', '#2e2b35', 0.72);

const COVERED: Region[] = ['chest', 'trunk', 'arms', 'legs', 'trousers', 'waistband'];
const HIPS_Y = 0.68;
const HEM_Y = 0.052;
/** A thobe ends above the ankle bone. */
const THOBE_HEM_Y = 0.084;

/** Falls straight from the hips and widens by `flare` towards the hem. */
function withSkirt(body: Loft, flare: number): Loft {
  // The section at the hips is the base for everything below, so legs and knees leave no mark on
  // the skirt.
  const hips = body.section(HIPS_Y);
  return new Loft((y) => {
    if (y >= HIPS_Y) return body.section(y);
    // Runs from 0 at the hips to 1 at HEM_Y, so both branches agree at HIPS_Y and no step appears.
    // Halfway, at y 0.366, a flare of 0.03 adds 0.015 to the half-width and at the back, and 0.021
    // in front.
    const down = (HIPS_Y - y) / (HIPS_Y - HEM_Y);
    return {
      ...hips,
      halfWidth: hips.halfWidth + flare * down,
      front: hips.front + (0.012 + flare) * down,
      back: hips.back - flare * down,
    };
  });
}

function robeCut(body: Loft, flare: number, foldDepth: number): Cut {
  return {
    body: withSkirt(body, flare),
    ease: curve([0.7, 0.009], [1.02, 0.008], [1.11, 0.003]),
    hem: () => HEM_Y,
    neckline: (angle) => lerp(1.112, 1.102, bump(fromFront(angle), 0, 0.8)),
    // Nine folds round the body, absent above y 0.92 and at full depth by 0.1. The angle enters
    // through whole multiples or sines, so the folds meet after a full turn; a factor such as 9.5
    // would leave a break.
    folds: (angle, y) =>
      foldDepth *
      smoothstep(0.92, 0.1, y) *
      Math.cos(angle * 9 + 1.3 * Math.sin(angle * 2) + y * Math.sin(angle) * 2),
    columns: 48,
    skirtRows: steps(13, HEM_Y, 0.63),
  };
}

const thobeCut = ({ trunk }: Figure): Cut => ({
  ...robeCut(draped(trunk, 0.9), 0.03, 0.0048),
  // Must follow the spread to replace its hem. The skirt still widens as if it went down to HEM_Y,
  // so the thobe stops at about 95 percent of its flare.
  hem: () => THOBE_HEM_Y,
});
const abayaCut = ({ trunk }: Figure) => robeCut(draped(trunk, 0.95), 0.042, 0.0085);

/** Far enough below the cloth that its braid stays hidden, and at the neck still above the skin. */
const liningDepth = curve([0.64, 0.0045], [0.98, 0.0045], [1.06, 0.0006], [1.14, 0.0006]);
/**
 * A little below HIPS_Y, so the lining carries on into the top of the skirt.
 */
const LINING_FROM_Y = 0.64;

/**
 * A robe falls looser than a jacket, which therefore takes all of it away from hips to neck. What
 * shows in the jacket's open front is a closer lining, which at other times the robe hides.
 */
function lined(
  part: Omit<Part, 'shape'>,
  cutFor: (figure: Figure) => Cut,
  sew: (cut: Cut) => Shape,
) {
  const loose = (figure: Figure) => skinned(sew(cutFor(figure)), trunkWeights);
  const close = (figure: Figure) => {
    const cut = cutFor(figure);
    // Above the hips the lining follows the figure's drape, not the looser robe; below them it
    // keeps the robe's own skirt.
    const body = new Loft((y) => (y > HIPS_Y ? figure.drape : cut.body).section(y));
    // Lies below the robe by liningDepth: at y 0.7 the ease of 0.009 shrinks to about 0.0045. The
    // depth must stay smaller than the cut's ease, or the lining would sink into the body.
    return skinned(sew({ ...cut, body, ease: (y) => cut.ease(y) - liningDepth(y) }), trunkWeights);
  };
  const isLining = (at: Vec3) => at[1] > LINING_FROM_Y && at[2] > 0 && showsUnderJacket(at);
  const layer = (name: string, more: Pick<Part, 'shape' | 'where' | 'region'>): Part => ({
    ...part,
    name: part.name + name,
    ...more,
  });
  // Ends and middle are the same shape divided by one test and its opposite, so together they give
  // the whole robe without gap or overlap. The middle has the region 'top-sides', which blazer and
  // jacket cover; the ends and the lining have none, and so remain.
  return {
    ends: layer('Ends', { shape: loose, where: isBeyondJacket }),
    middle: layer('Middle', {
      shape: loose,
      region: 'top-sides',
      where: (at) => !isBeyondJacket(at),
    }),
    lining: layer('Lining', { shape: close, where: isLining }),
  };
}

function thobe(cut: Cut): Shape {
  // The lower edge is at 1.1 in front and 1.108 behind, just under the neckline at 1.102 and
  // 1.112, so the band covers the shell's edge there.
  const standingCollar = collar(cut, {
    inner: (along) => [along * Math.PI, lerp(1.121, 1.132, smoothstep(0, 0.5, along))],
    outer: (along) => [along * Math.PI, lerp(1.1, 1.108, smoothstep(0, 0.5, along))],
    height: 0.0025,
  });
  return join(shell(cut), standingCollar);
}

function thobeFastening(cut: Cut): Shape {
  const pocket = patch(cut, [
    [0.04, 0.945],
    [0.082, 0.945],
    [0.082, 0.995],
    [0.04, 0.995],
  ]);
  // The studs, from 0.95 to 1.08, stay within the placket, which runs from 0.9 to 1.098.
  const studs = painted(buttons(cut, steps(3, 0.95, 1.08), 0.003), 0.55);
  return join(placket(cut, 0.9, 1.098, 0.01), pocket, studs);
}

/**
 * Gets a loose and a close version, so that the fastening also shows on the lining in a jacket's
 * open front. THOBE takes the middle and the lining and leaves out the ends.
 */
const fastening = lined(
  { name: 'VLK_ThobeFastening', material: COTTON, isCloseDetail: true },
  thobeCut,
  thobeFastening,
);

const thobeSleeveEase = curve([0.69, 0.005], [0.74, 0.01], [0.95, 0.009], [1.07, 0.006]);

export const THOBE: Part[] = [
  ...Object.values(
    lined({ name: 'VLK_Thobe', material: COTTON, covers: COVERED }, thobeCut, thobe),
  ),
  fastening.middle,
  fastening.lining,
  {
    name: 'VLK_ThobeSleeves',
    material: COTTON,
    region: 'top-sleeves',
    shape: (figure) => sleeves(figure, { ease: thobeSleeveEase, end: 0.69 }),
  },
  {
    name: 'VLK_ThobeCuffs',
    material: COTTON,
    // Reaches 0.007 above the sleeve's end at 0.69 and so hides it.
    shape: (figure) => cuffs(figure, 0.004, { from: 0.662, to: 0.697, shade: 1 }),
  },
];

/**
 * Widens downwards, from 0.009 at y 0.95 to 0.021 at the wrist, where the thobe's sleeve narrows.
 */
const abayaSleeveEase = curve([0.668, 0.021], [0.82, 0.012], [0.95, 0.009], [1.07, 0.006]);

function frontBraid(cut: Cut): Shape {
  // Starts 0.005 from the middle, so the mirrored strip leaves a gap of 0.01 between the two
  // braids.
  const left = patch(
    cut,
    [
      [0.005, HEM_Y],
      [0.0105, HEM_Y],
      [0.0105, 1.09],
      [0.005, 1.09],
    ],
    0.002,
    36,
  );
  return painted(pair(left), GOLD);
}

function cuffBraid(figure: Figure): Shape {
  // Takes the sleeve's own ease at the ring's lower edge, so the braid follows when that curve
  // changes. The first ring starts at 0.667, just below the sleeve's end at 0.668, and covers the
  // edge.
  const ring = (from: number, to: number) => cuffs(figure, abayaSleeveEase(from), { from, to });
  return painted(join(ring(0.667, 0.679), ring(0.688, 0.691)), GOLD);
}

export const ABAYA: Part[] = [
  ...Object.values(lined({ name: 'VLK_Abaya', material: CREPE, covers: COVERED }, abayaCut, shell)),
  {
    name: 'VLK_AbayaSleeves',
    material: CREPE,
    region: 'top-sleeves',
    shape: (figure) => sleeves(figure, { ease: abayaSleeveEase, end: 0.668 }),
  },
  ...Object.values(
    lined({ name: 'VLK_AbayaBraid', material: TRIM, keepsColour: true }, abayaCut, frontBraid),
  ),
  trim('VLK_AbayaCuffs', cuffBraid, { region: 'top-sleeves' }),
];

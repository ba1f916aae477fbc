/*
 * Builds the blazer and the jacket, which go over another top and cover its sides and sleeves. A
 * cut gives the body, ease, hem, neckline and the opening in front. Lapels, facings, collars and
 * studs read that same opening, so they stay on the front edge when its curve changes. Left-hand
 * pieces are made at positive x and mirrored. The trunk's weights go on before the sleeves are
 * joined, because trunkWeights knows no arm joints.
 */
import type { Figure } from '#content/avatars/body/figures.ts';
import { trunkWeights } from '#content/avatars/body/weights.ts';
import { arch, bump, curve, steps } from '#content/avatars/kit/curves.ts';
import { FORWARD, panel } from '#content/avatars/kit/forms.ts';
import { join, painted, pair, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import { type Part, type Region, trim } from '#content/avatars/part.ts';
import { linearColour } from '#content/shared/colour.ts';
import { lerp } from '#content/shared/vector.ts';
import {
  buttons,
  type Cut,
  cloth,
  collar,
  cuffs,
  fromFront,
  onFront,
  patch,
  shell,
  sleeves,
  waistFolds,
} from './tailoring.ts';

const WOOL = cloth('Blazer', '#2c4168', 0.85);
const TWILL = cloth('Jacket', '#8a6444', 0.78);

const COVERED: Region[] = ['top-sides', 'top-sleeves', 'arms'];
const ease = curve([0.68, 0.0165], [0.95, 0.0155], [1.05, 0.011], [1.11, 0.009]);
const sleeveEase = curve([0.68, 0.0095], [0.8, 0.0095], [1, 0.009], [1.07, 0.0105]);

/**
 * The front is closed up to this height, and the lapel starts here, so the opening, lapel and
 * upper button depend on it together.
 */
const BUTTON_Y = 0.85;
const NOTCH_Y = 1.045;
/**
 * Distance of the front edge from the middle, by height. The blazer parts at the hem, meets at 0
 * between 0.762 and BUTTON_Y, and widens to 0.044 at the neck. The heights must keep rising, which
 * limits BUTTON_Y to values between 0.762 and 0.87.
 */
const blazerOpening = curve(
  [0.665, 0.034],
  [0.7, 0.014],
  [0.762, 0],
  [BUTTON_Y, 0],
  [0.87, 0.004],
  [1, 0.033],
  [1.08, 0.044],
  [1.115, 0.044],
);

function blazerCut({ drape }: Figure): Cut {
  return {
    body: drape,
    ease,
    hem: () => 0.668,
    neckline: () => 1.108,
    opening: blazerOpening,
    folds: waistFolds(0.0012),
    // Darkens a narrow line down the middle of the back, to about 0.74, like a seam.
    shade: (angle) => 0.9 - 0.16 * bump(fromFront(angle), Math.PI, 0.05),
  };
}

function lapel(cut: Cut): Shape {
  const width = curve([0, 0.002], [0.5, 0.023], [1, 0.037]);
  return panel({
    columns: 2,
    rows: 9,
    facing: FORWARD,
    // Thicker along the fold than at the free edge, with a slight swell between.
    height: (out) => lerp(0.005, 0.003, out) + 0.001 * arch(out),
    edgeShade: 0.3,
    at(out, up, lift) {
      // The top edge slopes: 1.045 at the fold, 1.031 at the outer point. That slope forms the
      // lower side of the notch.
      const y = lerp(BUTTON_Y, NOTCH_Y - 0.014 * out, up);
      // Begins 0.001 beyond the shell's edge, towards the middle, and so hides that edge.
      return onFront(cut, blazerOpening(y) + out * width(up) - 0.001, y, lift);
    },
  });
}

/** Starts at the front edge at height `from` and runs round the neck. */
function turnedCollar(cut: Cut, from: number, pointWidth: number, pointDrop: number): Shape {
  const edgeX = cut.opening?.(from) ?? 0;
  // Turns the front edge's distance from the middle into an angle on the body, since collar works
  // with angles. A cut without an opening counts as closed at 0.
  const edge = (y: number) => cut.body.angleAt((cut.opening?.(y) ?? 0) - 0.001, y);
  // Heights and angles of one edge share the stations 0, 0.2, 0.42 and 1, from the front to the
  // back of the neck, so they must be changed together. `from` has to stay below 1.085 for the
  // edge to rise. At the back the collar falls from 1.12 to 1.088.
  const innerY = curve([0, from], [0.2, 1.085], [0.42, 1.11], [1, 1.12]);
  const innerAngle = curve([0, edge(from)], [0.2, edge(1.085)], [0.42, 1.45], [1, Math.PI]);
  const outerY = curve([0, from - pointDrop], [0.2, 1.072], [0.42, 1.087], [1, 1.088]);
  const outerAngle = curve(
    [0, cut.body.angleAt(edgeX + pointWidth, from - pointDrop)],
    [0.2, 0.78],
    [0.42, 1.45],
    [1, Math.PI],
  );
  return collar(cut, {
    inner: (along) => [innerAngle(along), innerY(along)],
    outer: (along) => [outerAngle(along), outerY(along)],
    height: 0.0048,
    roll: 0.0015,
  });
}

function blazer(figure: Figure): Shape {
  const cut = blazerCut(figure);
  const flap = patch(
    cut,
    [
      [0.048, 0.735],
      [0.098, 0.738],
      [0.096, 0.757],
      [0.048, 0.754],
    ],
    0.002,
    1,
  );
  // Joined without pair, so it sits on the left breast alone, and the pocket square rises from its
  // upper edge.
  const welt = patch(
    cut,
    [
      [0.066, 0.962],
      [0.096, 0.965],
      [0.096, 0.973],
      [0.066, 0.97],
    ],
    0.002,
    1,
  );
  // The collar starts at 1.042, just under the lapel's top at 1.045, so the two overlap at the
  // notch.
  const body = join(
    shell(cut),
    pair(join(lapel(cut), flap)),
    welt,
    turnedCollar(cut, NOTCH_Y - 0.003, 0.033, 0.006),
  );
  // Both buttons, at 0.844 and 0.8, lie in the stretch where the front is closed.
  const fastening = painted(buttons(cut, [BUTTON_Y - 0.006, 0.8], 0.0048), 0.25);
  return join(
    skinned(join(body, fastening), trunkWeights),
    painted(sleeves(figure, { ease: sleeveEase, end: 0.676 }), 0.9),
  );
}

function pocketSquare(figure: Figure): Shape {
  // Uses the blazer's cut again, so the square lies on the same surface as the pocket.
  const square = patch(
    blazerCut(figure),
    [
      [0.07, 0.972],
      [0.093, 0.974],
      [0.09, 0.981],
      [0.074, 0.984],
    ],
    0.0012,
    1,
  );
  return skinned(painted(square, linearColour('#f0ede6')), trunkWeights);
}

export const BLAZER: Part[] = [
  { name: 'VLK_Blazer', material: WOOL, covers: COVERED, shape: blazer },
  trim('VLK_PocketSquare', pocketSquare, { figure: 'masculine' }),
];

/**
 * Never closes: the edge comes no nearer to the middle than about 0.028, at y 0.9.
 */
const jacketOpening = curve(
  [0.69, 0.034],
  [0.9, 0.028],
  [1.04, 0.034],
  [1.09, 0.044],
  [1.115, 0.044],
);

function jacketCut({ drape }: Figure): Cut {
  return {
    body: drape,
    ease,
    hem: () => 0.686,
    neckline: () => 1.108,
    opening: jacketOpening,
    folds: waistFolds(0.0018),
    shade: () => 0.92,
  };
}

/** Worn open, with a pointed collar and pockets on the chest. */
function jacket(figure: Figure): Shape {
  const cut = jacketCut(figure);
  // A strip 0.013 wide along the front edge, from the hem to 1.055, where the collar already
  // covers it from 1.052.
  const facing = panel({
    columns: 1,
    rows: 14,
    height: 0.002,
    facing: FORWARD,
    at(out, up, lift) {
      const y = lerp(0.686, 1.055, up);
      return onFront(cut, jacketOpening(y) - 0.001 + out * 0.013, y, lift);
    },
  });
  const pocket = patch(
    cut,
    [
      [0.054, 0.925],
      [0.092, 0.925],
      [0.094, 0.975],
      [0.052, 0.975],
    ],
    0.002,
    3,
  );
  // Overlaps the pocket's top edge at 0.975 and is twice as thick, so it lies over the pocket.
  const flap = patch(
    cut,
    [
      [0.051, 0.966],
      [0.095, 0.966],
      [0.095, 0.984],
      [0.051, 0.984],
    ],
    0.004,
    1,
  );
  const welt = patch(
    cut,
    [
      [0.082, 0.74],
      [0.089, 0.74],
      [0.075, 0.805],
      [0.068, 0.805],
    ],
    0.002,
    3,
  );
  const body = join(
    shell(cut),
    pair(join(facing, pocket, flap, welt)),
    turnedCollar(cut, 1.052, 0.034, 0.026),
  );
  // The cuffs reach from 0.674 to 0.698, across the sleeve's end at 0.68.
  return join(
    skinned(body, trunkWeights),
    painted(sleeves(figure, { ease: sleeveEase, end: 0.68 }), 0.92),
    cuffs(figure, 0.009, { from: 0.674, to: 0.698 }),
  );
}

function pressStuds(figure: Figure): Shape {
  // Raised by the facing's thickness of 0.002, or the studs would sink into it.
  const cut = { ...jacketCut(figure), ease: (y: number) => ease(y) + 0.002 };
  // 0.0055 from the edge is the middle of the facing, which spans -0.001 to 0.012. The opening
  // changes with height, so buttons is called once for each stud.
  const down = steps(4, 0.715, 1).map((y) => buttons(cut, [y], 0.0034, jacketOpening(y) + 0.0055));
  return skinned(
    painted(pair(join(...down, buttons(cut, [0.974], 0.003, 0.073))), linearColour('#c9b99a')),
    trunkWeights,
  );
}

export const JACKET: Part[] = [
  { name: 'VLK_Jacket', material: TWILL, covers: COVERED, shape: jacket },
  trim('VLK_JacketStuds', pressStuds),
];

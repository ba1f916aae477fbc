/*
 * Builds a shirt for the masculine figure and a blouse for the feminine one, with collars,
 * sleeves, cuffs, a tie and a necklace, and gathers them in one list of parts. `shirtCut` turns a
 * figure into the surface of the cloth; body, collars, fastening and tie each derive it anew from
 * the same figure, so they agree on where the cloth lies. Sleeves and cuffs follow the arm
 * instead, and the necklace lies on the bare trunk.
 */
import type { Figure } from '#content/avatars/body/figures.ts';
import { trunkWeights } from '#content/avatars/body/weights.ts';
import { arch, curve, steps, TURN } from '#content/avatars/kit/curves.ts';
import { FORWARD, panel, stud, tube, UP } from '#content/avatars/kit/forms.ts';
import { join, painted, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import { type Part, trim } from '#content/avatars/part.ts';
import { linearColour } from '#content/shared/colour.ts';
import { lerp, smoothstep } from '#content/shared/vector.ts';
import {
  buttons,
  type Cut,
  cloth,
  collar,
  cuffs,
  fromFront,
  onFront,
  placket,
  shell,
  sleeves,
  topBody,
  waistFolds,
} from './tailoring.ts';

const POPLIN = cloth('Shirt', '#e4e9f0', 0.8);
const SILK = linearColour('#8c2f3d');
export const GOLD = linearColour('#d8b062');

/** Women wear the two top buttons open. */
const openNeck = curve([1.025, 0], [1.07, 0.018], [1.1, 0.026], [1.12, 0.026]);

function shirtCut({ trunk, name }: Figure): Cut {
  return {
    body: trunk,
    // The room is 1 mm up to 0.775, so that the tucked-in part stays slim, grows to 7.5 mm by
    // 0.815, and from 1.0 shrinks again to 3.5 mm at the neck (0.0075 - 0.004).
    ease: (y) => lerp(0.001, 0.0075, smoothstep(0.775, 0.815, y)) - 0.004 * smoothstep(1, 1.11, y),
    // Below the trousers' `WAIST_Y` of 0.785, so that no gap opens between shirt and waistband.
    hem: () => 0.76,
    neckline: (angle) => lerp(1.104, 1.122, smoothstep(0, 1.6, fromFront(angle))),
    opening: name === 'feminine' ? openNeck : undefined,
    folds: waistFolds(0.0014),
  };
}

/**
 * Each edge gives an angle and a height for `along`, from 0 in front to 1 at the back; `collar`
 * mirrors them for the other side. In front the inner edge starts at 0.06 and the outer at 0.27
 * radians, so the collar's points spread apart below the knot of the tie.
 */
function buttonedCollar(cut: Cut): Shape {
  const [innerY, outerY] = [
    curve([0, 1.108], [0.35, 1.128], [1, 1.138]),
    curve([0, 1.068], [0.2, 1.091], [0.45, 1.1], [1, 1.106]),
  ];
  return collar(cut, {
    inner: (along) => [lerp(0.06, Math.PI, along), innerY(along)],
    outer: (along) => [lerp(0.27, Math.PI, along), outerY(along)],
    height: 0.0045,
    roll: 0.003,
  });
}

function openCollar(cut: Cut): Shape {
  const [innerY, outerY] = [
    curve([0, 1.07], [0.25, 1.108], [0.5, 1.122], [1, 1.128]),
    curve([0, 1.046], [0.25, 1.078], [0.5, 1.088], [1, 1.098]),
  ];
  // Both edges reach 0.95 radians at a quarter of the way and meet the back at half a turn; only
  // in front of that do they start apart, at 0.19 and 0.42, which lays the collar open.
  const innerAngle = curve([0, 0.19], [0.25, 0.95], [1, Math.PI]);
  const outerAngle = curve([0, 0.42], [0.25, 0.95], [1, Math.PI]);
  return collar(cut, {
    inner: (along) => [innerAngle(along), innerY(along)],
    outer: (along) => [outerAngle(along), outerY(along)],
    height: 0.0045,
    roll: 0.003,
  });
}

function tie(figure: Figure): Shape {
  const cut = shirtCut(figure);
  // One strip of the tie between two heights, laid on the shirt's cloth. With two columns there is
  // a ridge down the middle, and the sides keep 0.6 of its height.
  const length = (
    from: number,
    to: number,
    rows: number,
    halfWidth: (up: number) => number,
    height: number,
  ) =>
    panel({
      columns: 2,
      rows,
      facing: FORWARD,
      height: (u) => height * lerp(0.6, 1, arch(u)),
      // Only the blade has more than two rows, so only its top 15 % darkens, as if in the shadow
      // of the knot.
      shade: (_, up) => (rows > 2 ? lerp(1, 0.7, smoothstep(0.85, 1, up)) : 1),
      at: (u, up, lift) => onFront(cut, (2 * u - 1) * halfWidth(up), lerp(from, to, up), lift),
    });
  // The half width jumps from 1 mm to 18.5 mm within 1/14 of the length, which is exactly the
  // lowest of the 14 rows: that row forms the point. Change both numbers together.
  const blade = length(
    0.805,
    1.086,
    14,
    curve([0, 0.001], [1 / 14, 0.0185], [0.6, 0.0145], [1, 0.005]),
    0.005,
  );
  // The knot starts 3 mm below the blade's upper end and stands 8 mm high against 5 mm, so it
  // hides that end.
  const knot = length(1.083, 1.106, 2, (up) => lerp(0.0052, 0.0095, up), 0.008);
  return skinned(painted(join(blade, knot), SILK), trunkWeights);
}

function necklace({ trunk }: Figure): Shape {
  const height = curve([0, 1.066], [0.5, 1.09], [1.2, 1.106], [Math.PI, 1.11]);
  // The chain runs 72° to either side of the front and stops there. The stud hangs at 1.063, 3 mm
  // below the chain's lowest place.
  const chain = tube({
    line: (angle) => trunk.at(angle, height(fromFront(angle)), 0.0012),
    radius: () => 0.0007,
    rows: steps(20, -TURN / 5, TURN / 5),
    sides: 3,
    up: UP,
  });
  return skinned(
    painted(join(chain, stud(trunk.front(0, 1.063, 0.002), 0.0032)), GOLD),
    trunkWeights,
  );
}

const shirtBody = (figure: Figure) => shell(shirtCut(figure));

/**
 * Five buttons, 47 mm apart, from 0.82 to 1.008. The placket ends at 1.022, just under 1.025 where
 * `openNeck` begins to part the cloth.
 */
function blouseFastening(figure: Figure): Shape {
  const cut = shirtCut(figure);
  const studs = painted(buttons(cut, steps(4, 0.82, 1.008), 0.003), 0.75);
  return skinned(join(placket(cut, 0.78, 1.022), studs), trunkWeights);
}

const sleeveEase = curve([0.69, 0.004], [0.73, 0.008], [0.95, 0.007], [1.07, 0.004]);

/**
 * Parts without a `figure`, the sleeves and cuffs, serve both. Only the shirt covers 'chest': the
 * blouse is open at the neck and leaves the skin there in view.
 */
export const SHIRT: Part[] = [
  ...topBody('VLK_Shirt', POPLIN, shirtBody, ['chest', 'trunk', 'arms'], 'masculine'),
  ...topBody('VLK_Blouse', POPLIN, shirtBody, ['trunk', 'arms'], 'feminine'),
  {
    name: 'VLK_BlouseFastening',
    material: POPLIN,
    figure: 'feminine',
    isCloseDetail: true,
    shape: blouseFastening,
  },
  {
    name: 'VLK_ShirtCollar',
    material: POPLIN,
    figure: 'masculine',
    region: 'top-collar',
    shape: (figure) => buttonedCollar(shirtCut(figure)),
  },
  {
    name: 'VLK_BlouseCollar',
    material: POPLIN,
    figure: 'feminine',
    region: 'top-collar',
    shape: (figure) => openCollar(shirtCut(figure)),
  },
  {
    name: 'VLK_ShirtSleeves',
    material: POPLIN,
    region: 'top-sleeves',
    shape: (figure) => sleeves(figure, { ease: sleeveEase, end: 0.69 }),
  },
  {
    name: 'VLK_ShirtCuffs',
    material: POPLIN,
    // The cuff reaches 6 mm above the sleeve's end at 0.69 and stands 4.9 mm off the arm (0.0035
    // plus the band's 0.0014), against the sleeve's 4 mm there, so it hides the end.
    shape: (figure) => cuffs(figure, 0.0035, { from: 0.664, to: 0.696, shade: 1 }),
  },
  trim('VLK_Tie', tie, { figure: 'masculine', region: 'top-collar' }),
  trim('VLK_Necklace', necklace, { figure: 'feminine', region: 'top-collar' }),
];

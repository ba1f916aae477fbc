/*
 * Makes trousers and jeans, each as a leg garment with a belt as a part of its own. trouserLegs
 * does the main work from a TrouserCut, whose folds and shade are functions of the angle round the
 * leg and the height. Jeans add back pockets and a turned-up hem to that. The shapes are built
 * from the figure's own trunk and leg, so they follow its size.
 */
import type { Figure } from '#content/avatars/body/figures.ts';
import { leftLegWeights, trunkWeights } from '#content/avatars/body/weights.ts';
import { bump } from '#content/avatars/kit/curves.ts';
import { panel } from '#content/avatars/kit/forms.ts';
import { join, painted, pair, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import { type Material, type Part, trim } from '#content/avatars/part.ts';
import { KNEE } from '#content/avatars/rig.ts';
import { linearColour } from '#content/shared/colour.ts';
import { lerp, smoothstep } from '#content/shared/vector.ts';
import { band, cloth, fromFront } from './tailoring.ts';
import { TROUSER_HEM_Y, type TrouserCut, trouserLegs, WAIST_Y } from './trouser-legs.ts';

/**
 * Shared by the legs, belt and back pockets as their distance from the body. The belt and buckle
 * add their own small amounts to it, so they stay outside the cloth when it changes.
 */
const EASE = 0.004;

/** Creases behind the knee, and where the cloth breaks over the shoe. */
function creases(depth: number) {
  return (angle: number, y: number) => {
    // Creases at the knee have 45 percent of their depth in front and the full depth behind.
    const knee = bump(y, KNEE[1], 0.055) * lerp(0.45, 1, fromFront(angle) / Math.PI);
    const ankle = bump(y, 0.115, 0.04);
    // The ripples follow one another about every 0.055 in height (a full turn divided by 115). The
    // inner sine shifts them with the angle, so they wander instead of forming level rings.
    return depth * (knee + ankle) * Math.sin(y * 115 + 2.2 * Math.sin(angle + 0.6));
  };
}

const TAILORED: TrouserCut = {
  ease: EASE,
  hemRadius: 0.035,
  // Adds a raised line down the front of the leg to the creases. It fades in from y 0.66 to 0.55,
  // which leaves the cloth over the hips flat.
  folds: (angle, y) =>
    creases(0.0011)(angle, y) + 0.0032 * bump(fromFront(angle), 0, 0.2) * smoothstep(0.66, 0.55, y),
};

const DENIM: TrouserCut = {
  ease: EASE,
  hemRadius: 0.032,
  folds: creases(0.002),
  // Worn pale on the thighs, dark along the outer seam.
  shade: (angle, y) =>
    0.72 +
    0.28 * bump(fromFront(angle), 0, 0.75) * bump(y, 0.48, 0.22) -
    0.12 * bump(angle, Math.PI / 2, 0.15),
};

function belt({ trunk }: Figure, leather: string): Shape {
  const strap = band((angle, y, lift) => trunk.at(angle, y, EASE + 0.001 + lift), {
    from: WAIST_Y - 0.017,
    to: WAIST_Y,
    columns: 32,
  });
  // Runs down 0.016 from the top of a strap 0.017 high, and lies 0.0015 further out than the strap
  // so that the two surfaces do not coincide.
  const buckle = panel({
    columns: 1,
    rows: 1,
    height: 0.002,
    at: (u, v, lift) =>
      trunk.front(lerp(-0.011, 0.011, u), WAIST_Y - 0.016 * v, EASE + 0.0025 + lift),
  });
  return skinned(
    join(painted(strap, linearColour(leather)), painted(buckle, linearColour('#c8c2b4'))),
    trunkWeights,
  );
}

function jeans(figure: Figure): Shape {
  const { trunk, leg, slenderness } = figure;
  const backPocket = panel({
    columns: 3,
    rows: 3,
    height: 0.0016,
    shade: () => 0.74,
    facing: [0, 0, -1],
    // The angles stop at 2.92, short of the middle of the back at 3.14, so the mirrored pocket
    // leaves a gap between the two.
    at: (u, v, lift) => trunk.at(lerp(2.4, 2.92, u), lerp(0.685, 0.74, v), EASE + lift),
  });
  // Taking off the leg's half-width turns a wanted radius into a distance from the leg. The radius
  // is 0.032 * 1.06, about 0.034, times the slenderness, plus 0.0015, which is a little wider than
  // the hem it surrounds.
  const turnUp = band(
    (angle, y, lift) =>
      leg.at(
        angle,
        y,
        DENIM.hemRadius * 1.06 * slenderness + 0.0015 - leg.section(y).halfWidth + lift,
      ),
    { from: TROUSER_HEM_Y - 0.001, to: TROUSER_HEM_Y + 0.02, shade: 1, columns: 16 },
  );
  // The weights go on before pair, because leftLegWeights names the left leg's joints. Put on
  // afterwards, they would tie the right leg to the left one.
  return join(trouserLegs(figure, DENIM), pair(skinned(join(backPocket, turnUp), leftLegWeights)));
}

function bottom(name: string, material: Material, shape: Part['shape'], leather: string): Part[] {
  return [
    { name, material, region: 'trousers', covers: ['legs'], shape },
    trim(`${name}Belt`, (figure) => belt(figure, leather), { region: 'waistband' }),
  ];
}

export const TROUSERS = bottom(
  'VLK_Trousers',
  cloth('Trousers', '#333a4a'),
  (figure) => trouserLegs(figure, TAILORED),
  '#3a261c',
);
export const JEANS = bottom('VLK_Jeans', cloth('Jeans', '#4d6d96', 0.92), jeans, '#6a452c');

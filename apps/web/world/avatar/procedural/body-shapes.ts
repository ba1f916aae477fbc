/*
 * Builds the trunk, arms and legs of a figure out of simple solids, sized by its measures and
 * coloured by its clothes. `shapesOn` ties a maker of shapes to a bone, and positions are given
 * relative to that bone, so the shapes follow the pose. Trunk and limbs are built separately but
 * share the tests for robe and blazer, which keeps them in agreement: a robe replaces both the
 * waist and the trouser legs.
 */
import type { Side } from './measures.ts';
import { type Figure, onBothSides, type Shape, shapesOn } from './shape.ts';

const wearsRobe = ({ wears }: Figure) => wears('top') === 'thobe' || wears('top') === 'abaya';
const wearsBlazer = ({ wears }: Figure) => wears('outerwear') === 'blazer';
/**
 * A blazer covers the top, so chest and sleeves take its coat and the top shows only as the shirt
 * insert.
 */
const outerCoat = (figure: Figure) => figure.coat(wearsBlazer(figure) ? 'outerwear' : 'top');

export function trunkShapes(figure: Figure): Shape[] {
  const { torso, shoulder, buildFactor } = figure;
  const outer = shapesOn('spine', outerCoat(figure));
  // With a standard body and all sliders at 0.5, shoulder is 0.235, torso 0.48 and build factor 1,
  // which gives a chest 0.47 wide, about 0.51 high and 0.34 deep.
  const chestSize = [2 * shoulder * buildFactor, 1.07 * torso, 0.34 * buildFactor] as const;
  return [
    outer('chest', 'sphere', [0, 0.56 * torso - 0.1, 0], chestSize),
    ...trimmings(figure),
    ...(wearsRobe(figure) ? robe(figure) : [waist(figure)]),
  ];
}

/**
 * The first match wins: a hoodie under a blazer shows neither hood nor pocket, and a robe under
 * one still gets shirt insert and lapels.
 */
function trimmings(figure: Figure): Shape[] {
  const { torso, coat, wears } = figure;
  const top = shapesOn('spine', coat('top'));
  if (wearsBlazer(figure)) {
    const blazer = shapesOn('spine', coat('outerwear'));
    // Insert and lapels are equally deep, so the lapels' centre at 0.185 against 0.177 keeps them
    // 8 mm in front.
    return [
      top('shirt-insert', 'box', [0, torso / 2 - 0.08, 0.177], [0.12, 0.85 * torso, 0.025]),
      ...onBothSides(({ sign }) =>
        blazer(
          'lapel',
          'box',
          [0.09 * sign, 0.64 * torso - 0.1, 0.185],
          [0.07, 0.24, 0.025],
          [0, 0, 0.22 * sign],
        ),
      ),
    ];
  }
  if (wears('top') === 'hoodie') {
    return [
      top('hood', 'sphere', [0, torso - 0.07, -0.06], [0.28, 0.21, 0.24]),
      top('pocket', 'box', [0, 0.07, 0.145], [0.23, 0.09, 0.025]),
    ];
  }
  if (wearsRobe(figure)) return [];
  const linen = shapesOn('spine', { slot: 'top', colour: '#e9e5d8' });
  return onBothSides(({ sign }) =>
    linen(
      'collar',
      'box',
      [0.055 * sign, torso - 0.12, 0.13],
      [0.09, 0.07, 0.022],
      [0, 0, 0.4 * sign],
    ),
  );
}

function waist({ coat, buildFactor }: Figure): Shape {
  const trousers = shapesOn('hips', coat('bottom'));
  return trousers('waist', 'sphere', [0, -0.03, 0], [0.37 * buildFactor, 0.24, 0.27]);
}

function robe({ coat, wears, hipHeight, shoulder, torso }: Figure): Shape[] {
  const cloth = shapesOn('hips', coat('top'));
  const placket = shapesOn(
    'spine',
    wears('top') === 'thobe' ? { slot: 'top', colour: '#d9d4c9' } : coat('top'),
  );
  // In hip heights, the skirt's centre is 0.46 below the hips bone and half its length is 0.485.
  // It therefore runs from 0.025 above the bone to 0.945 below, whatever the leg length.
  const skirtSize = [1.85 * shoulder, 0.97 * hipHeight, 2.5 * shoulder] as const;
  return [
    cloth('robe', 'cylinder', [0, -0.46 * hipHeight, 0], skirtSize),
    placket('robe-chest', 'box', [0, 0.45 * torso - 0.08, 0.178], [0.02, 0.7 * torso, 0.012]),
  ];
}

export function limbShapes(figure: Figure): Shape[] {
  return onBothSides((side) => [
    ...arm(figure, side),
    ...(wearsRobe(figure) ? [] : trouserLeg(figure, side)),
    ...shoe(figure, side),
  ]);
}

function arm(figure: Figure, { letter }: Side): Shape[] {
  const { armFactor, recipe } = figure;
  const width = wearsRobe(figure) ? 0.155 : 0.14;
  // The forearm is narrower than the upper arm: 0.14 gives a cuff of 0.119.
  const cuff = 0.85 * width;
  const upper = shapesOn(`upperArm${letter}`, outerCoat(figure));
  const lower = shapesOn(`forearm${letter}`, outerCoat(figure));
  const hand = shapesOn(`hand${letter}`, { slot: 'skin', colour: recipe.skinColor });
  return [
    upper('sleeve', 'capsule', [0, -0.12 * armFactor, 0], [width, 0.31 * armFactor, width]),
    lower('sleeve-lower', 'capsule', [0, -0.09 * armFactor, 0], [cuff, 0.25 * armFactor, cuff]),
    hand('hand', 'sphere', [0, -0.01, 0.01], [0.11, 0.145, 0.092]),
  ];
}

function trouserLeg({ leg, coat }: Figure, { letter }: Side): Shape[] {
  const thigh = shapesOn(`upperLeg${letter}`, coat('bottom'));
  const shin = shapesOn(`lowerLeg${letter}`, coat('bottom'));
  return [
    thigh('trouser-upper', 'capsule', [0, -0.21 * leg, 0], [0.185, 0.53 * leg, 0.185]),
    shin('trouser-lower', 'capsule', [0, -0.21 * leg, 0], [0.16, 0.5 * leg, 0.16]),
  ];
}

function shoe({ wears, coat }: Figure, { letter }: Side): Shape[] {
  const leather = shapesOn(`foot${letter}`, coat('shoes'));
  const rubber = shapesOn(`foot${letter}`, { slot: 'shoes', colour: '#eee9da' });
  const height = wears('shoes') === 'sandals' ? 0.065 : 0.115;
  const upper = leather('shoe', 'box', [0, -0.03, 0.045], [0.18, height, 0.29]);
  if (wears('shoes') !== 'sneakers') return [upper];
  // The sole's underside is at -0.0925, 5 mm below the upper's at -0.0875, and it is 7 mm wider in
  // total. Without those margins it would vanish inside the shoe.
  return [upper, rubber('sole', 'box', [0, -0.075, 0.05], [0.187, 0.035, 0.3])];
}

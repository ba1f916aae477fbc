/*
 * Builds the face, hair, beard, headwear and accessories of a figure out of simple solids. Most
 * hang on the head bone and turn with it, while the neck and the hijab's shoulder piece hang on
 * the spine and stay still. Forward is positive z, and many details depend on small differences in
 * depth to show in front of what lies beneath. Hair also depends on the headwear, whose registry
 * entry can hide it.
 */
import { characterRegistry } from '#world/avatar/registry.ts';
import type { Side } from './measures.ts';
import { type Figure, LYING, onBothSides, type Shape, shapesOn } from './shape.ts';

const CURLS = 15;
/** Spreads any number of points evenly round a circle. */
const GOLDEN_ANGLE = 2.399;

/**
 * Eyes and smile pass through here as well, so they belong to the skin slot despite their own
 * colours.
 */
const inFace = (colour: string) => shapesOn('head', { slot: 'skin', colour });

export function faceShapes(figure: Figure): Shape[] {
  const { recipe, headWidth, torso } = figure;
  const { chin, jaw, nose } = recipe.face;
  const skin = inFace(recipe.skinColor);
  const onSpine = shapesOn('spine', { slot: 'skin', colour: recipe.skinColor });
  // Face values of 0.5 are neutral for the chin: the face is then 0.43 high, and 0.45 at 1. A jaw
  // of 0.5 is 0.86 of the head's width.
  return [
    onSpine('neck', 'capsule', [0, torso - 0.04, 0], [0.15, 0.2, 0.15]),
    skin('face', 'sphere', [0, 0, 0], [headWidth, 0.43 + 0.04 * (chin - 0.5), 0.34]),
    skin('jaw', 'sphere', [0, -0.105, 0.025], [headWidth * (0.76 + 0.2 * jaw), 0.19, 0.29]),
    ...onBothSides((side) => halfOfFace(figure, side)),
    skin('nose', 'sphere', [0, -0.038, 0.169], [0.043 + 0.022 * nose, 0.065, 0.072]),
    inFace('#8a5140')('smile', 'capsule', [0, -0.105, 0.168], [0.012, 0.074, 0.012], LYING),
  ];
}

function halfOfFace({ recipe, headWidth }: Figure, { sign }: Side): Shape[] {
  const { cheeks, eyeSize, eyeSpacing } = recipe.face;
  // A spacing of 0.5 puts each eye 0.074 from the middle.
  const eye = sign * (0.065 + 0.018 * eyeSpacing);
  const skin = inFace(recipe.skinColor);
  const white = inFace('#f6f2df');
  const brow = shapesOn('head', { slot: 'eyebrows', colour: recipe.hairColor });
  // The quarter turn lays the upright capsule across the face, and the small term tilts the two
  // brows in mirror image.
  const browSlant = Math.PI / 2 + 0.07 * sign;
  // Each layer of the eye reaches further forward than the last: the white to 0.1625, the iris to
  // 0.172, the pupil to 0.1785, the glint to 0.182. The glint's shift ignores `sign`, so both eyes
  // catch the light on the same side.
  return [
    skin('cheek', 'sphere', [0.105 * sign, -0.062, 0.09], [0.07 + 0.035 * cheeks, 0.1, 0.12]),
    skin('ear', 'sphere', [0.48 * headWidth * sign, -0.015, 0], [0.07, 0.12, 0.064]),
    white('eye-white', 'sphere', [eye, 0.018, 0.145], [0.053 + 0.018 * eyeSize, 0.061, 0.035]),
    inFace(recipe.eyeColor)('iris', 'sphere', [eye, 0.017, 0.163], [0.031, 0.039, 0.018]),
    inFace('#171e21')('pupil', 'sphere', [eye, 0.017, 0.174], [0.013, 0.023, 0.009]),
    inFace('#ffffff')('eye-glint', 'sphere', [eye - 0.006, 0.028, 0.179], [0.008, 0.01, 0.006]),
    brow('brow', 'capsule', [eye, 0.073, 0.153], [0.018, 0.078, 0.018], [0, 0, browSlant]),
  ];
}

export function hairShapes({ recipe, wears, headWidth }: Figure): Shape[] {
  const style = wears('hair');
  // Headwear that the registry does not know hides nothing, so the hair stays.
  const isCovered = characterRegistry.get(recipe.parts.headwear)?.hideRegions.includes('hair');
  if (style === 'none' || isCovered) return [];
  const hair = shapesOn('head', { slot: 'hair', colour: recipe.hairColor });
  const cap = hair('hair-cap', 'sphere', [0, 0.136, -0.04], [1.04 * headWidth, 0.205, 0.33]);
  // Shared by bob and long. The back ends at its centre less half its length: 0.015 - 0.195 =
  // -0.18 for the bob, -0.05 - 0.275 = -0.325 for long hair.
  const hanging = (backY: number, backLength: number, sideLength: number) => [
    hair('hair-back', 'sphere', [0, backY, -0.105], [1.12 * headWidth, backLength, 0.25]),
    ...onBothSides(({ sign }) =>
      hair(
        'hair-side',
        'capsule',
        [0.46 * headWidth * sign, -0.016, 0.012],
        [0.11, sideLength, 0.11],
      ),
    ),
  ];
  // The place depends on the index alone, so the curls are the same at every build. Heights repeat
  // in threes: 0.16, 0.185, 0.21.
  const curl = (index: number) => {
    const angle = GOLDEN_ANGLE * index;
    const y = 0.16 + 0.025 * (index % 3);
    return hair(
      'curl',
      'sphere',
      [0.13 * Math.sin(angle), y, 0.12 * Math.cos(angle)],
      [0.13, 0.12, 0.13],
    );
  };
  switch (style) {
    case 'short':
      return [
        cap,
        hair('swept-fringe', 'sphere', [-0.065, 0.162, 0.09], [0.24, 0.11, 0.16], [0, 0, -0.23]),
      ];
    case 'bob':
      return [cap, ...hanging(0.015, 0.39, 0.29)];
    case 'long':
      return [cap, ...hanging(-0.05, 0.55, 0.49)];
    case 'curly':
      return [cap, ...Array.from({ length: CURLS }, (_, index) => curl(index))];
    // An unlisted style still gets the plain cap, not a bald head.
    default:
      return [cap];
  }
}

export function facialHairShapes({ recipe, wears, headWidth }: Figure): Shape[] {
  const hair = shapesOn('head', { slot: 'facialHair', colour: recipe.hairColor });
  const lips = shapesOn('head', { slot: 'facialHair', colour: recipe.skinColor });
  const moustache = hair('mustache', 'capsule', [0, -0.076, 0.195], [0.029, 0.094, 0.029], LYING);
  if (wears('facialHair') === 'mustache') return [moustache];
  if (wears('facialHair') !== 'beard') return [];
  // The beard bulges to about 0.19 at mouth height and buries the smile at 0.168, so a strip of
  // skin colour at 0.203 stands in for the mouth.
  return [
    hair('beard', 'sphere', [0, -0.14, 0.055], [0.87 * headWidth, 0.2, 0.29]),
    lips('mouth-over-beard', 'capsule', [0, -0.11, 0.203], [0.015, 0.077, 0.015], LYING),
    moustache,
  ];
}

export function headwearShapes({ wears, coat, torso }: Figure): Shape[] {
  const cloth = shapesOn('head', coat('headwear'));
  if (wears('headwear') === 'ghutra') {
    const cord = shapesOn('head', { slot: 'headwear', colour: '#222729' });
    return [
      cloth('ghutra-cap', 'sphere', [0, 0.163, -0.025], [0.43, 0.16, 0.39]),
      ...onBothSides(({ sign }) =>
        cloth(
          'ghutra-drape',
          'box',
          [0.184 * sign, -0.05, -0.085],
          [0.11, 0.5, 0.22],
          [0, 0, 0.12 * sign],
        ),
      ),
      cord('agal', 'torus', [0, 0.182, -0.01], [0.397, 0.034, 0]),
    ];
  }
  if (wears('headwear') !== 'hijab') return [];
  // The shoulder piece follows the spine, because on the head bone it would swing across the
  // shoulders whenever the head turns.
  const onSpine = shapesOn('spine', coat('headwear'));
  return [
    cloth('hijab-back', 'sphere', [0, 0.005, -0.096], [0.44, 0.51, 0.31]),
    ...onBothSides(({ sign }) =>
      cloth('hijab-side', 'capsule', [0.185 * sign, -0.025, 0.01], [0.08, 0.34, 0.08]),
    ),
    cloth('hijab-top', 'sphere', [0, 0.194, -0.005], [0.385, 0.12, 0.35]),
    onSpine('hijab-shoulder', 'sphere', [0, torso - 0.08, -0.025], [0.47, 0.24, 0.33]),
  ];
}

export function accessoryShapes({ wears, coat }: Figure): Shape[] {
  const piece = shapesOn('head', coat('accessory'));
  // A torus lies level by default, as the ghutra's cord does. A quarter turn about x stands it
  // upright, for lenses that face forward and a headband that arches over the head.
  const quarter = Math.PI / 2;
  if (wears('accessory') === 'glasses') {
    return [
      ...onBothSides(({ sign }) =>
        piece(
          'spectacle',
          'torus',
          [0.085 * sign, 0.023, 0.191],
          [0.102, 0.009, 0],
          [quarter, 0, 0],
        ),
      ),
      piece('bridge', 'capsule', [0, 0.027, 0.19], [0.009, 0.052, 0.009], LYING),
    ];
  }
  if (wears('accessory') !== 'headphones') return [];
  return [
    ...onBothSides(({ sign }) =>
      piece('earcup', 'sphere', [0.207 * sign, 0.016, 0], [0.094, 0.16, 0.135]),
    ),
    piece('headband', 'torus', [0, 0.03, 0], [0.435, 0.035, 0], [quarter, 0, 0]),
  ];
}

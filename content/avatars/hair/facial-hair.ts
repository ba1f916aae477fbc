/*
 * Grows beard, moustache and stubble as thin sheets over the head, and offers thicker brows. `jaw`
 * and `moustache` each compute a value `within`, which falls towards the borders and drives both
 * thickness and opacity, so that hair thins out into the skin. `whiskers` binds the result to the
 * head and wraps it as a part; beard and stubble use the same two shapes at different thickness.
 */
import { brows } from '#content/avatars/body/eyes.ts';
import type { Figure } from '#content/avatars/body/figures.ts';
import { CHIN_Y, MOUTH_Y } from '#content/avatars/body/head-form.ts';
import { headWeights } from '#content/avatars/body/weights.ts';
import { arch, bothSides, bump, curve, steps, stretches } from '#content/avatars/kit/curves.ts';
import { FORWARD } from '#content/avatars/kit/forms.ts';
import { grid, join, mapVertices, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import type { Material, Part } from '#content/avatars/part.ts';
import { lerp, radians, smoothstep } from '#content/shared/vector.ts';

const WHISKERS: Material = { name: 'VLK_MAT_Whiskers', colour: '#33241c', roughness: 0.85 };

/** By degrees from the chin: under the lower lip, up beside the mouth, along the cheek. */
const cheekLine = curve(
  [0, 1.1775],
  [8, 1.1785],
  [15, 1.182],
  [20, 1.189],
  [23, 1.198],
  [27, 1.2015],
  [36, 1.203],
  [52, 1.208],
  [66, 1.224],
  [74, 1.246],
  [84, 1.246],
);
/**
 * Equal to the last entry of `cheekLine`; move both together.
 */
const SIDEBURN_DEGREES = 84;

function jaw({ head }: Figure, thickness: number): Shape {
  return grid({
    columns: bothSides(stretches(0, [14, 4], [28, 8], [SIDEBURN_DEGREES, 12])),
    rows: [0, 0.04, 0.12, 0.25, 0.42, 0.6, 0.78, 0.92, 1],
    at(degrees, up) {
      const side = Math.abs(degrees);
      const y = lerp(CHIN_Y + 0.0002, cheekLine(side), up);
      // Fades over the upper 30 % of the height and the last 12° before the ear. The lower edge
      // under the chin does not fade.
      const within = smoothstep(1, 0.7, up) * smoothstep(SIDEBURN_DEGREES, 72, side);
      // Two sines of different pace give uneven tufts between -1 and 1, which vary thickness and
      // tone together: colour runs from 0.68 to 1.
      const strand = Math.sin(degrees * 0.9) * Math.sin(degrees * 0.23 + up * 5);
      // Fullest at the chin. For the beard's 0.0055 that is 0.0055 × 1.25, about 6.9 mm, plus the
      // 1 mm base; far round the side the factor sinks to 0.55.
      const fullness = lerp(0.55, 1.25, bump(side, 0, 40)) + 0.12 * strand;
      return {
        position: head.at(radians(degrees), y, 0.001 + thickness * fullness * within),
        colour: 0.84 + 0.16 * strand,
        opacity: within,
      };
    },
  });
}

function moustache({ head }: Figure, thickness: number): Shape {
  const lowerEdge = curve([0, 0.004], [0.5, 0.0044], [0.85, 0.006], [1, 0.004]);
  const upperEdge = curve([0, 0.0135], [0.18, 0.015], [0.6, 0.0132], [0.88, 0.0115], [1, 0.007]);
  return grid({
    columns: steps(20, -1, 1),
    rows: steps(4),
    facing: FORWARD,
    at(across, up) {
      const side = Math.abs(across);
      const y = MOUTH_Y + lerp(lowerEdge(side), upperEdge(side), up);
      // Nothing at the lower and upper edge, most between them, and almost nothing at the corners
      // of the mouth.
      const within = arch(up, 1.5) * smoothstep(1.05, 0.7, side);
      return {
        position: head.front(across * 0.0305, y, 0.0007 + thickness * within),
        colour: 0.86 + 0.14 * Math.cos(across * 10 * Math.PI),
        opacity: within,
      };
    },
  });
}

function whiskers(name: string, shape: Part['shape'], material = WHISKERS): Part[] {
  return [{ name, material, shape: (figure) => skinned(shape(figure), headWeights) }];
}

const STUBBLE_OPACITY = 0.42;

export const BEARD = whiskers('VLK_Beard', (figure) =>
  join(jaw(figure, 0.0055), moustache(figure, 0.0028)),
);
export const MOUSTACHE = whiskers('VLK_Moustache', (figure) => moustache(figure, 0.004));
/**
 * Almost flat on the skin: the moustache adds no thickness to its 0.7 mm base. Opacity is scaled
 * to at most 0.42 with the fading edges kept, which needs the translucent material.
 */
export const STUBBLE = whiskers(
  'VLK_Stubble',
  (figure) =>
    mapVertices(join(jaw(figure, 0.0003), moustache(figure, 0)), ({ opacity = 1 }) => ({
      opacity: opacity * STUBBLE_OPACITY,
    })),
  { ...WHISKERS, isTranslucent: true },
);

/**
 * Covers 'brows', so that the usual pair does not show along with these.
 */
export const THICK_BROWS: Part[] = [
  {
    name: 'VLK_ThickBrows',
    material: WHISKERS,
    covers: ['brows'],
    shape: (figure) => brows(figure, 0.0092),
  },
];

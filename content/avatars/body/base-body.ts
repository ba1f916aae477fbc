/*
 * Lists the parts of the undressed body together with its underwear. Each part pairs a material
 * with a `shape` function, which builds the geometry from whichever figure it is handed, so one
 * entry can serve both bodies. The face parts are the exception: they are made once for each
 * figure and carry its name. Most of the modelling is done by the imported builders, and the
 * entries here choose their measures and materials.
 */
import { shell, sleeves } from '#content/avatars/clothes/tailoring.ts';
import { LEG_ROWS, trouserLegs } from '#content/avatars/clothes/trouser-legs.ts';
import { HAIR_MATERIAL } from '#content/avatars/hair/locks.ts';
import { stretches } from '#content/avatars/kit/curves.ts';
import { join } from '#content/avatars/kit/shape.ts';
import type { Material, Part } from '#content/avatars/part.ts';
import type { Vec3 } from '#content/shared/vector.ts';
import { brows, eyelids, eyes, irises } from './eyes.ts';
import { ears, head, neck } from './head.ts';
import { bareArms, feet, hands } from './limbs.ts';
import { mouth } from './mouth.ts';
import { SKIN_MATERIAL } from './skin.ts';

const EYES: Material = {
  name: 'VLK_MAT_Eyes',
  colour: '#ffffff',
  roughness: 0.7,
  isDelicate: true,
};
const IRIS: Material = {
  name: 'VLK_MAT_Iris',
  colour: '#6b4226',
  roughness: 0.45,
  isDelicate: true,
};
const BASE_LAYER: Material = { name: 'VLK_MAT_BaseLayer', colour: '#6d747c', roughness: 0.9 };

const BROW_THICKNESS = { masculine: 0.0062, feminine: 0.0046 };

const face = (figure: 'masculine' | 'feminine'): Part[] => [
  {
    name: `VLK_Face_${figure}`,
    figure,
    material: SKIN_MATERIAL,
    shape: (own) => join(eyelids(own), mouth(own)),
  },
  { name: `VLK_Eyes_${figure}`, figure, material: EYES, shape: eyes },
  {
    name: `VLK_Brows_${figure}`,
    figure,
    region: 'brows',
    material: { ...HAIR_MATERIAL, isDelicate: true },
    // The thickness follows the name given to `face`, while the shape follows `own`. The two agree
    // as long as a part is built for the figure it names.
    shape: (own) => brows(own, BROW_THICKNESS[figure]),
  },
];

/** Plain long underwear, so that somebody whose clothes fail to load is still dressed. */
const BASE_LAYER_PARTS: Part[] = [
  {
    name: 'VLK_BaseTop',
    region: 'trunk',
    material: BASE_LAYER,
    shape: (figure) =>
      join(
        shell({
          body: figure.trunk,
          ease: () => 0.003,
          hem: () => 0.75,
          neckline: () => 1.1,
          columns: 16,
          isPlain: true,
        }),
        sleeves(figure, { ease: () => 0.005, end: 0.92, isPlain: true }),
      ),
  },
  {
    name: 'VLK_BaseBottom',
    region: 'legs',
    material: BASE_LAYER,
    // Keeps rows 0, 2, 4 and so on. The topmost or last row survives this if LEG_ROWS has an odd
    // length; with an even one the last row would be dropped.
    shape: (figure) =>
      trouserLegs(figure, {
        hemRadius: 0,
        ease: 0.002,
        columns: 8,
        rows: LEG_ROWS.filter((_, row) => row % 2 === 0),
      }),
  },
];

/** Below this only an open or low neckline shows skin. */
const isNeck = ([, y]: Vec3) => y > 1.088;

export const BODY: Part[] = [
  {
    name: 'VLK_Body',
    material: SKIN_MATERIAL,
    shape: (figure) => join(head(figure), hands(figure)),
  },
  { name: 'VLK_Neck', region: 'neck', material: SKIN_MATERIAL, shape: neck, where: isNeck },
  {
    name: 'VLK_Chest',
    region: 'chest',
    material: SKIN_MATERIAL,
    shape: neck,
    // The same shape as the neck with the opposite test, so a face of it belongs to exactly one of
    // the two parts.
    where: (middle) => !isNeck(middle),
  },
  { name: 'VLK_Ears', region: 'ears', material: SKIN_MATERIAL, shape: ears },
  {
    name: 'VLK_Arms',
    region: 'arms',
    material: SKIN_MATERIAL,
    // The rows start at 0.7, the height where the wrists made by `hands` end, so that the skin
    // continues without a gap.
    shape: (figure) => bareArms(figure, stretches(0.7, [0.79, 2], [0.88, 4], [0.96, 2])),
  },
  { name: 'VLK_Feet', region: 'feet', material: SKIN_MATERIAL, shape: feet },
  { name: 'VLK_Irises', material: IRIS, shape: irises },
  ...face('masculine'),
  ...face('feminine'),
  ...BASE_LAYER_PARTS,
];

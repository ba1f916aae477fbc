/*
 * Puts together whole outfits from the parts of body, hair and clothes and bakes them.
 * `greenOutfit` keeps a mesh for each part that shows on either figure, whereas `assistant` melts
 * everything on the feminine figure into one mesh and returns it at three levels of detail. Both
 * recolour through `dyed` before baking.
 */
import { linearColour } from '#content/shared/colour.ts';
import { BODY } from './body/base-body.ts';
import { FEMININE } from './body/figures.ts';
import { HEADPHONES } from './clothes/accessories.ts';
import { TROUSERS } from './clothes/bottoms.ts';
import { TEE } from './clothes/casual-tops.ts';
import { BLAZER } from './clothes/outerwear.ts';
import { SHIRT } from './clothes/shirt.ts';
import { FORMAL_SHOES, SNEAKERS } from './clothes/shoes.ts';
import { BOB, SWEEP } from './hair/styles.ts';
import { join, painted } from './kit/shape.ts';
import { type BakedMesh, bake, bakeDressed, compact, simplified } from './output/bake.ts';
import { type Material, type Part, uncovered } from './part.ts';

/**
 * Copies the part and its material, because the lists are shared with other outfits. Parts with
 * `keepsColour` pass through as they are.
 */
function dyed(parts: readonly Part[], colour: string): Part[] {
  return parts.map((part) =>
    part.keepsColour ? part : { ...part, material: { ...part.material, colour } },
  );
}

/** A suit in the brand's green, on whichever figure puts it on. */
export function greenOutfit(): BakedMesh[] {
  const suit = [...dyed(BLAZER, '#1d5c4e'), ...dyed(TROUSERS, '#1a4d42')];
  const hair: Part[] = [
    { ...SWEEP, figure: 'masculine' },
    { ...BOB, figure: 'feminine' },
  ];
  // The order of this list is the order of the meshes returned. The shoes keep their own leather
  // colour.
  const parts = [...BODY, ...hair, ...dyed(SHIRT, '#f1eee6'), ...suit, ...FORMAL_SHOES];
  // A part stays if it shows on at least one figure, and the set bakes it once even if it shows on
  // both. Membership goes by object identity, so `parts` must be built once and used for both
  // steps.
  const shown = new Set([...uncovered(parts, 'masculine'), ...uncovered(parts, 'feminine')]);
  return parts.filter((part) => shown.has(part)).map((part) => bake(part));
}

/**
 * White, so that the colours painted into the vertices come through unchanged.
 */
const ASSISTANT_MATERIAL: Material = { name: 'ALN_MAT_Figure', colour: '#ffffff', roughness: 0.65 };
const ASSISTANT_COLOURS = { suit: '#eef1f4', accent: '#2ec7d6', hair: '#b9c8e6', eyes: '#2a9fb5' };

/** Triangles and greatest error of each level of detail. */
const ASSISTANT_LEVELS = [
  { triangles: 20_000, errorM: 0.0002 },
  { triangles: 5000, errorM: 0.003 },
  { triangles: 1500, errorM: 0.008 },
];

/** In white with silver hair, so that nobody takes her for a colleague. One mesh per level. */
export function assistant(): BakedMesh[] {
  const { suit, accent, hair, eyes } = ASSISTANT_COLOURS;
  // The irises are found by name; if that part is renamed, the eyes silently keep their usual
  // colour.
  const body = BODY.flatMap((part) => (part.name === 'VLK_Irises' ? dyed([part], eyes) : part));
  const parts = [
    ...body,
    ...dyed([BOB], hair),
    ...dyed([...TEE, ...HEADPHONES], accent),
    ...dyed([...BLAZER, ...TROUSERS, ...SNEAKERS], suit),
  ];
  // A joined mesh has a single material, so each part's colour is painted into its shape before
  // the join.
  const whole = join(
    ...bakeDressed(parts, FEMININE).map(({ shape, material }) =>
      painted(shape, linearColour(material.colour)),
    ),
  );
  // Each level is simplified from the whole and not from the level before, so errors do not add
  // up.
  return ASSISTANT_LEVELS.map(({ triangles, errorM }, level) => ({
    name: `ALN_Figure_LOD${level}`,
    material: ASSISTANT_MATERIAL,
    shape: compact(simplified(whole, triangles, errorM)),
    notes: {},
  }));
}

import { linearColour } from '#content/shared/colour.ts';
import { scale, type Vec3 } from '#content/shared/vector.ts';

export interface Material {
  roughness: number;
  metallic?: number;
  /** Without one the material is white and its colours lie in the vertices. */
  colour?: string;
  opacity?: number;
  glow?: string;
  isTwoSided?: boolean;
  /** The office may replace it by a colour of the owner's choice, so its vertices hold only greys. */
  isTintable?: boolean;
  isDisplay?: boolean;
  texture?: { picture: 'grain' | 'weave'; tileMetres: number };
}

const CLOTH: Material = { roughness: 0.94, texture: { picture: 'weave', tileMetres: 0.11 } };
const DISPLAY: Material = { roughness: 0.4, colour: '#142e37', isDisplay: true };

/** The office chooses by these names how to tune, tint or replace a material. */
export type MaterialName =
  | 'VK_wood'
  | 'VK_paint'
  | 'VK_metal'
  | 'VK_felt'
  | 'VK_foliage'
  | 'VK_glass'
  | 'VK_glow'
  | 'VK_paint_sky'
  | 'fabric_main'
  | 'rug_main'
  | 'desk-dashboard'
  | 'display:wall';

export const MATERIALS: Record<MaterialName, Material> = {
  VK_wood: { roughness: 0.52, texture: { picture: 'grain', tileMetres: 1 } },
  VK_paint: { roughness: 0.62 },
  VK_metal: { roughness: 0.34, metallic: 0.7 },
  VK_felt: CLOTH,
  VK_foliage: { roughness: 0.55, isTwoSided: true },
  VK_glass: { roughness: 0.03, opacity: 0.14, colour: '#eef3f1' },
  VK_glow: { roughness: 0.8, colour: '#d9ccb6', glow: '#e0b77c' },
  VK_paint_sky: { roughness: 0.9, glow: '#4a5052' },
  fabric_main: { ...CLOTH, isTintable: true },
  rug_main: { ...CLOTH, isTintable: true },
  'desk-dashboard': DISPLAY,
  'display:wall': DISPLAY,
};

export interface Finish {
  material: MaterialName;
  /** Linear red, green and blue. */
  colour: Vec3;
  /** For large light faces, on which shade baked into few vertices would look like smudges. */
  isUnshaded?: boolean;
}

const finishIn =
  (material: MaterialName) =>
  (hex: string): Finish => ({ material, colour: linearColour(hex) });

export const wood = finishIn('VK_wood');
export const paint = finishIn('VK_paint');
export const metal = finishIn('VK_metal');
export const felt = finishIn('VK_felt');
/** What is seen through a window: it shines a little and takes no shade from its frame. */
export const daylit = finishIn('VK_paint_sky');
export const greenery = finishIn('VK_foliage');
/** The one cloth of a piece that its variants recolour. */
export const upholstery = finishIn('fabric_main');
export const rugPile = finishIn('rug_main');

export const GLASS = finishIn('VK_glass')('#ffffff');
export const GLOW = finishIn('VK_glow')('#ffffff');
/** Shows the office's animated pictures. */
export const LIVE_PICTURE = finishIn('desk-dashboard')('#ffffff');
/** Shows the title of the object. */
export const TITLE_PICTURE = finishIn('display:wall')('#ffffff');

export const shaded = (finish: Finish, brightness: number): Finish => ({
  ...finish,
  colour: scale(finish.colour, brightness),
});

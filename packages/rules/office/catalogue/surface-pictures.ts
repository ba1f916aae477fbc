/** The materials whose look is a repeating picture, which covers one metre of floor. */
export const PICTURE_SURFACES = [
  'vkOak',
  'vkCarpetGrey',
  'vkCarpetSage',
  'vkWool',
  'vkTerrazzo',
  'vkMarble',
  'vkStone',
  'vkPavers',
  'vkDeck',
  'vkGrass',
] as const;

export type PictureSurface = (typeof PICTURE_SURFACES)[number];

/** Floors are laid out so that their texture coordinates advance by 1 over this length. */
export const FLOOR_UV_METRES = 3;

/** Larger patterns, which stand in for the surfaces of the same kind; `metres` is how far one reaches. */
export const FLOOR_PICTURES = {
  stone: { url: '/textures/velkari/floorStone.webp', metres: 2.4 },
  oak: { url: '/textures/velkari/floorOak.webp', metres: 1.8 },
};

export const STUDIO_ENVIRONMENT_URL = '/textures/velkari/studio.light';

export function isPictureSurface(name: string): name is PictureSurface {
  return PICTURE_SURFACES.some((surface) => surface === name);
}

export function surfacePictureUrl(name: PictureSurface): string {
  return `/textures/velkari/${name}.jpg`;
}

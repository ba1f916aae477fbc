/*
 * Describes the surfaces that rooms and floors can have; a room plan spreads a wall finish
 * straight into each wall it draws.
 */
import type { PictureSurface } from '#rules/office/catalogue/surface-pictures.ts';
import type { WorldWall } from '#rules/office/world-document.ts';

export type FloorFinish = PictureSurface | 'oakFloor' | 'rugMajlis';
export type WallFinish = Pick<WorldWall, 'material' | 'color' | 'height'>;

/**
 * Also the height of each storey, from which ceiling pieces are hung, so changing it moves both.
 */
export const CEILING_HEIGHT_M = 3;

const painted = (color: string): WallFinish => ({
  material: 'plaster',
  color,
  height: CEILING_HEIGHT_M,
});

// All offices share these few colours, which is what makes them one family.
export const PLASTER = painted('#dcd5c7');
export const SAGE = painted('#8e9a8c');
export const PINE = painted('#45625a');
export const CLAY = painted('#a27f6e');
export const SAND = painted('#c2b398');
export const OCHRE = painted('#b29e72');
export const SLATE = painted('#6c8189');
/**
 * Keeps the colour and height of PLASTER and swaps only the material.
 */
export const GLASS: WallFinish = { ...PLASTER, material: 'glass' };
export const OAK_SLATS: WallFinish = { ...PLASTER, material: 'oak' };

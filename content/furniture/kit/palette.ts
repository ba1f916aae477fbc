/*
 * Builds each finish once, when the module loads, so everything that imports OAK or SAND shares
 * the same value. HUE keeps the plain colour strings apart from the paints made of them. ASSORTED
 * reuses those paints and holds PLASTER at two of its ten places, so an even pick gives plaster
 * twice as often as any other.
 */
import { metal, paint, wood } from './materials.ts';

/** The office's light brightens everything, so these are darker than they will look. */
export const HUE = {
  plaster: '#ddd7ca',
  boucle: '#ddd3c2',
  sand: '#d0bfa3',
  stone: '#b5ad9f',
  fog: '#b9bbb4',
  grey: '#858b88',
  slate: '#565f60',
  ink: '#2c302e',
  seaGreen: '#9fb0a2',
  sage: '#8b958a',
  moss: '#6a8069',
  pine: '#2f5346',
  sky: '#9db6bf',
  denim: '#5f7887',
  blush: '#cba593',
  clay: '#b0705a',
  cognac: '#96633f',
  wine: '#7c4440',
  ochre: '#d2a557',
} as const;

export const OAK = wood('#cfab7d');
export const TEAK = wood('#a87f56');
export const WALNUT = wood('#7d5a42');
export const CANE = wood('#d3ba8c');

export const PLASTER = paint(HUE.plaster);
export const SAND = paint(HUE.sand);
export const STONE = paint(HUE.stone);
export const FOG = paint(HUE.fog);
export const GREY = paint(HUE.grey);
export const SLATE = paint(HUE.slate);
export const INK = paint(HUE.ink);
export const SAGE = paint(HUE.sage);
export const MOSS = paint(HUE.moss);
export const PINE = paint(HUE.pine);
export const SKY = paint(HUE.sky);
export const DENIM = paint(HUE.denim);
export const BLUSH = paint(HUE.blush);
export const CLAY = paint(HUE.clay);
export const OCHRE = paint(HUE.ochre);
/**
 * Soil and bark bring their own colours, so a change to HUE leaves them alone.
 */
export const SOIL = paint('#4a392c');
export const BARK = paint('#7d6850');

export const BRASS = metal('#c49a5c');
export const STEEL = metal('#b9bcb8');

/** For books, notes and whatever else comes in many colours. */
export const ASSORTED = [PINE, CLAY, PLASTER, SAND, SAGE, OCHRE, INK, SKY, PLASTER, DENIM];

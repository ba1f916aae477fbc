// Headings in degrees. The camera stands in the south-west: it sees what looks south or west.
export const NORTH = 0;
export const EAST = 90;
export const SOUTH = 180;
export const WEST = 270;

export type Side = 'north' | 'east' | 'south' | 'west';

/** Metres east and north of the south-west corner of a floor or room. */
export type Place = readonly [x: number, z: number];

export const INWARDS: Record<Side, number> = { north: SOUTH, east: WEST, south: NORTH, west: EAST };

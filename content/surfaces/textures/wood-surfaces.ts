/*
 * Makes the oak floor and the deck as repeating tiles. Both get their colour from `grain` and
 * their joints from `courseAt` and `jointShade`; the id of the plank ties the two together, since
 * it decides which part of the grain a plank shows.
 */
import { mix, scale, type Vec3 } from '#content/shared/vector.ts';
import { latticeValue, layeredNoise } from '#content/surfaces/noise.ts';
import { courseAt, jointShade } from './courses.ts';
import { rgb, Tile } from './tile.ts';

export function oak(): Tile {
  const wood = grain(11, '#d8bd96', '#bd9c70');
  // One plank fills a row, and each row is shifted by its own fixed share, so the ends do not line
  // up.
  const bond = { rows: 6, perRow: 1, shift: (row: number) => latticeValue(12, row) };
  return new Tile((u, v) => {
    const plank = courseAt(u, v, bond);
    return scale(wood(u, v, plank.id), jointShade(plank, 0.0018, 0.22));
  });
}

/** Long boards with open gaps and no butt joints, which would give the repeat away. */
export function deck(): Tile {
  const wood = grain(21, '#b4926c', '#92724f');
  const bond = { rows: 7, perRow: 1, shift: () => 0 };
  return new Tile((u, v) => {
    // `jointShade` goes by the nearer joint, so an infinite distance leaves only the long sides
    // dark.
    const board = { ...courseAt(u, v, bond), toEnd: Number.POSITIVE_INFINITY };
    return scale(wood(u, v, board.id), jointShade(board, 0.005, 0.5));
  });
}

/** Every plank is cut from another place of the same trunk. */
function grain(
  seed: number,
  early: string,
  late: string,
): (u: number, v: number, plank: number) => Vec3 {
  const rings = layeredNoise(seed, 3, 2, 36);
  const pores = layeredNoise(seed + 1, 2, 14, 220);
  const sway = layeredNoise(seed + 2, 2, 3, 5);
  const [light, dark] = [rgb(early), rgb(late)];
  return (u, v, plank) => {
    // Moving a plank by any amount is harmless at the tile's edges, because the noise repeats
    // every 1.
    const along = u + latticeValue(seed + 3, plank);
    const across = v + latticeValue(seed + 4, plank) + 0.02 * sway(along, v);
    const lateness = 0.4 + 0.5 * rings(along, across) + 0.3 * pores(along, across);
    // Gives each plank a tone of its own, from 0.95 to 1.05.
    return scale(mix(light, dark, lateness), 0.95 + 0.1 * latticeValue(seed + 5, plank));
  };
}

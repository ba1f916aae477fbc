/*
 * Makes carpet, wool and grass as repeating tiles. Carpet and wool are shaders alone, yarn colours
 * varied by several noises of different fineness. Grass first lays a dark ground and then stamps
 * thousands of blades over it, and both take their light from the same patches.
 */
import { seededRandom } from '#content/shared/random.ts';
import { mix, scale } from '#content/shared/vector.ts';
import { layeredNoise, tilingNoise } from '#content/surfaces/noise.ts';
import { pickColour, rgb, TILE_PX, Tile } from './tile.ts';

const GRASS_BLADES = 16_000;
const BLADE_GREENS = ['#5f8248', '#6b8f4f', '#779a58', '#85a462', '#557641'] as const;

/** Loop pile in half-metre squares that are laid crosswise. A regular weave would shimmer. */
export function carpet(colour: string, seed: number): Tile {
  const yarn = rgb(colour);
  const loops = tilingNoise(seed, 200);
  const flecks = tilingNoise(seed + 1, 72);
  const ribs = layeredNoise(seed + 2, 2, 6, 60);
  return new Tile((u, v) => {
    // True in two squares that touch only at a corner: u = 0.7 with v = 0.2 is turned, 0.7 with
    // 0.7 is not.
    const isTurned = u < 0.5 !== v < 0.5;
    // Swapping u and v turns the ribs. The 0.2 either way makes turned squares about 1.8 percent
    // brighter than the others.
    const lie = isTurned ? ribs(v, u) + 0.2 : ribs(u, v) - 0.2;
    return scale(yarn, 1 + 0.07 * loops(u, v) + 0.025 * flecks(u, v) + 0.045 * lie);
  });
}

export function wool(): Tile {
  const curls = layeredNoise(31, 2, 90);
  const tufts = tilingNoise(32, 36);
  const heather = tilingNoise(33, 150);
  const [light, dark] = [rgb('#cdc2ae'), rgb('#b3a691')];
  return new Tile((u, v) => {
    // Where the noise is below 0, the yarn stays purely light.
    const yarn = mix(light, dark, Math.max(0, heather(u, v)));
    return scale(yarn, 1 + 0.09 * curls(u, v) + 0.025 * tufts(u, v));
  });
}

export function grass(): Tile {
  const random = seededRandom(41);
  const patches = layeredNoise(42, 3, 5);
  const shade = (u: number, v: number) => 1 + 0.1 * patches(u, v);
  const thatch = rgb('#4e6c3c');
  const tile = new Tile((u, v) => scale(thatch, shade(u, v)));
  for (let blade = 0; blade < GRASS_BLADES; blade++) {
    const [u, v] = [random(), random()];
    // Half a turn is enough, because a blade looks the same from both ends.
    const angle = random() * Math.PI;
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    const half = 4 + 6 * random();
    const colour = scale(pickColour(BLADE_GREENS, random()), shade(u, v));
    // Measures the offset along and across the blade. It is 0.9 pixels to either side of its
    // middle line at the centre and narrows to nothing at about 0.83 of `half`.
    tile.stamp(u * TILE_PX, v * TILE_PX, half, colour, (dx, dy) => {
      const along = (dx * cos + dy * sin) / half;
      return 1.3 * (1 - along * along) - 0.4 - Math.abs(dy * cos - dx * sin);
    });
  }
  return tile;
}

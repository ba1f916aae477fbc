/*
 * Makes terrazzo, marble, stone flags and pavers as repeating tiles. Each starts from a shader
 * that scales or mixes a base colour by noise, and the noise repeats with the tile, so the edges
 * meet. Flags and pavers also ask `courseAt` which piece a point is on and darken its joints;
 * terrazzo stamps chips over its ground. Seeds are fixed, so the same tile comes out each time.
 */
import { seededRandom } from '#content/shared/random.ts';
import { mix, scale, smoothstep } from '#content/shared/vector.ts';
import { latticeValue, layeredNoise, tilingNoise } from '#content/surfaces/noise.ts';
import { courseAt, jointShade } from './courses.ts';
import { pickColour, rgb, TILE_PX, Tile } from './tile.ts';

const CHIP_COLOURS = [
  '#b7b1a3',
  '#dad5c9',
  '#a9a69a',
  '#bfae97',
  '#a3ae9f',
  '#c2a48e',
  '#d4cfc2',
] as const;
/**
 * Radii in pixels. The larger chips come last and so lie on top of the smaller ones.
 */
const CHIP_SIZES = [
  { count: 2600, smallest: 0.6, largest: 2 },
  { count: 420, smallest: 2, largest: 4.5 },
  { count: 60, smallest: 4.5, largest: 9 },
];
const CHIP_SIDES = 5;
const PAVER_COLOURS = ['#b9ae9c', '#b0a695', '#bfb4a1', '#aba494', '#b8a892'] as const;

export function terrazzo(): Tile {
  const random = seededRandom(51);
  const sand = tilingNoise(52, 240);
  const cement = rgb('#c9c4b8');
  const tile = new Tile((u, v) => scale(cement, 1 + 0.015 * sand(u, v)));
  for (const { count, smallest, largest } of CHIP_SIZES) {
    for (let chip = 0; chip < count; chip++) {
      const radius = smallest + (largest - smallest) * random();
      const turn = random() * 2 * Math.PI;
      // Each side keeps to its own fifth of the circle, turned by up to 43.2 degrees within it, so
      // the sides stay in order around the chip.
      const sides = Array.from({ length: CHIP_SIDES }, (_, side) => ({
        angle: turn + ((side + 0.6 * random()) * 2 * Math.PI) / CHIP_SIDES,
        distance: radius * (0.5 + 0.5 * random()),
      }));
      const colour = pickColour(CHIP_COLOURS, random());
      // A point's depth is its distance to the nearest side, negative outside. Neighbouring sides
      // are at most 115.2 degrees apart, which puts a corner within 1.87 radii, so a reach of two
      // radii cuts nothing off.
      tile.stamp(random() * TILE_PX, random() * TILE_PX, 2 * radius, colour, (dx, dy) =>
        Math.min(
          ...sides.map(
            ({ angle, distance }) => distance - dx * Math.cos(angle) - dy * Math.sin(angle),
          ),
        ),
      );
    }
  }
  return tile;
}

export function marble(): Tile {
  const drift = layeredNoise(61, 5, 3);
  const clouds = layeredNoise(62, 4, 4);
  const [ground, grey] = [rgb('#ddd7ca'), rgb('#aaa396')];
  // A vein runs wherever `turns` passes a whole number, as the sine is 0 there. Whole multiples of
  // u and v therefore keep the veins joined across the tile's edges.
  const vein = (turns: number, width: number) =>
    1 - smoothstep(0, width, Math.abs(Math.sin(Math.PI * turns)));
  return new Tile((u, v) => {
    const cloud = clouds(u, v);
    const main = vein(u + v + 0.7 * drift(u, v), 0.1) * (0.5 + 0.6 * cloud);
    const fine = vein(2 * u - v + 1.4 * drift(v, u), 0.05) * 0.22;
    return scale(mix(ground, grey, Math.max(main, fine)), 1 + 0.025 * cloud);
  });
}

/** Large limestone flags, half a metre wide. */
export function stone(): Tile {
  const clouds = layeredNoise(71, 5, 6);
  const pores = tilingNoise(72, 210);
  const limestone = rgb('#b3ada0');
  return new Tile((u, v) => {
    const flag = courseAt(u, v, { rows: 2, perRow: 1, shift: (row) => row / 2 });
    const tone = 0.975 + 0.05 * latticeValue(73, flag.id);
    // Only the peaks of the noise, above 0.7, become pits.
    const pitting = 0.1 * smoothstep(0.7, 0.95, pores(u, v));
    // Shifting by the flag's id gives the two flags different clouds, and the noise still closes
    // at the edge because it repeats every 1.
    const grain = 0.05 * clouds(u + flag.id / 3, v) + 0.015 * pores(v, u) - pitting;
    return scale(limestone, (tone + grain) * jointShade(flag, 0.003, 0.2));
  });
}

export function pavers(): Tile {
  const wear = layeredNoise(81, 4, 12);
  const grit = tilingNoise(82, 230);
  return new Tile((u, v) => {
    // Every other row is shifted by half a paver. The number of rows has to be even, or two rows
    // alike would meet at the tile's edge.
    const paver = courseAt(u, v, { rows: 6, perRow: 3, shift: (row) => (row % 2) / 2 });
    const colour = pickColour(PAVER_COLOURS, latticeValue(83, paver.id));
    return scale(
      colour,
      (1 + 0.05 * wear(u, v) + 0.035 * grit(u, v)) * jointShade(paver, 0.005, 0.3),
    );
  });
}

import type { Vec2 } from '#content/shared/vector.ts';
import { layeredNoise } from '#content/surfaces/noise.ts';
import { HEIGHT, HORIZON, type Painting, WIDTH } from './painting.ts';
import { band } from './sky.ts';

/** The row of the ground's edge at a column. */
export type Crest = (x: number) => number;

export interface Ridge {
  y: number;
  rise: number;
  /** From the crest down into the haze at its foot. */
  colours: readonly [crest: string, foot: string];
  hills?: number;
  /** 1 is smooth as a dune, 6 jagged as rock. */
  roughness?: number;
  /** How much higher it stands at the picture's sides than behind the office. */
  sides?: number;
  /** A line of light along the crest. */
  rim?: string;
}

const STEP = 4;
const HAZE_DEPTH = 130;

export function ridge(painting: Painting, shape: Ridge): Crest {
  const { y, rise, colours, hills = 5, roughness = 2, sides = 0, rim } = shape;
  const noise = layeredNoise(Math.floor(painting.between(1, 1e6)), roughness, hills, 1);
  const crest: Crest = (x) =>
    y - 2 * rise * noise(x / WIDTH, 0) - (sides * (1 + Math.cos((2 * Math.PI * x) / WIDTH))) / 2;
  const line = Array.from(
    { length: WIDTH / STEP + 1 },
    (_, step): Vec2 => [step * STEP, crest(step * STEP)],
  );
  const top = Math.min(...line.map(([, row]) => row));
  const foot = Math.min(1, (y + HAZE_DEPTH - top) / (HEIGHT - top));
  const fill = painting.downwards([0, colours[0]], [foot, colours[1]]);
  painting.polygon([...line, [WIDTH, HEIGHT], [0, HEIGHT]], fill);
  if (rim)
    painting.add('polyline', {
      points: line.join(' '),
      fill: 'none',
      stroke: rim,
      'stroke-width': 1.4,
      opacity: 0.7,
    });
  return crest;
}

/** Open water from the horizon to the picture's foot, with ripples that grow as they come near. */
export function water(painting: Painting, far: string, near: string, ripple: string): void {
  band(painting, HORIZON, HEIGHT, [0, far], [0.7, near]);
  for (let wave = 0; wave < 420; wave++) {
    const nearness = painting.random() ** 2;
    painting.add('ellipse', {
      cx: painting.between(0, WIDTH),
      cy: HORIZON + 4 + nearness * (HEIGHT - HORIZON),
      rx: painting.between(8, 30) * (1 + 3 * nearness),
      ry: 0.4 + 1.5 * nearness,
      fill: ripple,
      opacity: painting.between(0.06, 0.3),
    });
  }
}

/** Low land on the horizon, from column `from` to `to`. */
export function island(
  painting: Painting,
  from: number,
  to: number,
  height: number,
  colour: string,
): void {
  const noise = layeredNoise(Math.floor(painting.between(1, 1e6)), 4, 4, 1);
  const shore = Array.from({ length: 101 }, (_, step): Vec2 => {
    const share = step / 100;
    const rise = height * Math.sin(Math.PI * share) ** 1.3 * (1 + 0.8 * noise(share, 0));
    return [from + (to - from) * share, HORIZON + 1 - rise];
  });
  painting.polygon(shore, colour);
}

/** Stands things along a crest, each `count` times, from the far ones to the near. */
export function scatter(
  painting: Painting,
  crest: Crest,
  { count, clearing = 0, depth = 12 }: Scatter,
  paint: (at: Vec2) => void,
): void {
  const spots = Array.from({ length: count }, (_, index): Vec2 => {
    const fromSide = (painting.random() * (WIDTH - clearing)) / 2;
    const x = index % 2 === 0 ? fromSide : WIDTH - fromSide;
    return [x, crest(x) + painting.between(3, depth)];
  });
  for (const spot of spots.sort(([, a], [, b]) => a - b)) paint(spot);
}

interface Scatter {
  count: number;
  /** The width left free in the middle, where the office stands. */
  clearing?: number;
  depth?: number;
}

/*
 * Paints the parts of a sky: gradients, glows, a sun, stars and clouds. Two helpers carry most of
 * it: `band` lays a vertical gradient across the full width, and `glow` an ellipse that fades to
 * nothing at its rim. Stars and clouds take their places and sizes from the painting's random
 * numbers, so one more draw in a function moves whatever is drawn after it.
 */
import type { Vec2 } from '#content/shared/vector.ts';
import { HEIGHT, HORIZON, type Painting, type Stop, WIDTH } from './painting.ts';

export function band(painting: Painting, top: number, bottom: number, ...stops: Stop[]): void {
  const fill = painting.downwards(...stops);
  painting.add('rect', { y: top, width: WIDTH, height: bottom - top, fill });
}

export function sky(painting: Painting, zenith: string, middle: string, horizon: string): void {
  band(painting, 0, HEIGHT, [0, zenith], [0.22, middle], [HORIZON / HEIGHT, horizon]);
}

export function glow(
  painting: Painting,
  [cx, cy]: Vec2,
  [rx, ry]: Vec2,
  colour: string,
  strength: number,
): void {
  const fill = painting.outwards(
    [0, colour, strength],
    [0.35, colour, 0.45 * strength],
    [0.7, colour, 0.1 * strength],
    [1, colour, 0],
  );
  painting.add('ellipse', { cx, cy, rx, ry, fill });
}

export function sun(painting: Painting, at: Vec2, radius: number, colour: string): void {
  // The upright radius is the sun's own distance from the top, so this wide glow ends just at the
  // picture's upper edge.
  glow(painting, at, [520, at[1]], colour, 0.55);
  glow(painting, at, [3 * radius, 3 * radius], colour, 0.7);
  painting.add('circle', { cx: at[0], cy: at[1], r: radius, fill: colour });
}

export function stars(painting: Painting, count: number, colour: string): void {
  for (let star = 0; star < count; star++) {
    const cy = painting.between(20, HORIZON - 40);
    // The fourth power keeps most stars small: a draw of 0.5 gives a radius of about 0.57, and
    // only draws near 1 come close to 1.6.
    const r = 0.5 + 1.1 * painting.random() ** 4;
    // Stars pale towards the horizon; at the lowest height allowed, the second factor is down to
    // 40 / HORIZON.
    const opacity = painting.between(0.35, 1) * (1 - cy / HORIZON);
    painting.add('circle', { cx: painting.between(0, WIDTH), cy, r, fill: colour, opacity });
  }
}

/** Thin, high streaks of cloud. */
export function wisps(painting: Painting, count: number, colour: string): void {
  for (let wisp = 0; wisp < count; wisp++) {
    const at: Vec2 = [painting.between(0, WIDTH), painting.between(70, HORIZON - 90)];
    glow(painting, at, [painting.between(120, 320), painting.between(7, 20)], colour, 0.55);
  }
}

/** A row of heaped clouds, lit from above, that runs through the whole picture. */
export function cloudBank(
  painting: Painting,
  y: number,
  size: number,
  lit: string,
  shade: string,
): void {
  const fill = painting.downwards([0, lit], [0.75, shade]);
  // One swell serves all three rows, so that they rise and fall together.
  const swell = painting.between(0, 2 * Math.PI);
  for (const drop of [0, 0.55, 1]) {
    for (let x = -size; x < WIDTH + size; x += size * painting.between(0.5, 1.2)) {
      const ry = size * painting.between(0.4, 0.85);
      const cy = y + size * (drop + 0.7 * Math.sin(swell + x / (3.2 * size)));
      painting.add('ellipse', { cx: x, cy, rx: 1.35 * ry, ry, fill });
    }
  }
  // Fills the gaps beneath the heaps, solid from 1.5 sizes below `y`. With a size of 60 and 300
  // pixels left, that stop is at 0.3; the minimum keeps it within the gradient when the bank lies
  // low.
  band(painting, y, HEIGHT, [0, shade, 0], [Math.min(1, (1.5 * size) / (HEIGHT - y)), shade]);
}

/** The dome stretches the last row under the viewer's feet, so it has to be of one colour. */
export function settle(painting: Painting, colour: string): void {
  // The colour is solid from 0.96 of 110 pixels, which leaves a little over four plain rows at the
  // bottom.
  band(painting, HEIGHT - 110, HEIGHT, [0, colour, 0], [0.55, colour, 0.5], [0.96, colour]);
}

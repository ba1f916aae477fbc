// Each plant is drawn 100 units high with its foot at the origin, then scaled to its height.
import type { Vec2 } from '#content/shared/vector.ts';
import type { Painting } from './painting.ts';
import { glow } from './sky.ts';

/**
 * The tuple type demands at least one leaf colour, so picking one cannot come up empty.
 */
export interface Foliage {
  trunk: string;
  /** From the shade to the light. */
  leaves: readonly [string, ...string[]];
}

const DRAWN_HEIGHT = 100;

/** A broad crown of many dabs; lighter ones gather where the light comes from. */
export function broadTree(
  painting: Painting,
  foot: Vec2,
  height: number,
  { trunk, leaves }: Foliage,
): void {
  // Relative to the tree, dabs shrink as it grows: height 44 gives 330 / 64 = 5.2 units, height
  // 340 the least, 1.5. Small trees thus need far fewer shapes.
  const dab = Math.max(1.5, 330 / (height + 20));
  // The first six fan out in a half circle from right to left; the last three reach only 0.4 of
  // the way and fill the inside of the crown.
  const boughs = Array.from({ length: 9 }, (_, bough): Vec2 => {
    const angle = (Math.PI * (bough % 6)) / 5;
    const reach = bough < 6 ? painting.between(0.8, 1.05) : 0.4;
    return [30 * reach * Math.cos(angle), -50 - 34 * reach * Math.sin(angle)];
  });
  painting.placed(foot, { size: height / DRAWN_HEIGHT }, () => {
    glow(painting, [0, 0], [46, 6], trunk, 0.5);
    painting.add('path', { d: 'M-2.6 0Q-1.2-14-1.3-40H1.3Q1.2-14 2.6 0Z', fill: trunk });
    for (const [x, y] of boughs) {
      painting.add('path', {
        d: `M0-22Q${x * 0.15} ${y * 0.75} ${x} ${y}`,
        fill: 'none',
        stroke: trunk,
        'stroke-width': 1.1,
      });
    }
    // Each lighter tone moves up and to the left and spreads 3 units less, so the darker ones stay
    // visible below.
    for (const [tone, fill] of leaves.entries()) {
      for (const [x, y] of boughs)
        dabs(painting, [x - 1.5 * tone, y - 3 * tone], 17 - 3 * tone, dab, fill);
    }
  });
}

function dabs(
  painting: Painting,
  [x, y]: Vec2,
  spread: number,
  radius: number,
  fill: string,
): void {
  // The count follows the area to cover: spread 17 with radius 5.2 gives 12 dabs, with radius 1.5
  // it gives 142.
  for (let count = 0; count < 1.1 * (spread / radius) ** 2; count++) {
    const angle = painting.between(0, 2 * Math.PI);
    // The square root spreads the dabs evenly over the disc; without it they would crowd in the
    // middle.
    const reach = spread * Math.sqrt(painting.random());
    const rx = radius * painting.between(0.7, 1.3);
    const at = { cx: x + reach * Math.cos(angle), cy: y + 0.72 * reach * Math.sin(angle) };
    painting.add('ellipse', { ...at, rx, ry: 0.75 * rx, fill });
  }
}

/**
 * One polygon for the whole tree, which keeps woods of hundreds of pines cheap.
 */
export function pine(painting: Painting, foot: Vec2, height: number, colour: string): void {
  const tiers = 9;
  // Gives one side's zigzag from top to bottom, side being 1 or -1. Every tier has a tip and a
  // notch at 0.45 of its reach; the last returns to the trunk.
  const flank = (side: number) =>
    Array.from({ length: tiers }, (_, tier): Vec2[] => {
      const y = -90 + 10 * tier;
      const reach = side * (3 + 2.1 * tier) * painting.between(0.8, 1.2);
      return [
        [reach, y + 2],
        [tier < tiers - 1 ? 0.45 * reach : side, y],
      ];
    }).flat();
  painting.placed(foot, { size: height / DRAWN_HEIGHT }, () => {
    // Runs down the right side and back up the left, hence the reversal. The two calls draw
    // separate numbers, so the sides differ.
    painting.polygon([[0, -100], ...flank(1), [1, 4], [-1, 4], ...flank(-1).reverse()], colour);
  });
}

export function palm(
  painting: Painting,
  foot: Vec2,
  height: number,
  { trunk, leaves }: Foliage,
): void {
  // Drawn once, because the trunk's top and the fronds must meet at the same point.
  const lean = painting.between(-16, 16);
  painting.placed(foot, { size: height / DRAWN_HEIGHT }, () => {
    glow(painting, [0, 0], [24, 3.5], trunk, 0.45);
    painting.add('path', { d: `M-2 0Q-1-45 ${lean - 1}-80H${lean + 1}Q2-45 2 0Z`, fill: trunk });
    for (let index = 0; index < 13; index++) {
      // Runs from just below the horizontal on the right, over straight up at index 6, to just
      // below it on the left.
      const angle = Math.PI * (-0.14 + (1.28 * index) / 12) + painting.between(-0.08, 0.08);
      frond(painting, [lean, -80], angle, painting.between(28, 37), painting.oneOf(leaves));
    }
  });
}

/** A clump of fronds that spring from the ground. */
export function fern(painting: Painting, foot: Vec2, height: number, { leaves }: Foliage): void {
  painting.placed(foot, { size: height / DRAWN_HEIGHT }, () => {
    for (let index = 0; index < 8; index++) {
      const angle = Math.PI * painting.between(0.18, 0.82);
      // Lengths may exceed 100 because fronds droop: one of 140 pointing straight up ends at 140 *
      // 0.62, about 87 units.
      frond(painting, [0, 0], angle, painting.between(80, 140), painting.oneOf(leaves));
    }
  });
}

/** A rib that sets out at `angle` and droops, with leaflets to both sides. */
function frond(
  painting: Painting,
  [x, y]: Vec2,
  angle: number,
  length: number,
  fill: string,
): void {
  const leaflets = 18;
  // The droop grows with the square of the share, so the base keeps its direction and the end
  // falls by 0.38 of the length.
  const rib = (share: number): Vec2 => [
    x + length * share * Math.cos(angle),
    y - length * (share * Math.sin(angle) - 0.38 * share * share),
  ];
  const outline: string[] = [];
  for (let index = 1; index < leaflets; index++) {
    const share = index / leaflets;
    // Each leaflet's base covers 1.3 steps, so neighbours overlap and the rib shows no gaps.
    const [from, to] = [rib(share), rib(share + 1.3 / leaflets)];
    const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
    // Leaflets are widest a little before the middle and narrow towards both ends.
    const reach = 0.5 + 1.9 * Math.sin(Math.PI * share ** 0.8);
    for (const side of [-1, 1]) {
      // The tip lies one base length further along the rib, moved sideways by reach and slightly
      // down.
      const tip = [to[0] + dx - side * dy * reach, to[1] + dy + side * dx * reach + 0.02 * length];
      outline.push(`M${from}L${tip}L${to}Z`);
    }
  }
  // All 34 leaflets go into a single path, which keeps the SVG small.
  painting.add('path', { d: outline.join(''), fill, stroke: fill, 'stroke-width': length / 160 });
}

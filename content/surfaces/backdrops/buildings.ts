/*
 * Draws rows of houses with lit windows, and an arcade, as plain shapes on a painting. Both stand
 * on a row y and build upwards, so heights are subtracted from it. Sizes follow from one measure,
 * the house or the arcade's height.
 */
import type { Vec2 } from '#content/shared/vector.ts';
import { HEIGHT, type Painting, WIDTH } from './painting.ts';

export interface Skyline {
  /** The row that the houses stand on. */
  y: number;
  /** The width of an average house; heights and windows follow from it. */
  house: number;
  colours: readonly [roof: string, street: string];
  /** The share of windows that are lit. */
  lit: number;
}

const WINDOW_LIGHTS = ['#ffd9a0', '#ffc77d', '#f6ead0', '#bfe0f2'];

/** Lower in the middle, behind the office. */
export function skyline(painting: Painting, { y, house, colours, lit }: Skyline): void {
  // One gradient serves all houses, since it stretches over each shape's own box.
  const fill = painting.downwards([0, colours[0]], [1, colours[1]]);
  // Starts half a house outside the picture, so that the left edge cuts through a house.
  for (let x = -house / 2; x < WIDTH; ) {
    const width = house * painting.between(0.6, 1.3);
    const toSide = Math.abs(x / WIDTH - 0.5) * 2;
    // The power favours low houses. In the middle they reach 0.7 to 2.2 house widths, at the sides
    // up to 4.8.
    const height = house * (0.7 + (1.5 + 2.6 * toSide) * painting.random() ** 1.6);
    const crown = house * painting.between(0, 0.3);
    painting.add('rect', {
      x: x + width / 4,
      y: y - height - crown,
      width: width / 2,
      height: crown + 1,
      fill: colours[0],
    });
    painting.add('rect', { x, y: y - height, width, height, fill });
    windows(painting, [x, y - height], [width, height], house / 8, lit);
    // A factor below 1 overlaps the neighbour, one above 1 leaves a gap.
    x += width * painting.between(0.95, 1.15);
  }
  painting.add('rect', { y: y - 1, width: WIDTH, height: HEIGHT - y + 1, fill: colours[1] });
}

function windows(
  painting: Painting,
  [left, top]: Vec2,
  [width, height]: Vec2,
  pitch: number,
  lit: number,
): void {
  for (let y = top + pitch; y < top + height - pitch; y += 1.25 * pitch) {
    // Whole storeys work late, or have gone home.
    const storeyLit = lit * painting.between(0, 2);
    const fill = painting.oneOf(WINDOW_LIGHTS);
    for (let x = left + 0.7 * pitch; x < left + width - pitch; x += pitch) {
      if (painting.random() > storeyLit) continue;
      // Windows fade towards the street, down to about a fifth of their strength.
      const opacity = painting.between(0.3, 0.9) * (1 - (0.8 * (y - top)) / height);
      painting.add('rect', { x, y, width: 0.58 * pitch, height: 0.5 * pitch, fill, opacity });
    }
  }
}

export interface Arcade {
  y: number;
  height: number;
  wall: string;
  shade: string;
  roof: string;
}

/** A covered walk of round arches that runs through the whole picture. */
export function arcade(painting: Painting, { y, height, wall, shade, roof }: Arcade): void {
  // Rounded so that whole bays fill the width: a height of 84 gives 1600 / 60.48, so 26 bays of
  // about 61.5.
  const bays = Math.round(WIDTH / (0.72 * height));
  const bay = WIDTH / bays;
  const radius = 0.34 * bay;
  const inside = painting.downwards([0, shade], [1, shade, 0.45]);
  painting.add('rect', { y: y - height, width: WIDTH, height, fill: wall });
  painting.add('rect', { y: y - 1.14 * height, width: WIDTH, height: 0.14 * height, fill: roof });
  painting.add('rect', {
    y: y - height,
    width: WIDTH,
    height: 0.05 * height,
    fill: shade,
    opacity: 0.45,
  });
  for (let index = 0; index < bays; index++) {
    const left = (index + 0.5) * bay - radius;
    // Up the side, a half circle across, and down again. With a height of 84 the opening reaches
    // 46.2 + 20.9 = 67.1.
    const d = `M${left} ${y}v${-0.55 * height}a${radius} ${radius} 0 0 1 ${2 * radius} 0V${y}Z`;
    painting.add('path', { d, fill: inside });
  }
}

import { clamp, type Vec3 } from '#content/shared/vector.ts';

export const TILE_PX = 512;

/** The colour, each channel from 0 to 255, at a point of a one-metre tile; u and v run to 1. */
export type Shader = (u: number, v: number) => Vec3;

export function rgb(colourText: string): Vec3 {
  const value = Number.parseInt(colourText.slice(1), 16);
  return [value >> 16, (value >> 8) & 0xff, value & 0xff];
}

export function pickColour(colours: readonly [string, ...string[]], share: number): Vec3 {
  return rgb(colours[Math.floor(share * colours.length)] ?? colours[0]);
}

/** Pixels that wrap around at the edges, so that whatever is painted on them repeats. */
export class Tile {
  readonly pixels = new Uint8ClampedArray(TILE_PX * TILE_PX * 3);

  constructor(shader: Shader) {
    for (let y = 0; y < TILE_PX; y++) {
      for (let x = 0; x < TILE_PX; x++)
        this.#blend(x, y, shader((x + 0.5) / TILE_PX, (y + 0.5) / TILE_PX), 1);
    }
  }

  /** Paints a shape about (x, y); `depthAt` says how many pixels inside it an offset lies. */
  stamp(
    x: number,
    y: number,
    reach: number,
    colour: Vec3,
    depthAt: (dx: number, dy: number) => number,
  ): void {
    for (let row = Math.floor(y - reach); row <= y + reach; row++) {
      for (let column = Math.floor(x - reach); column <= x + reach; column++) {
        this.#blend(column, row, colour, clamp(depthAt(column - x, row - y) + 0.5, 0, 1));
      }
    }
  }

  #blend(x: number, y: number, colour: Vec3, opacity: number): void {
    const start = 3 * (((y + TILE_PX) % TILE_PX) * TILE_PX + ((x + TILE_PX) % TILE_PX));
    for (const [channel, value] of colour.entries()) {
      const below = this.pixels[start + channel] ?? 0;
      this.pixels[start + channel] = below + (value - below) * opacity;
    }
  }
}

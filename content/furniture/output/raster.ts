/*
 * Draws triangles into a depth buffer and remembers which one is in front at each pixel. All
 * drawing happens in the constructor; afterwards the raster is only read, first for the triangle
 * at a pixel and then for the corner weights there. Pixels are sampled at whole coordinates, and a
 * smaller depth is nearer.
 */
import { cyclic } from '#content/furniture/kit/lists.ts';
import type { Triangle } from '#content/furniture/kit/mesh.ts';
import type { Vec3 } from '#content/shared/vector.ts';

const NOTHING = -1;

/** The nearest triangle at every pixel of a square picture. Corners are column, row and depth. */
export class Raster {
  readonly #triangles: readonly Triangle<Vec3>[];
  readonly #size: number;
  readonly #depths: Float32Array;
  readonly #shown: Int32Array;

  constructor(triangles: readonly Triangle<Vec3>[], size: number) {
    this.#triangles = triangles;
    this.#size = size;
    this.#depths = new Float32Array(size * size).fill(Number.POSITIVE_INFINITY);
    this.#shown = new Int32Array(size * size).fill(NOTHING);
    for (const [index, corners] of triangles.entries()) this.#draw(corners, index);
  }

  /** The triangle's place in the list. */
  shownAt(x: number, y: number): number | undefined {
    // Callers keep x and y inside the picture: a column past the edge would land in the next row.
    const index = this.#shown[y * this.#size + x];
    return index === NOTHING ? undefined : index;
  }

  depthAt(x: number, y: number): number {
    return this.#depths[y * this.#size + x] ?? Number.POSITIVE_INFINITY;
  }

  /** How much each corner of a triangle weighs at a pixel. */
  weightsAt(index: number, x: number, y: number): Vec3 {
    // For corners (0, 0), (4, 0) and (0, 4), pixel (1, 1) gets 8/16, 4/16 and 4/16. The index
    // should come from `shownAt`, because triangles without area are never shown and would divide
    // by zero.
    const [a, b, c] = cyclic(this.#triangles, index);
    const area = twiceArea(a, b, c[0], c[1]);
    return [
      twiceArea(b, c, x, y) / area,
      twiceArea(c, a, x, y) / area,
      twiceArea(a, b, x, y) / area,
    ];
  }

  #draw([a, b, c]: Triangle<Vec3>, index: number): void {
    const area = twiceArea(a, b, c[0], c[1]);
    // Without this the depth could be NaN, which passes the comparison below and would be stored.
    if (area === 0) return;
    const last = this.#size - 1;
    const bottom = Math.min(last, Math.max(a[1], b[1], c[1]));
    for (let y = Math.max(0, Math.ceil(Math.min(a[1], b[1], c[1]))); y <= bottom; y++) {
      const crossings = [crossing(a, b, y), crossing(b, c, y), crossing(c, a, y)].filter(
        Number.isFinite,
      );
      const right = Math.min(last, Math.max(...crossings));
      for (let x = Math.max(0, Math.ceil(Math.min(...crossings))); x <= right; x++) {
        // Dividing by the signed area cancels the sign of the partial areas, so both windings give
        // the same depth.
        const depth =
          (a[2] * twiceArea(b, c, x, y) +
            b[2] * twiceArea(c, a, x, y) +
            c[2] * twiceArea(a, b, x, y)) /
          area;
        if (depth >= this.depthAt(x, y)) continue;
        this.#depths[y * this.#size + x] = depth;
        this.#shown[y * this.#size + x] = index;
      }
    }
  }
}

const twiceArea = (a: Vec3, b: Vec3, x: number, y: number): number =>
  (b[0] - a[0]) * (y - a[1]) - (b[1] - a[1]) * (x - a[0]);

/** The column at which an edge meets a row; not a number when it does not. */
function crossing(from: Vec3, to: Vec3, y: number): number {
  // From (2, 0) to (6, 4), row 1 gives a share of 0.25 and column 3. A level edge divides by zero
  // and drops out; the other two edges supply its ends.
  const share = (y - from[1]) / (to[1] - from[1]);
  return share >= 0 && share <= 1 ? from[0] + (to[0] - from[0]) * share : Number.NaN;
}

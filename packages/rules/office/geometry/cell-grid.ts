import type { PlanRect } from '#rules/office/world-document.ts';
import { EPSILON_M, type PlanPoint, type RectEdges, rectOf, roundToThousandth } from './plane.ts';

/** Strictly between the edges, once they are widened by the tolerance. */
export function edgesContain({ x0, x1, z0, z1 }: RectEdges, { x, z }: PlanPoint): boolean {
  return x > x0 - EPSILON_M && x < x1 + EPSILON_M && z > z0 - EPSILON_M && z < z1 + EPSILON_M;
}

/**
 * A grid whose lines are the edges of some rectangles, so that each cell lies wholly inside or
 * wholly outside each of them. Cell (i, j) lies between X lines i, i + 1 and Z lines j, j + 1.
 */
export class CellGrid {
  readonly columns: number;
  readonly rows: number;
  readonly #xs: number[];
  readonly #zs: number[];
  readonly #covered: boolean[][];

  constructor(rectangles: readonly RectEdges[], covers: (centre: PlanPoint) => boolean) {
    this.#xs = gridLines(rectangles.flatMap(({ x0, x1 }) => [x0, x1]));
    this.#zs = gridLines(rectangles.flatMap(({ z0, z1 }) => [z0, z1]));
    const xCentres = midpoints(this.#xs);
    const zCentres = midpoints(this.#zs);
    this.columns = xCentres.length;
    this.rows = zCentres.length;
    this.#covered = zCentres.map((z) => xCentres.map((x) => covers({ x, z })));
  }

  /** Cells outside the grid are not covered. */
  isCovered(i: number, j: number): boolean {
    return this.#covered[j]?.[i] ?? false;
  }

  isFull(): boolean {
    return this.#covered.every((row) => row.every(Boolean));
  }

  /** Where X line i crosses Z line j. */
  pointAt(i: number, j: number): PlanPoint {
    const x = this.#xs[i];
    const z = this.#zs[j];
    if (x === undefined || z === undefined) throw new RangeError(`No grid point ${i}, ${j}`);
    return { x, z };
  }

  /** Stored floor shapes depend on this order: rows from least Z, growing right, then upward. */
  toRectangles(): PlanRect[] {
    const open = this.#covered.map((row) => [...row]);
    const rectangles: PlanRect[] = [];
    for (const [j, row] of open.entries()) {
      for (let i = row.indexOf(true); i !== -1; i = row.indexOf(true)) {
        let right = i + 1;
        while (row[right]) right++;
        let top = j + 1;
        while (open[top]?.slice(i, right).every(Boolean)) top++;
        for (const taken of open.slice(j, top)) taken.fill(false, i, right);
        const from = this.pointAt(i, j);
        const to = this.pointAt(right, top);
        rectangles.push(rectOf({ x0: from.x, x1: to.x, z0: from.z, z1: to.z }));
      }
    }
    return rectangles;
  }
}

function gridLines(values: readonly number[]): number[] {
  return [...new Set(values.map(roundToThousandth))].sort((a, b) => a - b);
}

function midpoints(lines: readonly number[]): number[] {
  return lines.slice(1).map((line, before) => (line + (lines[before] ?? line)) / 2);
}

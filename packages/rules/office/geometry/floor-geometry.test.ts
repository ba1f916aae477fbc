/*
 * Tries the floor operations first on small shapes with known results, then on generated sequences
 * of strokes that add or cut rectangles. For the generated floors a simple model, in which the
 * last stroke over a place decides, serves as the reference for pieces, containment, cover and
 * outline. Coordinates come either from a few fixed lines, where edges often coincide, or from a
 * grid finer than the stored millimetre, where rounding matters.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import type { PlanRect } from '#rules/office/world-document.ts';
import {
  addFloorArea,
  areasBounds,
  areasCover,
  cutFloorArea,
  floorAreaRectangles,
  floorAreaSize,
  pointOnFloor,
  snapAreaToNeighbours,
} from './floor-geometry.ts';
import { floorCorners, floorOutline, type OutlineEdge } from './floor-outline.ts';
import { edgesOf, type PlanPoint, type RectEdges, rectOf } from './plane.ts';

/**
 * The order is both X edges, then both Z edges, here and in `area`; these are positions, not
 * sizes.
 */
const edges = (x0: number, x1: number, z0: number, z1: number) => ({ x0, x1, z0, z1 });
const area = (...sides: Parameters<typeof edges>) => rectOf(edges(...sides));
/**
 * A floor with areas is judged by its shape; the bounds are merely the box around it.
 */
const floorOf = (areas: PlanRect[]) => ({
  bounds: areasBounds(areas),
  shape: { areas, edge: 'none' as const },
});

describe('shapes are stored in one order', () => {
  const square = [area(0, 6, 0, 6)];

  test('neighbours of equal depth merge', () => {
    expect(addFloorArea([area(0, 2, 0, 2)], edges(2, 4, 0, 2))).toEqual([area(0, 4, 0, 2)]);
  });

  test('an L has two pieces, six edges and five outer corners', () => {
    // The input has the upper piece first. Pieces are stored from the least Z, so the wide lower
    // one leads in the result. The sixth corner, at 2, 2, points inwards and is not counted.
    const shape = [area(0, 2, 2, 4), area(0, 4, 0, 2)];
    expect(floorAreaRectangles(shape)).toEqual(shape.toReversed());
    expect(floorOutline(shape)).toHaveLength(6);
    expect(floorCorners(shape)).toHaveLength(5);
  });

  test('a hole leaves four pieces, a full cut none', () => {
    const ring = cutFloorArea(square, edges(2, 4, 2, 4));
    expect(ring).toEqual([area(0, 6, 0, 2), area(0, 2, 2, 6), area(4, 6, 2, 6), area(2, 4, 4, 6)]);
    expect(floorAreaSize(ring)).toBe(32);
    expect(cutFloorArea(square, edges(-1, 6, 0, 7))).toEqual([]);
  });

  test('a rectangle lists its sides and corners', () => {
    expect(floorOutline(square).map(({ side }) => side)).toEqual([
      'south',
      'north',
      'west',
      'east',
    ]);
    // `dx` and `dz` point away from the floor, so the corner at 0, 0 has -1, -1.
    expect(floorCorners(square)).toEqual([
      { x: 0, z: 0, dx: -1, dz: -1 },
      { x: 0, z: 6, dx: -1, dz: 1 },
      { x: 6, z: 0, dx: 1, dz: -1 },
      { x: 6, z: 6, dx: 1, dz: 1 },
    ]);
    // Two squares that touch only at 1, 1 have eight corners, but the two at the shared point are
    // left out.
    expect(floorCorners([area(0, 1, 0, 1), area(1, 2, 1, 2)])).toHaveLength(6);
  });
});

// The limit is 1 m inclusive, so the piece ending at z -1 is still stretched to 0, while a gap of
// 1.2 m stays open. The piece off the corner is only 0.5 m away in X but shares no stretch of Z
// with the area, so it is not moved.
test.each([
  { where: '0.8 m to the right', piece: edges(4.8, 7, 1, 2), snapped: edges(4, 7, 1, 2) },
  { where: '1 m below', piece: edges(1, 2, -3, -1), snapped: edges(1, 2, -3, 0) },
  { where: '1.2 m to the right', piece: edges(5.2, 7, 1, 2) },
  { where: 'overlapping', piece: edges(3.5, 7, 1, 2) },
  { where: 'off the corner', piece: edges(4.5, 7, 4, 6) },
])('a new piece $where', ({ piece, snapped = piece }) => {
  expect(snapAreaToNeighbours([area(0, 4, 0, 4)], piece)).toEqual(snapped);
});

test('a margin reaches across a seam but not into a gap', () => {
  // Around x 2 the box from 1.7 to 2.3 is covered by two areas together. Around x 3.9 it reaches
  // 4.2 and takes in the open strip from 4 to 4.1.
  const floor = floorOf([area(0, 2, 0, 2), area(2, 4, 0, 3), area(4.1, 6, 0, 2)]);
  expect(pointOnFloor(floor, { x: 2, z: 1 }, 0.3)).toBe(true);
  expect(pointOnFloor(floor, { x: 3.9, z: 1 })).toBe(true);
  expect(pointOnFloor(floor, { x: 3.9, z: 1 }, 0.3)).toBe(false);
});

describe('generated floors', () => {
  const SETTINGS = { seed: 104, numRuns: 150 };
  type Stroke = { adds: boolean; piece: RectEdges };

  function strokesOn(coordinate: fc.Arbitrary<number>): fc.Arbitrary<Stroke[]> {
    // Equal coordinates are filtered out because they would give a piece without width or depth.
    const span = fc.tuple(coordinate, coordinate).filter(([a, b]) => a !== b);
    const piece = fc
      .tuple(span, span)
      .map(([x, z]) => edges(Math.min(...x), Math.max(...x), Math.min(...z), Math.max(...z)));
    // With true listed twice, about two strokes in three add, so floors are not cut away too
    // often.
    const adds = fc.constantFrom(true, true, false);
    return fc.array(fc.record({ adds, piece }), { minLength: 1, maxLength: 8 });
  }

  // Few lines, so that edges are often shared; some 1 mm beside others, which makes slivers.
  const LINES = [-3, -2.999, -1.5, -0.001, 0, 0.1, 1, 1.001, 1.002, 4];
  const onLines = strokesOn(fc.constantFrom(...LINES));
  const SPANS = LINES.slice(1).map((to, index) => ({ from: LINES[index] ?? to, to }));
  // Ten lines give 81 cells. Every stroke has its edges on these lines, so a cell lies wholly
  // inside or outside it, and the centre speaks for the cell.
  const CELLS = SPANS.flatMap((x) => SPANS.map((z) => edges(x.from, x.to, z.from, z.to)));

  const centreOf = ({ x0, x1, z0, z1 }: RectEdges) => ({ x: (x0 + x1) / 2, z: (z0 + z1) / 2 });
  // Compares without tolerance and apart from the tested code. Even in a cell 1 mm wide the centre
  // is 0.5 mm from the edges.
  const holds = ({ x0, x1, z0, z1 }: RectEdges, { x, z }: PlanPoint) =>
    x > x0 && x < x1 && z > z0 && z < z1;
  const isPainted = (strokes: Stroke[], point: PlanPoint) =>
    strokes.findLast(({ piece }) => holds(piece, point))?.adds ?? false;
  const build = (strokes: Stroke[]) =>
    strokes.reduce<PlanRect[]>(
      (areas, { adds, piece }) => (adds ? addFloorArea : cutFloorArea)(areas, piece),
      [],
    );

  /** A ray from inside a closed outline crosses it an odd number of times. */
  const isEnclosed = (outline: OutlineEdge[], { x, z }: PlanPoint) =>
    outline.filter(({ from, to }) => from.x > x && from.z < z && to.z > z).length % 2 === 1;

  test('pieces, containment, cover and outline agree with what was drawn last at each place', () => {
    const property = fc.property(onLines, (strokes) => {
      const areas = build(strokes);
      const outline = floorOutline(areas);
      const disagreeing = CELLS.filter((cell) => {
        const centre = centreOf(cell);
        // The first verdict is a count and must be exactly 1 on painted cells, so overlapping
        // pieces fail as well. An empty floor has no bounds to build, hence the test of the length
        // before `pointOnFloor`.
        const verdicts = [
          areas.filter((piece) => holds(edgesOf(piece), centre)).length,
          areasCover(areas, cell),
          isEnclosed(outline, centre),
          areas.length > 0 && pointOnFloor(floorOf(areas), centre),
        ];
        return verdicts.some((verdict) => Number(verdict) !== Number(isPainted(strokes, centre)));
      });
      expect(disagreeing).toEqual([]);
      // The stored form must not depend on the order in which the areas are given.
      expect(floorAreaRectangles(areas.toReversed())).toEqual(areas);
    });
    fc.assert(property, SETTINGS);
  });

  test('the outline encloses the size of the floor, and every corner lies on two of its edges', () => {
    const signOf = { south: -1, north: 1, west: -1, east: 1 };
    const property = fc.property(onLines, (strokes) => {
      const areas = build(strokes);
      const outline = floorOutline(areas);
      // Horizontal edges add length times z and vertical ones length times x, positive on the
      // north and east sides, so each group sums to the whole area. For a 6 by 6 square at the
      // origin that is 36 + 36, halved to 36.
      const twiceEnclosed = outline.reduce(
        (sum, { from, to, side }) =>
          sum + signOf[side] * ((to.x - from.x) * from.z + (to.z - from.z) * from.x),
        0,
      );
      // `floorAreaSize` rounds to a thousandth and may be off by 0.0005; the remainder allows for
      // floating-point error.
      expect(Math.abs(twiceEnclosed / 2 - floorAreaSize(areas))).toBeLessThan(0.00051);
      for (const { x, z, dx, dz } of floorCorners(areas)) {
        const meeting = outline.filter(({ from, to }) =>
          [from, to].some((end) => end.x === x && end.z === z),
        );
        expect(meeting.map(({ side }) => side)).toEqual([
          dz > 0 ? 'north' : 'south',
          dx > 0 ? 'east' : 'west',
        ]);
      }
    });
    fc.assert(property, SETTINGS);
  });

  test('drawn freehand, joined pieces leave no crack and cut ones no crumb', () => {
    // Coordinates in steps of 0.1 mm, finer than the grid's lines, so that nearly every edge is
    // rounded.
    const freehand = strokesOn(
      fc.integer({ min: -40_000, max: 40_000 }).map((tenths) => tenths / 10_000),
    );
    const ROUNDING_M = 0.001;
    const property = fc.property(freehand, (strokes) => {
      const areas = build(strokes);
      const [{ adds, piece }] = strokes.slice(-1) as [Stroke];
      // Rounding shifts an edge by at most half a millimetre, so the last piece less 1 mm on each
      // side is unaffected by it. `fc.pre` discards pieces too thin to have such a core.
      const core = edges(
        piece.x0 + ROUNDING_M,
        piece.x1 - ROUNDING_M,
        piece.z0 + ROUNDING_M,
        piece.z1 - ROUNDING_M,
      );
      fc.pre(core.x0 < core.x1 && core.z0 < core.z1);
      const touchesCore = ({ x0, x1, z0, z1 }: RectEdges) =>
        x0 < core.x1 && x1 > core.x0 && z0 < core.z1 && z1 > core.z0;
      // After an addition the core is fully covered; after a cut no area may reach into it.
      expect(areasCover(areas, core)).toBe(adds);
      expect(areas.map(edgesOf).some(touchesCore)).toBe(adds);
      expect(areas.every(({ width, depth }) => width > 0 && depth > 0)).toBe(true);
      // An edge is a rectangle without thickness and still counts if it runs through the core. One
      // found there would border a crack or a crumb.
      const insideCore = floorOutline(areas).filter(({ from, to }) =>
        touchesCore(edges(from.x, to.x, from.z, to.z)),
      );
      expect(insideCore).toEqual([]);
    });
    fc.assert(property, SETTINGS);
  });
});

/*
 * Runs the navigator against a real collision world on a small office floor, with boxes standing
 * in for walls, doors and furniture. Each case places its obstacles through one helper, asks for a
 * route and checks its points, its length or merely whether it exists. Several positions are
 * chosen to fall just inside or outside the clearance of 0.38 that ordinary routes keep.
 */
import { expect, test } from 'vitest';
import type { PlanPoint } from '#rules/office/geometry/plane.ts';
import { type Collider, CollisionWorld } from '#rules/office/space/collision-world.ts';
import { createTestOffice, TEST_OFFICE } from '#rules/office/test-office.ts';
import { GridNavigator } from './grid-navigator.ts';

const { floorId } = TEST_OFFICE;
const at = (x: number, z: number) => ({ x, y: 0, z });
const spelled = (route: readonly PlanPoint[]) => route.map(({ x, z }) => `${x},${z}`);

/** On the test office's bare floor: x from -6 to 6, z from -5 to 5. */
function officeWith(obstacles: Partial<Collider>[], gridSize = 0.5) {
  const world = createTestOffice();
  world.settings.gridSize = gridSize;
  const collisions = new CollisionWorld();
  for (const [index, obstacle] of obstacles.entries()) {
    const box = { x: 0, z: 0, width: 1, depth: 1, rotation: 0, ...obstacle };
    // The box is spread last, so that an obstacle can replace `floorId` or add `door`.
    collisions.add({ id: `obstacle-${index}`, floorId, enabled: true, ...box });
  }
  return { world, collisions, navigator: new GridNavigator(world, collisions) };
}

// Four steps lead from the start's cell to the target's, in several orders. Steps towards greater
// x are opened first, so the route goes along x before z. The start's own cell is left out.
test('of equally short routes the one opened first wins, and the target itself comes last', () => {
  const route = officeWith([]).navigator.path(at(0.1, 0.1), at(1.1, 1.2), floorId);
  expect(spelled(route)).toEqual(['0.75,0.25', '1.25,0.25', '1.25,0.75', '1.25,1.25', '1.1,1.2']);
});

test('a route winds around walls in single steps, at a distance, and is as short as can be', () => {
  // The first wall ends at z 3 and the second at z -3. The row at 3.25 is too close to the first
  // wall's end, so the route must climb to 3.75, and likewise go down to -3.75.
  const { navigator, collisions } = officeWith([
    { x: -1, z: -1, width: 0.14, depth: 8 },
    { x: 2, z: 1, width: 0.14, depth: 8 },
  ]);
  const cells = navigator.path(at(-3.25, 0.25), at(4.25, 0.25), floorId).slice(0, -1);

  expect(cells.every((cell) => collisions.isFree(cell, floorId, 0.38))).toBe(true);
  // 15 cells across; up to z 3.75, down to -3.75 and back.
  expect(cells).toHaveLength(15 + 7 + 15 + 8);
});

const WALL_ACROSS = { width: 0.14, depth: 10 };

test.each([
  { when: 'a closed door is in the way', obstacle: { ...WALL_ACROSS, door: true }, found: true },
  { when: 'the wall is upstairs', obstacle: { ...WALL_ACROSS, floorId: 'upper' }, found: true },
  { when: 'a wall divides the floor', obstacle: WALL_ACROSS, found: false },
  { when: 'a wall lies between coarse cells', obstacle: WALL_ACROSS, gridSize: 1, found: false },
  { when: 'the target is just beside a desk', obstacle: { x: 3.85 }, found: true },
  { when: 'a desk stands on the target', obstacle: { x: 3 }, found: false },
  {
    when: 'the walker stands in a chair',
    obstacle: { x: -3, width: 0.1, depth: 0.1 },
    found: true,
  },
])('when $when, a route is found: $found', ({ obstacle, gridSize, found }) => {
  const route = officeWith([obstacle], gridSize).navigator.path(at(-3, 0), at(3, 0), floorId);
  expect(route.length > 0).toBe(found);
});

test.each([0.25, 0.5, 1])(
  'with cells of %d m the usual door is a way through, wherever it is',
  (size) => {
    // Moves the opening across the grid lines. It is 1.1 wide, and 0.38 off each jamb leaves a
    // strip of 0.34, which the centres of 0.5 m cells can miss: at z 0 they lie at -0.25 and 0.25,
    // just 0.3 from a jamb.
    for (let z = 0; z < 1; z += 0.05) {
      const { navigator, collisions } = officeWith(
        [
          { z: z - 5.55, width: 0.14, depth: 10 },
          { z, width: 1.1, depth: 0.08, rotation: 90, door: true },
          { z: z + 5.55, width: 0.14, depth: 10 },
        ],
        size,
      );
      const route = navigator.path(at(-3, -3), at(3, 3), floorId);
      expect(route).not.toEqual([]);
      // The last argument leaves doors out of the check, as the search itself does.
      expect(route.every((point) => collisions.isFree(point, floorId, 0.38, true))).toBe(true);
    }
  },
);

test('where furniture leaves only a narrow gap, one squeezes through if a body fits', () => {
  // The gap is centred on z 0.25, a row of cell centres, so its width alone decides. A gap of 0.7
  // leaves 0.35 on either side: too little for `path`, enough for a body.
  const between = (gap: number) =>
    officeWith([
      { z: 5.25 + gap / 2, depth: 10 },
      { z: -4.75 - gap / 2, depth: 10 },
    ]);
  const { navigator, collisions } = between(0.7);
  expect(navigator.path(at(-3, 0), at(3, 0), floorId)).toEqual([]);
  const route = navigator.pathThroughGaps(at(-3, 0), at(3, 0), floorId);
  expect(route).not.toEqual([]);
  expect(route.every((point) => collisions.isFree(point, floorId))).toBe(true);
  expect(between(0.6).navigator.pathThroughGaps(at(-3, 0), at(3, 0), floorId)).toEqual([]);
});

test('within one cell the route is the target; off the floor there is none', () => {
  const { navigator } = officeWith([]);
  // Start and goal share a cell, so no step is taken and no waypoint is added.
  expect(navigator.path(at(0.1, 0.1), at(0.4, 0.4), floorId)).toEqual([at(0.4, 0.4)]);
  expect(navigator.path(at(0, 0), at(7, 0), floorId)).toEqual([]);
  expect(navigator.path(at(0, 0), at(1, 0), 'cellar')).toEqual([]);
});

test('a search on a vast floor gives up', () => {
  const { navigator, world } = officeWith([]);
  // The bounds may change after the navigator is built, because each search reads the floor anew.
  for (const floor of world.floors) floor.bounds = { x: 0, z: 0, width: 500, depth: 500 };
  // Without obstacles, all cells in the rectangle between start and goal have the same total and
  // are expanded before the goal. To 60, 60 that is 121 x 121 = 14,641 cells, under the limit of
  // 20,000; to 80, 80 it is 161 x 161 = 25,921.
  expect(navigator.path(at(0, 0), at(60, 60), floorId)).not.toEqual([]);
  expect(navigator.path(at(0, 0), at(80, 80), floorId)).toEqual([]);
});

/*
 * Checks what OfficeLayout says about clear ways, free spots and standing room, on the test office
 * and small variations of it. The first test walks through a collision world of its own that holds
 * only walls, and the layout must accept every way walked there. The crowd tests feed each spot
 * found back in as one more person, so that later searches have to go further out.
 */
import { expect, test } from 'vitest';
import { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { builtWalls, wallColliders } from '#rules/office/space/wall-layout.ts';
import { createTestOffice, TEST_OFFICE } from '#rules/office/test-office.ts';
import { anEntity, at, posed } from '#rules/office/testing/fixtures.ts';
import { OfficeLayout, type Place } from './office-layout.ts';

const { floorId } = TEST_OFFICE;
/** Running, in the longest frame that the page counts. Two such frames fit between two reports. */
const LONGEST_STEP_M = 6.8 * 0.05;
const HEADINGS = Array.from({ length: 12 }, (_, index) => (index * Math.PI) / 6);

test('no run that the page allows around a door frame and a corner is taken for a wall', () => {
  const office = createTestOffice();
  const layout = new OfficeLayout(office);
  const page = new CollisionWorld();
  for (const collider of builtWalls(office).flatMap(wallColliders)) page.add(collider);
  const step = (heading: number) => ({
    x: Math.sin(heading) * LONGEST_STEP_M,
    z: Math.cos(heading) * LONGEST_STEP_M,
  });

  // A grid of 10 cm: x runs from 0 to 3.9 and z from -0.8 to 0.7. Index 85, for instance, gives x
  // 0.5 and z -0.6. Starts that collide with a wall are dropped.
  const starts = Array.from({ length: 40 * 16 }, (_, index) => ({
    x: (index % 40) / 10,
    y: 0,
    z: Math.floor(index / 40) / 10 - 0.8,
  })).filter((start) => page.isFree(start, floorId));
  // Two steps with 12 headings each make 144 runs from every start, including those that turn at
  // the halfway point.
  const runs = starts.flatMap((position) =>
    HEADINGS.flatMap((first) => {
      const halfway = page.move(position, step(first), floorId);
      return HEADINGS.map((second) => ({
        position,
        to: page.move(halfway, step(second), floorId),
      }));
    }),
  );

  // Without enough runs the empty list below would prove nothing; at 144 each, at least 70 starts
  // must be left.
  expect(runs.length).toBeGreaterThan(10_000);
  const refused = runs.filter(({ position, to }) => !layout.isWayClear({ position, floorId }, to));
  expect(refused).toEqual([]);
});

test('a gap between two parts of a floor cannot be crossed', () => {
  const office = createTestOffice();
  // The parts reach from -6 to -1 and from 1 to 6. Both targets below lie on the floor, so only
  // the gap of 2 m can make the second way fail.
  const areas = [-3.5, 3.5].map((x) => ({ x, z: 0, width: 5, depth: 10 }));
  office.floors = office.floors.map((floor) => ({ ...floor, shape: { areas, edge: 'none' } }));
  const from = { position: { x: -2, y: 0, z: -3 }, floorId };
  const layout = new OfficeLayout(office);
  expect(layout.isWayClear(from, { x: -5, z: -3 })).toBe(true);
  expect(layout.isWayClear(from, { x: 2, z: -3 })).toBe(false);
});

test('a free spot is found out of a wall, and never behind one', () => {
  const layout = new OfficeLayout(createTestOffice());
  const inWall = { position: { x: 1.5, y: 0, z: 0 }, floorId };
  expect(layout.findFreeSpot(inWall, [])).toBeDefined();

  const inCorner = { position: { x: 5.1, y: 0, z: 0.4 }, floorId };
  const crowd: Place[] = [inCorner];
  // When no spot is found, the point in the wall joins the crowd, and the check of standing room
  // then fails instead of passing unnoticed.
  for (let count = 0; count < 6; count++)
    crowd.push(layout.findFreeSpot(inCorner, crowd) ?? inWall);
  expect(crowd.filter((place) => !layout.canStandAt(place))).toEqual([]);
  // Comparing whole sets also catches a spot outside every room, which would add null.
  expect(new Set(crowd.map((place) => layout.roomIdAt(place)))).toEqual(new Set(['meeting']));
});

test('a crowd at the entrance does not spill through the door of a room', () => {
  const layout = new OfficeLayout(createTestOffice());
  const entrance = { position: at(1.5, -1.5), floorId };
  const crowd: Place[] = [];
  for (let count = 0; count < 25; count++) {
    crowd.push(layout.findFreeSpot(entrance, crowd) ?? entrance);
  }
  expect(crowd.filter((place) => layout.roomIdAt(place) === 'meeting')).toEqual([]);
});

test('one can stand under what hangs from the ceiling, as on the page', () => {
  const entities = [
    anEntity('pendant', { transform: posed(at(0, -3, 2.4)) }),
    anEntity('desk', { transform: posed(at(2, -3)) }),
  ];
  const layout = new OfficeLayout(createTestOffice({ entities }));
  // The desk is the counter-check: a layout that ignored all furniture would pass with the pendant
  // alone.
  const canStand = [0, 2].map((x) => layout.canStandAt({ position: at(x, -3), floorId }));
  expect(canStand).toEqual([true, false]);
});

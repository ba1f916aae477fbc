/*
 * Checks the first load of an office: which pieces are requested and in what order, which
 * percentages are reported, and what a cancellation stops. `prepare` makes the loader pause and
 * report after each piece, so the full sequence of progress can be compared whatever the machine's
 * speed.
 */
import { expect, test } from 'vitest';
import { TEST_OFFICE } from '#rules/office/test-office.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import { officeWithSlowFurniture } from '#world/scene/play/testing/slow-furniture.ts';
import { testEntity } from '#world/scene/testing/test-scene.ts';
import { WorldLoader } from './world-loader.ts';

/** So many metres from the entrance. */
function piece(id: string, away: number, floorId: string = TEST_OFFICE.floorId) {
  return testEntity(id, { x: 1.5 + away, z: -1.5, floorId });
}

function prepare(furniture: WorldEntity[]) {
  const office = officeWithSlowFurniture(furniture);
  const lifetime = new AbortController();
  const reported: number[] = [];
  const loader = new WorldLoader();
  // Every piece then ends a slice, however fast the machine is.
  loader.sliceMs = -1;
  const report = (percent: number) => reported.push(percent);
  const architecture = { setViewedFloor() {}, build() {} };
  const load = () =>
    loader.load(office.world, architecture, office.entities, report, lifetime.signal);
  return { ...office, lifetime, reported, load };
}

test('what is near the entrance comes, nearest first; the rest only blocks the way', async () => {
  const office = prepare([
    piece('c', 26),
    piece('far', 27),
    piece('a', 1),
    piece('up', 1, 'upper'),
    piece('b', -5),
  ]);
  await office.load();
  // "far" stands at exactly 27 m, and the radius excludes its edge. "up" is near, but on another
  // floor.
  expect(office.requested).toEqual(['a', 'b', 'c']);
  expect(office.collisions.colliders.size).toBe(5);
  // Three pieces divide the span of 57 into steps of 19: 30 + 19 = 49, then 68 and 87. The second
  // 87 is the closing report, which comes in any case.
  expect(office.reported).toEqual([24, 49, 68, 87, 87, 90]);
});

test('with nothing near, the progress still reaches its end', async () => {
  const office = prepare([]);
  await office.load();
  expect(office.reported).toEqual([24, 87, 90]);
});

test('after a cancellation nothing is created or reported', async () => {
  const office = prepare([piece('a', 1), piece('b', 2)]);
  const slow = office.holdBack('a');
  const loading = office.load();
  // By now the load has run up to the creation of "a" and waits there. The abort is noticed once
  // "a" is let through, before its share is reported and before "b" is requested.
  office.lifetime.abort();
  slow.open();
  await expect(loading).rejects.toMatchObject({ name: 'AbortError', message: 'Loading cancelled' });
  expect(office).toMatchObject({ requested: ['a'], reported: [24] });
});

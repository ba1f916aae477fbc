/*
 * Pins down the collision world with one thin wall whose numbers can be worked out by hand, then
 * the parts that placed objects contribute to it. The cases go from standing (`overlap`, `isFree`)
 * to walking (`move`, `heightAt`) and to the camera's ray, and end with ownership of parts and the
 * choice between an object's and its asset's lists.
 */
import { expect, test } from 'vitest';
import { catalogAssetSchema } from '#rules/office/catalogue/asset-pack.ts';
import { anAsset, anEntity, at, GROUND, posed } from '#rules/office/testing/fixtures.ts';
import { near } from '#rules/office/testing/near.ts';
import { type Collider, CollisionWorld } from './collision-world.ts';
import { entityColliderParts, entityWalkSurfaces } from './entity-parts.ts';

/** Runs along z; its near face lies at x = 1. */
const WALL: Collider = {
  id: 'wall',
  x: 1.1,
  z: 0,
  width: 10,
  depth: 0.2,
  rotation: 90,
  floorId: GROUND,
  enabled: true,
};

function worldWith(fields: Partial<Collider> = {}): CollisionWorld {
  const world = new CollisionWorld();
  world.add({ ...WALL, ...fields });
  return world;
}

// The body's radius is 0.32, so at x = 0.68 it just touches the face at 1 and counts as free. At
// 1.05 its centre is 0.05 inside, which gives 0.37. The wall ends at z = 5, so from 5.3 the
// overlap is 0.32 - 0.3.
test.each([
  { x: 0.68, overlap: 0 },
  { x: 0.69, overlap: 0.01 },
  { x: 1, overlap: 0.32 },
  { x: 1.05, overlap: 0.37 },
  { x: 1.1, z: 5.3, overlap: 0.02 },
  { x: 1, fields: { enabled: false }, overlap: 0 },
  { x: 1, fields: { floorId: 'upstairs' }, overlap: 0 },
])('a body at $x overlaps by $overlap', ({ x, z = 0, fields, overlap }) => {
  expect(worldWith(fields).overlap(at(x, z), GROUND)).toBeCloseTo(overlap, 9);
  expect(worldWith(fields).isFree(at(x, z), GROUND)).toBe(overlap === 0);
});

test('path finding looks through door leaves only', () => {
  // The radius is spelled out only to reach the fourth argument, which ignores doors.
  expect(worldWith({ door: true }).isFree(at(1, 0), GROUND, 0.38, true)).toBe(true);
  expect(worldWith({ door: true }).isFree(at(1, 0), GROUND)).toBe(false);
  expect(worldWith().isFree(at(1, 0), GROUND, 0.38, true)).toBe(false);
});

test('a long diagonal move slides along a thin wall and never through it', () => {
  // The 4.24 m are cut into 36 steps of 0.083 per axis. x stops after eight, at about 0.667, since
  // a ninth would pass 0.68, while z goes on to 3.
  const end = worldWith().move(at(0, 0, 7), { x: 3, z: 3 }, GROUND);
  expect(end).toEqual(near({ y: 7, z: 3 }));
  expect(end.x).toBeGreaterThan(0.56);
  expect(end.x).toBeLessThanOrEqual(0.68);
});

test('a body caught in an obstacle can only leave', () => {
  const world = worldWith({ depth: 2, x: 2 });
  // The obstacle now spans x from 1 to 3. Going +x leads deeper and going along z keeps the depth
  // equal, so both are refused; only a step that lessens the overlap counts.
  expect(world.move(at(1.2, 0), { x: 0.3, z: 0.3 }, GROUND)).toEqual(at(1.2, 0));
  expect(world.move(at(1.2, 0), { x: -2, z: 0 }, GROUND)).toEqual(near(at(-0.8, 0)));
});

test.each([
  { what: 'a platform of 0.45 m', from: 0.45, to: 0.45, z: 0.5, middle: 0.45 },
  { what: 'a ramp to 0.6 m', from: 0, to: 0.6, z: 2.1, middle: 0.3 },
])('walking towards $what', ({ from, to, z, middle }) => {
  const world = new CollisionWorld();
  // The surface begins at z = 0.6. The platform's edge of 0.45 m exceeds the 0.4 m a step may
  // climb, so the body halts before it; the ramp gains about 0.02 m a step and is walked up.
  world.setSurfaces('stage', [
    { x: 0, z: 2.1, width: 2, depth: 3, rotation: 0, floorId: GROUND, from, to },
  ]);
  expect(world.heightAt(at(0, 2.1), GROUND)).toBeCloseTo(middle);
  expect(world.heightAt(at(0, 2.1), 'upstairs')).toBe(0);
  expect(world.move(at(0, 0), { x: 0, z: 2.1 }, GROUND).z).toBeCloseTo(z, 0);
});

// The face at 1 is grown by the margin of 0.16 and the camera backs off 0.03 more: 0.84 - 0.03 =
// 0.81. Distances are multiples of the direction, so at speed 2 it is 0.42 - 0.03. The same margin
// lifts the desk's top to 0.91, between the last two origins.
test.each([
  { what: 'a wall, at any height', origin: at(0, 0, 50), distance: 0.81 },
  { what: 'a wall, by a longer direction', origin: at(0, 0), speed: 2, distance: 0.39 },
  { what: 'a wall, from its other side', origin: at(3, 0), speed: -1, distance: 1.61 },
  { what: 'a wall behind', origin: at(0, 0), speed: -1, distance: 5 },
  { what: 'the wall one stands in', origin: at(1.1, 0), distance: 5 },
  {
    what: 'a desk, at its top',
    origin: at(0, 0, 0.9),
    fields: { baseY: 0, height: 0.75 },
    distance: 0.81,
  },
  {
    what: 'a desk, above it',
    origin: at(0, 0, 0.92),
    fields: { baseY: 0, height: 0.75 },
    distance: 5,
  },
])('the camera and $what', ({ origin, speed = 1, fields, distance }) => {
  expect(worldWith(fields).cameraDistance(origin, at(speed, 0), 5, GROUND)).toBeCloseTo(distance);
});

test('an owner replaces and removes its own parts, up to the first gap', () => {
  const world = worldWith({ id: 'shelf#4' });
  world.setParts('shelf', [WALL, WALL, WALL]);
  // The third part, `shelf#2`, has to go with the replacement. Removal counts upwards and stops at
  // the missing `shelf#3`, so `shelf#4` survives.
  world.setParts('shelf', [WALL, WALL]);
  expect([...world.colliders.keys()]).toEqual(['shelf#4', 'shelf', 'shelf#1']);
  world.remove('shelf');
  expect([...world.colliders.keys()]).toEqual(['shelf#4']);
});

test('parts come from the object, else its asset, else its size', () => {
  const transform = posed(at(10, 10), 90, { x: 2, y: 3, z: 1 });
  const object = (properties = {}) => anEntity('a', { transform, properties });
  const properties = {
    colliders: [{ x: 1, width: '2', rotation: 5 }, 'junk'],
    walk: [{ from: 0.1 }],
  };
  const asset = catalogAssetSchema.parse(anAsset('a', { properties }));
  // The offset of 1 is scaled to 2 and turned by 90 degrees, which takes z from 10 to 8. The text
  // '2' counts as a number, the missing depth becomes 0.5, and 'junk' is dropped.
  expect(entityColliderParts(object(), asset)).toEqual([
    near({ x: 10, z: 8, width: 4, depth: 0.5, rotation: 95 }),
  ]);
  // An empty list on the object still wins over the asset's list.
  expect(entityColliderParts(object({ colliders: [] }), asset)).toEqual([]);
  expect(entityColliderParts(object({ width: 3 }), undefined)).toEqual([
    near({ x: 10, z: 10, width: 6, depth: 0.5 }),
  ]);
  // Heights scale with y, 0.1 * 3, and a missing `to` equals `from`, which makes the surface
  // level.
  expect(entityWalkSurfaces(object(), asset)).toEqual([near({ from: 0.3, to: 0.3 })]);
});

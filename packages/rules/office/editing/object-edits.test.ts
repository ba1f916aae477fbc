/*
 * Drives object editing through the build-mode commands, mostly in one small office with a single
 * desk and a single wall, so each expected position can be worked out by hand. Most tests start a
 * fresh building, issue one or more commands, then read the entity back or match the exact refusal
 * sentence. The single-undo-step promise is checked through the document's history. The last test
 * skips the commands and calls the edit functions directly on a world, because it needs to plant
 * parents and room ids itself.
 */
import { describe, expect, test } from 'vitest';
import { createTestOffice, TEST_OFFICE } from '#rules/office/test-office.ts';
import {
  anEntity,
  at,
  aWall,
  bareOffice,
  GROUND,
  posed,
  startBuilding,
} from '#rules/office/testing/fixtures.ts';
import { near } from '#rules/office/testing/near.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import { findById } from './entities.ts';
import { duplicateObject, transformObject } from './object-edits.ts';
import { validatePlacement } from './placement-rules.ts';

/** A desk of 2 × 1 m at the origin, and a wall along z at x = 5 from z = -2 to 2. */
function furnished(...more: WorldEntity[]) {
  // The wall starts at z = -2, so a point at z = 1 lies 3 m along it. The picture tests rely on
  // that start.
  const walls = [aWall({ start: at(5, -2), end: at(5, 2) })];
  return bareOffice({ walls, entities: [anEntity('Desk'), ...more] });
}

/**
 * Positions are in world coordinates even for something with a parent: 0.75 is the height of the
 * desk's top, not a distance above it.
 */
const mugOnDesk = () =>
  anEntity('mug', { assetId: 'mug', parentId: 'Desk', transform: posed(at(0.5, 0.25, 0.75)) });
const crate = (id: string, x: number, z = 0) =>
  anEntity(id, { assetId: 'crate', transform: posed(at(x, z)) });

describe('placing', () => {
  // The desk reaches x = 1, so a second one at x = 2 just touches it and passes, while 1.98
  // overlaps by 2 cm. A yaw of 80 snaps to 90, which turns the long side away and leaves room at
  // 1.6. A height of 0.41 is just past the 0.4 m that counts as the same level. The crate cannot
  // stand on surfaces, so its `on` is ignored and it is judged as a floor object.
  test.each([
    { asset: 'desk', point: at(2, 0) },
    { asset: 'desk', point: at(1.98, 0), reason: 'Overlaps Desk' },
    { asset: 'desk', point: at(1.6, 0), yaw: 80 },
    { asset: 'desk', point: at(0, 0, 0.41) },
    { asset: 'desk', point: at(8.9, 5), reason: 'Keep the object inside the floor' },
    { asset: 'chair', point: at(0, -0.5) },
    { asset: 'arch', point: at(5, 0) },
    { asset: 'lamp', point: at(0, 0) },
    { asset: 'lamp', point: at(5, 0), reason: 'Overlaps a wall' },
    { asset: 'mug', point: at(0.95, 0.45), on: 'Desk' },
    {
      asset: 'mug',
      point: at(0.96, 0),
      on: 'Desk',
      reason: 'Keep the object on its parent surface',
    },
    { asset: 'mug', point: at(3, 3), reason: 'Place this object on a desk or table' },
    { asset: 'crate', point: at(0, 0), on: 'Desk', reason: 'Overlaps Desk' },
    { asset: 'picture', point: at(3.8, 0), reason: 'Place this object against a wall' },
    { asset: 'picture', point: at(5, 2.1), reason: 'Place this object against a wall' },
    { asset: 'pendant', point: at(0, 0), floor: 'attic', reason: 'Unknown floor' },
  ])('$asset at $point: $reason', ({ asset, point, floor = GROUND, yaw, on, reason }) => {
    // A row without a reason expects undefined, which means that the place is allowed.
    expect(startBuilding(furnished()).commands.placement(asset, point, floor, yaw, on).reason).toBe(
      reason,
    );
  });

  // Planning cannot produce these entities: it throws for an unknown asset and sets a parent only
  // if that exists and the asset may stand on surfaces. They are therefore handed to the validator
  // directly.
  test.each([
    [{ assetId: 'sold-out' }, 'Asset not installed'],
    [{ parentId: 'gone' }, 'Surface no longer exists'],
    [{ parentId: 'Desk' }, 'This asset cannot be placed on a surface'],
  ])('an object with %j: %s', (fields, reason) => {
    expect(
      validatePlacement(startBuilding(furnished()).office.current, anEntity('a', fields)),
    ).toBe(reason);
  });

  // The picture ends 0.12 m from the wall's centre line, on the side that was pointed at: 4.5
  // gives 4.88 with side 1, and 5.5 gives 5.12 with side -1. The mug gets its height from the
  // desk, the pendant from the ceiling.
  test.each([
    { asset: 'chair', point: at(3, 3), yaw: 90, position: at(3, 3), turned: 270 },
    { asset: 'mug', point: at(0, 0), on: 'Desk', position: at(0, 0, 0.75) },
    { asset: 'pendant', point: at(0, 0), position: at(0, 0, 2.5) },
    {
      asset: 'picture',
      point: at(4.5, 1),
      position: at(4.88, 1, 1.5),
      turned: 90,
      properties: { wallId: 'wall', wallOffset: 3, wallSide: 1 },
    },
    {
      asset: 'picture',
      point: at(5.5, 1),
      position: at(5.12, 1, 1.5),
      turned: -90,
      properties: { wallSide: -1 },
    },
  ])(
    '$asset lands at $position',
    ({ asset, point, yaw, on, position, turned = 0, properties = {} }) => {
      const { commands, entity } = startBuilding(furnished());
      const placed = entity(commands.place(asset, point, GROUND, yaw, on));
      expect(placed.transform.position).toEqual(near(position));
      expect(placed).toMatchObject({ transform: { rotation: { y: turned } }, properties });
      expect(placed.parentId).toBe(on);
    },
  );

  // The callback runs after the edit has gone through. The second crate is refused by the rules
  // and the piano while planning, so neither reaches it.
  test('only what was really placed is counted', () => {
    const counted: string[] = [];
    const { commands } = startBuilding(furnished(), (assetId) => counted.push(assetId));
    commands.place('crate', at(3, 3), GROUND);
    expect(() => commands.place('crate', at(3, 3), GROUND)).toThrow('Overlaps crate');
    expect(() => commands.place('piano', at(3, 3), GROUND)).toThrow('Unknown asset: piano');
    expect(counted).toEqual(['crate']);
  });
});

describe('moving', () => {
  test('what stands on a desk turns, stretches and travels with it', () => {
    const { commands, entity } = startBuilding(furnished(mugOnDesk()));
    // The mug's offset from the desk is (0.5, 0.25). Doubling x gives (1, 0.25), the quarter turn
    // makes that (0.25, -1), and from (-4, -4) it ends at (-3.75, -5). Its height doubles from
    // 0.75 to 1.5.
    commands.transform('Desk', {
      ...posed(at(-4, -4), 45, { x: 2, y: 2, z: 1 }),
      rotation: { x: 9, y: 45, z: 9 },
    });
    // The yaw of 45 snaps up to 90, and the tilts of 9 are dropped.
    expect(entity('Desk').transform.rotation).toEqual({ x: 0, y: 90, z: 0 });
    expect(entity('mug').transform).toEqual({
      ...posed(at(0, 0), 90),
      position: near(at(-3.75, -5, 1.5)),
    });
  });

  test('an overlap from before does not block, a new one does', () => {
    // The desk spans x = -1 to 1, so it already cuts into the crate at 1 and may even move deeper
    // into it. The crate at -2 is clear at first and is hit only by the second move.
    const { commands } = startBuilding(furnished(crate('old', 1), crate('new', -2)));
    commands.transform('Desk', posed(at(0.2, 0)));
    expect(() => commands.transform('Desk', posed(at(-1, 0)))).toThrow('Overlaps new');
  });
});

describe('what hangs on a wall', () => {
  /** A picture on the room's side of the wall at x = 5, and a second wall that meets it. */
  function gallery() {
    const world = furnished();
    // This wall ends at (5, 2), where the first one ends too, so a picture can change over from
    // one to the other.
    world.walls.push(aWall({ id: 'north', start: at(-5, 2), end: at(5, 2) }));
    const building = startBuilding(world);
    const id = building.commands.place('picture', at(4.5, 0), GROUND);
    return { ...building, id };
  }

  // The picture is 1 m wide, so past the end at z = -2 its centre is held at -1.5. When the wanted
  // point lies in the middle of its own wall, it keeps the side it was on.
  test.each([
    { to: 'along it, into its middle', wanted: at(5, 1, 1.8), lands: at(4.88, 1, 1.8), faces: 90 },
    { to: 'past its end', wanted: at(4.88, -2.4, 1.5), lands: at(4.88, -1.5, 1.5), faces: 90 },
    { to: 'a little off it', wanted: at(4.3, 0, 1.5), lands: at(4.88, 0, 1.5), faces: 90 },
    { to: 'its far side', wanted: at(5.12, 0, 1.5), lands: at(5.12, 0, 1.5), faces: -90 },
    { to: 'another wall', wanted: at(0, 1.5, 1.5), lands: at(0, 1.88, 1.5), faces: 0 },
    { to: 'the middle of another', wanted: at(0, 2, 1.5), lands: at(0, 1.88, 1.5), faces: 0 },
  ])('stays on one when it is moved $to', ({ wanted, lands, faces }) => {
    const { commands, entity, id } = gallery();
    // The yaw of 180 is there to be ignored: the wall and its side decide which way the picture
    // faces.
    commands.transform(id, posed(wanted, 180));
    expect(entity(id).transform).toMatchObject({ position: near(lands), rotation: { y: faces } });
  });

  test('is copied along its wall, until that is full', () => {
    const { commands, entity, id } = gallery();
    const copy = () => entity(commands.duplicate({ kind: 'entity', id })).transform.position;
    // Both copies start from the same original at z = 0, which covers -0.5 to 0.5. The first free
    // spots are 1 and -1, after which only half a metre is left at each end.
    expect([copy(), copy()]).toEqual([near(at(4.88, 1, 1.5)), near(at(4.88, -1, 1.5))]);
    expect(copy).toThrow('No free space nearby');
  });
});

describe('duplicating', () => {
  // Directions are tried in the order +x, +z, -x, -z before the distance grows. With the first two
  // taken, the copy lands on the third.
  test.each([
    { taken: [], lands: at(0.5, 5) },
    { taken: [at(0.5, 5), at(0, 5.5)], lands: at(-0.5, 5) },
  ])('a copy lands at $lands', ({ taken, lands }) => {
    const others = taken.map(({ x, z }, index) => crate(`other-${index}`, x, z));
    const { commands, entity } = startBuilding(furnished(crate('Crate', 0, 5), ...others));
    expect(entity(commands.duplicate({ kind: 'entity', id: 'Crate' }))).toMatchObject({
      name: 'Crate copy',
      transform: { position: lands },
    });
  });

  test('copies of what stands on it stand on the copy, in one undo step', () => {
    const spoon = { ...mugOnDesk(), id: 'spoon', parentId: 'mug' };
    // The spoon is listed before the mug that it stands on, so a copy meets the child before its
    // parent. Parent ids can only be mapped once all copies have their ids.
    const { commands, entity, office } = startBuilding(furnished(spoon, mugOnDesk()));
    const copies = commands.descendants(commands.duplicate({ kind: 'entity', id: 'Desk' }) ?? '');
    // The desk is 1 m deep, so the first free shift is 1 m along z, and everything on it moves
    // from z = 0.25 to 1.25.
    expect(copies.map((id) => entity(id).transform.position)).toEqual([
      at(0.5, 1.25, 0.75),
      at(0.5, 1.25, 0.75),
    ]);
    expect(commands.descendants('Desk')).toEqual(['mug', 'spoon']);
    office.history.undo();
    expect(office.current.entities).toHaveLength(3);
  });

  test('the copy of something on a desk stands there too', () => {
    const { commands, entity } = startBuilding(furnished(mugOnDesk()));
    const copy = entity(commands.duplicate({ kind: 'entity', id: 'mug' }));
    expect(copy.parentId).toBe('Desk');
    expect(copy.transform.position.y).toBe(0.75);
  });

  // The farthest shift tried is 15 × 0.5 = 7.5 m, half the object's width, so no copy can clear
  // the original.
  test('a hall-sized object finds no place', () => {
    const { commands } = startBuilding(
      bareOffice({ entities: [anEntity('a', { properties: { width: 15, depth: 15 } })] }),
    );
    expect(() => commands.duplicate({ kind: 'entity', id: 'a' })).toThrow('No free space nearby');
  });
});

test.each([
  { selection: { kind: 'entity', id: 'Desk' }, entities: ['gate'], portals: ['by-gate'] },
  { selection: { kind: 'wall', id: 'wall' }, entities: ['Desk', 'mug'], portals: ['by-mug'] },
] as const)(
  'removing $selection.id takes its dependants and their portals along',
  ({ selection, entities, portals }) => {
    // The mug depends on the desk through its parent, the gate on the wall through its `wallId`.
    // Each removal must take one and leave the other.
    const world = furnished(mugOnDesk(), anEntity('gate', { properties: { wallId: 'wall' } }));
    world.portals = ['mug', 'gate'].map((id) => ({
      id: `by-${id}`,
      entityId: id,
      targetSpawnId: 'entrance',
    }));
    const { commands, office } = startBuilding(world);
    commands.remove(selection);
    expect(office.current.entities.map(({ id }) => id)).toEqual(entities);
    expect(office.current.portals.map(({ id }) => id)).toEqual(portals);
  },
);

test('an object belongs to the room that it was moved or copied to, with all that stands on it', () => {
  const world = createTestOffice();
  const desk = findById(world.entities, 'desk-1');
  const chair = findById(world.entities, 'chair-1');
  // Narrows both types, and fails with a clear sentence if the fixture no longer has these ids.
  if (!desk || !chair) throw new Error('The test office has changed.');
  chair.parentId = desk.id;
  const rooms = (...ids: string[]) => ids.map((id) => findById(world.entities, id)?.roomId);

  // This point lies in no room, so the old room id must be deleted from the desk and from the
  // chair that stands on it.
  transformObject(world, desk.id, { ...desk.transform, position: { x: 3, y: 0, z: -3.5 } });
  expect(rooms(desk.id, chair.id)).toEqual([undefined, undefined]);
  // A false room id on the source shows that the copy takes its room from where it lands and does
  // not inherit one.
  desk.roomId = 'meeting';
  duplicateObject(world, desk, 'copy');
  expect(rooms('copy')).toEqual([undefined]);
  transformObject(world, desk.id, { ...desk.transform, position: { x: -1.8, y: 0, z: 1 } });
  expect(rooms(desk.id, chair.id)).toEqual([TEST_OFFICE.openRoomId, TEST_OFFICE.openRoomId]);
});

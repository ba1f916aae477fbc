/*
 * Checks edits to walls, rooms and floors by running commands on a small office and comparing the
 * document with coordinates worked out by hand. The office is a bare floor of 20 × 20 m around (0,
 * 0), in many tests with one furnished room on it. A table of refusals that must leave no trace
 * comes first. The groups after it follow what an edit does to the doors, objects and entry points
 * that depend on the edited part.
 */
import { describe, expect, test } from 'vitest';
import { floorAreaSize, floorAreas } from '#rules/office/geometry/floor-geometry.ts';
import {
  anEntity,
  at,
  aWall,
  bareOffice,
  GROUND,
  posed,
  ROOM_OPTIONS,
  startBuilding,
} from '#rules/office/testing/fixtures.ts';
import { near } from '#rules/office/testing/near.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';

/** A room from (0, 0) to (4, 4), with a desk in it and a picture on its far wall. */
function withRoom() {
  const building = startBuilding();
  const { commands } = building;
  // The far corner is given first, yet the walls are numbered from (0, 0): wall 0 along z = 0,
  // wall 1 along x = 4, wall 2 along z = 4 and wall 3 along x = 0. Wall 2 therefore runs
  // backwards, from x = 4 to x = 0.
  const roomId = commands.room(at(4, 4), at(0, 0), GROUND, ROOM_OPTIONS);
  return {
    ...building,
    roomId,
    farWallId: `${roomId}-wall-2`,
    deskId: commands.place('desk', at(2.5, 2), GROUND),
    pictureId: commands.place('picture', at(1, 3.8), GROUND),
  };
}

/**
 * `x` and `z` are the middle of the rectangle, not a corner: `bounds(2, 2, 4, 4)` covers 0 to 4
 * both ways.
 */
const bounds = (x: number, z: number, width: number, depth: number) => ({
  bounds: { x, z, width, depth },
});

// The inputs lie close to the limits. The wall from (5, 5) to (5.4, 5.3) measures 0.5 m
// diagonally, but only 0.4 m once it is straightened along x. The piece at x = 490 to 491 would
// make a floor that starts at -10 reach 501 m.
test.each<[string, (room: ReturnType<typeof withRoom>) => unknown]>([
  [
    'Keep walls inside the floor',
    ({ commands }) => commands.wall(at(5, 5), at(9.95, 5), GROUND, 'oak'),
  ],
  [
    'Wall must be at least 0.5 meters long',
    ({ commands }) => commands.wall(at(5, 5), at(5.4, 5.3), GROUND, 'oak'),
  ],
  [
    'Wall is too short for its door. Move or remove the door first.',
    ({ commands, roomId }) => commands.updateWall(`${roomId}-wall-0`, { end: at(2.5, 0) }),
  ],
  [
    'Wall is too short for picture',
    ({ commands, farWallId }) => commands.updateWall(farWallId, { end: at(3, 4) }),
  ],
  ['Click close to a wall to insert a door', ({ commands }) => commands.door(at(2, 0.9), GROUND)],
  ['walls.0: Door openings overlap', ({ commands }) => commands.door(at(1.5, 0.1), GROUND)],
  [
    'Rooms need at least 2.5 × 2.5 m',
    ({ commands }) => commands.room(at(5, 5), at(9, 7.4), GROUND, ROOM_OPTIONS),
  ],
  [
    'Rooms need at least 2.5 × 2.5 m',
    ({ commands, roomId }) => commands.updateRoom(roomId, bounds(2, 2, 2.4, 4)),
  ],
  [
    'Room must fit inside the floor',
    ({ commands }) => commands.room(at(5, 5), at(9.9, 9), GROUND, ROOM_OPTIONS),
  ],
  [
    'Room overlaps an existing room',
    ({ commands }) => commands.room(at(3.9, 0), at(8, 4), GROUND, ROOM_OPTIONS),
  ],
  [
    'Room is too small for desk',
    ({ commands, roomId }) => commands.updateRoom(roomId, bounds(2, 2, 3, 4)),
  ],
  [
    'Draw at least 1 × 1 m of floor',
    ({ commands }) => commands.editFloorShape(GROUND, 'add', at(0, 0), at(5, 0.9)),
  ],
  ['Unknown floor', ({ commands }) => commands.editFloorShape('attic', 'add', at(0, 0), at(5, 5))],
  [
    'A floor keeps at least one area',
    ({ commands }) => commands.editFloorShape(GROUND, 'erase', at(-10, -10), at(10, 10)),
  ],
  [
    'A floor stays within 500 × 500 m',
    ({ commands }) => commands.editFloorShape(GROUND, 'add', at(490, 0), at(491, 1)),
  ],
])('"%s" changes nothing', (sentence, act) => {
  const room = withRoom();
  const before = room.office.snapshot();
  // `toThrow` with a plain string would accept any message that contains it; the matcher demands
  // the whole sentence.
  expect(() => act(room)).toThrow(expect.objectContaining({ message: sentence }));
  // An edit may have altered part of the document before it fails, so the entire state is
  // compared.
  expect(room.office.current).toEqual(before);
});

describe('walls', () => {
  test('are drawn along the larger movement and copied a metre further, with doors of their own', () => {
    const { commands, wall } = startBuilding();
    // The movement is 3 along x and 1 along z, so the wall follows x and ends at (3, 0); the
    // height of 5 is not kept either.
    const id = commands.wall(at(0, 0), at(3, 1, 5), GROUND, 'glass');
    expect(wall(id)).toMatchObject({ name: 'Glass partition', end: at(3, 0) });
    commands.door(at(1, 0.3), GROUND);
    expect(wall(commands.duplicate({ kind: 'wall', id }))).toMatchObject({
      start: at(0, 1),
      end: at(3, 1),
      doors: [{ offset: 1 }],
    });
  });

  test('may not bridge a hole in the floor', () => {
    const { commands } = startBuilding();
    commands.editFloorShape(GROUND, 'erase', at(1, -1), at(2, 1));
    // Both ends stand on floor and only the stretch from x = 1 to 2 is missing, so a check of the
    // ends alone would let this wall through.
    expect(() => commands.wall(at(0, 0), at(3, 0), GROUND, 'oak')).toThrow(
      'Keep walls inside the floor',
    );
  });

  test('with rooms in a row, a door goes into the wall that was clicked', () => {
    const { commands } = withRoom();
    const neighbour = commands.room(at(4, 0), at(8, 4), GROUND, ROOM_OPTIONS);
    // The far walls of both rooms lie on the line z = 4, and the click is 0.1 from that line. Only
    // the position along it, 6 between 4 and 8, tells which wall is meant.
    expect(commands.door(at(6, 4.1), GROUND)).toBe(`${neighbour}-wall-2`);
  });

  test('a door takes along what hangs in its way, and nothing beside it', () => {
    const { commands, office, pictureId } = withRoom();
    const hangs = () => office.current.entities.some(({ id }) => id === pictureId);
    // The picture hangs at x = 1. A door at 3 leaves it alone, while the one at 1.4 needs its
    // place.
    commands.door(at(3, 3.9), GROUND);
    expect(hangs()).toBe(true);
    commands.door(at(1.4, 3.9), GROUND);
    expect(hangs()).toBe(false);
  });

  test('a picture that was moved follows its wall from there, also when that grows thicker', () => {
    const { commands, entity, pictureId, farWallId } = withRoom();
    commands.transform(pictureId, { ...entity(pictureId).transform, position: at(3, 3.85, 2) });
    // The wall starts at x = 4, so the picture at x = 3 sits a quarter of the way along its 4 m.
    // On the new length of 8 m a quarter is 2 m, which gives x = 2.
    commands.updateWall(farWallId, { end: at(-4, 4) });
    expect(entity(pictureId).transform.position).toEqual(near(at(2, 3.88, 2)));
    // Half of 0.34 is 0.17, and the picture ends up 0.22 from the wall's middle line, so it keeps
    // 0.05 in front of the surface.
    commands.updateWall(farWallId, { thickness: 0.34 });
    expect(entity(pictureId).transform.position).toEqual(near(at(2, 3.78, 2)));
  });

  test('a turned wall turns its shelf and what stands on it', () => {
    const shelf = anEntity('shelf', {
      assetId: 'picture',
      properties: { wallId: 'wall' },
      transform: posed(at(1, 0.12, 1), 180),
    });
    const mug = anEntity('mug', { parentId: 'shelf', transform: posed(at(1.3, 0.12, 1.2)) });
    const { commands, entity } = startBuilding(
      bareOffice({ walls: [aWall()], entities: [shelf, mug] }),
    );
    // The end is straightened to x = 0, so the wall now runs along z and the shelf stands 0.12
    // beside it.
    commands.updateWall('wall', { end: at(1, 4) });
    expect(entity('shelf').transform).toMatchObject({
      position: near(at(-0.12, 1, 1)),
      rotation: { y: 90 },
    });
    // The shelf turned from 180 to 90 degrees, so the mug turns by -90 as well. Its 0.3 m along x
    // become 0.3 m along z, and it stays 0.2 above the shelf.
    expect(entity('mug').transform).toMatchObject({
      position: near(at(-0.12, 1.3, 1.2)),
      rotation: { y: -90 },
    });
  });
});

describe('rooms', () => {
  test('come with a door in the near edge and an entry point behind it', () => {
    const { office, roomId, entity, deskId } = withRoom();
    const { walls, spawnPoints, zones } = office.current;
    expect(walls.map(({ start, doors }) => [start, doors.map(({ offset }) => offset)])).toEqual([
      [at(0, 0), [2]],
      [at(4, 0), []],
      [at(4, 4), []],
      [at(0, 4), []],
    ]);
    // The office brings an entry point of its own at index 0. The room's lies one metre behind the
    // door, which is in the middle of wall 0.
    expect(spawnPoints[1]).toMatchObject({ id: `spawn-${roomId}`, position: at(2, 1) });
    expect(zones).toMatchObject([{ roomId, type: 'meeting' }]);
    expect(entity(deskId).roomId).toBe(roomId);
  });

  test('stretch their walls, doors, pictures and entry, but only shift their furniture', () => {
    const { commands, office, roomId, entity, deskId, pictureId } = withRoom();
    // The corner at (0, 0) stays, the width doubles and the depth grows by half.
    const larger = bounds(4, 3, 8, 6);
    commands.updateRoom(roomId, larger);
    const { rooms, walls, spawnPoints, zones } = office.current;
    expect([rooms[0], zones[0], spawnPoints[1]]).toMatchObject([
      { ...larger, entry: at(4, 1.5) },
      larger,
      { position: at(4, 1.5) },
    ]);
    expect(walls[0]).toMatchObject({ end: at(8, 0), doors: [{ offset: 4 }] });
    // The picture goes from x = 1 to 2 with its wall and stays 0.12 in front of the wall, now at z
    // = 6. The desk moves by (2, 1), as the room's middle does from (2, 2) to (4, 3).
    expect(entity(pictureId).transform.position).toEqual(near(at(2, 5.88, 1.5)));
    expect(entity(deskId).transform.position).toEqual(at(4.5, 3));
  });

  test('may share an edge but not grow into each other', () => {
    const { commands, roomId } = withRoom();
    commands.room(at(4, 0), at(8, 4), GROUND, ROOM_OPTIONS);
    commands.updateRoom(roomId, { name: 'Renamed' });
    // Five metres around x = 2 reach to 4.5, half a metre into the neighbour that begins at 4.
    expect(() => commands.updateRoom(roomId, bounds(2, 2, 5, 4))).toThrow(
      'Room overlaps another room',
    );
  });

  test('are neither drawn nor left without a name', () => {
    const { commands, roomId } = withRoom();
    const nameless = { ...ROOM_OPTIONS, name: '' };
    expect(() => commands.room(at(4, 0), at(8, 4), GROUND, nameless)).toThrow('needs a name');
    expect(() => commands.updateRoom(roomId, { name: ' ' })).toThrow('needs a name');
  });

  test('leave their furniture and entry point behind when removed', () => {
    const { commands, office, roomId, deskId } = withRoom();
    commands.remove({ kind: 'room', id: roomId });
    // `toMatchObject` compares the length of arrays, so one entity means that the picture went
    // with its wall, and two empty objects mean that both entry points are still there.
    expect(office.current).toMatchObject({
      rooms: [],
      walls: [],
      zones: [],
      entities: [{ id: deskId }],
      spawnPoints: [{}, {}],
    });
  });
});

describe('floors', () => {
  test('a piece near the rim joins the floor; edge and shape can be set and dropped', () => {
    const { commands, office } = startBuilding();
    const floors = () => office.current.floors;
    // Set before the piece is added, to see that drawing keeps the chosen edge.
    commands.setFloorEdge(GROUND, 'stone');
    commands.editFloorShape(GROUND, 'add', at(10.6, 0), at(12, 2));
    // The piece starts 0.6 m off the rim and is pulled to x = 10, so it adds 2 × 2 m to the 400.
    expect(floorAreaSize(floors().flatMap(floorAreas))).toBe(404);
    expect(floors()[0]?.shape?.edge).toBe('stone');
    commands.resetFloorShape(GROUND);
    expect(floors().flatMap(floorAreas)).toEqual([{ x: 1, z: 0, width: 22, depth: 20 }]);
  });

  test('the 121st piece is one too many', () => {
    const { commands } = startBuilding();
    // Islands of 1 m with 2 m between them stay separate. The floor itself is the first piece, so
    // 119 islands make 120.
    const addIsland = (index: number) =>
      commands.editFloorShape(GROUND, 'add', at(20 + index * 3, 0), at(21 + index * 3, 1));
    for (let index = 0; index < 119; index++) addIsland(index);
    expect(() => addIsland(119)).toThrow('This floor has too many pieces. Join some of them');
  });

  test('beside a room can be cut away, and then all of it once the room is gone', () => {
    const { commands, office, roomId, deskId } = withRoom();
    // The cut runs exactly along wall 1, which then stands on the rim; renaming the room and
    // thickening that wall must still be accepted.
    commands.editFloorShape(GROUND, 'erase', at(4, -10), at(10, 10));
    commands.updateRoom(roomId, { name: 'Annex' });
    commands.updateWall(`${roomId}-wall-1`, { color: '#aa3333', thickness: 0.2 });
    commands.remove({ kind: 'room', id: roomId });
    commands.remove({ kind: 'entity', id: deskId });
    // The room's entry point outlived the room, but nothing leads to it, so it disappears with the
    // floor instead of blocking the cut.
    commands.editFloorShape(GROUND, 'erase', at(0, 0), at(4, 4));
    expect(office.current.spawnPoints).toHaveLength(1);
  });

  const roomed = withRoom();
  const { rooms } = roomed.office.current;
  // This lies 0.2 m beyond the hole that ends at x = 2, which is less than the margin of 0.3 an
  // entry point needs.
  const spawn = { id: 'side', floorId: GROUND, position: at(2.2, 0), rotation: 0 };

  // Where several things would be stranded, the room is named before its wall. The desk at x = 2.9
  // has its middle on the floor but its footprint over the hole. The last entry point is reported
  // only because a portal leads to it; unused, it would be dropped.
  test.each<[Partial<WorldDocument>, string, string]>([
    [{ rooms, walls: [aWall()] }, 'Studio', 'الاستوديو'],
    [{ walls: [aWall({ start: at(-3, 0) })] }, 'Wall', 'جدار'],
    [
      {
        rooms: rooms.map((room) => ({ ...room, ...bounds(6, 6, 3, 3) })),
        walls: [aWall({ roomId: roomed.roomId })],
      },
      'Wall',
      'جدار الاستوديو',
    ],
    [{ entities: [anEntity('Mine', { transform: posed(at(2.9, 0)) })] }, 'Mine', 'مكتب'],
    [{ entities: [anEntity('Arch', { assetId: 'arch' })] }, 'Arch', 'Arch'],
    [{ spawnPoints: [{ ...spawn, id: 'entrance' }] }, 'The entry point', ''],
    [
      {
        spawnPoints: [...bareOffice().spawnPoints, spawn],
        entities: [anEntity('Hung', { properties: { wallId: 'x' } })],
        portals: [{ id: 'lift', entityId: 'Hung', targetSpawnId: spawn.id }],
      },
      'An entry point',
      '',
    ],
  ])('erasing names what it would strand (%#)', (fields, name, nameAr) => {
    const { commands } = startBuilding(bareOffice(fields));
    expect(() => commands.editFloorShape(GROUND, 'erase', at(-1, -1), at(2, 1))).toThrow(
      expect.objectContaining({ message: `${name} would be off the floor`, nameAr }),
    );
  });
});

// The small office that tests use and that the sample company owns. Seen from above, z upward:
//
//    4.5          +--- screen ---+     "meeting": x 0.5 to 5.5, z 0 to 4.5, for four people
//        desks    |    table     |     its door at (3, 0)
//    0   chairs   +---- door ----+
//                  entrance (1.5, -1.5)
//   -5                       plant     the floor: x -6 to 6, z -5 to 5

import { worldDocumentSchema } from './format/world-validation.ts';
import { layOutRoom } from './space/room-layout.ts';
import type {
  EntityType,
  Interaction,
  WorldDocument,
  WorldEntity,
  WorldRoom,
} from './world-document.ts';

/**
 * Ids by which tests find parts of the office. The meeting room's door and spawn point come whole
 * from `layOutRoom`, so `doorId` and `meetingSpawnId` are not passed in below.
 */
export const TEST_OFFICE = {
  floorId: 'ground',
  openRoomId: 'open-area',
  meetingRoomId: 'meeting',
  doorId: 'door-meeting',
  screenId: 'meeting-screen',
  entranceSpawnId: 'entrance',
  desksSpawnId: 'spawn-open-area',
  meetingSpawnId: 'spawn-meeting',
} as const;

/**
 * What differs from one kind of furniture to the next; `place` adds the position and the fields
 * that are the same for all.
 */
interface Furniture {
  entityType: EntityType;
  assetId: string;
  name: string;
  /** The size is stated so that it also holds where the furniture pack is not loaded. */
  properties: Record<string, unknown>;
  /**
   * Left out, the piece keeps the empty list that `place` sets first.
   */
  interactions?: Interaction[];
}

const { floorId, openRoomId, meetingRoomId } = TEST_OFFICE;

const DESK: Furniture = {
  entityType: 'desk',
  assetId: 'VK-DK-001',
  name: 'Desk',
  properties: { width: 1.6, depth: 0.8 },
};
/**
 * Tests pick out the seats by the `sit` interaction, not by the entity type.
 */
const CHAIR: Furniture = {
  entityType: 'seat',
  assetId: 'VK-SE-001',
  name: 'Chair',
  properties: { width: 0.62, depth: 0.64 },
  interactions: ['sit'],
};
const TABLE: Furniture = {
  entityType: 'table',
  assetId: 'VK-TB-010',
  name: 'Meeting table',
  properties: { width: 2.6, depth: 1.1 },
};
/**
 * Besides the size, the properties carry the text for the screen. At 0.2 m deep and placed at z
 * 4.3 it ends at z 4.4, just short of the room's edge at 4.5.
 */
const SCREEN: Furniture = {
  entityType: 'screen',
  assetId: 'VK-TC-001',
  name: 'Meeting screen',
  properties: { width: 1.5, depth: 0.2, title: 'Welcome', subtitle: 'Velkari' },
  interactions: ['screen'],
};
const PLANT: Furniture = {
  entityType: 'plant',
  assetId: 'VK-PL-001',
  name: 'Plant',
  properties: { width: 0.64, depth: 0.64 },
};

/** A new document at every call, so that callers may change it. */
export function createTestOffice(fields: Partial<WorldDocument> = {}): WorldDocument {
  // Bounds are a centre and a size: x 3 with width 5 gives 0.5 to 5.5. Room, walls, zone and spawn
  // point all come from this one call, so they describe the same rectangle.
  const meeting = layOutRoom(
    { id: meetingRoomId, floorId, bounds: { x: 3, z: 2.25, width: 5, depth: 4.5 }, elevation: 0 },
    {
      name: 'Meeting Room',
      nameAr: 'قاعة اجتماعات',
      type: 'meeting',
      material: 'glass',
      color: '#dcd5c7',
      capacity: 4,
    },
  );
  // Built once, because its bounds also serve the zone and its entry the spawn point.
  const open = openArea();
  // Parsing fills in the defaults and throws when the document breaks the schema, also when the
  // cause lies in the caller's `fields`. These are spread last and replace whole top-level fields
  // without merging: passing `rooms: []` drops both rooms but leaves the walls, zones and
  // furniture that refer to them.
  return worldDocumentSchema.parse({
    worldId: 'test-office',
    companyId: 'sample',
    name: 'Small office',
    version: 1,
    schemaVersion: '1.1.0',
    coordinateSystem: { up: 'Y', handedness: 'left', units: 'meters', rotation: 'degrees' },
    environment: {
      background: '#dfe5dd',
      sky: { color: '#dfe5dd' },
      fog: { color: '#dfe5dd', density: 0 },
    },
    lighting: { ambient: 3, sun: 1.45, direction: { x: 0.64, y: -0.72, z: 0.16 } },
    companyTheme: {
      companyName: 'Velkari',
      companyLogo: '',
      primaryColor: '#233c40',
      secondaryColor: '#dcd5c7',
    },
    buildings: [{ id: 'house', name: 'House', floorIds: [floorId] }],
    floors: [
      {
        id: floorId,
        buildingId: 'house',
        name: 'Ground floor',
        level: 0,
        height: 3,
        elevation: 0,
        bounds: { x: 0, z: 0, width: 12, depth: 10 },
      },
    ],
    rooms: [
      open,
      { ...meeting.room, accent: '#8e968a', metadata: { floorMaterial: 'vkCarpetSage' } },
    ],
    // The wall behind the screen is solid.
    walls: meeting.walls.map((wall, index) =>
      index === 2 ? { ...wall, material: 'plaster' } : wall,
    ),
    zones: [
      {
        id: `zone-${openRoomId}`,
        floorId,
        roomId: openRoomId,
        type: 'department',
        bounds: open.bounds,
        metadata: {},
      },
      meeting.zone,
    ],
    entities: furniture(),
    characters: [],
    spawnPoints: [
      {
        id: TEST_OFFICE.entranceSpawnId,
        floorId,
        position: { x: 1.5, y: 0, z: -1.5 },
        rotation: 0,
      },
      {
        id: TEST_OFFICE.desksSpawnId,
        floorId,
        roomId: openRoomId,
        position: open.entry,
        rotation: 0,
      },
      meeting.spawnPoint,
    ],
    portals: [],
    navigation: [],
    settings: { defaultSpawnPoint: TEST_OFFICE.entranceSpawnId, gridSize: 0.5, maxPlayers: 25 },
    metadata: { floorMaterial: 'oakFloor' },
    ...fields,
  } satisfies WorldDocument);
}

/**
 * Covers x -5.5 to 0 and z -2.5 to 3.5, half a metre away from the meeting room. It is not
 * enclosed, so `builtWalls` adds no walls for it. The entry must stay clear of the furniture yet
 * within reach of a seat: it lies about 0.78 m from the footprint of `chair-1`.
 */
function openArea(): WorldRoom {
  return {
    id: openRoomId,
    floorId,
    name: 'Open area',
    nameAr: 'المساحة المفتوحة',
    type: 'workspace',
    bounds: { x: -2.75, z: 0.5, width: 5.5, depth: 6 },
    enclosed: false,
    accent: '#8e968a',
    capacity: 12,
    doors: [],
    entry: { x: -2.5, y: 0, z: -0.75 },
    permissions: { roles: [], public: true },
    metadata: { floorMaterial: 'vkCarpetGrey' },
  };
}

/**
 * The pieces stand close together without overlapping. A desk at z 1 begins at z 0.6, and its
 * chair at z 0.25 ends at 0.57, which leaves 0.03 m; the table and its chairs have the same gap.
 * Changing a size or a position can close it. `plant-2` stands outside both rooms and so names
 * none.
 */
function furniture(): WorldEntity[] {
  return [
    place('desk-1', DESK, { x: -1.8, z: 1, roomId: openRoomId }),
    place('chair-1', CHAIR, { x: -1.8, z: 0.25, roomId: openRoomId }),
    place('desk-2', DESK, { x: -3.5, z: 1, roomId: openRoomId }),
    place('chair-2', CHAIR, { x: -3.5, z: 0.25, roomId: openRoomId }),
    place('meeting-table', TABLE, { x: 3, z: 2.75, roomId: meetingRoomId }),
    place('meeting-chair-1', CHAIR, { x: 2.2, z: 1.85, roomId: meetingRoomId }),
    place('meeting-chair-2', CHAIR, { x: 3.8, z: 1.85, roomId: meetingRoomId }),
    place(TEST_OFFICE.screenId, SCREEN, { x: 3, z: 4.3, roomId: meetingRoomId }),
    place('plant-1', PLANT, { x: -4.9, z: 2.9, roomId: openRoomId }),
    place('plant-2', PLANT, { x: 5.2, z: -4.2 }),
  ];
}

/**
 * Nothing is turned or scaled, so the stated width runs along x and the depth along z.
 */
function place(
  id: string,
  piece: Furniture,
  { x, z, roomId }: { x: number; z: number; roomId?: string },
): WorldEntity {
  // The order matters: `piece` comes after the empty `interactions` and overrides them where it
  // has its own. Without a room the key is left out altogether instead of being set to undefined.
  return {
    id,
    floorId,
    ...(roomId && { roomId }),
    interactions: [],
    ...piece,
    transform: {
      position: { x, y: 0, z },
      rotation: { x: 0, y: 0, z: 0 },
      scale: { x: 1, y: 1, z: 1 },
    },
    collision: true,
    visible: true,
    permissions: { roles: [], public: true },
    tags: [],
  };
}

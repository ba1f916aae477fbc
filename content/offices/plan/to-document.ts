/*
 * Turns a drawn-up office plan into a world document that has passed the schema. The document
 * starts with its room list empty, since a room's entry depends on where the furniture ends up.
 * Pieces are first moved inside their rooms, then obstacles are gathered from the result, and only
 * then is each room described and given a free entry and a spawn point.
 */
import { worldDocumentSchema } from '#rules/office/format/world-validation.ts';
import { pointInRect } from '#rules/office/geometry/plane.ts';
import { findStandingSpot } from '#rules/office/space/standing-spot.ts';
import type {
  RoomType,
  WorldDocument,
  WorldRoom,
  WorldZone,
} from '#rules/office/world-document.ts';
import { SAGE } from './finishes.ts';
import { BUILDING_ID } from './floor-plan.ts';
import { obstaclesOf } from './obstacles.ts';
import { ENTRANCE_ID, type OfficePlan } from './office-plan.ts';
import type { RoomPlan } from './room-plan.ts';
import { tuckIn } from './tuck-in.ts';

const SKY = '#dfe5dd';
/** From the west, so that tops, left sides and right sides each get a tone of their own. */
const DAYLIGHT = { ambient: 3, sun: 1.45, direction: { x: 0.64, y: -0.72, z: 0.16 } };
const STANDING_GUESTS = 2;
const OPEN_AREA_PER_PERSON_M2 = 2;
const ENTRY_CLEARANCE_M = 0.5;
const FEWEST_PLAYERS = 25;

/**
 * Several room types share one zone type; the Record makes the compiler demand an entry for each
 * new room type.
 */
const ZONE_TYPES: Record<RoomType, WorldZone['type']> = {
  lobby: 'lobby',
  showroom: 'lobby',
  workspace: 'department',
  department: 'department',
  executive: 'department',
  meeting: 'meeting',
  training: 'meeting',
  focus: 'focus',
  social: 'social',
};

export function toDocument(plan: OfficePlan, templateId: string, name: string): WorldDocument {
  const floors = plan.floors.map(({ site }) => site.floor);
  const rooms = plan.floors.flatMap((floor) => floor.rooms);
  // Seats on all floors raise the player limit above its minimum: 18 seats still give 25, 40 seats
  // give 40.
  const seats = plan.entities.filter(({ interactions }) => interactions.includes('sit'));
  // Entities and portals are the plan's own arrays, so changes to them reach the plan. Spawn
  // points are copied, so those added per room do not.
  const world: WorldDocument = {
    worldId: `template-${templateId}`,
    companyId: 'velkari',
    name,
    version: 1,
    schemaVersion: '1.1.0',
    coordinateSystem: { up: 'Y', handedness: 'left', units: 'meters', rotation: 'degrees' },
    environment: { background: SKY, sky: { color: SKY }, fog: { color: SKY, density: 0 } },
    lighting: DAYLIGHT,
    companyTheme: {
      companyName: 'Velkari',
      companyLogo: '/brand/velkari-symbol-256.webp',
      primaryColor: '#2f5346',
      secondaryColor: '#dcd5c7',
    },
    buildings: [{ id: BUILDING_ID, name, floorIds: floors.map(({ id }) => id) }],
    floors,
    rooms: [],
    walls: rooms.flatMap(({ walls }) => [...walls.values()]),
    zones: rooms.map(toZone),
    entities: plan.entities,
    characters: [],
    spawnPoints: [...plan.spawnPoints],
    portals: plan.portals,
    navigation: [],
    settings: {
      defaultSpawnPoint: ENTRANCE_ID,
      gridSize: 0.5,
      maxPlayers: Math.max(FEWEST_PLAYERS, seats.length),
    },
    metadata: { templateId, floorMaterial: plan.look.finish, backgroundImage: plan.look.backdrop },
  };
  // Must come before the rooms are added: a piece moved later could stand on an entry already
  // chosen.
  for (const room of rooms) tuckIn(world, room);
  addRooms(world, rooms);
  return worldDocumentSchema.parse(world);
}

/** Last of all, because a room's entry is a spot that its furniture has left free. */
function addRooms(world: WorldDocument, rooms: RoomPlan[]): void {
  const obstacles = obstaclesOf(world);
  for (const room of rooms) {
    const { id, site, bounds } = room;
    const floorId = site.floor.id;
    // The search starts from the wanted entry and accepts a point only inside the room's bounds
    // and with clearance on its own floor.
    const entry = findStandingSpot(
      site.floor,
      room.wantedEntry,
      (point) => pointInRect(point, bounds) && obstacles.isFree(point, floorId, ENTRY_CLEARANCE_M),
    );
    if (!entry) throw new Error(`Nobody can stand at the entry of ${id}`);
    // The spawn point takes the same position as the entry, so both lead to one spot.
    world.rooms.push({ ...describeRoom(room), entry });
    world.spawnPoints.push({
      id: `spawn-${id}`,
      floorId,
      roomId: id,
      position: entry,
      rotation: 0,
    });
  }
}

function describeRoom({ id, site, bounds, outline }: RoomPlan): Omit<WorldRoom, 'entry'> {
  const enclosed = outline.door !== undefined;
  const showsName = outline.showsName ?? enclosed;
  // The site's list holds the pieces of the whole office, hence the match on room id.
  const seats = site.entities.filter(
    ({ roomId, interactions }) => roomId === id && interactions.includes('sit'),
  );
  // An open zone of 5 by 4 m has standing room for 10, so with 6 seats it holds the larger of 8
  // and 10. Enclosed, it would hold 8, as floor area then counts for nothing.
  const standingRoom = Math.floor((bounds.width * bounds.depth) / OPEN_AREA_PER_PERSON_M2);
  return {
    id,
    floorId: site.floor.id,
    name: outline.name[0],
    nameAr: outline.name[1],
    type: outline.type,
    bounds,
    enclosed,
    accent: SAGE.color,
    capacity: Math.max(seats.length + STANDING_GUESTS, enclosed ? 0 : standingRoom),
    doors: [],
    permissions: { roles: [], public: true },
    metadata: { floorMaterial: outline.finish, [enclosed ? 'nameSign' : 'floorLabel']: showsName },
  };
}

function toZone({ id, site, bounds, outline }: RoomPlan): WorldZone {
  const [name, nameAr] = outline.name;
  return {
    id: `zone-${id}`,
    floorId: site.floor.id,
    roomId: id,
    type: ZONE_TYPES[outline.type],
    bounds,
    metadata: { name, nameAr },
  };
}

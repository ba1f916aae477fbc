/*
 * Builds the records of a new rectangular room from its site and the chosen options: the room, its
 * zone, a spawn point and four walls. It only returns them; adding them to a document is left to
 * the caller. The records refer to each other by ids derived from the room's id, so that id must
 * be unique for the derived ones to be so.
 */
import { edgesOf } from '#rules/office/geometry/plane.ts';
import type {
  PlanRect,
  RoomType,
  SpawnPoint,
  WallDoor,
  WallMaterial,
  WorldRoom,
  WorldWall,
  WorldZone,
} from '#rules/office/world-document.ts';

export interface RoomOptions {
  name: string;
  nameAr: string;
  type: RoomType;
  material: WallMaterial;
  color: string;
  capacity: number;
}

export interface RoomSite {
  id: string;
  floorId: string;
  bounds: PlanRect;
  elevation: number;
}

export interface RoomLayout {
  room: WorldRoom;
  zone: WorldZone;
  spawnPoint: SpawnPoint;
  walls: WorldWall[];
}

/**
 * Spread into every wall laid out below, so a change here affects new rooms, not walls that
 * already exist.
 */
export const STANDARD_WALL = { height: 2.8, thickness: 0.14 } as const;
const STANDARD_DOOR = { width: 1.1, height: 2.2 } as const;
const ENTRY_INSET_M = 1;

/**
 * `offset` is measured in metres from the wall's start.
 */
export function standardDoor(id: string, offset: number): WallDoor {
  return { id, offset, ...STANDARD_DOOR };
}

/** An enclosed room, with a door in the middle of its edge of least z and the entry point behind it. */
export function layOutRoom(site: RoomSite, options: RoomOptions): RoomLayout {
  const { id, floorId, bounds, elevation } = site;
  const isMeeting = options.type === 'meeting';
  // Lies 1 m in from the door's wall, so the bounds must be deeper than that for the entry to fall
  // inside.
  const entry = { x: bounds.x, y: elevation, z: edgesOf(bounds).z0 + ENTRY_INSET_M };
  // Bounds and entry are copied for each record, so moving the zone or the spawn point later does
  // not shift the room as well.
  return {
    room: {
      id,
      floorId,
      name: options.name,
      nameAr: options.nameAr,
      type: options.type,
      bounds: { ...bounds },
      enclosed: true,
      accent: options.color,
      capacity: options.capacity,
      doors: [],
      entry,
      permissions: { roles: [], public: true },
      metadata: { floorMaterial: isMeeting ? 'carpetBlue' : 'oakFloor' },
    },
    zone: {
      id: `zone-${id}`,
      floorId,
      roomId: id,
      type: isMeeting ? 'meeting' : 'department',
      bounds: { ...bounds },
      metadata: {},
    },
    spawnPoint: { id: `spawn-${id}`, floorId, roomId: id, position: { ...entry }, rotation: 0 },
    walls: wallsAround(site, options),
  };
}

/** Each side begins where the one before ends, at the height `y`. */
export function sidesOf(bounds: PlanRect, y: number) {
  // Callers may rely on the order: the first side is the one of least z, and `wallsAround` puts
  // the door there.
  const { x0, x1, z0, z1 } = edgesOf(bounds);
  return [
    { side: 'south', start: { x: x0, y, z: z0 }, end: { x: x1, y, z: z0 } },
    { side: 'east', start: { x: x1, y, z: z0 }, end: { x: x1, y, z: z1 } },
    { side: 'north', start: { x: x1, y, z: z1 }, end: { x: x0, y, z: z1 } },
    { side: 'west', start: { x: x0, y, z: z1 }, end: { x: x0, y, z: z0 } },
  ] as const;
}

function wallsAround(
  { id, floorId, bounds, elevation: y }: RoomSite,
  options: RoomOptions,
): WorldWall[] {
  // Ids count from 0 and names from 1. The first side starts at x0, so half the width puts the
  // door in its middle: in a room 6 m wide, 3 m from the corner, in line with the entry point.
  return sidesOf(bounds, y).map(({ start, end }, index) => ({
    id: `${id}-wall-${index}`,
    floorId,
    roomId: id,
    name: `${options.name} wall ${index + 1}`,
    start,
    end,
    ...STANDARD_WALL,
    material: options.material,
    color: options.color,
    doors: index === 0 ? [standardDoor(`door-${id}`, bounds.width / 2)] : [],
  }));
}

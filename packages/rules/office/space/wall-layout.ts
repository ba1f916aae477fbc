// The walls of an office as they stand and block: the same for the scene and for the service.

import {
  type Footprint,
  toWorld,
  wallFrame,
  wallLength,
} from '#rules/office/geometry/footprint.ts';
import type {
  WallDoor,
  WorldDocument,
  WorldRoom,
  WorldWall,
} from '#rules/office/world-document.ts';
import type { Collider } from './collision-world.ts';
import { STANDARD_WALL, sidesOf } from './room-layout.ts';

/** Offsets along a wall, from its start. */
export interface WallSegment {
  from: number;
  to: number;
}

const MIN_SEGMENT_M = 0.01;
export const DOOR_LEAF_DEPTH_M = 0.08;
const LEGACY_DOOR = { maxWidth: 1.4, height: 2.2 };
const LEGACY_COLOUR = '#e5dece';

/** Older offices have enclosed rooms without walls of their own; these get four. */
export function builtWalls({ floors, rooms, walls }: WorldDocument): WorldWall[] {
  const walled = new Set(walls.map(({ roomId }) => roomId));
  const legacy = rooms
    .filter((room) => room.enclosed && !walled.has(room.id))
    .flatMap((room) => legacyWalls(room, floors.find(({ id }) => id === room.floorId)?.elevation));
  return [...legacy, ...walls];
}

function legacyWalls(room: WorldRoom, y = 0): WorldWall[] {
  return sidesOf(room.bounds, y).map(({ side, ...line }, index) => ({
    id: `${room.id}-legacy-${index}`,
    floorId: room.floorId,
    roomId: room.id,
    name: `${room.name} wall`,
    ...line,
    ...STANDARD_WALL,
    material: side === 'east' || side === 'west' ? 'glass' : 'plaster',
    color: LEGACY_COLOUR,
    doors: room.doors
      .filter((door) => door.side === side)
      .map(({ id, offset, width }) => ({
        id,
        // A room's door is counted from the middle of its side.
        offset: wallLength(line) / 2 + offset,
        width: Math.min(LEGACY_DOOR.maxWidth, width),
        height: LEGACY_DOOR.height,
      })),
  }));
}

/** The solid stretches between the door openings. */
export function wallSegments(wall: WorldWall): WallSegment[] {
  const openings = wall.doors
    .map(({ offset, width }) => ({ from: offset - width / 2, to: offset + width / 2 }))
    .sort((one, other) => one.from - other.from);
  const segments: WallSegment[] = [];
  let cursor = 0;
  for (const opening of openings) {
    segments.push({ from: cursor, to: opening.from });
    cursor = opening.to;
  }
  segments.push({ from: cursor, to: wallLength(wall) });
  return segments.filter(({ from, to }) => to - from >= MIN_SEGMENT_M);
}

export function wallColliders(wall: WorldWall): Collider[] {
  return wallSegments(wall).map(({ from, to }) => ({
    ...alongWall(wall, (from + to) / 2, to - from, wall.thickness),
    id: `${wall.id}:segment:${from}`,
    floorId: wall.floorId,
    enabled: true,
  }));
}

/** What the closed leaf takes up. */
export function doorFootprint(wall: WorldWall, door: WallDoor): Footprint {
  return alongWall(wall, door.offset, door.width, DOOR_LEAF_DEPTH_M);
}

function alongWall(wall: WorldWall, middle: number, width: number, depth: number): Footprint {
  const frame = wallFrame(wall);
  return { ...toWorld(frame, { x: middle, z: 0 }), width, depth, rotation: frame.rotation };
}

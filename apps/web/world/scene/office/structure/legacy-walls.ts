import { edgesOf, planarDistance } from '#world/model/plane.ts';
import type { WorldRoom, WorldWall } from '#world/model/world-document.ts';

export const DEFAULT_WALL = { height: 2.8, thickness: 0.14 };
export const DOOR_HEIGHT_M = 2.2;
const WIDEST_DOOR_M = 1.4;

/** Documents from before walls existed only say that a room is enclosed, and where its doors are. */
export function legacyWalls(room: WorldRoom, elevation: number): WorldWall[] {
  const { x0, x1, z0, z1 } = edgesOf(room.bounds);
  const corner = (x: number, z: number) => ({ x, y: elevation, z });
  const sides = [
    { side: 'south', material: 'plaster', start: corner(x0, z0), end: corner(x1, z0) },
    { side: 'east', material: 'glass', start: corner(x1, z0), end: corner(x1, z1) },
    { side: 'north', material: 'plaster', start: corner(x1, z1), end: corner(x0, z1) },
    { side: 'west', material: 'glass', start: corner(x0, z1), end: corner(x0, z0) },
  ] as const;
  return sides.map(({ side, material, start, end }, index) => ({
    ...DEFAULT_WALL,
    id: `${room.id}-legacy-${index}`,
    floorId: room.floorId,
    roomId: room.id,
    name: `${room.name} wall`,
    start,
    end,
    material,
    color: '#e5dece',
    doors: room.doors
      .filter((door) => door.side === side)
      .map(({ id, offset, width }) => ({
        id,
        // A room's doors count from the middle of their side, a wall's from its start.
        offset: planarDistance(start, end) / 2 + offset,
        width: Math.min(WIDEST_DOOR_M, width),
        height: DOOR_HEIGHT_M,
      })),
  }));
}

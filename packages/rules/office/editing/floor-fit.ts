/*
 * Finds what would be left without floor if a floor took a given outline, and names it in English
 * and Arabic. The floor is passed separately from the world, so an outline can be tried before it
 * is stored. Rooms are searched first, then walls, objects and entry points, and the search ends
 * at the first find.
 */
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { pointOnFloor, pointsOnFloor } from '#rules/office/geometry/floor-geometry.ts';
import { type Footprint, footprintCorners, wallLength } from '#rules/office/geometry/footprint.ts';
import type {
  WorldDocument,
  WorldEntity,
  WorldFloor,
  WorldRoom,
  WorldWall,
} from '#rules/office/world-document.ts';
import { colliderFootprints, findById, isWallMounted } from './entities.ts';

export interface OffFloorItem {
  name: string;
  /** Empty for entry points. */
  nameAr: string;
}

const WALL_SAMPLE_M = 0.5;
const ENTRY_MARGIN_M = 0.3;
const ARABIC_WALL = 'جدار';

/** The first room, wall, object or entry point that would not stand on the floor as it is given. */
export function findOffFloorItem(
  world: WorldDocument,
  floor: WorldFloor,
): OffFloorItem | undefined {
  // Items on other floors are skipped, as this outline says nothing about them.
  const findOff = <Item extends { floorId: string }>(
    items: readonly Item[],
    stands: (item: Item) => boolean,
  ) => items.find((item) => item.floorId === floor.id && !stands(item));

  const room = findOff(world.rooms, ({ bounds }) => liesOn(floor, { ...bounds, rotation: 0 }));
  if (room) return { name: room.name, nameAr: arabicName(room) };

  const wall = findOff(world.walls, (item) => wallOnFloor(floor, item));
  if (wall) {
    const owner = findById(world.rooms, wall.roomId);
    return { name: wall.name, nameAr: owner ? `${ARABIC_WALL} ${arabicName(owner)}` : ARABIC_WALL };
  }

  const entity = findOff(world.entities, (item) => objectOnFloor(floor, item));
  if (entity) {
    // With `||` an empty Arabic name also falls back to the entity's own.
    return { name: entity.name, nameAr: assetRegistry.get(entity.assetId)?.nameAr || entity.name };
  }

  const spawn = findOff(world.spawnPoints, ({ position }) => isEntryOnFloor(floor, position));
  if (!spawn) return undefined;
  const isDefault = spawn.id === world.settings.defaultSpawnPoint;
  return { name: isDefault ? 'The entry point' : 'An entry point', nameAr: '' };
}

export function isEntryOnFloor(floor: WorldFloor, position: { x: number; z: number }): boolean {
  return pointOnFloor(floor, position, ENTRY_MARGIN_M);
}

function wallOnFloor(floor: WorldFloor, wall: WorldWall): boolean {
  const { start, end } = wall;
  // A wall of 1.2 m gives 3 pieces and so 4 points, 0.4 m apart. At least one piece is needed, as
  // a wall without length would otherwise divide by zero.
  const pieces = Math.max(1, Math.ceil(wallLength(wall) / WALL_SAMPLE_M));
  for (let piece = 0; piece <= pieces; piece++) {
    const way = piece / pieces;
    const point = { x: start.x + (end.x - start.x) * way, z: start.z + (end.z - start.z) * way };
    if (!pointOnFloor(floor, point)) return false;
  }
  return true;
}

/** What stands on something or hangs on a wall is safe as long as its support is. */
function objectOnFloor(floor: WorldFloor, entity: WorldEntity): boolean {
  if (entity.parentId || isWallMounted(entity)) return true;
  const parts = entity.collision ? colliderFootprints(entity) : [];
  // `every` is true for an empty list, so an object without collider parts would pass anywhere;
  // its position is checked instead.
  if (parts.length === 0) return pointOnFloor(floor, entity.transform.position);
  return parts.every((part) => liesOn(floor, part));
}

function liesOn(floor: WorldFloor, footprint: Footprint): boolean {
  return pointsOnFloor(floor, footprintCorners(footprint), 0);
}

function arabicName(room: WorldRoom): string {
  return room.nameAr || room.name;
}

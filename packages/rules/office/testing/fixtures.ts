/*
 * Builds the small, complete objects that office tests start from, each with defaults that a test
 * overrides where it matters. Points and poses go into entities and walls, assets go into packs,
 * and `bareOffice` empties the sample office for tests that place things themselves.
 * `startBuilding` joins these: it registers the test furniture, opens a document for editing and
 * returns the commands together with lookups into the current state. Overrides replace whole
 * fields; nested objects are not merged.
 */
import { LEGACY_CHARACTER_PACK } from '#rules/avatar/legacy-pack.ts';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import type { AssetDefinition, PackDefinition } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { OfficeCommands } from '#rules/office/editing/office-commands.ts';
import { OfficeDocument } from '#rules/office/editing/office-document.ts';
import type { RoomOptions } from '#rules/office/space/room-layout.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import type {
  EntityType,
  Vec3,
  WorldDocument,
  WorldEntity,
  WorldWall,
} from '#rules/office/world-document.ts';

/**
 * Has to equal the floor id of the sample office, since `bareOffice` keeps that floor and places
 * its entry point on this one.
 */
export const GROUND = 'ground';

export const ROOM_OPTIONS: RoomOptions = {
  name: 'Studio',
  nameAr: 'الاستوديو',
  type: 'meeting',
  material: 'glass',
  color: '#233c40',
  capacity: 6,
};

/**
 * Height comes last, since most points lie on the floor: `at(5, 4, 3)` is x 5, y 3, z 4.
 */
export function at(x: number, z: number, y = 0): Vec3 {
  return { x, y, z };
}

/**
 * Yaw is in degrees about the upward axis. The default scale is a new object at each call, so
 * poses do not share it.
 */
export function posed(position: Vec3, yaw = 0, scale = { x: 1, y: 1, z: 1 }) {
  return { position, rotation: { x: 0, y: yaw, z: 0 }, scale };
}

export function anEntity(id: string, fields: Partial<WorldEntity> = {}): WorldEntity {
  return {
    id,
    floorId: GROUND,
    entityType: 'desk',
    name: id,
    assetId: 'desk',
    transform: posed(at(0, 0)),
    properties: {},
    interactions: [],
    collision: true,
    visible: true,
    permissions: { roles: [], public: true },
    tags: [],
    ...fields,
  };
}

/**
 * Hands out the pack's own object, not a copy: a test that changes it changes the preset for later
 * callers, too.
 */
export function aRecipe(): CharacterRecipe {
  const [business] = LEGACY_CHARACTER_PACK.presets;
  if (!business) throw new Error('The character pack has no presets');
  return business.appearance;
}

/**
 * Runs 4 m along x. Nothing is parsed here, so overrides outside the schema's limits pass
 * unnoticed.
 */
export function aWall(fields: Partial<WorldWall> = {}): WorldWall {
  return {
    id: 'wall',
    floorId: GROUND,
    name: 'Wall',
    start: at(0, 0),
    end: at(4, 0),
    height: 2.8,
    thickness: 0.14,
    material: 'plaster',
    color: '#e7dfce',
    doors: [],
    ...fields,
  };
}

export function anAsset(id: string, fields: Partial<AssetDefinition> = {}): AssetDefinition {
  return {
    id,
    name: id,
    packId: 'test',
    category: 'test',
    entityType: 'decoration',
    dimensions: { width: 1, height: 1, depth: 1 },
    ...fields,
  };
}

/**
 * Each asset is copied and given the id of this pack, whatever pack it named before.
 */
export function aPack(id: string, assets: AssetDefinition[]): PackDefinition {
  return {
    id,
    name: id,
    version: '3.0.0',
    license: 'For tests',
    assets: assets.map((asset) => ({ ...asset, packId: id })),
  };
}

/** A bare floor of 20 × 20 m around the origin, with one entry point in a corner. */
export function bareOffice(fields: Partial<WorldDocument> = {}): WorldDocument {
  // The settings are taken over as they are and name `entrance` as the default spawn point, so the
  // entry point below keeps that id. The result is not parsed again.
  const office = createTestOffice();
  const bounds = { x: 0, z: 0, width: 20, depth: 20 };
  return {
    ...office,
    floors: office.floors.map((floor) => ({ ...floor, bounds })),
    rooms: [],
    walls: [],
    zones: [],
    entities: [],
    spawnPoints: [{ id: 'entrance', floorId: GROUND, position: at(-9, -9), rotation: 0 }],
    ...fields,
  };
}

function piece(
  id: string,
  entityType: EntityType,
  [width, depth]: [number, number],
  fields: Partial<AssetDefinition> = {},
) {
  return anAsset(id, { entityType, dimensions: { width, depth, height: 0.5 }, ...fields });
}

/**
 * One piece for each case of placing: on the floor, on a surface, on a wall or from the ceiling.
 * The arch has an empty list of colliders, while the lamp and the picture switch collision off.
 */
export const TEST_FURNITURE = [
  piece('desk', 'desk', [2, 1], { nameAr: 'مكتب', properties: { surfaceHeight: 0.75 } }),
  piece('chair', 'seat', [0.5, 0.5], { defaultRotation: 180 }),
  piece('crate', 'cabinet', [0.5, 0.5]),
  piece('arch', 'decoration', [1, 1], { properties: { colliders: [] } }),
  piece('lamp', 'lamp', [0.4, 0.4], { collision: false, placement: { surface: true } }),
  piece('mug', 'decoration', [0.1, 0.1], { placement: { floor: false, surface: true } }),
  piece('picture', 'decoration', [1, 0.2], {
    collision: false,
    placement: { floor: false, wall: true },
  }),
  piece('pendant', 'lamp', [0.4, 0.4], { placement: { floor: false, ceiling: true } }),
];

/** An office in build mode, with the test furniture in the catalogue. */
export function startBuilding(world = bareOffice(), onPlaced?: (assetId: string) => void) {
  // The registry is shared by the whole module graph, so the pack stays visible to other code
  // after this call.
  assetRegistry.registerPack(aPack('test', TEST_FURNITURE));
  const office = new OfficeDocument(world, () => {});
  office.begin();
  return {
    office,
    commands: new OfficeCommands(office, onPlaced),
    // Looks into `office.current` at each call, so a test sees the state after its last command.
    // An entity fetched earlier may be out of date.
    entity: (id: string | undefined) => requireById(office.current.entities, id),
    wall: (id: string | undefined) => requireById(office.current.walls, id),
  };
}

function requireById<Item extends { id: string }>(
  items: readonly Item[],
  id: string | undefined,
): Item {
  // An undefined id finds nothing and throws as well, so tests can pass on a command's optional
  // result and read fields without a check.
  const item = items.find((candidate) => candidate.id === id);
  if (!item) throw new Error(`The office has no ${id}`);
  return item;
}

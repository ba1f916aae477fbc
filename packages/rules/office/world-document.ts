// A company's office. Y is up, the system is left-handed, lengths are metres, angles degrees.
// The order of the fields is the order of validation and of the exported file.
import { z } from 'zod';
import { COLOUR_PATTERN } from '#contracts/colours.ts';
import { characterRecipeSchema } from '#rules/avatar/recipe.ts';
import { atMost, openMapSchema, planRectSchema, vec3Schema } from './basic-schemas.ts';

/**
 * The schema and the `EntityType` union both come from this list, so a new type is added here
 * alone. Removing one makes documents that still use it fail to parse.
 */
export const ENTITY_TYPES = [
  'desk',
  'seat',
  'sofa',
  'plant',
  'table',
  'screen',
  'reception',
  'door',
  'decoration',
  'employee',
  'booth',
  'portal',
  'cabinet',
  'whiteboard',
  'lamp',
  'rug',
  'planter',
] as const;
export const INTERACTIONS = ['profile', 'sit', 'screen', 'door', 'portal'] as const;
const ROOM_TYPES = [
  'lobby',
  'workspace',
  'department',
  'meeting',
  'executive',
  'focus',
  'social',
  'showroom',
  'training',
] as const;
const WALL_MATERIALS = ['plaster', 'glass', 'oak'] as const;
export const FLOOR_EDGES = ['none', 'grass', 'stone', 'wood'] as const;
export const MAX_FLOOR_AREAS = 120;

/** Outside a live session the person's own look is kept in the document under this identity. */
export const LOCAL_CHARACTER = {
  id: 'local-character',
  ownerType: 'human',
  ownerId: 'local-user',
} as const;

/**
 * Missing fields open the object to everybody: an empty `{}` becomes no roles and `public: true`.
 */
const accessRulesSchema = z.object({
  roles: z.array(z.string()).default([]),
  public: z.boolean().default(true),
});

/**
 * The floor ids are plain text here; whether such floors exist is not checked at this level.
 */
const buildingSchema = z.object({
  id: z.string(),
  name: z.string(),
  floorIds: z.array(z.string()),
});

/**
 * At least one area is needed when a shape is given. A floor without a shape stays without one:
 * the default edge applies only inside an existing shape.
 */
const floorShapeSchema = z.object({
  areas: z.array(planRectSchema).min(1).check(atMost(MAX_FLOOR_AREAS)),
  edge: z.enum(FLOOR_EDGES).default('grass'),
});

/**
 * The level is a whole number and may be negative. `elevation` is the height at which things stand
 * on this floor, as `findStandingSpot` uses it for y.
 */
const floorSchema = z.object({
  id: z.string(),
  buildingId: z.string(),
  name: z.string(),
  level: z.int(),
  height: z.number().positive(),
  elevation: z.number(),
  bounds: planRectSchema,
  shape: floorShapeSchema.optional(),
});

/**
 * The offset is signed and counts from the middle of the side, unlike that of a wall's door.
 * `legacyWalls` converts it: on a side 5 m long, 0 becomes 2.5. It also cuts the width to 1.4 m,
 * as any positive width is accepted here.
 */
const roomDoorSchema = z.object({
  id: z.string(),
  side: z.enum(['east', 'west', 'north', 'south']),
  offset: z.number(),
  width: z.number().positive(),
});

/**
 * Only `metadata` may be missing; `permissions` must be present, though its own fields have
 * defaults.
 */
const roomSchema = z.object({
  id: z.string(),
  floorId: z.string(),
  name: z.string(),
  nameAr: z.string(),
  type: z.enum(ROOM_TYPES),
  bounds: planRectSchema,
  enclosed: z.boolean(),
  accent: z.string(),
  capacity: z.int().positive(),
  doors: z.array(roomDoorSchema),
  entry: vec3Schema,
  permissions: accessRulesSchema,
  metadata: openMapSchema.default({}),
});

/**
 * An offset of 2 with a width of 1 opens the wall from 1.5 to 2.5. The wall's length is unknown
 * here, so an opening that runs past the end is not caught by these limits.
 */
const wallDoorSchema = z.object({
  id: z.string(),
  /** From the wall's start to the centre of the opening. */
  offset: z.number().min(0),
  width: z.number().min(0.8).max(2.2),
  height: z.number().min(2).max(2.3),
});

/**
 * The lowest wall is as high as the tallest door, 2.3 m, so a door that fits its own limits also
 * fits under the top of the wall. Changing either bound breaks that.
 */
export const wallFieldsSchema = z.object({
  id: z.string().min(1),
  floorId: z.string(),
  roomId: z.string().optional(),
  name: z.string(),
  start: vec3Schema,
  end: vec3Schema,
  height: z.number().min(2.3).max(4),
  thickness: z.number().min(0.08).max(0.5),
  material: z.enum(WALL_MATERIALS),
  color: z.string().regex(COLOUR_PATTERN, 'Expected a colour such as #e7dfce'),
  doors: z.array(wallDoorSchema).default([]),
});

/**
 * Takes the wall schema as a parameter, so that a stricter one of the same type gets the same
 * limit of 1000 and the same empty list when the field is missing.
 */
export function wallListOf(wall: typeof wallFieldsSchema) {
  return z.array(wall).check(atMost(1000)).default([]);
}

/**
 * Has fewer types than rooms have: there is no `workspace`, for instance, so the sample office
 * gives its workspace a `department` zone. Unlike in a room, `metadata` is required.
 */
const zoneSchema = z.object({
  id: z.string(),
  floorId: z.string(),
  roomId: z.string().optional(),
  type: z.enum(['lobby', 'meeting', 'focus', 'social', 'department']),
  bounds: planRectSchema,
  metadata: openMapSchema,
});

/**
 * Sizes are multiplied by the scale, so zero would flatten an object and a negative value would
 * turn its size negative. All three axes are checked together and share one message.
 */
const transformSchema = z.object({
  position: vec3Schema,
  rotation: vec3Schema,
  scale: vec3Schema.refine(({ x, y, z }) => x > 0 && y > 0 && z > 0, 'Scale must be positive'),
});

const actorSchema = z.object({
  kind: z.literal('npc'),
  role: z.enum(['reception', 'cafe', 'guide', 'legacy']).default('guide'),
});

/**
 * `prefault` sends the empty object through the access rules, so their own defaults apply and a
 * missing `permissions` ends up public with no roles. Older or shorter entries may also leave out
 * properties, interactions, tags and the two switches; an entity then collides and is visible.
 */
const entitySchema = z.object({
  id: z.string().min(1),
  floorId: z.string(),
  roomId: z.string().optional(),
  /** The entity that this one stands on or hangs from. */
  parentId: z.string().optional(),
  entityType: z.enum(ENTITY_TYPES),
  name: z.string(),
  assetId: z.string(),
  transform: transformSchema,
  properties: openMapSchema.default({}),
  actor: actorSchema.optional(),
  interactions: z.array(z.enum(INTERACTIONS)).default([]),
  collision: z.boolean().default(true),
  visible: z.boolean().default(true),
  permissions: accessRulesSchema.prefault({}),
  tags: z.array(z.string()).default([]),
});

const characterSchema = z.object({
  id: z.string(),
  ownerType: z.enum(['human', 'agent', 'npc']),
  ownerId: z.string(),
  appearance: characterRecipeSchema,
});

/**
 * The rotation is a single number, where an entity has one for each axis.
 */
const spawnPointSchema = z.object({
  id: z.string(),
  floorId: z.string(),
  roomId: z.string().optional(),
  position: vec3Schema,
  rotation: z.number(),
});

/**
 * Both references are only checked to be text here, not to name an existing entity or spawn point.
 */
const portalSchema = z.object({ id: z.string(), entityId: z.string(), targetSpawnId: z.string() });

/**
 * Neighbours are listed by id, and nothing here demands that the link is also listed the other way
 * round.
 */
const navigationNodeSchema = z.object({
  id: z.string(),
  floorId: z.string(),
  position: vec3Schema,
  neighbors: z.array(z.string()),
});

/**
 * `defaultSpawnPoint` holds the id of a spawn point, not a position.
 */
const settingsSchema = z.object({
  defaultSpawnPoint: z.string(),
  gridSize: z.number().positive(),
  maxPlayers: z.int().positive(),
});

/** Each field by itself; `validateWorld` adds the rules that span several. */
export const documentFieldsSchema = z.object({
  worldId: z.string().min(1),
  companyId: z.string().min(1),
  name: z.string(),
  version: z.int().positive(),
  schemaVersion: z.enum(['1.0.0', '1.1.0']),
  coordinateSystem: z.object({
    up: z.literal('Y'),
    handedness: z.literal('left'),
    units: z.literal('meters'),
    rotation: z.literal('degrees'),
  }),
  environment: z.object({
    background: z.string(),
    sky: z.object({ color: z.string() }),
    fog: z.object({ color: z.string(), density: z.number().min(0) }),
  }),
  lighting: z.object({
    ambient: z.number().min(0),
    sun: z.number().min(0),
    direction: vec3Schema,
    environmentMap: z.string().optional(),
  }),
  companyTheme: z.object({
    companyName: z.string(),
    companyLogo: z.string(),
    primaryColor: z.string(),
    secondaryColor: z.string(),
  }),
  buildings: z.array(buildingSchema).min(1),
  floors: z.array(floorSchema).min(1).check(atMost(20)),
  rooms: z.array(roomSchema).check(atMost(300)),
  walls: wallListOf(wallFieldsSchema),
  zones: z.array(zoneSchema),
  entities: z.array(entitySchema).check(atMost(5000)),
  characters: z.array(characterSchema).default([]),
  spawnPoints: z.array(spawnPointSchema).min(1),
  portals: z.array(portalSchema),
  navigation: z.array(navigationNodeSchema),
  settings: settingsSchema,
  metadata: openMapSchema,
});

/**
 * The inferred types describe the parsed result, so fields with a default are required in them: a
 * stored entity may omit `tags`, but code that builds a `WorldEntity` by hand must supply them.
 */
export type Vec3 = z.infer<typeof vec3Schema>;
export type PlanRect = z.infer<typeof planRectSchema>;
export type AccessRules = z.infer<typeof accessRulesSchema>;
export type EntityType = (typeof ENTITY_TYPES)[number];
export type Interaction = (typeof INTERACTIONS)[number];
export type RoomType = (typeof ROOM_TYPES)[number];
export type WallMaterial = (typeof WALL_MATERIALS)[number];
export type FloorEdge = (typeof FLOOR_EDGES)[number];
export type FloorShape = z.infer<typeof floorShapeSchema>;
export type WorldFloor = z.infer<typeof floorSchema>;
export type WorldRoom = z.infer<typeof roomSchema>;
export type WallDoor = z.infer<typeof wallDoorSchema>;
export type WorldWall = z.infer<typeof wallFieldsSchema>;
export type WorldZone = z.infer<typeof zoneSchema>;
export type EntityTransform = z.infer<typeof transformSchema>;
export type WorldEntity = z.infer<typeof entitySchema>;
export type WorldCharacter = z.infer<typeof characterSchema>;
export type SpawnPoint = z.infer<typeof spawnPointSchema>;
export type WorldPortal = z.infer<typeof portalSchema>;
export type WorldDocument = z.infer<typeof documentFieldsSchema>;

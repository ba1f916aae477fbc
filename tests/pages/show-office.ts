// A small, fully furnished office on which the look of the scene is judged.
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { createTestOffice, TEST_OFFICE } from '#rules/office/test-office.ts';
import { anEntity, at, aWall, bareOffice, posed } from '#rules/office/testing/fixtures.ts';
import {
  ENTITY_TYPES,
  type PlanRect,
  type WorldDocument,
  type WorldRoom,
  type WorldWall,
} from '#rules/office/world-document.ts';

/**
 * Yaw comes before height, so a piece that stands above the floor has to state its yaw even when
 * it is 0: [-5.45, 2.9, 0, 2] is unturned at height 2.
 */
type Spot = readonly [x: number, z: number, yaw?: number, y?: number];

const { floorId } = TEST_OFFICE;
/**
 * x and z are the middle of the plan, so it runs from -7.25 to 7.25 and from -4.75 to 4.75. The
 * outer walls repeat these numbers by hand and must be changed along with them.
 */
const PLAN = { x: 0, z: 0, width: 14.5, depth: 9.5 };

/**
 * Keyed by asset id. A spot's place in its list becomes part of the entity's id, so a spot
 * inserted in the middle renames the ones after it.
 */
const FURNITURE: Record<string, readonly Spot[]> = {
  'VK-AR-005': [[7.13, 2.75, 90, 0.85]],
  'VK-CF-001': [[6.9, -2.6, 90]],
  'VK-CO-001': [[3, 4.1]],
  'VK-DC-001': [[-4.3, 4.63, 0, 0.9]],
  'VK-DC-002': [[7.13, -0.15, 90, 0.8]],
  'VK-DC-003': [[-1.5, 4.63, 0, 1.85]],
  'VK-DC-004': [[-5.4, 4.63, 0, 1.05]],
  'VK-DK-001': [
    [-5.9, -2.55],
    [-5.9, -1.63, 180],
    [-4.25, -2.55],
    [-4.25, -1.63, 180],
    [-2.6, -2.55],
    [-2.6, -1.63, 180],
  ],
  'VK-DK-002': [[5.55, 2.75]],
  'VK-FL-001': [[3.35, -2.45]],
  'VK-GR-001': [
    [-1.42, -2.1, 90],
    [3.2, 0.02],
    [4.5, -4.3],
  ],
  'VK-LN-003': [
    [5.1, -2, -75],
    [4.85, -3.35, -52],
  ],
  'VK-LN-010': [[3.35, -0.8]],
  'VK-LT-001': [[4.9, -0.5, 200]],
  'VK-LT-010': [
    [-5.45, 2.9, 0, 2],
    [-4.25, 2.9, 0, 2],
    [0.25, 2.65, 0, 2.15],
    [1.45, 2.65, 0, 2.15],
  ],
  'VK-PL-001': [
    [-1.45, -0.55],
    [-2.8, 4.3],
    [-0.75, 4.3],
    [6.7, -4.15],
  ],
  'VK-PL-002': [
    [-6.85, 0.45],
    [6.8, 1.45],
    [1.1, -0.5],
    [5.65, -4.2],
  ],
  'VK-PL-003': [
    [-6.85, -4.3],
    [-6.35, 4.2],
    [4.2, 4.2],
    [6.8, -0.85],
  ],
  'VK-RC-003': [[0.85, 2.75]],
  'VK-RC-009': [[0.85, 4.6, 180]],
  'VK-SE-001': [
    [-5.85, -3.2, 4],
    [-5.9, -0.98, 186],
    [-4.37, -3.2, -20],
    [-4.1, -0.8, 222],
    [-2.5, -3.2, 10],
    [-2.65, -0.95, 172],
  ],
  'VK-SE-002': [
    [0.65, 3.55, 195],
    [5.55, 2, 8],
  ],
  'VK-SE-004': [
    [-5.6, 2.1],
    [-5.6, 3.72, 180],
    [-4.8, 1.98, 12],
    [-4.8, 3.72, 180],
    [-4, 2.1],
    [-4, 3.72, 180],
  ],
  'VK-SE-005': [
    [-0.27, -3.77, 42],
    [-0.47, -2.63, 130],
    [0.67, -2.43, 218],
    [0.87, -3.57, 306],
  ],
  'VK-SE-020': [
    [2, -3.25],
    [-0.85, 0.95],
  ],
  'VK-SE-021': [
    [-1.3, 1.5],
    [-0.35, 1.45],
  ],
  'VK-ST-001': [[5, 4.48]],
  'VK-ST-002': [[6.35, 4.48]],
  'VK-ST-004': [[-1.6, 4.45]],
  'VK-TB-005': [[1.7, -0.8]],
  'VK-TB-006': [[0.2, -3.1, 30]],
  'VK-TB-010': [[-4.85, 2.9]],
  'VK-TB-011': [[3.35, -2.35]],
  'VK-TC-001': [[-2.72, 2.95, 90]],
};

/**
 * Bounds are given by their middle too: Meeting reaches from -4.8 - 2.45 = -7.25 to -2.35, just
 * where its side walls stand. The calls run while the module loads, and room() reads floorId, so
 * that constant has to stay above this list.
 */
const ROOMS = [
  room('Studio', { x: -4.2, z: -2.1, width: 5.7, depth: 4.6 }, 'vkCarpetGrey', false),
  room('Lounge', { x: 3.9, z: -2.1, width: 6.5, depth: 4.9 }, 'oakFloor', false),
  room('Meeting', { x: -4.8, z: 2.875, width: 4.9, depth: 3.75 }, 'vkCarpetSage', true),
  room('Study', { x: 5.5, z: 2.875, width: 3.5, depth: 3.75 }, 'oakFloor', true),
];

const glass = { material: 'glass', thickness: 0.08 } as const;
const door = (id: string, offset: number) => [{ id, offset, width: 1, height: 2.2 }];

/**
 * The south side has no wall, and the west side has one only beside Meeting, from z 1 to 4.75. A
 * roomId here must equal the name of a room above, because room() uses the name as the id.
 */
const WALLS = [
  wall('north', [-7.25, 4.75], [7.25, 4.75]),
  wall('east', [7.25, 4.75], [7.25, -4.75]),
  wall('meeting-south', [-7.25, 1], [-2.35, 1], {
    ...glass,
    roomId: 'Meeting',
    doors: door('meeting-door', 3.95),
  }),
  wall('meeting-east', [-2.35, 1], [-2.35, 4.75], { color: '#8e968a' }),
  wall('meeting-west', [-7.25, 4.75], [-7.25, 1], { roomId: 'Meeting' }),
  wall('study-south', [3.75, 1], [7.25, 1], {
    ...glass,
    roomId: 'Study',
    doors: door('study-door', 0.75),
  }),
  wall('study-west', [3.75, 4.75], [3.75, 1], glass),
];

/**
 * Lays the furniture, rooms and walls over the plain test office. Fields not named in the result,
 * and each floor's own id, stay as createTestOffice made them.
 */
export function createShowOffice(): WorldDocument {
  const entities = Object.entries(FURNITURE).flatMap(([assetId, spots]) => {
    // Name and type come from the registry, so the table above needs nothing but ids. An id the
    // registry lacks stops the build here instead of leaving a gap in the scene.
    const asset = assetRegistry.get(assetId);
    if (!asset) throw new Error(`The pack has no ${assetId}`);
    const piece = { assetId, name: asset.name, entityType: asset.entityType };
    // The second desk of 'VK-DK-001' becomes 'VK-DK-001-1', facing 180.
    return spots.map(([x, z, yaw, y], index) =>
      anEntity(`${assetId}-${index}`, { ...piece, transform: posed(at(x, z, y), yaw) }),
    );
  });
  const base = createTestOffice();
  return {
    ...base,
    companyTheme: { ...base.companyTheme, companyLogo: '/brand/velkari-symbol-256.webp' },
    floors: base.floors.map((floor) => ({
      ...floor,
      bounds: PLAN,
      shape: { areas: [PLAN], edge: 'stone' },
    })),
    rooms: ROOMS,
    walls: WALLS,
    zones: [],
    entities,
    metadata: { floorMaterial: 'vkTerrazzo' },
  };
}

/** The same furniture three times over, side by side: more than 200 objects. */
export function tripled(office: WorldDocument): WorldDocument {
  // Depth grows from 9.5 to 28.5 around the same middle, so the floor now runs from z -14.25 to
  // 14.25.
  const bounds = { ...PLAN, depth: 3 * PLAN.depth };
  // The row number goes into the id to keep the copies apart. The 70 pieces of the show office
  // become 210. Rooms and walls are not copied and stay in the middle row.
  const entities = [-1, 0, 1].flatMap((row) =>
    office.entities.map((entity) => {
      const { position, rotation } = entity.transform;
      // Rows move by -9.5, 0 and 9.5, and height is kept, so a lamp at z 2.9 also hangs at -6.6
      // and 12.4.
      const shifted = { ...position, z: position.z + row * PLAN.depth };
      return { ...entity, id: `${entity.id}-${row}`, transform: posed(shifted, rotation.y) };
    }),
  );
  const floors = office.floors.map((floor) => ({
    ...floor,
    bounds,
    shape: { areas: [bounds], edge: 'grass' as const },
  }));
  return { ...office, floors, entities };
}

/** Every kind of furniture as it is built when its model fails. */
export function createFallbackOffice(): WorldDocument {
  // These share one entity type and differ by recipe alone, so listing the types would not bring
  // them out.
  const ornaments = ['cup', 'notebook', 'books', 'vase', 'art', 'clock'];
  const pieces = [
    ...ornaments.map((recipe) => ({ entityType: 'decoration' as const, properties: { recipe } })),
    ...ENTITY_TYPES.map((entityType) => ({ entityType })),
  ];
  const entities = pieces.map((piece, index) => {
    // Five to a row, 4 apart, starting at -8: piece 7 is in column 2 of row 1, at x 0 and z -4.
    const position = at(-8 + 4 * (index % 5), -8 + 4 * Math.floor(index / 5));
    return anEntity(`piece-${index}`, {
      ...piece,
      assetId: 'unlisted',
      transform: posed(position),
    });
  });
  return bareOffice({ entities, metadata: {} });
}

/**
 * The name doubles as the id and so must be unique. The entry point is the middle of the room at
 * floor height.
 */
function room(name: string, bounds: PlanRect, floorMaterial: string, enclosed: boolean): WorldRoom {
  return {
    id: name,
    floorId,
    name,
    nameAr: '',
    type: 'workspace',
    bounds,
    enclosed,
    accent: '#8e968a',
    capacity: 8,
    doors: [],
    entry: { x: bounds.x, y: 0, z: bounds.z },
    permissions: { roles: [], public: true },
    metadata: { floorMaterial, floorLabel: false },
  };
}

function wall(
  id: string,
  [x0, z0]: Spot,
  [x1, z1]: Spot,
  fields: Partial<WorldWall> = {},
): WorldWall {
  // The given fields come last and win over the defaults, which is how 'meeting-east' gets its own
  // colour.
  return aWall({ id, start: at(x0, z0), end: at(x1, z1), color: '#dcd5c7', ...fields });
}

/*
 * Measures validating a large office and editing it, on a document built once in memory without a
 * browser. `largeOffice` puts the desks, mugs and floors into a bare office and adds the rooms by
 * commands, and its snapshot is opened again for the measurement. Both figures stand beside the
 * time of cloning the same document.
 */
import { validateWorld } from '#rules/office/format/world-validation.ts';
import {
  anEntity,
  at,
  bareOffice,
  posed,
  ROOM_OPTIONS,
  startBuilding,
} from '#rules/office/testing/fixtures.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { type Figure, fastestMs } from '#tests/support/figures/figure.ts';

const FLOOR_IDS = ['ground', 'first', 'second'];
const STOREY_M = 3.2;
const OBJECTS = 2000;
const ROOMS_PER_FLOOR = 10;
const DESKS_PER_ROW = 25;
const RUNS = 40;

/** The baseline of both figures is one `structuredClone` of the same document. */
export async function measure(): Promise<Figure[]> {
  const { office, commands } = startBuilding(largeOffice());
  const world = office.snapshot();
  const validate = () => {
    if (!validateWorld(world).ok) throw new Error('The measured office is not valid');
  };
  // The undo puts the desk back, so every run starts from the same document and makes a real move,
  // from (-40, -40) to (-45, -45).
  const editAndUndo = () => {
    commands.transform('object-0', posed(at(-45, -45)));
    office.history.undo();
  };
  const baseline = await fastestMs(RUNS, () => structuredClone(world));
  return [
    { name: 'document.validate', value: await fastestMs(RUNS, validate), unit: 'ms', baseline },
    { name: 'document.edit', value: await fastestMs(RUNS, editAndUndo), unit: 'ms', baseline },
  ];
}

/** Three floors with ten rooms each, and rows of desks with a mug on every one. */
function largeOffice(): WorldDocument {
  const floors = FLOOR_IDS.map((id, level) => ({
    id,
    buildingId: 'house',
    name: id,
    level,
    height: 3,
    elevation: level * STOREY_M,
    bounds: { x: 0, z: 0, width: 100, depth: 100 },
  }));
  // Each index gives a desk and its mug, so 1,000 indexes make the 2,000 objects.
  const entities = Array.from({ length: OBJECTS / 2 }, (_, index) => deskWithMug(index)).flat();
  const buildings = [{ id: 'house', name: 'House', floorIds: FLOOR_IDS }];
  const { office, commands } = startBuilding(bareOffice({ buildings, floors, entities }));
  for (const { id, elevation } of floors) {
    for (let room = 0; room < ROOMS_PER_FLOOR; room++) {
      // Rooms stand side by side: the first spans x 0 to 4 and the tenth 36 to 40, all at z 40 to
      // 45. The desks reach no further than z -1, so the two never meet.
      commands.room(at(room * 4, 40, elevation), at(room * 4 + 4, 45), id, ROOM_OPTIONS);
    }
  }
  return office.snapshot();
}

function deskWithMug(index: number) {
  // Indexes go round the floors in turn, and each floor fills rows of 25. Index 100 is on level 1
  // at place 33, so x is 8 * 3 - 40 = -16 and z is 1 * 3 - 40 = -37.
  const level = index % FLOOR_IDS.length;
  const place = Math.floor(index / FLOOR_IDS.length);
  const x = (place % DESKS_PER_ROW) * 3 - 40;
  const z = Math.floor(place / DESKS_PER_ROW) * 3 - 40;
  const shared = { floorId: FLOOR_IDS[level], tags: ['office', 'oak'] };
  const desk = anEntity(`object-${index}`, {
    ...shared,
    transform: posed(at(x, z, level * STOREY_M)),
    properties: { surfaceHeight: 0.75, colliders: [{ x: 0, z: 0, width: 2, depth: 1 }] },
  });
  // Although the desk is its parent, the mug's position is written in the same coordinates as the
  // desk's, raised by the surface height of 0.75.
  const mug = anEntity(`mug-${index}`, {
    ...shared,
    assetId: 'mug',
    parentId: desk.id,
    transform: posed(at(x, z, level * STOREY_M + 0.75)),
    properties: { color: '#ddbf98' },
  });
  return [desk, mug];
}

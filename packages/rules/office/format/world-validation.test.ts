/*
 * Feeds small offices with one deliberate fault or borderline value to `validateWorld` and
 * compares the complete list of issues. A table covers the rules for walls, doors, ids, links,
 * floors and parents. The tests after it fix how the layers interact: which errors keep later
 * rules from running, and in what order issues appear. The rest concerns the returned document,
 * which must be normalised and independent of its input, and the time taken by very large inputs.
 */
import { expect, test } from 'vitest';
import { createTestOffice } from '#rules/office/test-office.ts';
import { anEntity, at, aWall, bareOffice, GROUND, posed } from '#rules/office/testing/fixtures.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { validateWorld } from './world-validation.ts';

/**
 * Each issue becomes its path, a bar and its message. A rule about the whole document has no path,
 * so its text starts with the bar. A valid office gives an empty list.
 */
function issuesOf(value: unknown): string[] {
  const result = validateWorld(value);
  return result.ok ? [] : result.issues.map(({ path, message }) => `${path.join('.')}|${message}`);
}

/**
 * `offset` is the middle of the door: offset 1 and width 1 span 0.5 to 1.5 m along the wall.
 */
const door = (id: string, offset: number, width = 1) => ({ id, offset, width, height: 2.2 });
const withDoors = (...doors: ReturnType<typeof door>[]) => ({ walls: [aWall({ doors })] });
const child = (id: string, parentId: string, floorId = GROUND) =>
  anEntity(id, { parentId, floorId });
const { floors, rooms } = createTestOffice();
/**
 * The area keeps the size of the bounds and only its x is set to `by`. An overhang of 5 mm is
 * tolerated, one of 2 cm is not.
 */
const overhanging = (by: number) => ({
  floors: floors.map((floor) => ({
    ...floor,
    shape: { areas: [{ ...floor.bounds, x: by }], edge: 'none' as const },
  })),
});
const OVERLAP = 'walls.0|Door openings overlap';

// On the 4 m wall a door of 0.8 m at 0.52 starts at 0.12, and one at 3.48 ends at 3.88, which are
// the margins. Doors of 1 m at 1 and 2.15 leave 1.5 to 1.65 free, just enough; the order in the
// list does not matter. The first use of an id is free, so three uses give two issues. An entity
// whose chain of parents runs into a cycle or a missing parent is reported too, even if its own
// parent exists.
test.each<[string, Partial<WorldDocument>, string[]]>([
  ['a wall of 0.5 m', { walls: [aWall({ start: at(0.2, 0), end: at(0.7, 0) })] }, []],
  [
    'a wall of 0.49 m',
    { walls: [aWall({ end: at(0.49, 0) })] },
    ['walls.0|Wall must be at least 0.5 meters long'],
  ],
  ['doors touching the margins', withDoors(door('a', 0.52, 0.8), door('b', 3.48, 0.8)), []],
  [
    'doors beyond the margins',
    withDoors(door('a', 0.51, 0.8), door('b', 9)),
    ['walls.0|Door a must fit inside the wall', 'walls.0|Door b must fit inside the wall'],
  ],
  ['doors 0.15 m apart', withDoors(door('a', 1), door('b', 2.15)), []],
  ['doors 0.14 m apart', withDoors(door('a', 2.14), door('b', 1)), [OVERLAP]],
  [
    'three doors on one spot',
    withDoors(door('a', 1), door('b', 1), door('c', 1)),
    [OVERLAP, OVERLAP, OVERLAP],
  ],
  [
    'an id used three times',
    { ...withDoors(door('a', 1)), entities: [anEntity('a'), anEntity('a')] },
    ['|Duplicate ID: a', '|Duplicate ID: a'],
  ],
  [
    'a room door named like an object',
    {
      rooms: rooms.map((room) => ({
        ...room,
        doors: [{ id: 'a', side: 'east', offset: 0, width: 1 }],
      })),
      entities: [anEntity('a')],
    },
    [],
  ],
  [
    'unknown places',
    {
      entities: [anEntity('a', { floorId: 'attic', roomId: 'den' }), anEntity('b', { roomId: '' })],
    },
    ['|a: unknown floor attic', '|a: unknown room den'],
  ],
  [
    'a portal to nowhere',
    {
      entities: [anEntity('a')],
      portals: [
        { id: 'p', entityId: 'a', targetSpawnId: 'x' },
        { id: 'q', entityId: 'x', targetSpawnId: 'entrance' },
      ],
    },
    ['|Invalid portal p', '|Invalid portal q'],
  ],
  [
    'a floor its building does not list',
    { buildings: [{ id: 'house', name: '', floorIds: [] }] },
    ['|Invalid building link for ground'],
  ],
  ['an area overhanging by 5 mm', overhanging(0.005), []],
  [
    'an area overhanging by 2 cm',
    overhanging(0.02),
    ['|ground: a floor area lies outside its bounds'],
  ],
  ['its own parent', { entities: [child('a', 'a')] }, ['|Cyclic entity parent: a']],
  [
    'a cycle and its tail',
    { entities: [child('a', 'b'), child('b', 'a'), child('c', 'a')] },
    ['|Cyclic entity parent: a', '|Cyclic entity parent: b', '|Cyclic entity parent: c'],
  ],
  [
    'a missing grandparent',
    { entities: [child('a', 'b'), child('b', 'gone')] },
    ['|Invalid parent for a', '|Invalid parent for b'],
  ],
  [
    'a parent on another floor',
    { entities: [child('a', 'b', 'attic'), anEntity('b')] },
    ['|a: unknown floor attic', '|Invalid parent for a'],
  ],
  [
    'a flat object',
    { entities: [anEntity('a', { transform: posed(at(0, 0), 0, { x: 1, y: 0, z: 1 }) })] },
    ['entities.0.transform.scale|Scale must be positive'],
  ],
])('%s', (_, fields, issues) => {
  // The whole list is compared, so a surplus, repeated or reordered issue fails as well.
  expect(issuesOf(bareOffice(fields))).toEqual(issues);
});

test('broken ranges and patterns silence nothing, and issues come in the order of the file', () => {
  // The height and the colour break a range and a pattern but have the right type, so the length
  // rule of the same wall still runs, and so do the rules of the document. The first wall has the
  // default id `wall`, which the entity repeats.
  const walls = [aWall({ end: at(0.1, 0), height: 9, color: 'red' }), aWall({ id: '' })];
  const entities = [anEntity('wall', { transform: posed(at(0, 0), 0, at(0, 0)) })];
  expect(issuesOf(bareOffice({ walls, entities }))).toEqual([
    expect.stringMatching(/^walls\.0\.height\|/),
    expect.stringMatching(/^walls\.0\.color\|/),
    'walls.0|Wall must be at least 0.5 meters long',
    expect.stringMatching(/^walls\.1\.id\|/),
    'entities.0.transform.scale|Scale must be positive',
    '|Duplicate ID: wall',
  ]);
});

test('a type error silences the rules of its own wall and of the document, not of other walls', () => {
  // Both walls are equally short and share one id. Only the second is reported as short, and the
  // duplicate id is not reported at all, because the unknown material stops the rules of its wall
  // and of the document.
  const short = aWall({ end: at(0.1, 0) });
  expect(issuesOf({ ...bareOffice(), walls: [{ ...short, material: 'straw' }, short] })).toEqual([
    expect.stringMatching(/^walls\.0\.material\|/),
    'walls.1|Wall must be at least 0.5 meters long',
  ]);
});

test('the normal form has its defaults, no foreign fields, and shares nothing with the input', () => {
  // Walls and characters are taken out so that validation has to supply them. The version stays
  // 1.0.0 in the result: upgrading is the work of `migrateWorld`, not of validation.
  const { walls, characters, ...old } = bareOffice({
    schemaVersion: '1.0.0',
    metadata: { own: { list: [1] } },
  });
  // The fields an entity cannot do without. Everything else in `anEntity('a')` must come back as a
  // default.
  const { id, floorId, entityType, name, assetId, transform } = anEntity('a');
  const input = {
    ...old,
    foreign: 1,
    entities: [{ id, floorId, entityType, name, assetId, transform, foreign: 1 }],
  };
  const before = JSON.stringify(input);
  const result = validateWorld(input);
  expect(result).toEqual({
    ok: true,
    document: { ...old, walls: [], characters: [], entities: [anEntity('a')] },
  });
  // Metadata is free-form, so its nested values could easily be passed on by reference; the inner
  // record must be a new object.
  expect(result.ok && result.document.metadata.own).not.toBe(old.metadata.own);
  expect(JSON.stringify(input)).toBe(before);
});

test('defaults are not shared between objects', () => {
  // A field set to undefined gets its default just as a missing one does.
  const bare = (id: string) => ({ ...anEntity(id), permissions: undefined, properties: undefined });
  const result = validateWorld({ ...bareOffice(), entities: [bare('a'), bare('b')] });
  const [a, b] = result.ok ? result.document.entities : [];
  // Had validation failed, both sides would be undefined and therefore identical, so this fails
  // then too.
  expect(a?.properties).not.toBe(b?.properties);
  expect(a?.permissions.roles).not.toBe(b?.permissions.roles);
});

// Checked pair by pair or chain by chain, either would run into the test's time limit.
test('endless parent chains and crowds of doors are judged in passing', () => {
  // Each entity names the next as its parent and the last one names e40000, which does not exist,
  // so the fault runs back through the whole chain. The excess over 5000 entries is a range issue
  // and does not stop the parent rule. With 40,000 entities the issues are still itemised.
  const chain = Array.from({ length: 40_000 }, (_, index) => child(`e${index}`, `e${index + 1}`));
  const issues = issuesOf(bareOffice({ entities: chain }));
  expect([issues[0], issues.at(-1)]).toEqual([
    'entities|Expected at most 5000 entries',
    '|Invalid parent for e39999',
  ]);
  // All doors have the same middle. The set leaves open how many overlaps are reported and demands
  // only that there is no other issue.
  const doors = Array.from({ length: 50_000 }, (_, index) => door(`d${index}`, 2));
  expect(new Set(issuesOf(bareOffice({ walls: [aWall({ doors })] })))).toEqual(new Set([OVERLAP]));
}, 60_000);

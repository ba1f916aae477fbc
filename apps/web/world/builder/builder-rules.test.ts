/*
 * Checks the builder's rules without drawing anything: reshaping walls, the sentences for refused
 * edits, the order of the catalogue, the grouping of the scene list and the search for a free
 * spot. Walls and catalogue need no office; the other tests call `createTestOffice` for each case
 * and change or query what it returns.
 */
import { expect, test } from 'vitest';
import { OfficeCommands } from '#rules/office/editing/office-commands.ts';
import { OfficeDocument } from '#rules/office/editing/office-document.ts';
import { planPlacement } from '#rules/office/editing/placement.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import { refusalText } from '#world/scene/play/builder/refusal-text.ts';
import { findAssets, groupByRoom } from './catalogue/catalogue-rules.ts';
import { findFreeSpot } from './catalogue/free-spot.ts';
import { drawnAlong, startingAt, withLength } from './inspector/wall-rules.ts';

const line = (x0: number, z0: number, x1: number, z1: number) => ({
  start: { x: x0, y: 0, z: z0 },
  end: { x: x1, y: 0, z: z1 },
});

// In the first row a wall of 4 m towards -z becomes 6 m long: its start stays and its end moves
// from z -4 to -6. In the last, x of the start goes from 0 to 1 and the end follows, so the wall
// keeps its 4 m.
test.each([
  ['a new length keeps its direction', withLength(line(0, 0, 0, -4), 6), line(0, 0, 0, -6)],
  ['without extent it runs along +x', withLength(line(1, 1, 1, 1), 2), line(1, 1, 3, 1)],
  ['another axis redraws it', drawnAlong(line(0, 0, 0, -6), 'x', 6), line(0, 0, 6, 0)],
  ['its end follows its start', startingAt(line(0, 0, 0, -4), 'x', 1), line(1, 0, 1, -4)],
])('a wall: %s', (_, changed, expected) => {
  expect(changed).toEqual(expected);
});

/**
 * What an edit returns does not matter, only what it throws.
 */
type Edit = (commands: OfficeCommands, wallId: string) => unknown;
const SOFA = 'VK-LN-011';
const at = (x: number, z: number) => ({ x, y: 0, z });
const FLATTENED = { position: at(-3, -3.5), rotation: at(0, 0), scale: at(0, 0) };

// Each edit breaks the limit its sentence names: 5 m is above 4, and 0.01 m is below 0.08. The
// sofa case places two pieces with only 0.5 m between their centres, so that the second meets the
// first.
test.each<[string, Edit]>([
  ['A wall is 2.3 to 4 m high', (office, id) => office.updateWall(id, { height: 5 })],
  ['A wall is 0.08 to 0.5 m thick', (office, id) => office.updateWall(id, { thickness: 0.01 })],
  ['Scale must be positive', (office) => office.transform('plant-2', FLATTENED)],
  ['The door must fit inside the wall', (office) => office.door(at(1, 0), 'ground')],
  [
    'Overlaps Two-seat sofa',
    (office) => [0, 0.5].map((x) => office.place(SOFA, at(x, -3.5), 'ground')),
  ],
  ['Door openings overlap', (office) => office.door(at(4, 0), 'ground')],
])('building is refused with "%s", not with a path', async (sentence, edit) => {
  const world = createTestOffice();
  const commands = new OfficeCommands(new OfficeDocument(world, () => {}));
  commands.document.begin();
  // The async wrapper turns a synchronous throw into a rejection, so that one `catch` takes both
  // kinds.
  const attempt = async () => edit(commands, world.walls[0]?.id ?? '');
  const refusal = await attempt().catch((failure) => failure);
  expect(refusalText(refusal, 'en')).toBe(sentence);
  // A small Latin letter would betray an untranslated word or a path in the Arabic sentence.
  expect(refusalText(refusal, 'ar')).not.toMatch(/[a-z]/);
});

test('pieces named so come before those that only share their category', () => {
  const found = findAssets({ query: 'sofa', category: '', packId: '', style: '' });
  const isNamed = found.map(({ name, tags }) => /sofa/i.test([name, ...tags].join()));
  // With three named pieces in front, the last `true` is at 2 and the first `false` at 3. The test
  // also fails when no piece matches by category alone, since `indexOf` then gives -1.
  expect(isNamed.indexOf(false)).toBe(isNamed.lastIndexOf(true) + 1);
});

test.each([
  ['', 'en', ['Meeting Room 4', 'Open area 4', 'Open floor 2']],
  [' vk-pl ', 'en', ['Open area 1', 'Open floor 1']],
  ['كرسي', 'ar', ['المساحة المفتوحة 2', 'قاعة اجتماعات 2']],
  ['piano', 'en', []],
] as const)('the scene list for "%s"', (search, language, groups) => {
  const world = createTestOffice();
  // No room has this id, so the entity must turn up under the open floor instead of vanishing.
  Object.assign(world.entities[0] ?? {}, { roomId: 'demolished' });
  const found = groupByRoom(world, search, language);
  expect(found.map(({ title, entities }) => `${title} ${entities.length}`)).toEqual(groups);
});

test('without a pointer a piece finds room, also between desks', () => {
  const world = createTestOffice();
  const wish = { assetId: 'VK-LN-011', floorId: 'ground', yaw: 0, point: { x: -3.5, y: 0, z: 1 } };
  // A failed search returns the wished point itself, so the test has to plan the placement again
  // to tell success from failure.
  expect(planPlacement(world, { ...wish, point: findFreeSpot(world, wish) }).reason).toBeFalsy();
});

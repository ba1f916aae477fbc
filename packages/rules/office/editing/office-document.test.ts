/*
 * Pins down who owns which document: what is shown on entering, leaving, opening and publishing,
 * what undo can reach, and that neither refused edits nor outside references touch the stored
 * state. Each test records the documents reported through the change callback, and their names in
 * order serve as the log to compare.
 */
import { expect, test } from 'vitest';
import { ZodError } from 'zod';
import { aRecipe, aWall, bareOffice } from '#rules/office/testing/fixtures.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { OfficeDocument } from './office-document.ts';

function start() {
  const shown: WorldDocument[] = [];
  // The constructor reports nothing, so the log starts empty and its first entry comes from the
  // first call.
  const office = new OfficeDocument(bareOffice({ name: 'published' }), (world) =>
    shown.push(world),
  );
  const rename = (name: string) => office.edit((world) => Object.assign(world, { name }));
  return { office, shown, rename, names: () => shown.map(({ name }) => name) };
}

test('leaving build mode shows the published office and keeps the draft for next time', () => {
  const { office, rename, names } = start();
  expect(() => rename('early')).toThrow('Office edits require Build mode.');
  office.begin();
  rename('draft');
  office.exit();
  office.begin();
  // Resuming keeps the draft but clears the history, so earlier steps cannot be undone.
  expect(office.history.canUndo).toBe(false);
  office.open(bareOffice({ name: 'other' }));
  office.begin();
  // One entry each for begin, rename, exit, begin, open and begin. The early rename threw and left
  // none, and `open` dropped the draft, so the last begin starts from the newly opened office.
  expect(names()).toEqual(['published', 'draft', 'published', 'draft', 'other', 'other']);
});

test('publishing replaces both documents and stays in build mode', () => {
  const { office, rename, names } = start();
  // Enters build mode by itself, which is why the rename works without `begin`.
  office.replaceDraft(bareOffice({ name: 'imported' }));
  rename('draft');
  office.publish(bareOffice({ name: 'second', version: 2 }));
  expect([office.inBuildMode, office.history.canUndo, office.publishedVersion]).toEqual([
    true,
    false,
    2,
  ]);
  office.exit();
  expect(names()).toEqual(['imported', 'draft', 'second', 'second']);
});

test('the history keeps the last hundred steps, and a new edit ends redoing', () => {
  const { office, rename, shown } = start();
  office.begin();
  for (let step = 1; step <= 101; step++) rename(`step ${step}`);
  // Forgets the reports of the edits, so that only those of the undos are counted.
  shown.length = 0;
  // Of 101 steps the oldest has fallen out of the history. A hundred undos lead back to "step 1",
  // and the last one finds nothing to do and reports nothing.
  for (let step = 1; step <= 101; step++) office.history.undo();
  expect([office.current.name, shown.length]).toEqual(['step 1', 100]);
  office.history.redo();
  expect(office.current.name).toBe('step 2');
  rename('elsewhere');
  expect(office.history.canRedo).toBe(false);
});

test('a refused change leaves no trace', () => {
  const { office, names } = start();
  const broken = bareOffice({
    walls: [aWall({ doors: [{ id: 'd', offset: 9, width: 1, height: 2 }] })],
  });
  const breakWalls = () => office.edit((world) => Object.assign(world, broken));
  // Does damage before it throws, to prove that only the working copy was hit.
  const giveUp = (world: WorldDocument) => {
    world.floors.length = 0;
    throw new Error('Half done');
  };
  office.begin();
  expect(() => office.edit(giveUp)).toThrow('Half done');
  expect(breakWalls).toThrow(ZodError);
  // Anchored at both ends, because this message is shown as it stands and must hold nothing else.
  expect(breakWalls).toThrow(/^walls\.0: Door d must fit inside the wall$/);
  expect(() => office.open(broken)).toThrow(ZodError);
  expect(() => office.replaceDraft(broken)).toThrow(ZodError);
  expect(office.snapshot()).toEqual(bareOffice({ name: 'published' }));
  // The single name comes from `begin`: refused changes do not notify.
  expect([office.inBuildMode, office.history.canUndo, names()]).toEqual([
    true,
    false,
    ['published'],
  ]);
});

test('nobody who gave or received a document can change the stored one', () => {
  const { office, shown } = start();
  const given = bareOffice();
  const list = [1];
  office.begin(given);
  office.edit((world) => Object.assign(world.metadata, { list }));
  // Changes an array that was passed in by reference during the edit; the stored list must still
  // be [1].
  list.push(2);
  // Empties every document held outside: the one given, a snapshot and all that the callback
  // received.
  for (const held of [given, office.snapshot(), ...shown]) held.floors.length = 0;
  expect(office.snapshot()).toEqual(bareOffice({ metadata: { ...given.metadata, list: [1] } }));
  office.history.undo();
  expect(office.snapshot()).toEqual(bareOffice());
});

test('a look replaces its earlier one in the published office and in the kept draft', () => {
  const { office } = start();
  const appearance = aRecipe();
  const owners = () => office.current.characters.map(({ ownerId }) => ownerId);
  office.begin();
  // Leaves a kept draft behind, so that both documents exist when the looks are set.
  office.exit();
  for (const [id, ownerId] of [
    ['a', 'first'],
    ['b', 'other'],
    ['a', 'second'],
  ] as const) {
    office.setCharacter({ id, ownerId, ownerType: 'human', appearance });
  }
  // A replaced look moves to the end of the list, so "a" now comes after "b".
  expect(owners()).toEqual(['other', 'second']);
  office.begin();
  expect(owners()).toEqual(['other', 'second']);
});

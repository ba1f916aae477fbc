/*
 * Checks when waiting edits count as overtaken by a colleague, and how lists of people are merged.
 * The edits are built once, each from an earlier one, and shared by the tests, which relies on the
 * functions returning new objects. The first table judges a single text, the later ones merge
 * lists and then ask again whether anything is still overtaken.
 */
import { expect, test } from 'vitest';
import { allowReplacing, besideColleagues, isOvertaken, withChanges } from './edits.ts';

interface Note {
  subject: string;
  message: string;
}

const OLD: Note = { subject: 'Old', message: 'Old' };
const THEIRS = { ...OLD, message: 'Theirs' };

const typed = withChanges<Note>(undefined, { message: 'Mine' }, OLD);
/**
 * Now both "Old" and "Mine" may be replaced, as if a save had gone out without an answer.
 */
const sent = allowReplacing(typed, typed.changes);
/**
 * The text typed on leaves that list as it was, so a stored "Mine" is one's own, but "X" is not.
 */
const typedOn = withChanges(sent, { message: 'Mine too' }, OLD);
const withSpace = allowReplacing({ ...typedOn, mayReplace: [OLD] }, { message: 'Mine ' });
/**
 * Equal to what is stored and never sent, the change drops out, leaving nothing that could be
 * overtaken.
 */
const takenBack = withChanges(typed, { message: 'Old' }, OLD);

test.each([
  { when: 'nobody else has', edits: typed, stored: OLD },
  { when: 'a colleague changed another part', edits: typed, stored: { ...OLD, subject: 'Theirs' } },
  { when: 'a colleague changed the same', edits: typed, stored: 'Theirs', isTheirs: true },
  { when: 'a colleague typed the same', edits: typed, stored: 'Mine' },
  { when: 'the answer to the first try was lost', edits: typedOn, stored: 'Mine' },
  { when: 'what was sent lost its last space', edits: withSpace, stored: 'Mine' },
  { when: 'a colleague came after a lost answer', edits: typedOn, stored: 'X', isTheirs: true },
  { when: 'one insists after a colleague', edits: allowReplacing(typed, THEIRS), stored: 'Theirs' },
  { when: 'one took the change back', edits: takenBack, stored: 'Theirs' },
  {
    when: 'one changed what a colleague had written since',
    edits: withChanges(takenBack, { message: 'Mine' }, THEIRS),
    stored: 'Theirs',
  },
])('changed meanwhile: $when', ({ edits, stored, isTheirs = false }) => {
  // A plain text in the table stands for the stored message, with the subject left as it was.
  const newest = typeof stored === 'string' ? { ...OLD, message: stored } : stored;
  expect(isOvertaken(edits, newest)).toBe(isTheirs);
});

test('what was sent and is typed back is sent again, as it may have arrived', () => {
  const typedBack = withChanges(sent, { message: 'Old' }, OLD);
  expect(typedBack.changes).toEqual({ message: 'Old' });
  expect(isOvertaken(typedBack, { ...OLD, message: 'Mine' })).toBe(false);
});

test('a field that the stored record lacks can be filled in', () => {
  // The missing field reads as undefined, which differs from the text, so the change is kept.
  const bank: { iban?: string } = {};
  expect(withChanges(undefined, { iban: 'AE07' }, bank).changes).toEqual({ iban: 'AE07' });
});

test.each([
  // Noor was taken out here and Sami there; each has added somebody.
  { theirs: ['noor', 'omar'], both: ['omar', 'layla'], later: ['omar', 'huda', 'layla'] },
  { theirs: ['noor', 'sami'], both: ['sami', 'layla'], later: ['sami', 'huda', 'layla'] },
])('beside a colleague who made it $theirs, the list is $both', ({ theirs, both, later }) => {
  // Here Noor goes and Layla comes. If the colleague swapped Sami for Omar, both removals hold and
  // both additions stay, the colleague's first: Omar, Layla.
  const mine = withChanges(undefined, { people: ['sami', 'layla'] }, { people: ['noor', 'sami'] });
  const merged = besideColleagues(mine, { people: theirs });
  expect(merged.changes.people).toEqual(both);
  expect(isOvertaken(merged, { people: theirs })).toBe(false);
  // A second merge works because the first one made the colleague's list the new starting point:
  // only Huda is new against it, and Noor stays out.
  expect(besideColleagues(merged, { people: [...theirs, 'huda'] }).changes.people).toEqual(later);
});

interface Person {
  userId: string;
  role: string;
  notify: boolean;
}
const noor = { userId: 'noor', role: 'agent', notify: true };
const quietNoor = { ...noor, notify: false };
const leading = { ...noor, role: 'manager' };

test.each<{ mine: Person[]; theirs: Person[]; both?: Person[] }>([
  { mine: [leading], theirs: [quietNoor], both: [{ ...leading, notify: false }] },
  // Nobody gives back access that a colleague has withdrawn.
  { mine: [leading], theirs: [], both: [] },
  { mine: [], theirs: [quietNoor], both: [] },
  { mine: [leading], theirs: [{ ...noor, role: 'guest' }] },
])('of one person, $mine and $theirs make $both, or are asked about', ({ mine, theirs, both }) => {
  // Each change is compared with the same starting entry: a new role here and a new `notify` there
  // fit into one person, but two different new roles do not.
  const edits = withChanges(undefined, { people: mine }, { people: [noor] });
  const merged = besideColleagues(edits, { people: theirs });
  // A row without `both` is a clash, where the edits must stay overtaken.
  expect(isOvertaken(merged, { people: theirs })).toBe(!both);
  if (both) expect(merged.changes.people).toEqual(both);
});

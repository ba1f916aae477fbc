import { expect, test } from 'vitest';
import { allowReplacing, besideColleagues, isOvertaken, withChanges } from './edits.ts';

interface Note {
  subject: string;
  message: string;
}

const OLD: Note = { subject: 'Old', message: 'Old' };
const THEIRS = { ...OLD, message: 'Theirs' };

const typed = withChanges<Note>(undefined, { message: 'Mine' }, OLD);
const sent = allowReplacing(typed, typed.changes);
const typedOn = withChanges(sent, { message: 'Mine too' }, OLD);
const withSpace = allowReplacing({ ...typedOn, mayReplace: [OLD] }, { message: 'Mine ' });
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
  const newest = typeof stored === 'string' ? { ...OLD, message: stored } : stored;
  expect(isOvertaken(edits, newest)).toBe(isTheirs);
});

test('what was sent and is typed back is sent again, as it may have arrived', () => {
  const typedBack = withChanges(sent, { message: 'Old' }, OLD);
  expect(typedBack.changes).toEqual({ message: 'Old' });
  expect(isOvertaken(typedBack, { ...OLD, message: 'Mine' })).toBe(false);
});

test('a field that the stored record lacks can be filled in', () => {
  const bank: { iban?: string } = {};
  expect(withChanges(undefined, { iban: 'AE07' }, bank).changes).toEqual({ iban: 'AE07' });
});

test.each([
  // Noor was taken out here and Sami there; each has added somebody.
  { theirs: ['noor', 'omar'], both: ['omar', 'layla'], later: ['omar', 'huda', 'layla'] },
  { theirs: ['noor', 'sami'], both: ['sami', 'layla'], later: ['sami', 'huda', 'layla'] },
])('beside a colleague who made it $theirs, the list is $both', ({ theirs, both, later }) => {
  const mine = withChanges(undefined, { people: ['sami', 'layla'] }, { people: ['noor', 'sami'] });
  const merged = besideColleagues(mine, { people: theirs });
  expect(merged.changes.people).toEqual(both);
  expect(isOvertaken(merged, { people: theirs })).toBe(false);
  expect(besideColleagues(merged, { people: [...theirs, 'huda'] }).changes.people).toEqual(later);
});

test('two who made different roles of one person are asked', () => {
  const people = (role: string) => ({ people: [{ userId: 'noor', role }] });
  const mine = withChanges(undefined, people('manager'), people('agent'));
  expect(isOvertaken(besideColleagues(mine, people('guest')), people('guest'))).toBe(true);
});

import { expect, test } from 'vitest';
import { isOvertaken, withChanges, withKnown } from './edits.ts';

interface Note {
  subject: string;
  message: string;
}

const OLD: Note = { subject: 'Old', message: 'Old' };
const THEIRS = { ...OLD, message: 'Theirs' };

const typed = withChanges<Note>(undefined, { message: 'Mine' }, OLD);
const sent = withKnown(typed, typed.changes);
const typedOn = withChanges(sent, { message: 'Mine too' }, OLD);
const withSpace = withKnown({ ...typedOn, known: [OLD] }, { message: 'Mine ' });
const takenBack = withChanges(typed, { message: 'Old' }, OLD);

test.each([
  { when: 'nobody else has', edits: typed, stored: OLD },
  { when: 'a colleague changed another part', edits: typed, stored: { ...OLD, subject: 'Theirs' } },
  { when: 'a colleague changed the same', edits: typed, stored: 'Theirs', isTheirs: true },
  { when: 'a colleague typed the same', edits: typed, stored: 'Mine' },
  { when: 'the answer to the first try was lost', edits: typedOn, stored: 'Mine' },
  { when: 'what was sent lost its last space', edits: withSpace, stored: 'Mine' },
  { when: 'a colleague came after a lost answer', edits: typedOn, stored: 'X', isTheirs: true },
  { when: 'one insists after a colleague', edits: withKnown(typed, THEIRS), stored: 'Theirs' },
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

/*
 * Checks when waiting edits may be saved over what is stored now. The edits are built once, step
 * by step, and each case sets one of those states against a newer stored note. A conflict is
 * expected only where the stored value is neither known to the editor nor equal to the change.
 */
import { expect, test } from 'vitest';
import { demandNotOvertaken, type Edits, withChanges, withKnown } from './edits.ts';

interface Note {
  subject: string;
  message: string;
}

const OLD: Note = { subject: 'Old', message: 'Old' };
const THEIRS = { ...OLD, message: 'Theirs' };
const NOTHING: Edits<Note> = { changes: {}, known: [{}] };

const typed = withChanges(NOTHING, { message: 'Mine' }, OLD);
/**
 * Known now holds "Old" and "Mine", as if the change had been sent and no answer had come.
 */
const sent = withKnown(typed, typed.changes);
const typedOn = withChanges(sent, { message: 'Mine too' }, OLD);
/**
 * Typing the old value again leaves no change at all, so whatever a colleague has stored cannot
 * conflict.
 */
const takenBack = withChanges(typed, { message: 'Old' }, OLD);

test.each([
  { when: 'nobody else has', edits: typed, stored: OLD },
  { when: 'a colleague changed another part', edits: typed, stored: { ...OLD, subject: 'Theirs' } },
  { when: 'a colleague changed the same', edits: typed, stored: 'Theirs', isOvertaken: true },
  { when: 'a colleague typed the same', edits: typed, stored: 'Mine' },
  { when: 'the answer to the first try was lost', edits: typedOn, stored: 'Mine' },
  { when: 'a colleague came after a lost answer', edits: typedOn, stored: 'X', isOvertaken: true },
  { when: 'one insists after a colleague', edits: withKnown(typed, THEIRS), stored: 'Theirs' },
  { when: 'one took the change back', edits: takenBack, stored: 'Theirs' },
  {
    when: 'one changed what a colleague had written since',
    edits: withChanges(takenBack, { message: 'Mine' }, THEIRS),
    stored: 'Theirs',
  },
])('changed meanwhile: $when', ({ edits, stored, isOvertaken = false }) => {
  // A plain string stands for the message alone; the subject stays "Old".
  const newest = typeof stored === 'string' ? { ...OLD, message: stored } : stored;
  const demand = () => demandNotOvertaken(edits, newest);
  if (isOvertaken) expect(demand).toThrow(expect.objectContaining({ code: 'VERSION_CONFLICT' }));
  else expect(demand).not.toThrow();
});

/*
 * Checks how a person's unsaved edits are laid over a draft that a colleague has changed
 * meanwhile, and that the days until expiry hold still while time passes.
 */
import { expect, test, vi } from 'vitest';
import type { Envelope } from '#contracts/sign/sign.ts';
import { fieldChanges, fieldList, fieldsById, settingsOf } from './draft-values.ts';
import { newField } from './editor/field-rules.ts';

const place = { documentId: 'd', recipientId: 'r', page: 0, type: 'text' } as const;
const field = (id: string, label = '') => ({
  ...newField(place, { x: 0.5, y: 0.5 }, 1),
  id,
  label,
});

test('a colleague’s fields stay beside one’s own changes, and when those are undone', () => {
  const before = ['kept', 'removed', 'changed', 'theirs'].map((id) => field(id));
  const mine = [field('kept'), field('changed', 'Mine'), field('theirs'), field('added')];
  const theirs = [...before.slice(0, 3), field('theirs', 'Theirs'), field('new')];
  // Own changes are spread last and win, field by field. A removed field is `undefined` there,
  // which hides the colleague's copy until `fieldList` drops it.
  const namesWith = (from: typeof mine, to: typeof mine) =>
    fieldList({ ...fieldsById(theirs), ...fieldChanges(from, to) }).map(
      ({ id, label }) => `${id} ${label}`,
    );
  expect(namesWith(before, mine)).toEqual([
    'kept ',
    'changed Mine',
    'theirs Theirs',
    'new ',
    'added ',
  ]);
  // Swapping the lists gives the undo: `added` becomes `undefined` and `removed` comes back, while
  // `theirs` is in neither change.
  expect(namesWith(mine, before)).toEqual([
    'kept ',
    'removed ',
    'changed ',
    'theirs Theirs',
    'new ',
  ]);
});

test('the days until a request expires are no others when the page has stood open for a day', () => {
  vi.useFakeTimers({ now: Date.parse('2026-03-01T09:00:00Z') });
  const draft = { expiresAt: '2026-03-15T09:00:00Z' } as Envelope;
  expect(settingsOf(draft).expiresInDays).toBe(14);
  vi.setSystemTime(Date.parse('2026-03-02T09:00:00Z'));
  // By the clock 13 days are left. The copied object shows that the count is remembered by moment,
  // not by envelope.
  expect(settingsOf({ ...draft }).expiresInDays).toBe(14);
  vi.useRealTimers();
});

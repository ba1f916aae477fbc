/*
 * Checks what a project form sends when saved and when a colleague's change counts as a conflict.
 */
import { expect, test } from 'vitest';
import type { WorkProjectDetail } from '#contracts/work/work.ts';
import { isOvertaken, withChanges } from '#core/kit/forms/edits.ts';
import { changeOf, draftOf } from './project-draft.ts';

/**
 * The spaces, empty dates and leftover room each exercise one clean-up rule.
 */
const draft = {
  name: ' Annex ',
  description: ' as typed ',
  startsOn: '',
  dueOn: '2025-03-10',
  business: { customerId: 'c', dealId: '' },
  place: { worldId: '', roomId: 'left over' },
};

test.each([
  [
    { crm: true, sales: true },
    { customerId: 'c', dealId: null },
  ],
  [{ crm: true, sales: false }, { customerId: 'c' }],
  [{ crm: false, sales: false }, {}],
])('with %o, saving touches the links %o', (rights, links) => {
  // Strict equality matters: it tells a link that is left out from one sent as undefined.
  expect(changeOf(draft, rights)).toStrictEqual({
    name: 'Annex',
    description: ' as typed ',
    startsOn: null,
    dueOn: '2025-03-10',
    worldId: null,
    roomId: null,
    ...links,
  });
});

// A colleague's new name leaves my edit standing, but a deal or room set under the old parent
// overtakes it, since each pair is one value.
test.each([
  ['customer', { business: { customerId: 'new', dealId: '' } }, { deal_id: 'of the old one' }],
  ['office', { place: { worldId: 'new', roomId: '' } }, { room_id: 'in the old one' }],
])('a new %s is not joined to what a colleague chose below the old one', (_, mine, theirs) => {
  const project = { name: 'Annex', customer_id: 'old', world_id: 'old' } as WorkProjectDetail;
  const edits = withChanges(undefined, mine, draftOf(project));
  expect(isOvertaken(edits, draftOf({ ...project, name: 'Yard' }))).toBe(false);
  expect(isOvertaken(edits, draftOf({ ...project, ...theirs }))).toBe(true);
});

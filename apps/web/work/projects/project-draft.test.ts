import { expect, test } from 'vitest';
import { changeOf } from './project-draft.ts';

const draft = {
  name: ' Annex ',
  description: ' as typed ',
  startsOn: '',
  dueOn: '2025-03-10',
  customerId: 'c',
  dealId: '',
  worldId: '',
  roomId: 'left over',
};

test.each([
  [
    { crm: true, sales: true },
    { customerId: 'c', dealId: null },
  ],
  [{ crm: true, sales: false }, { customerId: 'c' }],
  [{ crm: false, sales: false }, {}],
])('with %o, saving touches the links %o', (rights, links) => {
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

/*
 * Checks the path from a raw address to the query sent for tasks, through readFilters and then
 * queryOf. Each case gives only the address keys it cares about.
 */
import { expect, test } from 'vitest';
import { EMPTY_ADDRESS, queryOf, readFilters } from './task-filters.ts';

// The board case expects a null status in the query and still isFiltered, because the filter stays
// in the address while the board ignores it.
test.each([
  { when: 'nothing is chosen', asks: { scope: 'mine', sort: 'due', limit: 100, offset: 0 } },
  {
    when: 'the address holds nonsense',
    address: { scope: 'x', sort: 'x', status: 'x', group: 'x', offset: '-5' },
    asks: { scope: 'mine', sort: 'due', status: null, limit: 100, offset: 0 },
  },
  {
    when: 'a project is the page',
    address: { project: 'other' },
    projectId: 'own',
    asks: { scope: 'all', projectId: 'own' },
  },
  {
    when: 'the third page is filtered',
    address: { status: 'blocked', offset: '200' },
    asks: { status: ['blocked'], limit: 100, offset: 200 },
    isFiltered: true,
  },
  {
    when: 'the list is grouped',
    address: { group: 'project', offset: '200' },
    asks: { limit: 500, offset: 0 },
  },
  {
    when: 'the board is shown',
    address: { status: 'blocked', offset: '200' },
    isBoard: true,
    asks: { status: null, limit: 500, offset: 0 },
    isFiltered: true,
  },
])('when $when', ({ address, projectId, isBoard = false, asks, isFiltered = false }) => {
  const filters = readFilters({ ...EMPTY_ADDRESS, ...address }, projectId);
  // Compares only the fields named in asks, so other fields of the query may change without
  // failing a case.
  expect(queryOf(filters, { isBoard })).toMatchObject(asks);
  expect(filters.isFiltered).toBe(isFiltered);
});

/*
 * Pins down which tabs a set of facts offers and where a wanted tab leads when rights are lacking
 * or still unknown.
 */
import { expect, test } from 'vitest';
import { isTabListed, PEOPLE_TABS, parsePeopleTab, shownTab, type TabFacts } from './tabs.tsx';

/**
 * The base without any rights; a case overrides only what it names.
 */
const NOTHING: TabFacts = { permissions: [], canManage: false, hasHrDirectory: false, inbox: null };
const inbox = (waiting: number) => ({ waiting, canDecideAi: false });

test.each<[Partial<TabFacts>, string]>([
  [{ permissions: ['world.invite'] }, 'members guests'],
  [{ permissions: ['people.read'], inbox: inbox(0) }, 'members attendance departments schedules'],
  [{ permissions: ['people.approve'], inbox: inbox(0) }, 'members approvals'],
  [
    { inbox: inbox(1), hasHrDirectory: true, canManage: true },
    'members leave approvals invitations',
  ],
])('%j is offered %s', (facts, tabs) => {
  expect(PEOPLE_TABS.filter((tab) => isTabListed(tab, { ...NOTHING, ...facts })).join(' ')).toBe(
    tabs,
  );
});

test('a link opens its tab while that loads, and the members where it is not allowed', () => {
  // "toString" guards against a lookup that would find inherited object properties.
  expect(['hours', 'toString'].map(parsePeopleTab)).toEqual(['schedules', undefined]);
  // Undefined means still loading, so the tab stays; false in the next line falls back to the
  // members.
  expect(shownTab('invitations', { ...NOTHING, canManage: undefined })).toBe('invitations');
  expect(shownTab('invitations', NOTHING)).toBe('members');
  expect(shownTab('leave', NOTHING)).toBe('members');
});

/*
 * Checks the navigation rules with tables of cases: which sections a set of rights opens, where an
 * address belongs, and which tab wins when several match. The second table runs the rules on one
 * address together and hands the result of mailTabsOf to bestMailNavEntry, as the tab bar does.
 */
import { expect, test } from 'vitest';
import type { Permission } from '#contracts/accounts/session.ts';
import {
  bestMailNavEntry,
  isMailTabPage,
  mailSectionHome,
  mailTabsOf,
  visibleMailNavigation,
} from './mail-navigation-rules.ts';

test.each([
  {
    rights: ['marketing.read'],
    sections: ['', 'campaigns', 'contacts', 'automations', 'analytics'],
  },
  { rights: ['marketing.admin'], sections: ['settings'] },
  { rights: ['files.read'], sections: [] },
] as { rights: Permission[]; sections: string[] }[])(
  'with $rights the sections are $sections',
  ({ rights, sections }) => {
    // Compares the order too, which is that of the navigation table.
    expect(visibleMailNavigation(rights).map(({ path }) => path)).toEqual(sections);
  },
);

const ALL: Permission[] = ['marketing.read', 'marketing.admin'];

// A case without search counts as '', one without rights as ALL. "transactional?tab=no" is still
// named, because isMailTabPage does not look at the query.
test.each([
  { below: '', search: '', section: '', tab: null, named: false },
  { below: 'lists/42', section: 'contacts', tab: 'lists', named: false },
  { below: 'contacts/attributes', section: 'contacts', tab: 'contacts/attributes', named: true },
  {
    below: 'templates',
    search: '?tab=gallery',
    section: 'campaigns',
    tab: 'templates?tab=gallery',
    named: true,
  },
  { below: 'campaigns/new', section: 'campaigns', tab: 'campaigns', named: false },
  {
    below: 'transactional',
    search: '?tab=no',
    section: 'automations',
    tab: 'transactional',
    named: true,
  },
  { below: 'senders/domains/42', section: 'settings', tab: null, named: false },
  { below: 'constructor', section: 'constructor', tab: null, named: false },
  // Open to readers, who do not see its tab.
  {
    below: 'settings',
    search: '?tab=brand',
    rights: ['marketing.read'] as Permission[],
    section: 'settings',
    tab: null,
    named: false,
  },
])(
  '$below$search lies in $section under $tab',
  ({ below, search = '', rights = ALL, section, tab, named }) => {
    // mailSectionHome expects a single segment, so the address is cut before the call.
    expect(mailSectionHome(below.split('/')[0] ?? '')).toBe(section);
    expect(bestMailNavEntry(mailTabsOf(below, rights), below, search)).toBe(tab);
    expect(isMailTabPage(below, rights)).toBe(named);
  },
);

test.each([
  ['contacts/attributes', '', 'contacts/attributes'],
  ['contacts/17', '', 'contacts'],
  ['transactional', '?tab=keys', 'transactional?tab=keys'],
  ['transactional', '?tab=guide', 'transactional'],
  ['forms', '', null],
])('on the mail page %s%s the active tab is %s', (path, search, active) => {
  // No entry for the guide here, so "?tab=guide" falls back to the plain "transactional".
  // "contacts/17" differs from "contacts/attributes" in its second segment and lands on
  // "contacts".
  const tabs = ['contacts', 'contacts/attributes', 'transactional', 'transactional?tab=keys'];
  expect(
    bestMailNavEntry(
      tabs.map((to) => ({ to })),
      path,
      search,
    ),
  ).toBe(active);
});

/*
 * Checks the dashboard's rules as plain functions, without rendering anything: what badges count
 * and clear, where notification links lead, and what the sidebar and the search offer. Many of
 * them depend on rights, so members are made up from permissions, either a few chosen ones or
 * those of the role templates. The expected values are written out in order, because the order of
 * rows is part of the rule.
 */
import { expect, test } from 'vitest';
import type { Permission } from '#contracts/accounts/session.ts';
import { type AreaKey, hasRightTo } from '#core/session/navigation-areas.ts';
import { memberOf } from '#core/session/testing/people.ts';
import { notificationTextKey } from '#rules/notifications/notification-kinds.ts';
import { PERMISSION_CATALOGUE, ROLE_TEMPLATES } from '#rules/people/role-permissions.ts';
import { recordPath } from '#rules/records/record-paths.ts';
import { visibleGroups } from './area-navigation.tsx';
import { countUnder, sectionsToClear } from './badge-counts.ts';
import { safeNotificationLink } from './notifications/notification-link.ts';
import { NO_HITS, type RemoteHits } from './search/remote-search.ts';
import { searchRows } from './search/search-matches.tsx';

const ID = 'abcdef12-0000-4000-8000-000000000000';
/**
 * "workspace" begins like "work" without lying below it, and "work/goals" has a count of zero: the
 * two cases that a careless comparison would get wrong.
 */
const COUNTS = { 'work/tasks': 2, 'work/goals': 0, workspace: 5, admin: 1, 'admin/people': 2 };

test('a section counts what lies below it, not what merely begins like it', () => {
  // For "work" that is 2 + 0, without the 5 of "workspace"; for "admin" its own 1 and the 2 of the
  // page below.
  expect(['/work/', 'workspace', 'admin', 'files'].map((path) => countUnder(COUNTS, path))).toEqual(
    [2, 5, 3, 0],
  );
});

// A record's address is sent as a path, but only if it is made of plain characters, which "%2e" is
// not. An overview clears the sections below it, except for "admin", which clears itself alone. A
// page below clears its parent too, as "admin/people/" does once its last slash is gone.
test.each([
  [`work/tasks/${ID}`, { path: `work/tasks/${ID}` }],
  ['work/tasks/%2e', null],
  ['work/tasks?view=board#top', { sections: ['work/tasks'] }],
  ['work', { sections: ['work/tasks'] }],
  ['admin', { sections: ['admin'] }],
  ['admin/people/', { sections: ['admin', 'admin/people'] }],
  ['work/goals', null],
  ['', null],
])('a visit to "%s" clears %j', (route, cleared) => {
  expect(sectionsToClear(COUNTS, route)).toEqual(cleared);
});

test.each([
  ['https://elsewhere.example', null],
  ['JavaScript:alert(1)', null],
  ['//elsewhere.example', null],
  ['/work/tasks/1', 'work/tasks/1'],
  [`support/inbox/${ID}`, `support/inbox/${ID}`],
  [`support/inbox/${ID}/more`, 'support'],
  ['email/accounts', 'email/accounts'],
  [`email/m/${ID}/t/${ID}`, `email/m/${ID}/t/${ID}`],
  ['email/compose', 'email'],
])('the notification link %s opens %s', (link, path) => {
  // With the whole catalogue of permissions, nothing is refused for lack of a right: the result
  // depends on the link alone. A known area with an unknown page below it falls back to the area,
  // as "email/compose" does.
  expect(safeNotificationLink(link, { permissions: PERMISSION_CATALOGUE })).toBe(path);
});

/**
 * Rights that no template need hold in this combination, down to a member with none at all.
 */
const CUSTOM_ROLES: Permission[][] = [
  [],
  ['world.join'],
  ['visitors.read', 'world.join'],
  ['people.approve'],
  ['sign.admin'],
  ['marketing.approve'],
  ['communications.meeting.join'],
];

/** One for each page that the service's news leads to. */
const NEWS_LINKS = [
  `work/tasks/${ID}`,
  `work/projects/${ID}`,
  'people?tab=approvals',
  'people?tab=leave',
  `support/inbox/${ID}`,
  `email/connect/${ID}`,
  `meetings?meeting=${ID}`,
  `bookings?booking=${ID}`,
  `messages/${ID}`,
  `finance?tab=invoices&invoice=${ID}`,
  `mail/campaigns/${ID}`,
  `sign/envelopes/${ID}`,
  'sign/settings/evidence',
  'ailune/today',
  'settings?section=privacy',
  'admin/visitors/waiting',
];

test.each([
  ...ROLE_TEMPLATES.map(({ key, permissions }) => [key, permissions] as const),
  ...CUSTOM_ROLES.map((permissions) => [`custom: ${permissions}`, permissions] as const),
])('news leads nobody of the role %s to a page that is closed to them', (_, permissions) => {
  const member = { permissions: [...permissions] };
  for (const link of NEWS_LINKS) {
    const path = safeNotificationLink(link, member);
    // Cuts at the first slash or question mark: "people?tab=leave" gives "people", and
    // "work/tasks/1" gives "work".
    const area = path?.split(/[/?]/, 1)[0] as AreaKey | 'world' | undefined;
    // "world" is no area of the navigation, so its own permission decides. No path, or an empty
    // one, leads to no area and passes.
    const isOpen =
      area === 'world' ? permissions.includes('world.join') : !area || hasRightTo(member, area);
    expect(isOpen, `${link} leads to ${path}`).toBe(true);
  }
});

test('a host of any role reaches the visitor at the door, and whoever is invited the meeting', () => {
  const rightsOf = (role: string) => ({
    permissions: [...(ROLE_TEMPLATES.find(({ key }) => key === role)?.permissions ?? [])],
  });
  const door = 'admin/visitors/waiting';
  // The same link has two outcomes: "hr" gets the page itself, while "sales" is led to the office
  // instead of a closed page.
  expect(['hr', 'sales'].map((role) => safeNotificationLink(door, rightsOf(role)))).toEqual([
    door,
    'world',
  ]);
  const meeting = `meetings?meeting=${ID}`;
  // Even the "restricted" role keeps the whole link, with the meeting in its query.
  expect(safeNotificationLink(meeting, rightsOf('restricted'))).toBe(meeting);
});

test('unknown kinds still get a phrase and a page', () => {
  // "constructor" is a name that plain objects inherit. Looked up carelessly it would yield a
  // function; here it has to end at the general phrase.
  expect(['sign.completed', 'constructor'].map(notificationTextKey)).toEqual([
    'nSignNotice',
    'nGeneral',
  ]);
  // The slash within the id is encoded, so it stays one segment of the path. "employees" leads to
  // the list without the id, and an unknown kind gives the empty text.
  expect(['tasks', 'employees', 'moons'].map((kind) => recordPath(kind, 'a/b'))).toEqual([
    'work/tasks/a%2Fb',
    'people',
    '',
  ]);
});

test('the sidebar leaves out empty groups and keeps the order of the areas', () => {
  // The permissions are named in another order than the rows come out, so the order has to come
  // from the areas. Home and settings appear though no permission here is meant for them.
  const member = memberOf({ permissions: ['support.read', 'marketing.read', 'crm.read'] });
  const groups = visibleGroups(member).map(({ rows }) => rows.map(({ area }) => area));
  expect(groups).toEqual([['home'], ['customers', 'mail', 'support'], ['settings']]);
});

test.each<{ permissions: Permission[]; paths: string[] }>([
  { permissions: ['tasks.read'], paths: ['work', 'people?member=u', 'work', 'work/tasks/t'] },
  {
    permissions: ['support.read', 'ai.read'],
    paths: ['work', 'people?member=u', 'support/tickets/k', 'work/tasks/t', 'ailune?q=Work'],
  },
])('with $permissions a search finds $paths', ({ permissions, paths }) => {
  // Each name contains the query, some of them in mid-word or in small letters. Whatever is
  // missing from the paths is therefore left out by rule, as the ticket is without "support.read".
  const hits: RemoteHits = {
    ...NO_HITS,
    people: [{ userId: 'u', name: 'Ann Workman', email: 'ann@a.example', status: 'active' }],
    records: [
      { id: 't', name: 'Paperwork', entity_type: 'tasks' },
      { id: 'k', name: 'Does not work', entity_type: 'tickets' },
      { id: 'd', name: 'Workshop', entity_type: 'departments' },
    ],
  };
  const membership = memberOf({ permissions, modules: ['module.ai'] });
  const rows = searchRows({ query: 'Work', membership, language: 'en', hits });
  expect(rows.map(({ path }) => path)).toEqual(paths);
  // Two rows may share a path, as "work" does in the first case, so a key made of the path alone
  // would not be unique.
  expect(new Set(rows.map(({ key }) => key)).size).toBe(rows.length);
});

test('colleagues of one name are found with their mail', () => {
  const people = ['Ali', 'Ali', 'Alia'].map((name, id) => {
    return { userId: `${id}`, name, email: `${id}@a.example`, status: 'active' };
  });
  const membership = memberOf({ permissions: ['people.read'] });
  const search = {
    query: 'ali',
    membership,
    language: 'en',
    hits: { ...NO_HITS, people },
  } as const;
  const mails = searchRows(search).map(({ meta }) => meta);
  // The two called Ali can be told apart only by their mail; Alia is found too, but needs none.
  expect(mails).toEqual(['0@a.example', '1@a.example', undefined]);
});

test.each([
  { language: 'en', query: 'email market', path: 'mail' },
  { language: 'ar', query: 'الاشخاص', path: 'people' },
] as const)('"$query" finds the page as the sidebar names it', ({ path, ...search }) => {
  const membership = memberOf({ permissions: ['people.read', 'marketing.read'] });
  // The array has to match in length as well, so no second page may be found.
  expect(searchRows({ ...search, membership, hits: NO_HITS })).toMatchObject([{ path }]);
});

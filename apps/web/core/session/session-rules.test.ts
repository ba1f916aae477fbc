/*
 * Pins down the pure rules around a session: where an address leads, which path a world gets,
 * which areas rights open, and which company addresses, hosts and masked e-mails result. The cases
 * are mostly tables that run through one assertion each. Path building reads the signed-in person
 * from the shared session store, so the tests that depend on it fill the store before they call
 * the rule.
 */
import { expect, test } from 'vitest';
import type { Permission } from '#contracts/accounts/session.ts';
import { isValidCompanyAddress } from '#rules/accounts/company-addresses.ts';
import { maskEmail } from '#rules/accounts/mask-email.ts';
import { hasInvitationFragment, resolveEntryIntent } from './entry-intent.ts';
import { visibleAreas } from './navigation-areas.ts';
import { isProductHost, worldPath } from './paths.ts';
import { useSessionStore } from './session-store.ts';
import { ACME_ID, memberOf, personWith } from './testing/people.ts';

/**
 * Has the shape of a UUID. A case below cuts off its first character, and the world then drops out
 * of the target.
 */
const WORLD_ID = '22222222-2222-4222-8222-222222222222';
const acme = memberOf({ defaultWorldId: 'main' });
const beta = memberOf({ organizationId: 'b', slug: 'beta' });
const member = personWith([acme]);

// A row states what differs from the defaults: nobody signed in, no invitation, an existing
// member. With two memberships the last company used decides, so "b" leads to `/app/beta`, while
// an id that matches neither leads to the choice of companies. A `next` that is refused falls back
// to the company's home.
test.each([
  { at: '/visit/', intent: 'WORKSPACE_GUEST', target: null },
  { at: '/meeting/guest/', me: member, intent: 'MEETING_GUEST', target: null },
  {
    at: '/sign-in',
    hasInvitation: true,
    me: member,
    intent: 'EMPLOYEE_INVITATION',
    target: '/join',
  },
  { at: '/sign-up', intent: 'OWNER_NEW_COMPANY', target: null },
  { at: '/companies', intent: 'PUBLIC_SIGN_IN', target: '/sign-in' },
  { at: '/', me: personWith([]), intent: 'OWNER_NEW_COMPANY', target: '/sign-up' },
  { at: '/', me: personWith([acme, beta], 'b'), target: '/app/beta' },
  { at: '/', me: personWith([acme, beta], 'left long ago'), target: '/companies' },
  { at: '/app/acme/', me: member, target: null },
  { at: `/?world=${WORLD_ID}`, me: member, target: `/app/acme/world/${WORLD_ID}` },
  { at: `/?world=${WORLD_ID.slice(1)}`, me: member, target: '/app/acme' },
  { at: '/sign-in?next=/app/acme/work?tab=mine', me: member, target: '/app/acme/work?tab=mine' },
  { at: '/sign-in?next=/sign-in', me: member, target: '/app/acme' },
  { at: '/sign-in?next=//other.example', me: member, target: '/app/acme' },
  { at: '/sign-in?next=/%5Cother.example', me: member, target: '/app/acme' },
  { at: '/sign-in?next=/a%20b', me: member, target: '/app/acme' },
  { at: '/sign-in?next=https://other.example', me: member, target: '/app/acme' },
])(
  '$at leads to $target',
  ({ at, me = null, hasInvitation = false, intent = 'EXISTING_MEMBER', target }) => {
    // `companyHomePath` takes the person from the store, not from an argument, so both must hold
    // the same one.
    useSessionStore.setState({ me });
    // The host merely makes a relative address parseable; it is not handed on.
    const { pathname, search } = new URL(at, 'http://localhost');
    const session = me ? 'ready' : 'anonymous';
    expect(resolveEntryIntent({ pathname, search, hasInvitation, session, me })).toEqual({
      intent,
      target,
    });
  },
);

test('an invitation in the fragment needs a token of forty characters', () => {
  expect(hasInvitationFragment(`#organization=x&invitation=${'a'.repeat(40)}`)).toBe(true);
  expect(hasInvitationFragment(`#invitation=${'a'.repeat(39)}`)).toBe(false);
});

// The short form needs a company slug and either the default world or a world slug. A bare "w"
// brings no slug, so it gets the long path, and a company with an empty slug is addressed by its
// id even though its world has one.
test.each([
  { company: acme, world: undefined, path: '/acme' },
  { company: acme, world: { id: 'main', slug: 'hq' }, path: '/acme' },
  { company: acme, world: { id: 'w', slug: 'hq' }, path: '/acme/hq' },
  { company: acme, world: 'w', path: '/app/acme/world/w' },
  {
    company: memberOf({ slug: '' }),
    world: { id: 'w', slug: 'hq' },
    path: `/app/${ACME_ID}/world/w`,
  },
])('a world is found at $path', ({ company, world, path }) => {
  // The long path finds the company's slug through the store; with nobody there it would carry the
  // id.
  useSessionStore.setState({ me: personWith([company]) });
  expect(worldPath(company, world)).toBe(path);
});

test.each<{ permissions: Permission[]; modules?: string[]; areas: string }>([
  { permissions: [], areas: 'home settings' },
  { permissions: ['communications.read'], areas: 'home meetings settings' },
  {
    permissions: ['communications.read'],
    modules: ['module.chat'],
    areas: 'home messages meetings settings',
  },
  { permissions: ['people.admin'], modules: ['module.sign'], areas: 'home people settings admin' },
])('$permissions with $modules open $areas', ({ areas, ...rights }) => {
  // Comparing lists checks the navigation's order too. `module.sign` without a matching permission
  // adds nothing.
  expect(visibleAreas(rights).map(({ area }) => area)).toEqual(areas.split(' '));
});

test.each([
  ['acme-2', undefined, true],
  ['acme', 'settings', true],
  ['Acme', undefined, false],
  ['acme-', undefined, false],
  ['ac--me', undefined, false],
  ['settings', undefined, false],
  ['acme', 'main_world', false],
])('%s with the world %s is an address: %s', (company, world, isValid) => {
  // The word "settings" is refused as a company but accepted as a world below one.
  expect(isValidCompanyAddress(company, world)).toBe(isValid);
});

test('a name that merely ends like the product’s is somebody else’s host', () => {
  // Holds while the product domain is its built-in default; `VITE_PRODUCT_DOMAIN` would replace
  // it.
  expect(['App.Velkari.example', 'a.localhost', '[::1]'].map(isProductHost)).toEqual([
    true,
    true,
    true,
  ]);
  // The first lacks the dot before the domain, the second has "localhost" at the wrong end.
  expect(['notvelkari.example', 'localhost.evil.example'].map(isProductHost)).toEqual([
    false,
    false,
  ]);
});

test('a masked address keeps its first letter and its domain', () => {
  // Spaces and capitals go first. The last "@" separates the domain, and a missing name or domain
  // leaves nothing but stars.
  expect([' Lena@Acme.example ', 'a@b@c', '@c', 'lena'].map(maskEmail)).toEqual([
    'l***@acme.example',
    'a***@c',
    '***',
    '***',
  ]);
});

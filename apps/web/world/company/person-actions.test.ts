/*
 * Runs personActions over a table of viewer, actor type and status, and compares the names of the
 * allowed actions as one string. The viewers are a member with permissions, a member without, a
 * guest with a visitToken and a guest without one.
 */
import { expect, test } from 'vitest';
import type { Permission } from '#contracts/accounts/session.ts';
import { ACME_ID, memberOf, personWith } from '#core/session/testing/people.ts';
import type { WorldSession } from '#world/state/world-contexts.ts';
import { personActions } from './person-actions.ts';

function memberWith(permissions: Permission[]): WorldSession {
  const membership = memberOf({ permissions });
  const member = { me: personWith([membership]), membership, organizationId: ACME_ID };
  return { mode: 'member', displayName: '', member, worldId: 'hq', openWorld() {} };
}

const guest = { mode: 'guest', displayName: '', organizationName: '' } as const;
const SESSIONS = {
  caller: memberWith(['people.read', 'communications.read', 'communications.call.create']),
  member: memberWith([]),
  visitor: { ...guest, visitToken: 'visit' },
  guest,
};

test.each([
  ['caller', 'human', 'online', 'message call goTo profile'],
  ['caller', 'human', 'do_not_disturb', 'message goTo profile'],
  ['caller', 'guest', 'online', 'message goTo'],
  ['caller', 'agent', 'online', ''],
  ['member', 'human', 'online', 'goTo'],
  ['visitor', 'human', 'online', 'message goTo'],
  ['visitor', 'guest', 'online', 'goTo'],
  ['guest', 'human', 'online', 'goTo'],
] as const)('a %s with a %s who is %s may: %s', (who, actorType, status, allowed) => {
  const actions = Object.entries(personActions(SESSIONS[who], { actorType, status }));
  // The names follow the key order of the result, so message, call, goTo and profile have to keep
  // that order. With call false and the rest true, the string is "message goTo profile".
  expect(actions.flatMap(([name, may]) => (may ? name : [])).join(' ')).toBe(allowed);
});

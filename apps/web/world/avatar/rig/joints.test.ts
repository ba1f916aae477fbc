/*
 * Checks that joint indices move between skeletons by bone name, and that an unknown bone or index
 * is refused.
 */
import { expect, test } from 'vitest';
import { remapJoints } from './joints.ts';

const AVATAR = ['hips', 'spine', 'head'];

test('joints are matched by name, not by place', () => {
  // Source 1 is `hips`, at 0 in AVATAR.
  expect([...remapJoints([0, 1, 1], ['head', 'hips'], AVATAR)]).toEqual([2, 0, 0]);
});

test.each([
  [[0], ['head', 'tail'], 'Character part uses an unknown bone: tail'],
  [[1], ['head'], 'Invalid skin joint index'],
])('the joints %j of the bones %j are refused', (indices, bones, message) => {
  expect(() => remapJoints(indices, bones, AVATAR)).toThrow(message);
});

/*
 * Checks which path an opening leads to, and which entries remain to go back to after each kind of
 * move.
 */
import { expect, test } from 'vitest';
import { historyAfter, requestedPath } from './sheet-paths.ts';

// `workshop/7` begins with the letters of `work` but lacks the slash or question mark after them.
test.each([
  ['work', 'work/projects/7', 'work/projects/7'],
  ['work', 'work?new=task', 'work?new=task'],
  ['work', 'workshop/7', 'work'],
  ['meetings', 'meeting-room', 'meetings'],
  ['home', null, 'home'],
])('%s with the detail %s opens %s', (area, detail, path) => {
  expect(requestedPath(area, detail)).toBe(path);
});

test.each([
  ['PUSH', 'd', 'abcd'],
  ['PUSH', 'c', 'abc'],
  ['REPLACE', 'd', 'abd'],
  ['POP', 'a', 'a'],
  ['POP', 'x', 'x'],
] as const)('after a, b and c, %s to %s leaves %s', (move, key, keys) => {
  expect(historyAfter(['a', 'b', 'c'], move, key).join('')).toBe(keys);
});

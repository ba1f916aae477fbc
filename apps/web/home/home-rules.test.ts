/*
 * Checks the rules of the home page with fixed inputs: merging task lists, scaling workload bars,
 * the bounds of a leave and the wording of a meeting's start.
 */
import { expect, test } from 'vitest';
import { firstTasks, formatStart, isAway, workloads } from './home-rules.ts';

test('a task that is both blocked and overdue takes one of the five places', () => {
  const tasks = (ids: string) => [...ids].map((id) => ({ id }));
  expect(firstTasks(tasks('ab'), tasks('cadef'))).toEqual(tasks('abcde'));
});

test.each([
  { loads: [0, 0], shares: [0, 0] },
  { loads: [1, 2, 0, 0, 0, 9], shares: [0.5, 1, 0, 0, 0] },
])('loads $loads fill the bars to $shares', ({ loads, shares }) => {
  // Each n counts three times, so 1 and 2 become loads of 3 and 6, and the share is 0.5. The 9
  // stands sixth, is cut off and must not set the scale.
  const team = loads.map((n) => ({ open: n, in_progress: n, blocked: n }));
  expect(workloads(team).map(({ share }) => share)).toEqual(shares);
});

test.each([
  ['2026-03-01', false],
  ['2026-03-02', true],
  ['2026-03-04', false],
])('on %s somebody on leave for 2 and 3 March is away: %s', (today, away) => {
  const leave = { starts_at: '2026-03-02T00:00:00Z', ends_at: '2026-03-04T00:00:00Z' };
  expect(isAway(leave, today)).toBe(away);
});

test.each([
  ['2026-03-01T23:50', /^Today · 11:50/],
  ['2026-03-02T00:10', /^Tomorrow · 12:10/],
  ['2026-03-03T00:10', /^Mar 3, 2026/],
])('late on 1 March, a meeting at %s reads %s', (startsAt, words) => {
  // Times without a zone are read as local, so the result does not hang on where the test runs.
  expect(formatStart(startsAt, 'en', new Date('2026-03-01T23:30'))).toMatch(words);
});

/*
 * Checks when two lists of people count as the same huddle, above all when a channel has more
 * members than can be invited. `calledBy` builds the list that a given member's page would send:
 * the caller first, then the others in order, cut at the limit.
 */
import { expect, test } from 'vitest';
import { MOST_INVITEES } from '#contracts/communications/meeting-limits.ts';
import { isSameGroup } from './running-call.ts';

/** As the page lists a channel's members when one of them calls. */
function calledBy(caller: number, members: number): string[] {
  const ids = Array.from({ length: members }, (_, index) => `member ${index}`);
  const others = ids.filter((_, index) => index !== caller);
  return [`member ${caller}`, ...others.slice(0, MOST_INVITEES)];
}

test.each([
  { members: 3, callers: [0, 2] },
  { members: 150, callers: [0, 1] },
  { members: 150, callers: [0, 149] },
  { members: 150, callers: [148, 149] },
])('of $members members, callers $callers call the same group', ({ members, callers }) => {
  // Callers 0 and 149 differ by one person each way once the list is cut: the first lacks member
  // 149, the second the last member the first could still invite.
  const [one = [], other = []] = callers.map((caller) => calledBy(caller, members));
  expect(isSameGroup(one, other)).toBe(true);
});

test('another group is another call', () => {
  expect(isSameGroup(['layla', 'yusuf', 'omar'], ['layla', 'yusuf', 'sarah'])).toBe(false);
  expect(isSameGroup(['layla', 'yusuf'], ['layla', 'yusuf', 'sarah'])).toBe(false);
});

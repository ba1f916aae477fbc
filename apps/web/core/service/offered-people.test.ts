/*
 * Checks that a refused change names the chosen people who have since gone from the lists. Each
 * step sends something, lets `findWhoLeft` compare the lists, and reads the explanation left on
 * the error. The names found are kept between steps, so their order matters.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { ApiError } from './api-error.ts';
import { knownMarks } from './known-marks.ts';
import { findWhoLeft, offerPeople } from './offered-people.ts';

const SARAH = { userId: 'u1', memberId: 'm1', name: 'Sarah Khan' };
const OTHER_SARAH = { userId: 'u2', memberId: 'm2', name: 'Sarah Khan' };
const BEN = { userId: 'u3', memberId: 'm3', name: 'Ben Abel' };
const ALL = [SARAH, OTHER_SARAH, BEN];

/**
 * `refresh` changes what `people` shows, as a real list does after loading.
 */
function offer(now: () => Promise<typeof ALL>) {
  const list = { shown: ALL, people: () => list.shown, refresh: vi.fn(now) };
  list.refresh.mockImplementation(async () => {
    list.shown = await now();
    return list.shown;
  });
  // Takes the list back after the test, since the offered lists are shared by the module.
  onTestFinished(offerPeople(list));
  return list;
}

async function leftIn(sent: object | string, status = 400): Promise<string | undefined> {
  const refusal = new ApiError('VALIDATION_ERROR', 'Invalid', status);
  await findWhoLeft(refusal, JSON.stringify(sent));
  return refusal.explain?.('en');
}

test('whoever was sent and has left is named, as often as they are sent, until they are back', async () => {
  knownMarks().set('u1', 'sarah@tiles.example');
  let staff = [OTHER_SARAH, BEN];
  const list = offer(async () => staff);
  // The text is cut at quotes and slashes only, so ids inside a sentence do not count.
  expect(await leftIn({ title: 'u1 and m1' })).toBeUndefined();
  expect(await leftIn({ memberId: 'm1' }, 403)).toBeUndefined();
  expect(list.refresh).not.toHaveBeenCalled();
  const named = expect.stringMatching(/Sarah Khan · \u2068sarah@tiles.example.* has left/);
  expect(await leftIn({ assignee: { memberId: 'm1' }, others: ['u3'] })).toEqual(named);
  // Sarah is no longer on the list by now; her name comes from the earlier comparison.
  expect(await leftIn('projects/p1/members/m1')).toEqual(named);
  expect(await leftIn({ memberId: 'm2' })).toBeUndefined();
  staff = ALL;
  expect(await leftIn({ memberId: 'm1' })).toBeUndefined();
});

test('a list that cannot be loaded says nothing about anybody', async () => {
  offer(() => Promise.reject(new TypeError('Failed to fetch')));
  expect(await leftIn(['u3'])).toBeUndefined();
});

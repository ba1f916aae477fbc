/*
 * Checks when a repeated request goes out under the key of an earlier one and when it gets a fresh
 * one. The senders here note each key they are given and fail as told, and the tests compare what
 * was noted. The module under test keeps unanswered requests in one map for the whole file, so a
 * key left over from one case could reach the next.
 */
import { expect, test, vi } from 'vitest';
import { ApiError } from './api-error.ts';
import { withRetryKey } from './retry-keys.ts';

/**
 * Neither a lost answer nor a 503 tells whether the work was done, so both leave their key behind.
 * A 409 settles that it was not, and leaves none unless the key was already in doubt.
 */
const LOST = new TypeError('The answer was lost');
const BUSY = new ApiError('UNAVAILABLE', '', 503);
const REFUSED = new ApiError('NO_SEATS', '', 409);

/**
 * The key is noted before the failure is thrown, so that failed attempts count too.
 */
const answering = (keys: string[], failure?: Error) => async (key: string) => {
  keys.push(key);
  if (failure) throw failure;
};

test.each([
  { name: 'was answered', failures: [], isSame: false },
  { name: 'was refused', failures: [REFUSED], isSame: false },
  { name: 'got no answer', failures: [LOST], isSame: true },
  { name: 'met a busy service', failures: [BUSY], isSame: true },
  { name: 'got no answer, then a refusal', failures: [LOST, REFUSED], isSame: true },
  { name: 'got no answer, before another', failures: [LOST], after: 'milk', isSame: true },
  { name: 'got no answer, long ago', failures: [LOST], afterMs: 3_600_000 },
  { name: 'may well be repeated', failures: [LOST], repeatable: true },
])('a request that $name', async ({ failures, isSame = false, after, afterMs = 0, repeatable }) => {
  // Set before the first request, because forgetting a key hangs on a `setTimeout` that has to be
  // a fake one.
  vi.useFakeTimers();
  const keys: string[] = [];
  const order = (what: string, failure?: Error) =>
    withRetryKey('cafe', what, answering(keys, failure), { repeatable }).catch(() => {});
  for (const failure of failures) await order('tea', failure);
  if (failures.length === 0) await order('tea');
  if (after) await order(after);
  // An hour is well past the ten minutes for which a key is remembered; with 0 nothing expires.
  vi.advanceTimersByTime(afterMs);
  await order('tea');
  expect(keys.at(-1) === keys[0]).toBe(isSame);
  // The repeat was answered and has used up the key, so the same request once more must get a new
  // one. This also leaves the map empty for the next case.
  await order('tea');
  expect(keys.at(-1)).not.toBe(keys[0]);
  vi.useRealTimers();
});

// A call that takes something back frees the keys of addresses that share a word with it in their
// last two. Removing "recipients/3" compares "recipients" and "3" with "recipients" and "self", so
// the key goes; "documents" and "upload" share nothing with it, so that key stays. For calls such
// as ".../resume" the last word is cut off first: "staff/7" still meets "7/pause".
test.each<{ lost: string; next: string; isSame: boolean }>([
  { lost: 'POST tasks/7/labels', next: 'POST tasks/7/labels/3/remove', isSame: false },
  { lost: 'POST recipients', next: 'DELETE recipients/3', isSame: false },
  { lost: 'POST recipients/self', next: 'DELETE recipients/3', isSame: false },
  { lost: 'POST documents/upload', next: 'DELETE documents/3', isSame: false },
  { lost: 'POST branding/logo', next: 'DELETE branding/logo', isSame: false },
  {
    lost: 'POST worlds/7/guest-links',
    next: 'POST guest-links/3/revoke',
    isSame: false,
  },
  { lost: 'POST customers', next: 'POST records/customers/3/archive', isSame: false },
  { lost: 'POST tasks/bulk', next: 'POST tasks/bulk', isSame: false },
  { lost: 'POST staff/7/pause', next: 'POST staff/7/resume', isSame: false },
  { lost: 'POST documents/upload', next: 'DELETE recipients/3', isSame: true },
  { lost: 'POST tasks/7/comments', next: 'POST tasks/7/comments', isSame: true },
  { lost: 'POST tasks/7/comments', next: 'POST tasks/7/assign', isSame: true },
  { lost: 'POST bookings', next: 'POST bookings/7/action', isSame: false },
  // Letting somebody in, or muting them.
  { lost: 'POST meetings', next: 'POST meetings/7/action', isSame: true },
  { lost: 'POST meetings', next: 'POST meetings/7/action {"action":"end"}', isSame: false },
  { lost: 'PUT profile', next: 'PUT profile', isSame: false },
])('after a lost "$lost", "$next" leaves its key: $isSame', async ({ lost, next, isSame }) => {
  const keys: string[] = [];
  const send = (call: string, what: string, failure?: Error) => {
    const [method, address] = call.split(' ');
    // The method has to lead, as `withRetryKey` reads it from the start of the request.
    const request = `${method} ${what}`;
    const sending = answering(keys, failure);
    return withRetryKey(`company/${address}`, request, sending).catch(() => {});
  };
  await send(lost, 'tea', LOST);
  // A body other than "tea" keeps this call from passing for the lost one where both have the same
  // address. A row may bring its own as a third word, which must hold no space.
  await send(next, next.split(' ')[2] ?? '{"version":1}', undefined);
  await send(lost, 'tea');
  expect(keys[2] === keys[0]).toBe(isSame);
});

// Version 3 is lost each time. With one step allowed, a repeat from version 4 still counts as the
// same change and is sent as 3; from version 5 it is a new one, unless two steps are allowed. If
// the repeat as 3 is refused, the change is sent once more as 4.
test.each([
  { now: 'the version that came of it', shown: 4, second: undefined, sends: [3, 3] },
  {
    now: 'a colleague’s version, as it never arrived',
    shown: 4,
    second: REFUSED,
    sends: [3, 3, 4],
  },
  { now: 'a version after yet another change', shown: 5, second: undefined, sends: [3, 5] },
  { now: 'the second version that came of it', shown: 5, steps: 2, sends: [3, 3] },
])('a lost change, made again over $now, names $sends', async ({ shown, second, steps, sends }) => {
  // One outcome for each sending, in order. Once the list is empty, `shift` gives undefined and
  // the sending succeeds.
  const answers = [LOST, second];
  const sent: { key: string; version: number }[] = [];
  const pause = (version: number) => {
    const body = JSON.stringify({ version, reason: 'tea' });
    const send = async (key: string, asBefore: (body: string) => string) => {
      sent.push({ key, version: JSON.parse(asBefore(body)).version });
      const failure = answers.shift();
      if (failure) throw failure;
    };
    return withRetryKey(`pause/${shown}/${second}`, `POST ${body}`, send, { steps });
  };
  await expect(pause(3)).rejects.toBe(LOST);
  await pause(shown);
  expect(sent.map(({ version }) => version)).toEqual(sends);
  // Key and version must go together: the first key exactly where version 3 is sent, another key
  // with any other version.
  const isSameKey = sent.map(({ key, version }) => (key === sent[0]?.key) === (version === 3));
  expect(isSameKey).not.toContain(false);
});

// Neither request has failed when the other starts, so there is no key to take over. A shared key
// would leave the set with one entry.
test('the same request made twice at once is meant twice', async () => {
  const keys = new Set<string>();
  const order = () => withRetryKey('cafe', 'tea', async (key) => keys.add(key));
  await Promise.all([order(), order()]);
  expect(keys.size).toBe(2);
});

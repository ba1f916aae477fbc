import { expect, test, vi } from 'vitest';
import { ApiError } from './api-error.ts';
import { withRetryKey } from './retry-keys.ts';

const LOST = new TypeError('The answer was lost');
const BUSY = new ApiError('UNAVAILABLE', '', 503);
const REFUSED = new ApiError('NO_SEATS', '', 409);

test.each([
  { name: 'was answered', failures: [], isSame: false },
  { name: 'was refused', failures: [REFUSED], isSame: false },
  { name: 'got no answer', failures: [LOST], isSame: true },
  { name: 'met a busy service', failures: [BUSY], isSame: true },
  { name: 'got no answer, then a refusal', failures: [LOST, REFUSED], isSame: true },
  { name: 'got no answer, before another', failures: [LOST], after: 'milk', isSame: true },
  { name: 'got no answer, long ago', failures: [LOST], afterMs: 3_600_000 },
  { name: 'is a sign of life: support/agents/me/heartbeat', failures: [LOST] },
  { name: 'stops all visits, which may be lifted: visitors/emergency', failures: [LOST] },
  { name: 'restores what may be edited: widgets/w/versions/2/restore', failures: [LOST] },
  { name: 'is saved whole, over a colleague’s: company/payment-instructions', failures: [LOST] },
])('a request that $name', async ({ name, failures, isSame = false, after, afterMs = 0 }) => {
  vi.useFakeTimers();
  const keys: string[] = [];
  const order = (what: string, failure?: Error) =>
    withRetryKey(name, what, async (key) => {
      keys.push(key);
      if (failure) throw failure;
    }).catch(() => {});
  for (const failure of failures) await order('tea', failure);
  if (failures.length === 0) await order('tea');
  if (after) await order(after);
  vi.advanceTimersByTime(afterMs);
  await order('tea');
  expect(keys.at(-1) === keys[0]).toBe(isSame);
  await order('tea');
  expect(keys.at(-1)).not.toBe(keys[0]);
  vi.useRealTimers();
});

test.each([
  { lost: 'POST tasks/7/assign', next: 'POST tasks/7/unassign', isSame: false },
  { lost: 'POST tasks/7/labels', next: 'POST tasks/7/labels/3/remove', isSame: false },
  { lost: 'POST recipients', next: 'DELETE recipients/3', isSame: false },
  { lost: 'POST recipients/self', next: 'DELETE recipients/3', isSame: false },
  { lost: 'POST documents/upload', next: 'DELETE documents/3', isSame: false },
  { lost: 'POST branding/logo', next: 'DELETE branding/logo', isSame: false },
  { lost: 'POST worlds/7/guest-links', next: 'POST guest-links/3/revoke', isSame: false },
  { lost: 'POST customers', next: 'POST records/customers/3/archive', isSame: false },
  { lost: 'POST documents/upload', next: 'DELETE recipients/3', isSame: true },
  { lost: 'POST messages/7/reactions', next: 'DELETE messages/7/reactions', isSame: false },
  { lost: 'POST tasks/7/comments', next: 'POST tasks/7/comments', isSame: true },
  { lost: 'POST tasks/7/comments', next: 'POST tasks/7/assign', isSame: true },
  { lost: 'POST hr/clock', next: 'POST hr/clock', isSame: false },
  { lost: 'POST messages/7/pin', next: 'DELETE messages/7/pin', isSame: false },
  { lost: 'POST campaigns/7/pause', next: 'POST campaigns/7/resume', isSame: false },
  { lost: 'PUT profile', next: 'PUT profile', isSame: false },
])('after a lost "$lost", "$next" leaves its key: $isSame', async ({ lost, next, isSame }) => {
  const keys: string[] = [];
  const send = (call: string, what: string, failure?: Error) => {
    const [method, address = ''] = call.split(' ');
    return withRetryKey(`company/${address}`, `${method} ${what}`, async (key) => {
      keys.push(key);
      if (failure) throw failure;
    }).catch(() => {});
  };
  await send(lost, 'tea', LOST);
  await send(next, '{"version":1}');
  await send(lost, 'tea');
  expect(keys[2] === keys[0]).toBe(isSame);
});

test('the same request made twice at once is meant twice', async () => {
  const keys = new Set<string>();
  const order = () => withRetryKey('cafe', 'tea', async (key) => keys.add(key));
  await Promise.all([order(), order()]);
  expect(keys.size).toBe(2);
});

/*
 * Checks which of several overlapping loads may change a slot, and what a failure leaves behind.
 * Promises that are settled by hand put the answers in the wrong order.
 */
import { expect, test } from 'vitest';
import { pendingAnswer } from '#core/async/testing/pending-answer.ts';
import { ApiError } from '#core/service/api-error.ts';
import { AsyncSlot } from './async-slot.ts';

function aSlot() {
  let repaints = 0;
  const slot = new AsyncSlot<string>(() => repaints++);
  // The count is read through a function, since a plain number would stay at 0.
  return { slot, repaints: () => repaints };
}

test('a late answer, good or bad, neither replaces the newer one nor repaints', async () => {
  const { slot, repaints } = aSlot();
  const slow = pendingAnswer<string>();
  const failing = pendingAnswer<string>();
  const loads = [slot.load(() => slow.promise), slot.load(() => failing.promise)];
  await slot.load(async () => 'newest');
  // Four by now: one repaint as each of the three loads starts, and one for the newest answer.
  const shown = repaints();
  slow.resolve('old');
  failing.reject(new Error('old'));
  await Promise.all(loads);
  expect(slot).toMatchObject({ state: 'ready', data: 'newest', error: null });
  expect(repaints()).toBe(shown);
});

test('a quiet reload that fails leaves the data, a loud one shows the failure', async () => {
  const { slot } = aSlot();
  const failure = new ApiError('MODULE_UNAVAILABLE', 'Not now', 503);
  await slot.load(async () => 'tasks');
  const quiet = slot.load(() => Promise.reject(failure), true);
  // Looked at before the await, because load sets its state synchronously and a loud one would
  // already be loading.
  expect(slot.state).toBe('ready');
  await quiet;
  expect(slot).toMatchObject({ state: 'ready', data: 'tasks', code: 'MODULE_UNAVAILABLE' });
  await slot.load(() => Promise.reject(failure));
  expect(slot.state).toBe('error');
  expect(slot.error).toBeTruthy();
});

test('what a panel forgot does not come back', async () => {
  const { slot } = aSlot();
  const load = slot.load(async () => 'mail');
  // Raises the generation while the answer is still on its way, so that load drops it.
  slot.reset();
  await load;
  expect(slot).toMatchObject({ state: 'idle', data: null });
});

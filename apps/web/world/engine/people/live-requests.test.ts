/*
 * Subscribes `showAnswer` to the live store and records each toast, to see when an error is shown
 * and when it is cleared.
 */
import { expect, test } from 'vitest';
import { useLiveStore } from '#core/live/live-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { showAnswer } from './live-requests.ts';

test('the same answer given twice is shown twice; one that ended the connection stays', async () => {
  const shown: (string | null)[] = [];
  worldUiStore.subscribe(({ toast }) => shown.push(toast));
  useLiveStore.subscribe(showAnswer);
  useLiveStore.setState({ connection: 'connected' });
  for (let time = 0; time < 2; time++) {
    useLiveStore.setState({ error: 'This room is full.' });
    // Lets the queued clearing run, so the second round starts with a null error again.
    await Promise.resolve();
  }
  expect(shown.filter((toast) => toast === 'This room is full.')).toHaveLength(2);
  // Without a connection no clearing is queued, and the reason stays readable.
  useLiveStore.setState({ connection: 'failed', error: 'Your access has ended.' });
  await Promise.resolve();
  expect(useLiveStore.getState().error).toBe('Your access has ended.');
});

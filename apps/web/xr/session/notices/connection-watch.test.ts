/*
 * Drives a ConnectionWatch through changes to the shared live store and checks what it tells the
 * wearer and when it retries. The connection is a plain object that the watch reads again at every
 * change, so a test sets its flags before the store change that should reveal them. Mock calls and
 * store state are cleared between tests, and each test disposes of its watch.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useLiveStore } from '#core/live/live-store.ts';
import { type XrTextKey, xrText } from '#xr/rules/xr-texts.ts';
import { ConnectionWatch } from './connection-watch.ts';

const notices = { text: null, show: vi.fn(), keep: vi.fn() };
const context = { t: (key: XrTextKey) => xrText('en', key) };

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.clearAllMocks();
  useLiveStore.setState({ connection: 'offline', error: null });
});

test('whoever enters VR again is back in an office that they had entered elsewhere', () => {
  const live = { attached: false, isSignedOut: false, retry: vi.fn() };
  const elsewhere = 'You have entered this office somewhere else.';
  useLiveStore.setState({ connection: 'failed', error: elsewhere });

  const watch = new ConnectionWatch({ live, notices, context });
  expect(live.retry).toHaveBeenCalledOnce();
  // Later the other place keeps the office: two that take turns would throw each other out.
  vi.advanceTimersByTime(60_000);
  // Four ticks of 15 seconds have passed, but a connection that is not attached is skipped by the
  // timer.
  expect(live.retry).toHaveBeenCalledOnce();
  watch.dispose();
});

test('why nobody else is there stands before the wearer until they are back', () => {
  const live = { attached: true, isSignedOut: false, retry: vi.fn() };
  const watch = new ConnectionWatch({ live, notices, context });
  useLiveStore.setState({ connection: 'connected' });
  useLiveStore.setState({ connection: 'reconnecting' });
  expect(notices.keep).toHaveBeenLastCalledWith('Connection lost — reconnecting');
  useLiveStore.setState({ connection: 'failed' });
  // Changing this flag notifies nobody; the new error in the store makes the watch read it.
  live.isSignedOut = true;
  useLiveStore.setState({ error: 'Your session has ended.' });
  expect(notices.keep).toHaveBeenLastCalledWith(context.t('signedOut'));
  Object.assign(live, { attached: false, isSignedOut: false });
  const ended = 'Your access to this office has ended.';
  useLiveStore.setState({ connection: 'reconnecting' });
  useLiveStore.setState({ connection: 'failed', error: ended });
  expect(notices.keep).toHaveBeenLastCalledWith(ended);
  useLiveStore.setState({ connection: 'connected' });
  expect(notices.keep).toHaveBeenLastCalledWith(null);
  // The first connection announced nothing, because no loss had come before it.
  expect(notices.show.mock.calls).toEqual([['Connected']]);
  watch.dispose();
});

import { afterEach, expect, test, vi } from 'vitest';
import { useLiveStore } from '#core/live/live-store.ts';
import { type XrTextKey, xrText } from '#xr/rules/xr-texts.ts';
import { ConnectionWatch } from './connection-watch.ts';

afterEach(() => {
  vi.useRealTimers();
  useLiveStore.setState({ connection: 'offline', error: null });
});

test('whoever enters VR again is back in an office that they had entered elsewhere', () => {
  vi.useFakeTimers();
  const live = { attached: false, retry: vi.fn() };
  const notices = { text: null, show: vi.fn() };
  const context = { t: (key: XrTextKey) => xrText('en', key) };
  const elsewhere = 'You have entered this office somewhere else.';
  useLiveStore.setState({ connection: 'failed', error: elsewhere });

  const watch = new ConnectionWatch({ live, notices, context });
  expect(notices.show).toHaveBeenCalledWith(elsewhere);
  expect(live.retry).toHaveBeenCalledOnce();
  // Later the other place keeps the office: two that take turns would throw each other out.
  vi.advanceTimersByTime(60_000);
  expect(live.retry).toHaveBeenCalledOnce();
  watch.dispose();
});

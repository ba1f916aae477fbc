/*
 * Checks when the shared support stream opens, widens, polls and closes, and how odd event data is
 * read. The stream gets a fake follow function, so the tests see the addresses in use and play the
 * connection's ups and downs themselves.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { StreamOptions } from '#core/service/shared-stream.ts';
import { parseSupportEvent } from './support-events.ts';
import { SupportStream } from './support-stream.ts';

beforeEach(() => void vi.useFakeTimers());

function startStream() {
  // An address is in the map from the call that opens it until its stop function runs, so the keys
  // are the streams open now.
  const open = new Map<string, StreamOptions>();
  const stream = new SupportStream('stream', (address, options) => {
    open.set(address, options);
    return () => open.delete(address);
  });
  return { stream, open, addresses: () => [...open.keys()] };
}

test('the bell alone listens quietly; the desk widens the one stream once it has settled', () => {
  const { stream, addresses } = startStream();
  const leaveBell = stream.subscribe('alerts', () => {});
  const leaveDesk = stream.subscribe('changes', () => {});
  vi.advanceTimersByTime(499);
  expect(addresses()).toEqual(['stream?presence=0']);
  vi.advanceTimersByTime(1);
  expect(addresses()).toEqual(['stream']);
  leaveDesk();
  vi.advanceTimersByTime(500);
  expect(addresses()).toEqual(['stream?presence=0']);
  // Coming and going at once merely restarts the settling time; the bell is still the one listener
  // left.
  stream.subscribe('typing', () => {})();
  leaveBell();
  // The last listener's leaving closed the stream at once. Waiting out the settling time shows
  // that the pending timer does not open it again.
  vi.advanceTimersByTime(500);
  expect(addresses()).toEqual([]);
});

test('what came before the stream stood is caught up; a cut one polls until it is back', () => {
  const { stream, open } = startStream();
  const heard = vi.fn();
  const leave = stream.subscribe('changes', heard);
  const connect = (isUp: boolean) => open.get('stream')?.onConnected?.(isUp);
  connect(true);
  expect(heard).toHaveBeenCalledTimes(1);
  connect(false);
  // Polls at 20 and 40 seconds add two calls to the first, which makes 3; the reconnection adds
  // the fourth and ends the polling.
  vi.advanceTimersByTime(40_000);
  expect(heard).toHaveBeenCalledTimes(3);
  connect(true);
  vi.advanceTimersByTime(40_000);
  expect(heard).toHaveBeenCalledTimes(4);
  connect(false);
  leave();
  expect(vi.getTimerCount()).toBe(0);
});

test.each([
  [{ type: 'support.presence', conversationId: 'c', userId: 'u', state: 'asleep' }, null],
  [{ type: 'support.visitor', visitId: '', event: 'left' }, null],
  [{ type: 'support.typing', conversationId: 'c', actor: 'robot' }, null],
  [
    { type: 'support.typing', conversationId: 'c', actor: 'visitor', active: 1 },
    expect.objectContaining({ active: false, name: null }),
  ],
  ['support.changed', null],
])('the event %o is read as %o', (data, event) => {
  expect(parseSupportEvent(data)).toEqual(event);
});

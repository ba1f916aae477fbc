/*
 * Drives SignallingLink with fake timers and sockets that never answer, so each test decides what
 * the network does. The owner's callbacks write into one list, story, which gives the order of
 * cuts and ends; the sockets list shows how often the link has tried to open.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { SignallingMessage } from '#contracts/communications/media-signalling.ts';
import { SignallingLink } from './signalling-link.ts';

let sockets: SilentSocket[];
let story: string[];

/** Says nothing by itself, not even that it has closed: a network that has gone away. */
class SilentSocket {
  onmessage?: (event: { data: string }) => void;
  onclose?: () => void;

  constructor() {
    sockets.push(this);
  }

  send(): void {}
  close(): void {}
}

function say(message: Partial<SignallingMessage>): void {
  sockets.at(-1)?.onmessage?.({ data: JSON.stringify(message) });
}

beforeEach(() => {
  vi.useFakeTimers().stubGlobal('WebSocket', SilentSocket);
  sockets = [];
  story = [];
  new SignallingLink(
    { url: 'ws://service', token: 'grant' },
    {
      wishes: () => ({ tracks: [], listeners: [], listensTo: [], speaking: false }),
      receive: () => undefined,
      interrupted: () => story.push('interrupted'),
      ended: (reason) => story.push(reason),
    },
  );
});

test('a link that has never been let in does not try again', () => {
  sockets[0]?.onclose?.();
  // Return delays are filled in only by a joined message, so the first loss finds none.
  expect([story, vi.getTimerCount()]).toEqual([['lost'], 0]);
});

test('silence counts as a cut, and a network that stays away ends the link', () => {
  say({ type: 'joined', returnToken: 'back' });
  for (let beat = 0; beat < 10; beat++) {
    vi.advanceTimersByTime(4000);
    say({ type: 'pong' });
  }
  expect(story).toEqual([]);
  // Beats come every 4000 ms and three silent ones are allowed; the fourth, at 16,000 ms, cuts the
  // link.
  vi.advanceTimersByTime(16_000);
  expect(story).toEqual(['interrupted']);
  vi.runAllTimers();
  expect(story.at(-1)).toBe('lost');
  expect(sockets.length).toBeGreaterThan(2);
});

test('whoever is offline tries for nearly the minute that their place is kept', () => {
  say({ type: 'joined', returnToken: 'back' });
  const cutAt = Date.now();
  while (story.at(-1) !== 'lost') {
    sockets.at(-1)?.onclose?.();
    if (vi.getTimerCount() > 0) vi.advanceTimersToNextTimer();
  }
  // Each new socket closes at once here, so the delays alone count: 250 + 1000 + 2000 + 14 × 4000
  // = 59,250 ms.
  expect(Date.now() - cutAt).toBeGreaterThan(55_000);
});

/*
 * Checks that followers of one address in a page share a single connection and hear the same news.
 * `fetch` is replaced by streams that the test writes to and ends by hand, while the locks and
 * channels are the browser's own.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { followStream } from './shared-stream.ts';

afterEach(() => vi.restoreAllMocks());

/**
 * Each `fetch` adds an entry, so the length of the list is the number of connections made so far.
 */
function serveStreams() {
  const opened: { send(text: string): void; end(): void }[] = [];
  vi.spyOn(window, 'fetch').mockImplementation(async (_address, init) => {
    const body = new ReadableStream({
      start(controller) {
        const send = (text: string) => controller.enqueue(new TextEncoder().encode(text));
        opened.push({ send, end: () => controller.close() });
        // A real answer breaks off on abort as well. Without this, a reader that stops would wait
        // on its stream and keep the lock from the next.
        init?.signal?.addEventListener('abort', () => controller.error(init.signal?.reason));
      },
    });
    return new Response(body);
  });
  return opened;
}

function follow() {
  const heard: unknown[] = [];
  const stop = followStream('/stream', {
    onEvent: (name, data) => heard.push(`${name} ${data}`),
    onConnected: (isConnected) => heard.push(isConnected),
    readyEvent: 'ready',
    retry: { firstMs: 1, longestMs: 1 },
  });
  onTestFinished(stop);
  return { heard, stop };
}

test('followers share one connection, through a break and the leaving of its reader', async () => {
  const opened = serveStreams();
  async function greet(count: number) {
    await expect.poll(() => opened.length).toBe(count);
    opened.at(-1)?.send('event: ready\n\n');
  }
  const first = follow();
  await greet(1);
  await expect.poll(() => first.heard).toEqual([true]);

  // They join after "ready" has passed, and learn the state from the reader's answer to their
  // joining.
  const [second, third] = [follow(), follow()];
  await expect.poll(() => [second.heard, third.heard]).toEqual([[true], [true]]);
  opened[0]?.send('event: changed\ndata: 1\n\n');
  opened[0]?.end();
  await greet(2);
  const soFar = [true, 'changed 1', false, true];
  await expect.poll(() => [second.heard, third.heard]).toEqual([soFar, soFar]);

  // The first follower holds the lock. The next in line takes over, reports the break and opens
  // the third connection.
  first.stop();
  await greet(3);
  opened[2]?.send('event: changed\ndata: 2\n\n');
  await expect.poll(() => third.heard).toEqual([...soFar, false, true, 'changed 2']);
  expect([first.heard, second.heard, opened.length]).toEqual([soFar, third.heard, 3]);
});

/*
 * Checks the network and encryption adapters against a mocked `electron`, so that they run under
 * plain Node. `begunAnswer` plays the request with an emitter and the answer with a `PassThrough`,
 * and returns once the response has its head, which leaves the body for each test to drive. The
 * mock is shared, and each test sets the results it depends on.
 */
import { EventEmitter } from 'node:events';
import { PassThrough } from 'node:stream';
import { setImmediate } from 'node:timers/promises';
import { expect, test, vi } from 'vitest';
import { cipher } from './cipher.ts';
import { serviceFetch } from './service-fetch.ts';

/**
 * `vi.mock` is moved above the imports, so the object it hands out has to be created up there too.
 */
const electron = vi.hoisted(() => ({
  net: { request: vi.fn() },
  session: { fromPartition: vi.fn() },
  safeStorage: { isAsyncEncryptionAvailable: async () => true, encryptStringAsync: vi.fn() },
}));
vi.mock('electron', () => electron);

/** As in Electron, aborting the request tells the answer nothing. */
async function begunAnswer(signal?: AbortSignal) {
  const request = Object.assign(new EventEmitter(), { end: vi.fn(), abort: vi.fn() });
  const incoming = Object.assign(new PassThrough(), { statusCode: 200, headers: {} });
  electron.net.request.mockReturnValue(request);
  const asked = { method: 'GET', headers: new Headers(), redirect: 'manual', signal } as const;
  const answer = serviceFetch('https://service.example', asked);
  // The listener is already there: a promise's executor runs before `serviceFetch` returns.
  request.emit('response', incoming);
  return { request, incoming, answer: await answer };
}

test('a time-out ends an answer that has stalled midway', async () => {
  const timeOut = new AbortController();
  const { request, incoming, answer } = await begunAnswer(timeOut.signal);
  incoming.write('{"accessToken":');
  const reading = answer.json();
  timeOut.abort(new Error('Too slow'));
  await expect(reading).rejects.toThrow('Too slow');
  expect(request.abort).toHaveBeenCalled();
});

test('an answer that nobody reads yet waits at its source, and then comes whole', async () => {
  const { incoming, answer } = await begunAnswer();
  // Sixteen of the hundred chunks go ahead into the response and a little more fits the stream's
  // own buffer, so well over fifty must still be waiting in `incoming`.
  for (let count = 0; count < 100; count++) incoming.write(Buffer.alloc(65_536));
  incoming.end();
  // One turn of the event loop lets the data flow as far as it will before it is measured.
  await setImmediate();
  expect(incoming.writableLength).toBeGreaterThan(50 * 65_536);
  expect((await answer.arrayBuffer()).byteLength).toBe(100 * 65_536);
});

// The mark decides on Linux only; elsewhere `isAvailable` returns before it encrypts a probe.
test.each([
  { platform: 'linux', mark: 'v10', isSafe: false },
  { platform: 'linux', mark: 'v11', isSafe: true },
  { platform: 'darwin', mark: 'v10', isSafe: true },
])('on $platform, $mark counts as encryption: $isSafe', async ({ platform, mark, isSafe }) => {
  vi.stubGlobal('process', { ...process, platform });
  electron.safeStorage.encryptStringAsync.mockResolvedValue(Buffer.from(`${mark}…`));
  expect(await cipher.isAvailable()).toBe(isSafe);
});

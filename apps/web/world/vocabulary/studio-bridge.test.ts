/*
 * Checks whose window messages the studio bridge accepts and to which origin it sends its own.
 * Each test calls framedAt for a fake framed page and a freshly loaded bridge, then feeds it
 * message events through arrive. What the bridge lets through gathers in heard, and what it posts
 * to the parent gathers in sent, with the target origin beside the type.
 */
import { expect, test, vi } from 'vitest';

/**
 * The bridge keeps the pinned origin in a module variable, so modules are reset before the import.
 * Without that, the origin pinned by one test would shut out the origins of the next.
 */
async function framedAt(address: string) {
  const sent: [type: string, target: string][] = [];
  const parent = { postMessage: ({ type }: { type: string }, to: string) => sent.push([type, to]) };
  const page = Object.assign(new EventTarget(), { parent, location: new URL(address) });
  vi.stubGlobal('window', page);
  vi.resetModules();
  const bridge = await import('./studio-bridge.ts');
  const heard: unknown[] = [];
  bridge.listenStudioMessages((message) => heard.push(message));
  const arrive = (
    origin: string,
    data: unknown = { type: 'studio:load' },
    source: object = parent,
  ) => page.dispatchEvent(Object.assign(new Event('message'), { origin, data, source }));
  return { ...bridge, sent, heard, arrive };
}

test.each([
  ['https://app.example.com:8443', 'https://admin.example.com', 1],
  ['https://example.com', 'https://admin.example.com', 1],
  ['https://app.example.com', 'http://admin.example.com', 0],
  ['https://app.example.com', 'http://localhost:1', 0],
  ['http://localhost:4600', 'http://[::1]:5000', 1],
  ['http://localhost:4600', 'https://localhost.evil.example', 0],
  ['http://localhost:4600', 'null', 0],
])('a studio at %s hears %s %i times', async (page, origin, count) => {
  const { arrive, heard } = await framedAt(page);
  arrive(origin);
  expect(heard).toHaveLength(count);
});

test('only the first console that speaks properly is heard and answered', async () => {
  const { postStudioMessage, arrive, heard, sent } = await framedAt('http://localhost:4600');
  postStudioMessage({ type: 'studio:ready' });
  // Dropped, not queued: no origin is pinned yet, and only "studio:ready" may go out to "*".
  postStudioMessage({ type: 'studio:changed' });
  // Refused messages must not pin their origin: this type lacks the colon, and the next one comes
  // from a window that is not the parent. Port 3 is therefore the first to be pinned, and port 4
  // comes too late.
  arrive('http://localhost:1', { type: 'studio' });
  arrive('http://localhost:2', undefined, { aSibling: true });
  arrive('http://localhost:3');
  arrive('http://localhost:4');
  postStudioMessage({ type: 'studio:loaded' });
  expect(heard).toHaveLength(1);
  expect(sent).toEqual([
    ['studio:ready', '*'],
    ['studio:loaded', 'http://localhost:3'],
  ]);
});

test('a save waits for its own answer', async () => {
  const { requestStudioReply, arrive } = await framedAt('http://localhost:4600');
  const reply = requestStudioReply(
    { type: 'studio:save' },
    ({ requestId }) => requestId === 'mine',
  );
  // An answer that does not match still pins the origin but leaves the listener in place. The
  // matching one resolves the promise even with ok false; judging the outcome is left to the
  // caller.
  arrive('http://localhost:1', { type: 'studio:saved', requestId: 'other', ok: true });
  arrive('http://localhost:1', { type: 'studio:saved', requestId: 'mine', ok: false });
  expect(await reply).toMatchObject({ ok: false });
});

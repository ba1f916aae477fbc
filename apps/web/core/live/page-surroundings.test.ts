// These modules look at the page once, when they load; so each test loads them anew.
import { afterEach, expect, test, vi } from 'vitest';

// Empties the module cache, so that the next dynamic import runs the modules again and they see
// that test's globals.
afterEach(() => {
  vi.resetModules();
});

test.each([
  { page: 'https://a.example/acme', path: '/live', url: 'wss://a.example/live' },
  { page: 'http://localhost:4600/', path: 'https://b.example/live', url: 'ws://b.example/live' },
  {
    page: 'app://velkari/',
    remote: 'https://a.example',
    path: '/live',
    url: 'wss://a.example/live',
  },
  { page: 'app://velkari/', remote: 'http://localhost:1', path: '/x', url: 'ws://localhost:1/x' },
])('from $page the socket is $url', async ({ page, remote, path, url }) => {
  vi.stubGlobal('location', new URL(page));
  vi.stubGlobal('velkariDesktop', remote && { info: { remoteOrigin: remote } });
  const { liveSocketUrl } = await import('./live-platform.ts');
  expect(liveSocketUrl(path)).toBe(url);
});

test("the assistant's check-in event closes a visit, and sends nothing without one", async () => {
  // Has to come before the imports, since the modules take up the window while loading.
  vi.stubGlobal('window', new EventTarget());
  const { ASSISTANT_CHECKIN_EVENT, makeCurrent } = await import('./frame-senders.ts');
  const { useLiveStore } = await import('./live-store.ts');
  const send = vi.fn(() => true);
  makeCurrent({ send });
  useLiveStore.setState({ checkinVisit: { agentId: 'agent', walkMs: 0, receivedAt: 0 } });

  window.dispatchEvent(new Event(ASSISTANT_CHECKIN_EVENT));
  // The first event has closed the visit, so this second one finds none: two events, one call.
  window.dispatchEvent(new Event(ASSISTANT_CHECKIN_EVENT));
  expect(send.mock.calls).toEqual([['ai.checkin.close', { agentId: 'agent' }]]);
});

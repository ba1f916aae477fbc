/*
 * Tests the service worker by running the text of `sw.js` in a new context with a fake `self`.
 * `startWorker` collects the handlers which that script registers and returns ways to fire a push
 * or a click. The tests then read from the mocks what was shown, opened or focused.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { runInNewContext } from 'node:vm';
import { expect, test, vi } from 'vitest';
import { PUBLIC_DIRECTORY } from '#scripts/settings.ts';

const SOURCE = readFileSync(join(PUBLIC_DIRECTORY, 'sw.js'), 'utf8');

function startWorker({
  answer = async () => Response.json({}),
  language = 'en',
  windows = [] as object[],
}) {
  const handlers = new Map<string, (event: object) => void>();
  const showNotification = vi.fn();
  const openWindow = vi.fn();
  // `addEventListener` is the map's own `set`, so one handler is kept for each event type, and a
  // second would replace the first.
  const self = {
    addEventListener: handlers.set.bind(handlers),
    location: { origin: 'https://velkari.example' },
    navigator: { language },
    registration: { showNotification },
    clients: { matchAll: async () => windows, openWindow },
  };
  runInNewContext(SOURCE, { self, URL, fetch: answer });
  // The promise's resolver plays the part of `waitUntil`: given the worker's promise, it makes
  // `send` settle with that work. If no handler calls it, the test waits until it times out.
  const send = (type: string, event = {}) =>
    new Promise((waitUntil) => handlers.get(type)?.({ ...event, waitUntil }));
  const click = (path: unknown) =>
    send('notificationclick', { notification: { close: vi.fn(), data: { path } } });
  return { send, click, showNotification, openWindow };
}

test.each([
  {
    when: 'something is pending',
    answer: async () =>
      Response.json({ items: [{ company: 'Acme', title: 'A task', path: '/app/acme' }] }),
    shown: ['Acme', { body: 'A task', tag: 'velkari', data: { path: '/app/acme' } }],
  },
  {
    when: 'nobody is signed in',
    answer: async () => new Response('', { status: 401 }),
    shown: ['Velkari', { body: 'You have a new notification.', data: { path: '/' } }],
  },
  {
    when: 'an Arabic browser is offline',
    language: 'AR-iq',
    answer: () => Promise.reject(new TypeError('offline')),
    shown: ['Velkari', { body: 'لديك إشعار جديد.' }],
  },
])('a push shows a notification when $when', async ({ shown, ...browser }) => {
  const worker = startWorker(browser);
  await worker.send('push');
  // Options are compared as a subset, so the Arabic case need not name a tag. The length of the
  // list must match, so exactly one notification is allowed.
  expect(worker.showNotification.mock.calls).toMatchObject([shown]);
});

// URL parsing reads a backslash as a slash and drops tabs, so the second and third paths name
// another host just as the first does. The 7 stands for data that is not text at all.
test.each(['//other.example', '/\\other.example', '/\t/other.example', 'https://other.example', 7])(
  'a click never follows %j off the site',
  async (path) => {
    const worker = startWorker({});
    await worker.click(path);
    expect(worker.openWindow.mock.calls).toEqual([['/']]);
  },
);

test('a click takes an open window, even one that refuses to navigate', async () => {
  const open = {
    focus: vi.fn(),
    navigate: vi.fn().mockRejectedValue(new TypeError('uncontrolled')),
  };
  const worker = startWorker({ windows: [open] });
  await worker.click('/app/acme');
  expect(open.focus).toHaveBeenCalled();
  expect(open.navigate).toHaveBeenCalledWith('/app/acme');
  expect(worker.openWindow).not.toHaveBeenCalled();
});

/*
 * Drives a started shell through quit requests, window closes, crashes and links, and checks what
 * the page hears and whether the app has quit. The quit handler consults only a page that is
 * ready, so `readyShell` makes that call first for the tests that need an answering page. Timers
 * are advanced by hand, so a wait of an hour costs nothing.
 */
import { expect, test, vi } from 'vitest';
import { type ShellOptions, startShell } from '#desktop/testing/test-shell.ts';

async function readyShell(options?: ShellOptions) {
  const shell = await startShell(options);
  await shell.call('ready');
  return shell;
}

test('a page that never got ready cannot delay a quit', async () => {
  const { app, heard } = await startShell();
  app.quit();
  expect(app.hasQuit).toBe(true);
  expect(heard('quit-requested')).toEqual([]);
});

test('a silent page delays a quit by two and a half seconds', async () => {
  const { app, heard } = await readyShell();
  app.quit();
  expect(heard('quit-requested')).toEqual([{ type: 'quit-requested', inMeeting: false }]);
  // The limit is 2500 ms: after 2499 the quit is still held back, and one more millisecond lets it
  // through.
  vi.advanceTimersByTime(2499);
  expect(app.hasQuit).toBe(false);
  vi.advanceTimersByTime(1);
  expect(app.hasQuit).toBe(true);
});

test('a quit waits while the page asks about unsaved text, and is asked for anew after a "no"', async () => {
  const { app, window, call, heard } = await readyShell();
  // Closing hides the window, so the visibility checked below can only come from `holdQuit`, which
  // also stops the timer. The second quit sends a new request and starts a new timer of 2500 ms.
  window.close();
  app.quit();
  await call('holdQuit');
  vi.advanceTimersByTime(3_600_000);
  expect([app.hasQuit, window.facts.isVisible]).toEqual([false, true]);
  app.quit();
  expect(heard('quit-requested')).toHaveLength(2);
  vi.advanceTimersByTime(2500);
  expect(app.hasQuit).toBe(true);
});

test('in a meeting a quit shows the window and waits for the page, however long', async () => {
  const { app, window, system, call, heard } = await readyShell();
  await call('meeting', true);
  // Sent twice on purpose: a repeated "active" must not take a second display blocker.
  await call('meeting', true);
  expect(system.displayBlockers).toBe(1);
  window.close();

  app.quit();
  vi.advanceTimersByTime(3_600_000);
  expect([app.hasQuit, window.facts.isVisible]).toEqual([false, true]);
  // In a meeting no timer is set, so each quit only asks again. `confirmQuit` then lets the app
  // go, and the will-quit handler ends the meeting, which releases the blocker.
  app.quit();
  expect(heard('quit-requested')).toMatchObject([{ inMeeting: true }, { inMeeting: true }]);
  await call('confirmQuit');
  expect([app.hasQuit, system.displayBlockers]).toEqual([true, 0]);
});

test.each([
  { platform: 'linux', languages: ['en'], notices: [/^Velkari keeps running/] },
  { platform: 'win32', languages: ['en', 'AR-sa'], notices: [/^ما زال Velkari/] },
  { platform: 'darwin', languages: ['en'], notices: [] },
])('closing hides the window, and says so once on $platform', async (row) => {
  const { platform, languages, notices } = row;
  const { window, system } = await readyShell({ info: { platform }, languages });
  // The elements are evaluated in order, so visibility is read after both closes. The second close
  // must not add a notification.
  expect([window.close(), window.close(), window.facts.isVisible]).toEqual([false, false, false]);
  expect(system.notifications.map(({ body }) => body)).toEqual(
    notices.map((text) => expect.stringMatching(text)),
  );
});

test('when closing is set to quit, the window stays until the page agrees', async () => {
  const { app, window, call, heard } = await readyShell();
  await call('setSettings', { closeBehavior: 'quit' });
  await call('meeting', true);
  window.close();
  // The asynchronous form lets microtasks run too, and the close handler queues its quit as one.
  // Ten seconds is four times the silent limit, which does not apply in a meeting.
  await vi.advanceTimersByTimeAsync(10_000);
  expect([app.hasQuit, window.facts.isVisible]).toEqual([false, true]);
  expect(heard('quit-requested')).toHaveLength(1);
  await call('confirmQuit');
  expect(app.hasQuit).toBe(true);
});

test.each([
  { when: 'it crashed', reason: 'crashed', reloads: 1 },
  { when: 'it ended cleanly', reason: 'clean-exit', reloads: 0 },
  { when: 'it crashed during a quit', reason: 'crashed', quits: true, reloads: 0 },
])('a page is reloaded $reloads times when $when', async ({ reason, quits, reloads }) => {
  const { window, call } = await readyShell();
  // The confirmed quit has reached its last stage before the crash is reported, so no reload is
  // scheduled.
  if (quits) await call('confirmQuit');
  window.contents.events.emit('gone', reason, 139);
  vi.advanceTimersByTime(1000);
  expect(window.loads.filter((load) => load === 'reload')).toHaveLength(reloads);
});

test('a meeting ends with its page: it keeps neither the display awake nor a quit waiting', async () => {
  const { app, window, system, call } = await readyShell();
  await call('meeting', true);
  // Ending the meeting here turns the next quit into an ordinary one, limited to 2500 ms instead
  // of open-ended.
  window.contents.events.emit('gone', 'oom', 1);
  expect(system.displayBlockers).toBe(0);
  app.quit();
  vi.advanceTimersByTime(2500);
  expect(app.hasQuit).toBe(true);
});

test('the newest link waits for the page; later ones reach it at once, or not at all', async () => {
  const args = ['velkari', '--hidden', 'velkari://world/first'];
  const { app, window, call, heard, log } = await startShell({ info: { args } });
  expect(window.facts.isVisible).toBe(false);
  // Replaces the link from the start arguments before the page has asked, so `ready` returns the
  // meeting's path and the first link is lost.
  app.events.emit('open-url', 'velkari://meeting/acme/m3');
  expect(await call('ready')).toEqual({ path: '/app/acme/meetings?meeting=m3' });
  expect(window.facts.isVisible).toBe(true);

  app.events.emit('second-start', ['--flag', 'velkari://person/acme/p1']);
  // Neither this link nor the next leads to a navigate event. The log records the refusal without
  // the link's text.
  app.events.emit('second-start', ['velkari://world/../private-word']);
  app.events.emit('second-start', ['velkari://world/api/v1']);
  expect(heard('navigate')).toEqual([{ type: 'navigate', path: '/acme?person=p1' }]);
  // A link is handed over once: the earlier one was taken by the first `ready`, and the later one
  // already went out as an event.
  expect(await call('ready')).toEqual({ path: null });
  expect(log()).toContain('"scope":"deep-link","message":"refused"}');
  expect(log()).not.toContain('private-word');
});

// The first and third rows show that a loopback host earns no exception outside a test build. The
// second is a test build, but its host is not a loopback one.
test.each([
  [{ remote: 'http://localhost:4600' }, 'Desktop target must use HTTPS: http://localhost:4600'],
  [{ kind: 'test', remote: 'http://service.example' }, 'Desktop target must use HTTPS'],
  [{ updateFeed: 'http://localhost/updates/' }, 'Update feed must use HTTPS.'],
] as const)('a build for %o does not start', async (target, message) => {
  await expect(startShell({ target })).rejects.toThrow(message);
});

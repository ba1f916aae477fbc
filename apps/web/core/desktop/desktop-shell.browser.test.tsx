/*
 * Runs the whole desktop shell in a real browser against a fake bridge: events are emitted as the
 * desktop process would send them, and the recorded calls show what the page answered. Meetings,
 * unread counts and the office's state are set directly in the stores that the shell watches.
 * Stores, address and registered closers outlive a single test, so each has to be put back.
 */
import { StrictMode } from 'react';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { ScreenSource, UpdateState } from '#contracts/desktop/desktop.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { closeBeforeQuit } from './before-quit.ts';
import { DesktopShell } from './desktop-shell.tsx';
import { type FakeDesktopOptions, fakeDesktop } from './testing/fake-desktop.ts';

/**
 * The shell's child. It becomes visible only when the start screen has gone.
 */
const application = page.getByText('The application');
const button = (name: string) => page.getByRole('button', { name, exact: true });
const joinMeeting = () => communicationsPanelStore.setState({ connection: 'connected' });
const ready = (version: string, mandatory = false): UpdateState => ({
  status: 'ready',
  version,
  notes: null,
  mandatory,
});

/**
 * Strict mode mounts, unmounts and mounts again in development, so the expected call counts also
 * prove that the frame can be stopped and started anew.
 */
async function start(options?: FakeDesktopOptions) {
  const desktop = fakeDesktop(options);
  await render(
    <StrictMode>
      <DesktopShell bridge={desktop.bridge}>The application</DesktopShell>
    </StrictMode>,
  );
  return desktop;
}

beforeEach(() => {
  const address = location.href;
  // A handed-over route is taken only when the page stands at the root, so each test begins there.
  // The returned function restores the runner's own address afterwards.
  history.replaceState(null, '', '/');
  communicationsPanelStore.setState({ connection: 'idle', chatUnread: 0 });
  return () => history.replaceState(null, '', address);
});

afterEach(() => vi.useRealTimers());

// A status of checking decides nothing, so it is the 800 ms fallback that reports the page ready.
test('an update check that never ends still lets the page open, at the route handed over', async () => {
  const desktop = await start({ update: { status: 'checking' }, startPath: '/acme?room=r7' });
  await expect.element(application).toBeVisible();
  expect(location.pathname + location.search).toBe('/acme?room=r7');
  expect(desktop.callsOf('ready')).toHaveLength(1);
});

test('a page that was loaded at another company is not sent back to the last office', async () => {
  // Set before the start: the handed-over path is ignored at any address but the root.
  history.replaceState(null, '', '/beta');
  await start({ startPath: '/acme/hq' });
  await expect.element(application).toBeVisible();
  expect(location.pathname).toBe('/beta');
});

test('a required update closes the page for good and installs itself once', async () => {
  const desktop = await start();
  await expect.element(application).toBeVisible();
  // This makes the phase blocked, which no later update state turns back to ready.
  desktop.emit({ type: 'update-required', reason: null });
  await button('Try again').click();
  expect(desktop.callsOf('check')).toHaveLength(1);

  // Only the timeouts are faked. Animation frames stay real, because the helper below waits for
  // one.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const becomes = async (state: UpdateState) => {
    desktop.emit({ type: 'update', state });
    // Gives React a frame to render the new state and start its timers before the clock moves on.
    await new Promise(requestAnimationFrame);
    await vi.advanceTimersByTimeAsync(2500);
  };
  await becomes(ready('2.0.0', true));
  // With the status none the shell no longer awaits an update, yet the blocked phase still hides
  // the application. The same version turning up again must not be installed a second time.
  await becomes({ status: 'none', checkedAt: '' });
  expect(application.query()).toBeNull();
  await becomes(ready('2.0.0', true));
  expect(desktop.callsOf('install')).toHaveLength(1);
});

test('an update waits for the meeting, and "Later" holds for its version only', async () => {
  const desktop = await start({ update: ready('2.0.0') });
  joinMeeting();
  // Connected to a meeting, the person cannot restart by accident, but can still put the update
  // off.
  await expect.element(button('Restart and update')).toBeDisabled();
  await button('Later').click();
  await expect.element(page.getByRole('status')).not.toBeInTheDocument();
  // Putting off stored 2.0.0, so 2.0.1 is offered again.
  desktop.emit({ type: 'update', state: ready('2.0.1') });
  await expect.element(page.getByRole('status')).toHaveTextContent('2.0.1');
});

test('a link asks first during a meeting', async () => {
  const desktop = await start({ startPath: '/acme' });
  await expect.element(application).toBeVisible();
  joinMeeting();
  desktop.emit({ type: 'navigate', path: '/beta' });
  // Staying discards the waiting link, which is why the same event can ask once more.
  await button('Stay').click();
  expect(location.pathname).toBe('/acme');
  desktop.emit({ type: 'navigate', path: '/beta' });
  await button('Open link').click();
  expect(location.pathname).toBe('/beta');
});

test('quitting asks during a meeting, and no failing or silent media hold it up', async () => {
  const desktop = await start();
  // Never settles, so quitting has to go on after the longest wait of 1500 ms.
  const leave = vi.fn(() => new Promise(() => {}));
  onTestFinished(closeBeforeQuit(leave));
  // Throws synchronously. The async wrapper around each closer turns that into a rejection, which
  // allSettled absorbs. Registering gives the function that withdraws the closer, and it runs when
  // the test ends.
  onTestFinished(closeBeforeQuit(() => JSON.parse('broken')));
  joinMeeting();
  desktop.emit({ type: 'quit-requested', inMeeting: true });
  await button('Stay').click();
  // No closer may run before the person has agreed, or staying would already have cost them the
  // meeting.
  expect(leave).not.toHaveBeenCalled();

  desktop.emit({ type: 'quit-requested', inMeeting: true });
  await button('Leave and quit').click();
  await expect.poll(() => desktop.callsOf('confirmQuit')).toHaveLength(1);
  expect(leave).toHaveBeenCalledOnce();
});

test('unsaved text is asked about before the application quits or restarts to update', async () => {
  const desktop = await start({ update: ready('2.0.0') });
  // A listener that cancels beforeunload plays the part of an unsaved draft.
  const hold = (event: Event) => event.preventDefault();
  window.addEventListener('beforeunload', hold);
  onTestFinished(() => window.removeEventListener('beforeunload', hold));
  await button('Restart and update').click();
  await button('Stay').click();
  desktop.emit({ type: 'quit-requested', inMeeting: false });
  await expect.element(page.getByRole('dialog')).toHaveTextContent('not saved yet');
  // Only the quit request is held. The restart began in the page, so the desktop process has
  // nothing to hold back.
  expect(desktop.callsOf('holdQuit')).toHaveLength(1);
  expect([...desktop.callsOf('install'), ...desktop.callsOf('confirmQuit')]).toEqual([]);

  await button('Quit without saving').click();
  await expect.poll(() => desktop.callsOf('confirmQuit')).toHaveLength(1);
  // The fake's confirmQuit ends nothing, so the page is still there to try the restart as well.
  await button('Restart and update').click();
  await button('Restart without saving').click();
  await expect.poll(() => desktop.callsOf('install')).toHaveLength(1);
});

test('a meeting that has dropped already is no reason to ask', async () => {
  const desktop = await start();
  // The process still believes in a meeting, but the page's connection is idle. Both must agree
  // before a meeting counts as lost.
  desktop.emit({ type: 'quit-requested', inMeeting: true });
  await expect.poll(() => desktop.callsOf('confirmQuit')).toHaveLength(1);
});

test('the source picker numbers nameless screens, and Escape shares nothing', async () => {
  const desktop = await start();
  const source = (id: string, name: string, kind: ScreenSource['kind']) => ({
    id,
    name,
    kind,
    thumbnail: '',
    appIcon: null,
    displayId: null,
  });
  const sources = [
    source('w', 'Budget', 'window'),
    source('s1', 'Entire Screen', 'screen'),
    source('s2', 'screen 7', 'screen'),
  ];

  desktop.emit({ type: 'screen-share-request', requestId: 'first', sources, audio: true });
  await page.getByRole('switch', { name: 'Share system sound' }).click();
  // The second screen is named by its place among the screens, not by the 7 in its own name.
  await page.getByRole('option', { name: 'Screen 2' }).click();
  // Looking at the other tab must not change the choice: s2 is still what gets shared.
  await page.getByRole('tab', { name: 'Windows' }).click();
  await button('Share').click();

  // One window and one screen: a lone screen needs no number. The sound switched on for the first
  // request must not carry over.
  desktop.emit({
    type: 'screen-share-request',
    requestId: 'second',
    sources: sources.slice(0, 2),
    audio: false,
  });
  await expect.element(page.getByRole('option', { name: 'Entire Screen' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  expect(desktop.callsOf('chooseScreenSource')).toEqual([
    ['first', 's2', true],
    ['second', null, false],
  ]);
});

test('a Mac that denies the screen is led to its settings', async () => {
  const desktop = await start({ platform: 'darwin' });
  // The id denied marks a refusal by the system, so the shell shows the explanation instead of an
  // empty picker.
  desktop.emit({ type: 'screen-share-request', requestId: 'denied', sources: [], audio: false });
  await button('Open system settings').click();
  expect(desktop.callsOf('openPrivacySettings')).toEqual([['screen']]);
});

test('the desktop process hears of meetings, unread messages and an office that was slow to open', async () => {
  // Only intervals are faked; the ready fallback still runs on a real timeout.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const desktop = await start({ startPath: '/acme/hq' });
  await expect.element(application).toBeVisible();
  joinMeeting();
  communicationsPanelStore.setState({ connection: 'reconnecting', chatUnread: 3 });
  // Reconnecting still counts as being in the meeting, so no further report follows the true. Just
  // the last two calls are compared, as the strict mounting may repeat the first.
  expect(desktop.callsOf('setMeetingActive').slice(-2)).toEqual([[false], [true]]);
  expect(desktop.callsOf('setBadge').slice(-2)).toEqual([[0], [3]]);

  vi.advanceTimersByTime(6000);
  document.documentElement.dataset.velkariWorld = 'true';
  // Fully loaded but with an error, the office has not opened, and its route must not be
  // remembered.
  worldUiStore.setState({ loading: 100, error: 'The office did not open.' });
  vi.advanceTimersByTime(6000);
  expect(desktop.callsOf('rememberRoute')).toEqual([]);
  worldUiStore.setState({ error: null });
  // Now the office is marked as shown, loaded and without error, so the route is remembered, once.
  vi.advanceTimersByTime(6000);
  delete document.documentElement.dataset.velkariWorld;
  expect(desktop.callsOf('rememberRoute')).toEqual([['/acme/hq']]);

  // Signing out sets the unread count to 0, and the badge follows.
  desktop.emit({ type: 'session', state: { signedIn: false, expiresIn: null } });
  expect(desktop.callsOf('setBadge').at(-1)).toEqual([0]);
});

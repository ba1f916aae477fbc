/*
 * Checks the window's place, menus, tray, badge, notifications and login start. The first test
 * feeds saved values straight through sanitizeBounds and initialBounds. The others start a shell
 * on simulated system parts, act through page calls or system events, and read back what the
 * window or the system was told.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { readInfo } from '#desktop/bridge/info-argument.ts';
import type { MenuItem } from '#desktop/runtime/runtime.ts';
import { folderWith, REMOTE, startShell } from '#desktop/testing/test-shell.ts';
import { initialBounds, sanitizeBounds } from './bounds.ts';

const laptop = { id: 1, isPrimary: true, workArea: { x: 0, y: 0, width: 1280, height: 760 } };
const size = { width: 1000, height: 700 };
const plain = { maximized: false, fullscreen: false };

// Saved values pass through both functions, as they would at a start. Each case lists just what
// differs from `plain`, and toEqual overlooks keys that are undefined, so a case without x and y
// expects a centred window.
test.each([
  { when: 'nothing is saved', saved: null, opens: { width: 1280, height: 760 } },
  {
    when: 'it was too small',
    saved: { width: 639, height: 900 },
    opens: { width: 1280, height: 760 },
  },
  {
    when: 'it was on a larger display',
    saved: { x: 10.5, y: 20, width: 2560, height: 1440 },
    opens: { x: 11, y: 20, width: 1280, height: 760 },
  },
  {
    when: '120 pixels of it show',
    saved: { x: 1160, y: 0, ...size, fullscreen: true },
    opens: { x: 1160, y: 0, ...size, fullscreen: true },
  },
  {
    when: 'only 100 pixels of it show',
    saved: { x: 1180, y: 0, ...size, maximized: true, fullscreen: true },
    opens: { ...size, maximized: true },
  },
])('where the window opens when $when', ({ saved, opens }) => {
  expect(initialBounds(sanitizeBounds(saved), [laptop])).toEqual({ ...plain, ...opens });
});

test('the place is saved after a pause, and a video in full screen is not the window’s', async () => {
  const { window, folder, call } = await startShell();
  await call('setSettings', 'no patch');
  const saved = () => JSON.parse(readFileSync(join(folder, 'desktop-state.json'), 'utf8')).window;
  Object.assign(window.facts, { normalBounds: { x: 5, y: 6, ...size }, isFullscreen: true });
  window.events.emit('page-fullscreen', true);
  // 798 milliseconds pass in all, but never 400 without a new event, so nothing is saved yet; the
  // one millisecond added below completes the pause.
  for (const pause of [399, 399]) {
    window.events.emit('reshaped');
    vi.advanceTimersByTime(pause);
  }
  expect(saved()).toBeNull();
  vi.advanceTimersByTime(1);
  expect(saved()).toEqual({ x: 5, y: 6, ...size, ...plain, displayId: 1 });

  // The window's facts still say full screen, and now that the page has left it, this counts as
  // the window's own. No 'reshaped' follows, so the save has to come from closing.
  window.events.emit('page-fullscreen', false);
  window.close();
  const again = await startShell({ folder });
  expect(again.window.options).toMatchObject({ bounds: { x: 5, y: 6, ...size }, fullscreen: true });
});

test('a window is centred when its display is unplugged, and only then', async () => {
  const { window, system } = await startShell();
  // At x 1500 the window lies to the right of the laptop's 1280 pixels. The first event comes
  // before the displays are swapped and must leave it alone; the second finds nothing of it in
  // view.
  window.facts.bounds = { x: 1500, y: 0, ...size };
  system.events.emit('displays-changed');
  system.connectedDisplays = [laptop];
  system.events.emit('displays-changed');
  expect(window.timesCentred).toBe(1);
});

test('a maximised window stays hidden at login, and is maximised when it is fetched', async () => {
  const state = JSON.stringify({ window: { ...size, maximized: true } });
  const folder = folderWith({ 'desktop-state.json': state });
  const { window, system } = await startShell({ folder, info: { args: ['--hidden'] } });
  expect(window.facts.isVisible).toBe(false);
  // The first click shows the window, and the maximising put off at the start happens then. The
  // second click finds it visible and focused, and hides it.
  system.tray?.onClick();
  expect(window.facts).toMatchObject({ isVisible: true, isMaximized: true });
  system.tray?.onClick();
  expect(window.facts.isVisible).toBe(false);
});

// The two macOS releases lie on either side of the limit, and Linux is refused even at 24.0.
test.each([
  ['darwin', '23.1.0', false],
  ['darwin', '23.2.0', true],
  ['win32', '10.0', true],
  ['linux', '24.0', false],
])('on %s %s the page hears that sharing sound is %s', async (platform, osRelease, shares) => {
  // The remote is given with a path, but the page must be told its origin alone.
  const target = { remote: `${REMOTE}/some/path` };
  const { window } = await startShell({ info: { platform, osRelease }, target });
  expect(readInfo(['--other', window.options.pageArgument])).toMatchObject({
    remoteOrigin: REMOTE,
    systemAudioShare: shares,
  });
  expect(() => readInfo(['--other'])).toThrow('Velkari Desktop: app info missing');
});

/**
 * An item without a label, such as a separator, adds nothing to the list.
 */
const labelsOf = (items: MenuItem[] = []) => items.flatMap(({ label }) => label ?? []);

test('macOS gets the product’s menu in place of a tray', async () => {
  const { system } = await startShell({ info: { platform: 'darwin' } });
  expect(labelsOf(system.menu)).toEqual(['Velkari', 'Edit', 'View', 'Window']);
  expect(system.tray).toBeNull();
  // Searching the menu as JSON also covers the nested submenus.
  expect(JSON.stringify(system.menu)).not.toContain('toggleDevTools');
});

test('the tray speaks the system’s language and opens the settings of a hidden window', async () => {
  const { system, window, heard } = await startShell({ languages: ['ar-EG'] });
  expect(labelsOf(system.menu)).toEqual(['تحرير', 'عرض', 'نافذة']);
  // Closing leaves this same window hidden, so the check below can expect the very same object to
  // be visible again after the click.
  window.close();
  system.tray?.menu.find(({ label }) => label === 'الإعدادات…')?.click?.();
  expect([window.facts.isVisible, heard('open-settings').length]).toEqual([true, 1]);
});

test.each([
  [3.9, 3],
  [10_000, 9999],
  [-1, 0],
  [Number.POSITIVE_INFINITY, 0],
  [{}, 0],
])('a badge of %o shows %i', async (count, shown) => {
  // Two platforms are started because setBadge takes a different way on Windows: an overlay icon
  // with a text in place of a number, and null to take it away.
  const linux = await startShell();
  const windows = await startShell({ info: { platform: 'win32' } });
  await Promise.all([linux.call('badge', count), windows.call('badge', count)]);
  expect(linux.system.badgeCount).toBe(shown);
  expect(windows.window.overlay).toEqual(
    shown ? [expect.stringMatching(/badge\.png$/), `${shown} unread`] : [null, ''],
  );
});

test('a notification needs a title, and a click follows only a route of ours', async () => {
  const folder = folderWith({ 'unsigned-mac.json': '{}' });
  const { system, call, heard } = await startShell({ folder, info: { platform: 'darwin' } });
  // In turn: no record, no record, no title, and a title one character over the limit of 200.
  for (const refused of [null, 'text', { body: 'only' }, { title: 'x'.repeat(201) }]) {
    await call('notify', refused);
  }
  // The body is one character too long and arrives empty, but the notification is still sent. Its
  // path is refused, so its click shows the window without navigating, and one 'navigate' is left
  // for the second.
  await call('notify', { title: 'One', body: 'x'.repeat(501), path: '/api/v1' });
  await call('notify', { title: 'Two', path: '/sample', silent: true });
  expect(system.notifications).toMatchObject([
    { title: 'One', body: '', silent: false },
    { title: 'Two', silent: true },
  ]);
  // One bounce for each notification sent; the refused ones return before they get that far.
  expect(system.dockBounces).toBe(2);
  for (const { onClick } of system.notifications) onClick?.();
  expect(heard('navigate')).toEqual([{ type: 'navigate', path: '/sample' }]);
});

// On Linux the setting is stored and returned as well, but no login item is registered. On Windows
// the item carries the argument that makes the window start hidden.
test.each([
  ['win32', { opens: true, args: ['--hidden'] }],
  ['linux', null],
])('launching at login on %s', async (platform, loginItem) => {
  const { system, call } = await startShell({ info: { platform } });
  expect(await call('setSettings', { launchAtLogin: true })).toMatchObject({ launchAtLogin: true });
  expect(system.loginItem).toEqual(loginItem);
});

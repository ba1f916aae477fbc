/*
 * Tests the dock and the launcher through real draws on a canvas, pressing tiles by their ids and
 * reading the hits they register. Time for the exit tile is faked, while the dock's own counting
 * runs on the seconds passed to tick.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { usePreferences } from '#core/preferences/preferences.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { createAppPanels } from '#xr/apps/create-app-panels.ts';
import { onCanvas, testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { xrData } from '#xr/xr-data.ts';
import { DockPanel } from './dock-panel.ts';
import { LauncherPanel } from './launcher-panel.ts';

const surroundings = {
  openWindows: () => ['calendar'],
  focusedWindow: () => 'calendar',
  libraryOpen: () => false,
};

beforeEach(() => {
  usePreferences.setState({ language: 'en' });
  // Only Date is faked: the exit tile reads nothing else, and expect.poll below needs real timers
  // to go on asking.
  vi.useFakeTimers({ toFake: ['Date'] });
});
afterEach(() => vi.useRealTimers());

test('leaving VR takes two presses within four seconds', () => {
  const exitVr = vi.fn();
  const dock = new DockPanel(surroundings);
  const press = () => onCanvas(dock, testPanelContext({ actions: { exitVr } })).press('quick:exit');
  press();
  dock.tick(testPanelContext(), 0.1);
  // This draw clears the mark left by the press and the first tick, so the dirty flag checked
  // below can come only from the tick that notices the lapse.
  onCanvas(dock);
  vi.advanceTimersByTime(4001);
  dock.tick(testPanelContext(), 0.1);
  expect(dock.dirty).toBe(true);
  // Comes 4001 ms after the first press, so it arms anew instead of leaving; the last press
  // follows after 3999 ms and counts.
  press();
  expect(exitVr).not.toHaveBeenCalled();
  vi.advanceTimersByTime(3999);
  press();
  expect(exitVr).toHaveBeenCalledTimes(1);
});

test('the dock is drawn again only when something that it shows has changed', () => {
  const dock = new DockPanel(surroundings);
  // Ticks first and notes the flag before drawing, since the draw clears it.
  const isRedrawn = () => {
    dock.tick(testPanelContext(), 0.1);
    const { dirty } = dock;
    onCanvas(dock);
    return dirty;
  };
  // The first tick differs from the empty snapshot and the second finds no change. The new unread
  // count then gives one more redraw, not two.
  const seen = [isRedrawn(), isRedrawn()];
  communicationsPanelStore.setState({ chatUnread: 7 });
  expect([...seen, isRedrawn(), isRedrawn()]).toEqual([true, false, true, false]);
});

test('the dock tells of a missed call, though nobody has looked at the alerts', async () => {
  const alerts = vi.spyOn(xrData, 'notifications');
  const nobodyBuilds = { canBuild: () => false, toggleMenu() {} };
  // Goes through createAppPanels because the link between the dock and the notifications is made
  // there; a bare DockPanel would count nothing.
  const dock = createAppPanels({ ...surroundings, ...nobodyBuilds }).find(
    ({ id }) => id === 'menu',
  );
  const isCounted = async (unread: number) => {
    const count = () => (dock as DockPanel).notificationsUnread;
    await expect.poll(count).toBe(unread);
  };
  alerts.mockResolvedValueOnce({ items: [], unread: 2 });
  dock?.onOpen(testPanelContext());
  await isCounted(2);
  alerts.mockResolvedValueOnce({ items: [], unread: 3 });
  // 21 seconds in one step pass the limit of 20, so a second count is asked for.
  dock?.tick(testPanelContext(), 21);
  await isCounted(3);
});

test('only who may build finds building among the apps, and an app closes the launcher', () => {
  const [openPanel, closePanel] = [vi.fn(), vi.fn()];
  const context = testPanelContext({ actions: { openPanel, closePanel } });
  const drawn = (mayBuild: boolean) =>
    onCanvas(new LauncherPanel({ ...surroundings, canBuild: () => mayBuild }), context);
  const appsOf = ({ hits }: ReturnType<typeof onCanvas>) =>
    hits.filter(({ id }) => id.startsWith('open:')).map(({ id }) => id);
  expect(appsOf(drawn(false))).toHaveLength(11);
  // Building is added at the end, so it is the twelfth entry and the others keep their places.
  expect(appsOf(drawn(true))[11]).toBe('open:build');
  drawn(true).press('open:mail');
  expect([openPanel.mock.lastCall, closePanel.mock.lastCall]).toEqual([['mail'], ['launcher']]);
});

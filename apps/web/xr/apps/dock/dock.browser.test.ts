import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { usePreferences } from '#core/preferences/preferences.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { onCanvas, testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { DockPanel } from './dock-panel.ts';
import { LauncherPanel } from './launcher-panel.ts';

const surroundings = {
  openWindows: () => ['calendar'],
  focusedWindow: () => 'calendar',
  libraryOpen: () => false,
};

beforeEach(() => {
  usePreferences.setState({ language: 'en' });
  vi.useFakeTimers({ toFake: ['Date'] });
});
afterEach(() => vi.useRealTimers());

test('leaving VR takes two presses within four seconds', () => {
  const exitVr = vi.fn();
  const dock = new DockPanel(surroundings);
  const press = () => onCanvas(dock, testPanelContext({ actions: { exitVr } })).press('quick:exit');
  press();
  dock.tick();
  onCanvas(dock);
  vi.advanceTimersByTime(4001);
  dock.tick();
  expect(dock.dirty).toBe(true);
  press();
  expect(exitVr).not.toHaveBeenCalled();
  vi.advanceTimersByTime(3999);
  press();
  expect(exitVr).toHaveBeenCalledTimes(1);
});

test('the dock is drawn again only when something that it shows has changed', () => {
  const dock = new DockPanel(surroundings);
  const isRedrawn = () => {
    dock.tick();
    const { dirty } = dock;
    onCanvas(dock);
    return dirty;
  };
  const seen = [isRedrawn(), isRedrawn()];
  communicationsPanelStore.setState({ chatUnread: 7 });
  expect([...seen, isRedrawn(), isRedrawn()]).toEqual([true, false, true, false]);
});

test('only who may build finds building among the apps, and an app closes the launcher', () => {
  const [openPanel, closePanel] = [vi.fn(), vi.fn()];
  const context = testPanelContext({ actions: { openPanel, closePanel } });
  const drawn = (mayBuild: boolean) =>
    onCanvas(new LauncherPanel({ ...surroundings, canBuild: () => mayBuild }), context);
  const appsOf = ({ hits }: ReturnType<typeof onCanvas>) =>
    hits.filter(({ id }) => id.startsWith('open:')).map(({ id }) => id);
  expect(appsOf(drawn(false))).toHaveLength(11);
  expect(appsOf(drawn(true))[11]).toBe('open:build');
  drawn(true).press('open:mail');
  expect([openPanel.mock.lastCall, closePanel.mock.lastCall]).toEqual([['mail'], ['launcher']]);
});

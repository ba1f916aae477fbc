/*
 * Checks the settings panel by drawing it on a canvas and pressing regions by id, then looking at
 * the stores, the redrawn rows or the calls made on the context. The last cases test the choice of
 * the nearest value by itself, without a panel.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { DEFAULT_PREFERENCES, usePreferences } from '#core/preferences/preferences.ts';
import { xrStore } from '#world/state/xr-store.ts';
import { onCanvas, testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { XR_PREFERENCE_DEFAULTS } from '#xr/rules/xr-preferences.ts';
import { nearestValue } from './setting-row.ts';
import { XrSettingsPanel } from './settings-panel.ts';

// The stores outlive a single test, so both go back to defaults here; a null runtime also means no
// choice of refresh rate.
beforeEach(() => {
  usePreferences.setState(DEFAULT_PREFERENCES);
  xrStore.setState({ preferences: XR_PREFERENCE_DEFAULTS, runtime: null });
});

/**
 * An id such as turning:snap gives turning, so the several choices of a row come down to one
 * entry. The panel is drawn anew at each call.
 */
const rowsOf = (panel: XrSettingsPanel) =>
  new Set(onCanvas(panel).hits.map(({ id }) => id.split(':')[0]));

test('turning by steps asks for the step at once, not for the speed', () => {
  const panel = new XrSettingsPanel();
  // Relies on smooth turning being the default.
  expect(rowsOf(panel)).toContain('turnSpeed');
  onCanvas(panel).press('turning:snap');
  expect(xrStore.getState().preferences.comfort.turnMode).toBe('snap');
  expect(rowsOf(panel)).toContain('turnStep');
  expect(rowsOf(panel)).not.toContain('turnSpeed');
});

test.each([
  { supportedRates: [72], isOffered: false },
  { supportedRates: [72, 80, 120], isOffered: false },
  { supportedRates: [72, 80, 90, 120], isOffered: true },
])('a headset with $supportedRates Hz offers a choice: $isOffered', (offer) => {
  const { isOffered, supportedRates } = offer;
  xrStore.setState({ runtime: { supportedRates, foveation: false, viewportScale: false } });
  // The tab is set directly, before the first draw, since the row belongs to display.
  const panel = Object.assign(new XrSettingsPanel(), { tab: 'display' });
  expect(rowsOf(panel).has('refreshRate')).toBe(isOffered);
});

test('the figures of the headset come and go with their switch', () => {
  const [openPanel, closePanel] = [vi.fn(), vi.fn()];
  const context = testPanelContext({ actions: { openPanel, closePanel } });
  const panel = Object.assign(new XrSettingsPanel(), { tab: 'display' });
  onCanvas(panel, context).press('showDiagnostics:true');
  expect(openPanel).toHaveBeenCalledWith('diagnostics');
  onCanvas(panel, context).press('showDiagnostics:false');
  expect(closePanel).toHaveBeenCalledWith('diagnostics');
});

test.each([
  [50, 45],
  [52.5, 45],
  [53, 60],
])('a turn speed of %s marks %s', (speed, marked) => {
  expect(nearestValue([30, 45, 60, 75], speed)).toBe(marked);
});

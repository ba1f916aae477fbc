/*
 * Describes the apps of the XR interface as plain records, with text keys in place of finished
 * words. BUILD_APP stands outside XR_APPS, so code that lists the apps has to add it on purpose.
 */
import { APP_GLYPHS } from '#xr/panels/glyphs/app-glyphs.ts';
import type { GlyphName } from '#xr/panels/glyphs/glyph-strokes.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';

export interface XrApp {
  id: string;
  glyph: GlyphName;
  label: XrTextKey;
  /** Where there is little room. */
  dockLabel: XrTextKey;
}

/**
 * The dock label falls back to the full label; only notifications passes a shorter one,
 * dockAlerts.
 */
function app(id: string, label: XrTextKey, dockLabel = label): XrApp {
  // The glyph hangs on the id alone, so an id without an entry in APP_GLYPHS shows "more".
  return { id, glyph: APP_GLYPHS[id] ?? 'more', label, dockLabel };
}

/** The first five stand in the dock. */
export const XR_APPS: readonly XrApp[] = [
  app('people', 'people'),
  app('meetings', 'meetings'),
  app('messages', 'messages'),
  app('work', 'myWork'),
  app('notifications', 'notifications', 'dockAlerts'),
  app('calendar', 'calendar'),
  app('ailune', 'ailune'),
  app('mail', 'mail'),
  app('sign', 'sign'),
  app('places', 'places'),
  app('settings', 'settings'),
];

/** For those who may build. */
export const BUILD_APP = app('build', 'build');

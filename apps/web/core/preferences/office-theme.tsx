/*
 * Renders nothing: it builds the theme from the preferences, the system's setting and the current
 * world, and writes it to the root element again whenever one of these changes.
 */
import { useLayoutEffect } from 'react';
import { useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { usePreferences } from './preferences.ts';
import { buildTheme, SYSTEM_DARK_QUERY } from './theme.ts';

/** Keeps the office's theme on the document's root. It never takes a variable away. */
export function ThemeController() {
  const preferences = usePreferences();
  const systemDark = useMediaQuery(SYSTEM_DARK_QUERY);
  const worldId = worldUiStore(({ world }) => world?.worldId);
  const companyColour = worldUiStore(({ world }) => world?.companyTheme.primaryColor);

  // A layout effect runs before the browser paints, so no frame shows the former theme.
  useLayoutEffect(() => {
    const { mode, variables } = buildTheme(preferences, systemDark, worldId, companyColour);
    const { dataset, style } = document.documentElement;
    dataset.theme = mode;
    // Both modes define the same names, so a switch overwrites every value of the former mode.
    for (const [name, value] of Object.entries(variables)) style.setProperty(name, value);
  }, [preferences, systemDark, worldId, companyColour]);

  return null;
}

/*
 * Carries the person's theme mode and accent over to the dashboard while the two are linked.
 * `DashboardTheme` draws nothing itself: when the link, mode or accent changes, it either writes
 * one style element and a mark on the root element, or removes both.
 */
import { useLayoutEffect } from 'react';
import { useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import { cssMix } from '#rules/texts/colour.ts';
import { usePreferences } from './preferences.ts';
import {
  inkOnAccent,
  resolveAccent,
  resolveMode,
  SYSTEM_DARK_QUERY,
  type ThemeMode,
} from './theme.ts';

const STYLE_ID = 'vk-dashboard-theme';

/** Outside the office, pages are light and blue unless the person links them to the office's look. */
export function DashboardTheme() {
  const systemDark = useMediaQuery(SYSTEM_DARK_QUERY);
  const isLinked = usePreferences((preferences) => preferences.dashboardLinked);
  const mode = usePreferences((preferences) => resolveMode(preferences, systemDark));
  const accent = usePreferences((preferences) => resolveAccent(preferences));

  // Runs before the browser paints, so a change does not first show a frame in the old colours.
  useLayoutEffect(() => {
    if (isLinked) applyDashboardTheme(mode, accent);
    else removeDashboardTheme();
  }, [isLinked, mode, accent]);

  return null;
}

function applyDashboardTheme(mode: ThemeMode, accent: string): void {
  // `light-dark()` leaves the choice to the colour scheme in force, so one value serves both
  // modes.
  const soft = `light-dark(${cssMix(accent, 11, '#ffffff')}, ${cssMix(accent, 22, '#171c26')})`;
  // Found again by its id, so later changes rewrite the same element instead of piling up new
  // ones.
  const style =
    document.getElementById(STYLE_ID) ?? document.head.appendChild(document.createElement('style'));
  style.id = STYLE_ID;
  style.textContent = `:root .vk-app, :root .vk-app.app-menu {
    --app-primary: ${accent};
    --app-primary-hover: ${cssMix(accent, 86, 'light-dark(#000000, #ffffff)')};
    --app-primary-soft: ${soft};
    --app-primary-ink: ${inkOnAccent(accent)};
    --app-info: ${accent};
    --app-info-soft: ${soft};
    --app-focus: 0 0 0 3px ${cssMix(accent, 32, 'transparent')};
  }`;
  document.documentElement.dataset.appTheme = mode;
}

function removeDashboardTheme(): void {
  // Both removals are harmless when no theme was applied, as on a first run without the link.
  delete document.documentElement.dataset.appTheme;
  document.getElementById(STYLE_ID)?.remove();
}

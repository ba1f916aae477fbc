/*
 * Holds the colours of both themes and the one object that panels read them from. Changing the
 * theme copies the chosen set over that object, so code that reads a colour while drawing gets the
 * new one at its next drawing. The return value tells the caller whether there was anything to
 * change. Colours are kept as CSS text for the canvas, and `parseColour` turns such text into
 * fractions for materials.
 */
import type { XrPreferences } from '#xr/rules/xr-preferences.ts';

export type PanelTheme = XrPreferences['theme'];

const night = {
  surface: '#0f1b15',
  surfaceTop: '#13211a',
  surfaceBottom: '#0b1410',
  well: '#070d0a',
  surfaceRaised: 'rgba(255, 255, 255, 0.05)',
  surfaceHover: 'rgba(255, 255, 255, 0.1)',
  surfaceDown: 'rgba(255, 255, 255, 0.16)',
  line: 'rgba(255, 255, 255, 0.1)',
  edge: 'rgba(255, 255, 255, 0.16)',
  text: '#f1f5f2',
  muted: '#b0beb6',
  faint: '#84958b',
  accent: '#3ddc84',
  accentText: '#7ceaac',
  accentSoft: 'rgba(61, 220, 132, 0.16)',
  primary: '#14804a',
  primaryHover: '#178650',
  primaryDown: '#0f6439',
  ink: '#ffffff',
  focusRing: '#8df2b8',
  scroll: 'rgba(255, 255, 255, 0.28)',
  skeleton: 'rgba(255, 255, 255, 0.08)',
  success: '#3ddc84',
  meeting: '#619aff',
  warning: '#efb44b',
  warningSoft: 'rgba(239, 180, 75, 0.16)',
  danger: '#f16b79',
  dangerSoft: 'rgba(241, 107, 121, 0.14)',
  dangerDown: 'rgba(241, 107, 121, 0.28)',
  badge: '#f16b79',
  badgeInk: '#ffffff',
};

/**
 * The night set defines which names exist. The day set is typed by it, so a colour added to one
 * and forgotten in the other does not compile.
 */
export type PanelColours = typeof night;
export type PanelColour = keyof PanelColours;

const day: PanelColours = {
  surface: '#f8fbfa',
  surfaceTop: '#ffffff',
  surfaceBottom: '#f2f8f5',
  well: '#e4eeea',
  surfaceRaised: 'rgba(16, 46, 49, 0.04)',
  surfaceHover: 'rgba(16, 46, 49, 0.08)',
  surfaceDown: 'rgba(16, 46, 49, 0.14)',
  line: 'rgba(16, 46, 49, 0.12)',
  edge: 'rgba(16, 46, 49, 0.2)',
  text: '#102e31',
  muted: '#48605f',
  faint: '#597070',
  accent: '#16a362',
  accentText: '#0b6b3f',
  accentSoft: 'rgba(22, 163, 98, 0.14)',
  primary: '#0f7a48',
  primaryHover: '#0d6e41',
  primaryDown: '#0a5833',
  ink: '#ffffff',
  focusRing: '#0b6b3f',
  scroll: 'rgba(16, 46, 49, 0.32)',
  skeleton: 'rgba(16, 46, 49, 0.08)',
  success: '#16a34a',
  meeting: '#2f6bff',
  warning: '#d97706',
  warningSoft: 'rgba(217, 119, 6, 0.13)',
  danger: '#dc2626',
  dangerSoft: 'rgba(220, 38, 38, 0.06)',
  dangerDown: 'rgba(220, 38, 38, 0.2)',
  badge: '#dc2626',
  badgeInk: '#ffffff',
};

const PANEL_THEMES: Readonly<Record<PanelTheme, PanelColours>> = { night, day };

/** The colours that all panels draw with. They change in place. */
export const panelColours: PanelColours = { ...night };

/**
 * Must name the theme that `panelColours` starts as a copy of, or the first change to the other
 * could be taken for none.
 */
let current: PanelTheme = 'night';

/** True when that changed the theme. */
export function setPanelTheme(name: PanelTheme): boolean {
  if (name === current) return false;
  current = name;
  // Importers hold a reference to this object, so it is filled anew and not replaced.
  Object.assign(panelColours, PANEL_THEMES[name]);
  return true;
}

export interface ColourFractions {
  r: number;
  g: number;
  b: number;
  a: number;
}

/** For 3D materials. What it cannot read is opaque white. */
export function parseColour(text: string): ColourFractions {
  // Only the form with six digits is read as hex. A short `#fff` matches neither pattern and ends
  // as white.
  const [, hex] = /^#([\da-f]{6})$/i.exec(text) ?? [];
  if (hex) {
    // For `#14804a` the pairs are 14, 80 and 4a, so 20, 128 and 74, which gives about 0.08, 0.5
    // and 0.29.
    const [r = 0, g = 0, b = 0] = [0, 2, 4].map((at) => Number.parseInt(hex.slice(at, at + 2), 16));
    return { r: r / 255, g: g / 255, b: b / 255, a: 1 };
  }
  const [, parts] = /^rgba?\(([^)]+)\)$/i.exec(text) ?? [];
  // Text that did not match becomes one empty part, which parses to NaN. A missing alpha counts as
  // 1.
  const [r = Number.NaN, g = Number.NaN, b = Number.NaN, a = 1] = (parts ?? '')
    .split(',')
    .map((part) => Number.parseFloat(part));
  // One unreadable channel makes the whole sum NaN, so a single test covers all three.
  if (Number.isNaN(r + g + b)) return { r: 1, g: 1, b: 1, a: 1 };
  return { r: r / 255, g: g / 255, b: b / 255, a: Number.isNaN(a) ? 1 : a };
}

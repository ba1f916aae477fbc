/*
 * Turns the preferences into a mode and a flat map of CSS variables, without touching the
 * document, so the result can be checked by plain calls. The mode is settled first, because the
 * accent's and the glass's variables are worked out against that mode's grounds. The accent may be
 * any colour a person or company picked, so the ink on it and the text in it are computed, not
 * listed.
 */
import { cssMix, isReadable, mixColours, relativeLuminance } from '#rules/texts/colour.ts';
import type { Preferences } from './default-preferences.ts';

export const ACCENT_PRESETS = {
  blue: '#6469ff',
  violet: '#8b5cf6',
  cyan: '#22b8d9',
  green: '#20bd8b',
  orange: '#ef9637',
  rose: '#e85880',
  monochrome: '#aab2c0',
} as const;

const STATUS_COLOURS = {
  available: '#35c78a',
  meeting: '#619aff',
  away: '#efb44b',
  busy: '#f16b79',
  recording: '#f05264',
  warning: '#efb44b',
} as const;

export const SYSTEM_DARK_QUERY = '(prefers-color-scheme: dark)';

export type ThemeMode = 'dark' | 'light';

export interface Theme {
  mode: ThemeMode;
  variables: Record<string, string>;
}

/** Above this luminance, dark letters read better than white ones. */
const DARK_INK_LUMINANCE = 0.179;
const CONTRAST_AID_OPACITY = 0.78;
const LEAST_GLASS_OPACITY = 0.5;

/**
 * Both modes must list the same variable names: whoever applies them only sets values, so a name
 * found in one mode alone would linger after a switch. `panelRgb` is a bare triple because the
 * opacity is added later, inside rgba().
 */
const MODES = {
  dark: {
    /** The way in which the accent moves to stand out from the panels. */
    towards: '#ffffff',
    selectionPercent: 24,
    panelRgb: '25, 30, 40',
    variables: {
      '--glass-rgb': '20, 22, 28',
      '--text': '#f4f5fc',
      '--muted': '#b7bdd0',
      '--surface': '#252935',
      '--field': '#ffffff09',
      '--line': '#ffffff24',
      '--hover': '#ffffff10',
      '--velkari-ink': '#f1f4fa',
      '--velkari-muted': '#b4bfd0',
      '--velkari-subtle': '#a1adbf',
      '--velkari-solid': '#202632',
      '--velkari-soft': '#29313f',
      '--velkari-line': '#ffffff1f',
      '--velkari-line-strong': '#ffffff3d',
      '--velkari-shadow': '0 24px 80px #00000050',
    },
  },
  light: {
    towards: '#000000',
    selectionPercent: 12,
    panelRgb: '252, 253, 255',
    variables: {
      '--glass-rgb': '246, 248, 253',
      '--text': '#202536',
      '--muted': '#586074',
      '--surface': '#ffffff',
      '--field': '#18294a07',
      '--line': '#18294a26',
      '--hover': '#18294a09',
      '--velkari-ink': '#192234',
      '--velkari-muted': '#59677c',
      '--velkari-subtle': '#647187',
      '--velkari-solid': '#ffffff',
      '--velkari-soft': '#f3f6fa',
      '--velkari-line': '#1b355318',
      '--velkari-line-strong': '#1b355333',
      '--velkari-shadow': '0 24px 80px #14213a20',
    },
  },
} as const;

export function resolveAccent(
  preferences: Preferences,
  worldId?: string | null,
  companyColour?: string | null,
): string {
  // Once the organization's accent is wanted and a world is known, the person's own preset no
  // longer counts: without a choice for this world it is the company's colour, then blue. `||`
  // lets an empty text fall through like a missing one.
  if (preferences.useOrganizationAccent && worldId) {
    return preferences.organizationAccents[worldId] || companyColour || ACCENT_PRESETS.blue;
  }
  const { accentPreset, customAccent } = preferences;
  return accentPreset === 'custom' ? customAccent : ACCENT_PRESETS[accentPreset];
}

/**
 * White has a luminance of 1 and gets the dark ink; black has 0 and gets white.
 */
export function inkOnAccent(colour: string): string {
  return relativeLuminance(colour) > DARK_INK_LUMINANCE ? '#101219' : '#ffffff';
}

export function resolveMode({ themeMode }: Preferences, systemDark: boolean): ThemeMode {
  if (themeMode === 'system') return systemDark ? 'dark' : 'light';
  return themeMode;
}

export function buildTheme(
  preferences: Preferences,
  systemDark: boolean,
  worldId?: string | null,
  companyColour?: string | null,
): Theme {
  const mode = resolveMode(preferences, systemDark);
  // These do not depend on the mode: `available` becomes `--status-available` in both.
  const statuses = Object.entries(STATUS_COLOURS).map(([name, colour]) => [
    `--status-${name}`,
    colour,
  ]);
  return {
    mode,
    variables: {
      ...MODES[mode].variables,
      ...accentVariables(resolveAccent(preferences, worldId, companyColour), mode),
      ...glassVariables(preferences, mode),
      ...Object.fromEntries(statuses),
    },
  };
}

/**
 * Several names carry the same value, so they have to change together. The selection takes 24
 * percent in dark mode and 12 in light, and its share must stay the one that accentTextColour
 * tests against.
 */
function accentVariables(accent: string, mode: ThemeMode) {
  const { towards, selectionPercent, variables } = MODES[mode];
  const ink = inkOnAccent(accent);
  return {
    '--accent': accent,
    '--brand': accent,
    '--velkari-accent': accent,
    '--accent-ink': ink,
    '--velkari-on-accent': ink,
    '--velkari-accent-text': accentTextColour(accent, mode),
    '--velkari-selection': cssMix(accent, selectionPercent, variables['--velkari-solid']),
    '--velkari-accent-hover': cssMix(accent, 85, towards),
  };
}

function glassVariables({ glassTint, glassOpacity, autoContrast }: Preferences, mode: ThemeMode) {
  // The setting can only be raised here: with the aid 0.6 becomes 0.78 while 0.9 stays 0.9;
  // without it, 0.5 is the floor. The panel uses this same result, so both agree.
  const opacity = Math.max(glassOpacity, autoContrast ? CONTRAST_AID_OPACITY : LEAST_GLASS_OPACITY);
  return {
    '--glass-tint': glassTint,
    '--glass-opacity': String(opacity),
    '--velkari-panel': cssMix(glassTint, 3, `rgba(${MODES[mode].panelRgb}, ${opacity})`),
  };
}

/** The shade nearest to the accent that can be read on every ground of a panel. */
function accentTextColour(accent: string, mode: ThemeMode): string {
  const { towards, selectionPercent, variables } = MODES[mode];
  const base = variables['--velkari-solid'];
  // The last ground is the selection's colour, worked out here as a colour that can be measured.
  // Text in the accent also stands on selected rows, so leaving it out could give a shade that
  // fails there.
  const grounds = [
    base,
    variables['--velkari-soft'],
    mixColours(accent, base, selectionPercent / 100),
  ];
  // Step 0 is the accent itself, so one that is readable already comes back unchanged. Each step
  // then moves one percent towards white in dark mode or black in light: step 30 keeps 70 percent
  // of the accent. The first shade that passes on all three grounds wins.
  for (let step = 0; step <= 100; step++) {
    const shade = mixColours(accent, towards, 1 - step / 100);
    if (grounds.every((ground) => isReadable(shade, ground))) return shade;
  }
  // Where no step passes, the far end of the mix is the answer.
  return towards;
}

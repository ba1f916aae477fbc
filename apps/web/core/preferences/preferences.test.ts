/*
 * Exercises the preference rules, the store's actions and the theme functions by plain calls,
 * without rendering anything. The store is shared by the whole module, so it goes back to its
 * defaults after each test and none depends on what an earlier one chose.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { contrastRatio } from '#rules/texts/colour.ts';
import { validPreferences } from './default-preferences.ts';
import {
  DEFAULT_PREFERENCES,
  HUD_PRESETS,
  type Preferences,
  speakHere,
  usePreferences,
} from './preferences.ts';
import { ACCENT_PRESETS, buildTheme, inkOnAccent, resolveAccent } from './theme.ts';

const preferring = (fields: Partial<Preferences>) => ({ ...DEFAULT_PREFERENCES, ...fields });

// setState merges, so the fields are reset while the store's actions stay in place.
afterEach(() => usePreferences.setState(DEFAULT_PREFERENCES));

// These cover both sides of a limit (1.5 stays, 1.51 goes), an incomplete `hud`, a key that names
// an action instead of a field, text that is no colour, and input that is no object.
test.each([
  { stored: { glassOpacity: 0.3, language: 'ar' }, kept: { language: 'ar' } },
  { stored: { uiScale: 1.5, volume: 0, renderScale: 1.51 }, kept: { uiScale: 1.5, volume: 0 } },
  { stored: { hud: { rail: false }, setSetting: 1 }, kept: {} },
  { stored: { customAccent: '#ABCDEF', glassTint: 'red;}' }, kept: { customAccent: '#ABCDEF' } },
  { stored: 'broken', kept: {} },
])('of the stored $stored, $kept is kept', ({ stored, kept }) => {
  expect(validPreferences(stored)).toEqual(kept);
});

test('invalid changes are ignored, and a changed flag makes the display preset custom', () => {
  const actions = usePreferences.getState();
  actions.setSetting('uiScale', 9);
  actions.setOrganizationAccent('hq', '#112233');
  actions.setOrganizationAccent('hq', 'blue');
  actions.setHUDPreset('full');
  actions.setHUD('minimap', false);
  // 9 is above the limit of 1.5, so the scale stays at 1. 'blue' is not a colour by the pattern,
  // which makes the second change of accents fail as a whole and leaves '#112233' standing.
  expect(usePreferences.getState()).toMatchObject({
    uiScale: 1,
    organizationAccents: { hq: '#112233' },
    hudPreset: 'custom',
    hud: { ...HUD_PRESETS.full, minimap: false },
  });
  // 'custom' changes the preset's name alone, so the flags stay as they were.
  actions.setHUDPreset('custom');
  expect(usePreferences.getState().hud.minimap).toBe(false);
});

test('a language of the page’s own leaves the device’s alone, and ends with the page', () => {
  const { setSetting } = usePreferences.getState();
  const device = new Map<string, string>();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => device.get(key) ?? null,
    setItem: (key: string, text: string) => device.set(key, text),
  });
  setSetting('volume', 0.5);
  const giveBack = speakHere('ar');
  // Storage is cut off by now, so 0.7 lives in memory only; the device still holds the text
  // written with 0.5 and 'en'.
  setSetting('volume', 0.7);
  expect(usePreferences.getState()).toMatchObject({ language: 'ar', volume: 0.7 });
  expect([...device.values()].join()).toContain('"language":"en"');
  giveBack();
  // Giving back reads the device again, which is why the volume returns to 0.5 as well.
  expect(usePreferences.getState()).toMatchObject({ language: 'en', volume: 0.5 });
});

// In order: the person's own choice for that world, the company's colour, then blue. The preset
// 'rose' counts only where there is no world.
test.each([
  { world: 'hq', company: '#222222', accent: '#111111' },
  { world: 'studio', company: '#222222', accent: '#222222' },
  { world: 'studio', company: undefined, accent: ACCENT_PRESETS.blue },
  { world: undefined, company: '#222222', accent: ACCENT_PRESETS.rose },
])('in $world with the colour $company, the accent is $accent', ({ world, company, accent }) => {
  const preferences = preferring({
    useOrganizationAccent: true,
    organizationAccents: { hq: '#111111' },
    accentPreset: 'rose',
  });
  expect(resolveAccent(preferences, world, company)).toBe(accent);
});

test.each([...Object.values(ACCENT_PRESETS), '#ffff00', '#000000', '#ffffff'])(
  'the accent %s can be read on and under, in both modes',
  (customAccent) => {
    // With the mode left to the system, this flag alone decides between dark and light.
    for (const systemDark of [true, false]) {
      const preferences = preferring({ themeMode: 'system', accentPreset: 'custom', customAccent });
      const { mode, variables } = buildTheme(preferences, systemDark);
      const { '--velkari-accent-text': text = '', '--velkari-soft': ground = '' } = variables;
      expect(mode).toBe(systemDark ? 'dark' : 'light');
      expect(contrastRatio(text, ground)).toBeGreaterThanOrEqual(4.5);
    }
    // The ink is one of two fixed colours, not a shade searched for until it reaches 4.5, hence
    // the lower bound.
    expect(contrastRatio(inkOnAccent(customAccent), customAccent)).toBeGreaterThan(4.2);
  },
);

// With the aid the opacity is the larger of 0.6 and 0.78; without it, the larger of 0.6 and 0.5.
test.each([
  [true, '0.78'],
  [false, '0.6'],
])('with the contrast aid %s, glass of 0.6 is drawn at %s', (autoContrast, opacity) => {
  const { variables } = buildTheme(preferring({ glassOpacity: 0.6, autoContrast }), false);
  expect(variables['--glass-opacity']).toBe(opacity);
});

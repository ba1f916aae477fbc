import { create } from 'zustand';
import { createJSONStorage, persist } from 'zustand/middleware';
import { LANGUAGES, type Language } from '#contracts/language.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';
import {
  DEFAULT_PREFERENCES,
  HUD_PRESETS,
  type HudFlags,
  type PreferenceKey,
  type Preferences,
  validPreferences,
} from './default-preferences.ts';

export { DEFAULT_PREFERENCES, HUD_PRESETS, type Preferences };

const STORAGE_KEY = 'kari:preferences:v1';

/** Each of them ignores a value that breaks its field's rule. */
interface PreferenceActions {
  setSetting<Key extends PreferenceKey>(key: Key, value: Preferences[Key]): void;
  /** What is chosen for the office dresses the dashboard too, from then on. */
  chooseLook(look: Partial<Pick<Preferences, 'themeMode' | 'accentPreset'>>): void;
  setHUD(flag: keyof HudFlags, on: boolean): void;
  setHUDPreset(preset: Preferences['hudPreset']): void;
  resetHUD(): void;
  setOrganizationAccent(worldId: string, colour: string): void;
}

/** This device's preferences, restored at once and written back, all of them, on every change. */
export const usePreferences = create<Preferences & PreferenceActions>()(
  persist(
    (set, get) => {
      const change = (fields: Partial<Preferences>) => {
        const valid = validPreferences(fields);
        if (Object.keys(valid).length > 0) set(valid);
      };
      return {
        ...DEFAULT_PREFERENCES,
        setSetting: (key, value) => change({ [key]: value }),
        chooseLook: (look) => change({ ...look, dashboardLinked: true }),
        setHUD: (flag, on) => change({ hud: { ...get().hud, [flag]: on }, hudPreset: 'custom' }),
        setHUDPreset: (hudPreset) =>
          change(
            hudPreset === 'custom' ? { hudPreset } : { hudPreset, hud: HUD_PRESETS[hudPreset] },
          ),
        resetHUD: () =>
          change({ hud: HUD_PRESETS.balanced, hudPreset: 'balanced', hudAutoHide: false }),
        setOrganizationAccent: (worldId, colour) =>
          change({ organizationAccents: { ...get().organizationAccents, [worldId]: colour } }),
      };
    },
    {
      name: STORAGE_KEY,
      storage: createJSONStorage(() => deviceStorage),
      merge: (stored, initial) => ({ ...initial, ...validPreferences(stored) }),
    },
  ),
);

export function useLanguage(): Preferences['language'] {
  return usePreferences((preferences) => preferences.language);
}

/** Links in mails bring the language of their mail. */
export function languageInAddress(): Language | undefined {
  const asked = new URLSearchParams(location.search).get('lang');
  return LANGUAGES.find((language) => language === asked);
}

/** On this page alone, until the answer is called: the device and its other tabs keep theirs. */
export function speakHere(language: Preferences['language']): () => void {
  const { persist, getState } = usePreferences;
  const { storage } = persist.getOptions();
  const before = getState().language;
  persist.setOptions({ storage: { getItem: () => null, setItem() {}, removeItem() {} } });
  getState().setSetting('language', language);
  return () => {
    getState().setSetting('language', before);
    persist.setOptions({ storage });
    void persist.rehydrate();
  };
}

/** For the life of the page. A tab that missed a change would undo it with the next of its own. */
export function followOtherTabs(): void {
  window.addEventListener('storage', ({ key }) => {
    if (key === STORAGE_KEY) void usePreferences.persist.rehydrate();
  });
}

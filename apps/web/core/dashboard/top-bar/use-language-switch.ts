import { usePreferences } from '#core/preferences/preferences.ts';

/** Labelled in the language that it leads to: whoever needs it may not read the current one. */
export function useLanguageSwitch() {
  const isArabic = usePreferences(({ language }) => language === 'ar');
  return {
    label: isArabic ? 'Switch to English' : 'التبديل إلى العربية',
    toggle: () => usePreferences.getState().setSetting('language', isArabic ? 'en' : 'ar'),
  };
}

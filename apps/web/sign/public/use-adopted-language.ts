import { useEffect, useRef } from 'react';
import type { Language } from '#contracts/language.ts';
import { usePreferences } from '#core/preferences/preferences.ts';

/** Takes over the first language that it is given. After that the visitor's own choice holds. */
export function useAdoptedLanguage(language: Language | undefined): void {
  const isAdopted = useRef(false);
  useEffect(() => {
    if (!language || isAdopted.current) return;
    isAdopted.current = true;
    usePreferences.getState().setSetting('language', language);
  }, [language]);
}

import { useLayoutEffect } from 'react';
import { useLanguage } from '#core/preferences/preferences.ts';

/** Keeps the document's language and writing direction equal to the person's language. */
export function useDocumentDirection(): void {
  const language = useLanguage();
  useLayoutEffect(() => {
    document.documentElement.lang = language;
    document.documentElement.dir = language === 'ar' ? 'rtl' : 'ltr';
  }, [language]);
}

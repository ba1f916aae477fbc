import type { Language } from '#contracts/language.ts';

/** A new design is written in the language of whoever begins it, and runs its way. */
export function mailLanguage(language: Language) {
  return { language, direction: language === 'ar' ? 'rtl' : 'ltr' } as const;
}

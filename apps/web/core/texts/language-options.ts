import { LANGUAGES, type Language } from '#contracts/language.ts';

/** Each in its own words, so that whoever reads only one finds it. */
export const LANGUAGE_NAMES: Record<Language, string> = { en: 'English', ar: 'العربية' };

export const LANGUAGE_OPTIONS = LANGUAGES.map((value) => ({
  value,
  label: LANGUAGE_NAMES[value],
}));

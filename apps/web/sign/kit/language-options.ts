/*
 * Offers the languages in the order of SIGN_LOCALES, each named in its own language.
 */
import type { Language } from '#contracts/language.ts';
import { SIGN_LOCALES } from '#contracts/sign/sign.ts';

export const LANGUAGE_NAMES: Record<Language, string> = { en: 'English', ar: 'العربية' };

export const LANGUAGE_OPTIONS = SIGN_LOCALES.map((value) => ({
  value,
  label: LANGUAGE_NAMES[value],
}));

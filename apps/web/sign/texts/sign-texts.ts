import { useMemo } from 'react';
import type { Language } from '#contracts/language.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { ApiError } from '#core/service/api-error.ts';
import { localeOf } from '#rules/texts/formats.ts';
import { hasSignText, SIGN_TEXTS, signTextFor } from './main-texts.ts';

export {
  hasSignText,
  type SignText,
  type SignTextKey,
  signTextFor,
} from './main-texts.ts';

export function useSignText() {
  const language = useLanguage();
  return useMemo(() => ({ s: signTextFor(language), language }), [language]);
}

export function signErrorMessage(error: unknown, language: Language): DisplayableError {
  if (error instanceof ApiError) {
    const key = `err_${error.code}`;
    if (hasSignText(key)) return { message: SIGN_TEXTS.text(language, key) };
    if (error.code.startsWith('SIGN_') && error.message) return { message: error.message };
  }
  return describeApiError(error, language);
}

export function formatSignDate(
  iso: string | null | undefined,
  language: Language,
  withTime = false,
): string {
  const date = new Date(iso ?? '');
  if (Number.isNaN(date.getTime())) return '—';
  const timeStyle = withTime ? 'short' : undefined;
  return date.toLocaleString(localeOf(language), { dateStyle: 'medium', timeStyle });
}

import { useMemo } from 'react';
import type { Language } from '#contracts/language.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { ApiError } from '#core/service/api-error.ts';
import {
  defineTexts,
  fillPlaceholders,
  gatherWords,
  type TextKey,
  type TextValues,
} from '#core/texts/text-table.ts';
import { localeOf } from '#core/texts/work-formats.ts';
import { COMMON_ERROR_WORDS } from './common-error-words.ts';
import { IDENTITY_WORDS } from './main/identity-words.ts';
import { PREPARE_WORDS } from './main/prepare-words.ts';
import { SHARED_WORDS } from './main/shared-words.ts';

const SIGN_TEXTS = defineTexts(
  gatherWords(SHARED_WORDS).and(COMMON_ERROR_WORDS).and(IDENTITY_WORDS).and(PREPARE_WORDS).words,
);

export type SignTextKey = TextKey<typeof SIGN_TEXTS>;
export type SignText = (key: SignTextKey, values?: TextValues) => string;

export const hasSignText = SIGN_TEXTS.has;

/** A placeholder without a value stays as it is written. */
export function fillSignText(text: string, values?: TextValues): string {
  return fillPlaceholders(text, values, 'keep');
}

/** Keys are often put together from the service's words: one that is unknown gives no text. */
export function signTextFor(language: Language): SignText {
  return (key, values) =>
    hasSignText(key) ? fillSignText(SIGN_TEXTS.of(language)[key], values) : '';
}

export function useSignText() {
  const language = usePreferences((preferences) => preferences.language);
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

export function joinNames(names: readonly string[], language: Language): string {
  return names.join(language === 'ar' ? '، ' : ', ');
}

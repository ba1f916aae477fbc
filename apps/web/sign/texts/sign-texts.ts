/*
 * Ties the sign texts to the language in use. The hook gives components a text lookup, while the
 * two plain functions turn an error or an ISO date into words for a language.
 */
import { useMemo } from 'react';
import type { Language } from '#contracts/language.ts';
import { describeApiError } from '#core/errors/errors.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { ApiError } from '#core/service/api-error.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { SIGN_TEXTS, signTextFor } from './main-texts.ts';

export {
  hasSignText,
  type SignText,
  type SignTextKey,
  signTextFor,
} from './main-texts.ts';

export function useSignText() {
  const language = useLanguage();
  // Memoised by language, so the object keeps its identity between renders and can stand in
  // dependency lists.
  return useMemo(() => ({ s: signTextFor(language), language }), [language]);
}

export const signErrorMessage = errorDescriber(SIGN_TEXTS, (error, language) => {
  // An error with a SIGN_ code but an empty message still falls through to the general
  // description.
  const isOwn = error instanceof ApiError && error.code.startsWith('SIGN_') && error.message;
  return isOwn ? { message: error.message } : describeApiError(error, language);
});

export function formatSignDate(
  iso: string | null | undefined,
  language: Language,
  withTime = false,
): string {
  const timeStyle = withTime ? 'short' : undefined;
  return formatDateTime(iso, language, { dateStyle: 'medium', timeStyle }) || '—';
}

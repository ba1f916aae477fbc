import type { Language } from '#contracts/language.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { ApiError } from '#core/service/api-error.ts';
import type { TextTable } from '#rules/texts/text-table.ts';

/** For `useAction({ describe })`: the table's text `err_` + code, else the general words. */
export function errorDescriber<Key extends string>(table: TextTable<Key>) {
  return (failure: unknown, language: Language): DisplayableError => {
    const key = failure instanceof ApiError ? `err_${failure.code}` : '';
    if (table.has(key)) return { message: table.text(language, key) };
    return describeApiError(failure, language);
  };
}

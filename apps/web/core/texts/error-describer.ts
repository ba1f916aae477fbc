/*
 * Builds a function that words a failure for the person, preferring the area's own text for the
 * error code. A code that the table lacks goes to the fallback along with the language, so a table
 * needs entries only where it differs.
 */
import type { Language } from '#contracts/language.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { codeOf } from '#core/service/api-error.ts';
import type { TextTable } from '#rules/texts/text-table.ts';

/** For `useAction({ describe })`: the table's text `err_` + code, else what `describeOther` says. */
export function errorDescriber<Key extends string>(
  table: TextTable<Key>,
  describeOther = describeApiError,
) {
  return (failure: unknown, language: Language): DisplayableError => {
    const key = `err_${codeOf(failure)}`;
    if (table.has(key)) return { message: table.text(language, key) };
    return describeOther(failure, language);
  };
}

import { useCallback } from 'react';
import { useLanguage } from '#core/preferences/preferences.ts';
import type { TextTable, TextValues } from '#rules/texts/text-table.ts';

/** Reads a table in the person's language. The function changes only when the language does. */
export function useTexts<Key extends string>(table: TextTable<Key>) {
  const language = useLanguage();
  return useCallback(
    (key: Key, values?: TextValues) => table.text(language, key, values),
    [table, language],
  );
}

/** With the language, for whoever writes dates, numbers or people's names beside the texts. */
export function useTextsAndLanguage<Key extends string>(table: TextTable<Key>) {
  const language = useLanguage();
  return { t: useTexts(table), language };
}

/** For members of sets that the service may extend: `word('mode_', mode)`. */
export function useWords(table: Pick<TextTable<string>, 'word'>) {
  const language = useLanguage();
  return useCallback(
    (prefix: string, member: string | null | undefined, values?: TextValues) =>
      table.word(language, prefix, member, values),
    [table, language],
  );
}

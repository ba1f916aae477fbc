import type { Language } from '#contracts/language.ts';
import { isolateIn } from './bidi.ts';
import { plainWords } from './plain-words.ts';

/**
 * Each text in both languages side by side, so that neither can be forgotten. Beside a text with
 * `{n}` or `{count}`, a `…_one` says how it reads for one.
 */
export type Words = Readonly<Record<string, readonly [english: string, arabic: string]>>;

export type TextValues = Readonly<Record<string, string | number | null | undefined>>;

/** What becomes of a `{placeholder}` that is given no value. */
export type MissingValue = 'blank' | 'keep';

export interface TextTable<Key extends string> {
  text(language: Language, key: Key, values?: TextValues): string;
  /** For a member of a set that the service may extend: `word(language, 'mode_', mode)`. */
  word(
    language: Language,
    prefix: string,
    member: string | null | undefined,
    values?: TextValues,
  ): string;
  /** For keys that are put together from data, such as error codes. */
  has(key: string): key is Key;
  /** All texts of one language, placeholders unfilled. */
  of(language: Language): Readonly<Record<Key, string>>;
}

export type TextKey<Table> = Table extends TextTable<infer Key> ? Key : never;

export function defineTexts<Table extends Words>(
  words: Table,
  { missingValue = 'blank' }: { missingValue?: MissingValue } = {},
): TextTable<keyof Table & string> {
  type Key = keyof Table & string;
  const column = (index: 0 | 1) =>
    Object.fromEntries(Object.entries(words).map(([key, row]) => [key, row[index]]));
  const columns = { en: column(0), ar: column(1) } as Record<Language, Record<Key, string>>;
  const find = (language: Language, key: string): string | undefined =>
    Object.hasOwn(words, key) ? columns[language][key as Key] : undefined;
  return {
    // Keys are also put together from data that the type check believes to be closed.
    text: (language, key, values) =>
      fillPlaceholders(
        language,
        (isOne(values) ? find(language, `${key}_one`) : undefined) ??
          find(language, key) ??
          wordsOfKey(key),
        values,
        missingValue,
      ),
    word(language, prefix, member, values) {
      const text = find(language, `${prefix}${member}`);
      if (text === undefined) return plainWords(member);
      return fillPlaceholders(language, text, values, missingValue);
    },
    has: (key): key is Key => Object.hasOwn(words, key),
    of: (language) => columns[language],
  };
}

function isOne({ n, count = n }: TextValues = {}): boolean {
  return String(count) === '1';
}

function wordsOfKey(key: string): string {
  return plainWords(key.replace(/^[a-z][a-zA-Z]*_/, ''));
}

/** Names and dates keep to themselves: whoever fills them in need not think of their direction. */
export function fillPlaceholders(
  language: Language,
  template: string,
  values: TextValues = {},
  missingValue: MissingValue = 'blank',
): string {
  return template.replace(/\{(\w+)\}/g, (placeholder, name: string) => {
    const value = values[name] ?? (missingValue === 'keep' ? placeholder : '');
    return typeof value === 'number' ? String(value) : isolateIn(language, value);
  });
}

interface GatheredWords<Table extends Words> {
  words: Table;
  /** A key that is there already is a type error, which names the key. */
  and<More extends Words>(
    more: More & { [Key in keyof Table & keyof More]: 'is taken by another file' },
  ): GatheredWords<Table & More>;
}

/** One table from several files: `gatherWords(COMMON).and(CHAT).and(WORK).words`. */
export function gatherWords<Table extends Words>(words: Table): GatheredWords<Table> {
  return { words, and: (more) => gatherWords({ ...words, ...more }) };
}

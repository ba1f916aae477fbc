import type { Language } from '#contracts/language.ts';
import type { TextTable } from './text-table.ts';

/** By most of its letters: a name mentioned at the start may be written the other way. */
export function directionOf(text: string): 'rtl' | 'ltr' {
  const count = (letters: RegExp) => text.match(letters)?.length ?? 0;
  return count(/\p{Script=Arabic}/gu) > count(/\p{Script=Latin}/gu) ? 'rtl' : 'ltr';
}

/** For a name or address inside a sentence, whose direction it must not disturb. In markup: `<bdi>`. */
export function isolateText(text: string): string {
  return `\u2068${text}\u2069`;
}

/** What is filled into a sentence of that language, so that it turns nothing round there. */
export function isolateIn(language: Language, text: string): string {
  const turns = language === 'ar' ? /\p{Script=Latin}|^(?!\d+$)\P{L}+$/u : /\p{Script=Arabic}/u;
  return turns.test(text) ? isolateText(text) : text;
}

/** Codes, links and addresses: out of a mail, people copy them with the invisible marks beside them. */
const COPIED = /\u2068(\d+|https?:[^\s\u2069]+|[^\s\u2068\u2069]+@[^\s\u2069]+)\u2069/g;

/** For a plain mail, where no markup can help. */
export function nameIn(language: Language, name: string): string {
  return isolateIn(language, name).replace(COPIED, '$1');
}

/** A text of a plain mail, with its names, titles and links. */
export function mailText<Key extends string>(
  texts: TextTable<Key>,
  language: Language,
  key: Key,
  names: Readonly<Record<string, string>>,
): string {
  return startLinesIn(language, texts.text(language, key, names).replace(COPIED, '$1'));
}

/**
 * For sentences in a plain mail: each line is laid out by its first letter, which may be that of a
 * name in the other script. What keeps to itself does not count.
 */
export function startLinesIn(language: Language, text: string): string {
  const isArabic = language === 'ar';
  return text.replace(/^[^\p{L}\n]*(\p{L})/gmu, (start, letter) =>
    /\p{Script=Arabic}/u.test(letter) === isArabic && !start.includes('\u2068')
      ? start
      : `${isArabic ? '\u200f' : '\u200e'}${start}`,
  );
}

/** Without the invisible marks that `Intl` puts into Arabic dates and numbers. */
export function stripBidiMarks(text: string): string {
  return text.replace(/[\u200e\u200f\u061c]/g, '');
}

/** For a stranger's name or subject, which may not turn round what stands beside it. */
export function withoutDirections(text: string): string {
  return text.replace(/[\u202a-\u202e\u2066-\u2069]/g, '');
}

/** Left invisible, overrides could turn an address or a file's name round to read as another. */
export function spellOutDirections(text: string): string {
  return text.replace(/[\u202a-\u202e\u2066-\u2069]/g, encodeURIComponent);
}

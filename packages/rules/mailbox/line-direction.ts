export type Direction = 'ltr' | 'rtl';

const WORDS = /\p{L}[\p{L}\p{M}]*/gu;
const RIGHT_TO_LEFT = /\p{Script=Arabic}|\p{Script=Hebrew}|\p{Script=Syriac}|\p{Script=Thaana}/u;
// From the start of a word only: a stranger's may be a million letters long.
const ADDRESSES = /(?<!\S)\S+(?:@|:\/\/)\S+/g;
const MARKS = { ltr: '\u200e', rtl: '\u200f' };
/** Arabic text is full of Latin names; English text has few Arabic ones. */
const ENOUGH_TO_BE_ARABIC = 0.3;
/** An amount or a name by itself goes with its neighbours; a closing sign needs its own side. */
const LONE_NAME = /^\p{L}+(?: (?:& )?\p{L}+){0,2}[^\p{L}]*(?<![.!?:,;])$/u;
/** Quotes and footers, which may be in another language, come later. */
const OPENING_LENGTH = 500;

/** That of most words with which a text begins, if it has any. */
export function textDirection(text: string, otherwise: Direction = 'ltr'): Direction {
  const share = shareOfArabic(openingOf(text));
  if (share === undefined) return otherwise;
  return share > 0.5 ? 'rtl' : 'ltr';
}

/** Its first letter and its words decide where they agree, and otherwise what stands around it. */
export function lineDirection(line: string, around: Direction): Direction {
  const opening = openingOf(line);
  if (LONE_NAME.test(opening) && !RIGHT_TO_LEFT.test(opening)) return around;
  const mostly = (shareOfArabic(opening) ?? 0) > ENOUGH_TO_BE_ARABIC ? 'rtl' : 'ltr';
  return firstLetterDirection(opening) === mostly ? mostly : around;
}

const openingOf = (text: string) => text.trim().slice(0, OPENING_LENGTH);

/**
 * To stand before a line where browsers, which go by the first letter, would turn it wrongly.
 * Chromium turns a bracket before that letter as the first line of the text reads.
 */
export function directionMark(line: string, direction: Direction): string {
  const isClear = firstLetterDirection(line) === direction && !/^\P{L}*[([{]/u.test(line);
  return isClear ? '' : MARKS[direction];
}

export const readsFromRight = (text: string) => RIGHT_TO_LEFT.test(text);

/** Whether a line reads the other way than the text. Laying each out by itself takes ten times as long. */
export function hasTurnedLines(text: string, direction: Direction): boolean {
  return text
    .split('\n')
    .some((line) => line.trim() !== '' && lineDirection(line, direction) !== direction);
}

/** A plain text with those marks. */
export function markLines(text: string, direction: Direction): string {
  let around = direction;
  let wasQuoted = false;
  const marked = text.split('\n').map((line) => {
    if (!line.trim()) return line;
    const isQuoted = line.startsWith('>');
    // Neither side of a quote goes with the other.
    if (isQuoted !== wasQuoted) around = direction;
    wasQuoted = isQuoted;
    around = lineDirection(line, around);
    return directionMark(line, around) + line;
  });
  return marked.join('\n');
}

/**
 * What Arabic text would put in reverse or tear apart: amounts below zero, the groups of telephone
 * and account numbers, though not "10-20", and a Latin name with its address. Any letter may begin
 * a name, so it has a limit.
 */
export const KEPT_WHOLE =
  /(?<![\p{Script=Latin}\d][ .,:/-]?)((?:\+|0\d)\d*(?:[ -]\d+)+|\d+(?:-\d+){2,}|\d{2,}(?: \d{2,}){2,}|-\p{Sc}?\d+(?:[.,]\d+)*%?|\p{Script=Latin}[^<>\n\p{Script=Arabic}]{0,100}<[^<>\s@]{1,64}@[^<>\s@]{1,255}>)(?![.,:/-]?[\p{Script=Latin}\d])/gu;

const JOINED_LETTERS = /[\p{Script_Extensions=Arabic}\p{Script_Extensions=Syriac}]{200}/gu;

/**
 * With places to break, which nobody sees, in words of joined letters that are longer than any real
 * one: browsers take the square of such a word's length to lay it out.
 */
export function withBreaks(text: string): string {
  return text.replace(JOINED_LETTERS, '$&\u200b');
}

function firstLetterDirection(text: string): Direction | undefined {
  const [letter] = text.match(/[\p{L}\u200e\u200f]/u) ?? [];
  if (!letter) return undefined;
  return letter === MARKS.rtl || RIGHT_TO_LEFT.test(letter) ? 'rtl' : 'ltr';
}

function shareOfArabic(text: string): number | undefined {
  const words = text.replace(ADDRESSES, '').match(WORDS);
  return words ? words.filter((word) => RIGHT_TO_LEFT.test(word)).length / words.length : undefined;
}

import { compactPhone, isPhone } from '#contracts/phone-number.ts';
import { foldNames, foldSpelling } from '#rules/texts/search-matching.ts';

/** Somebody may know no more of a number than its last five digits. */
const DIGITS = /^\d{5,}$/;
const COPIED_ALONG = /^["'«»“”‘’(]+|["'«»“”‘’),.;:،؛]+$/gu;

/** For a list in the order of saving: of two with the same time, the later saved comes first. */
export function newestFirst<Item>(items: readonly Item[], timeOf: (item: Item) => string): Item[] {
  return items
    .toReversed()
    .sort((one, other) => Date.parse(timeOf(other)) - Date.parse(timeOf(one)));
}

/**
 * Every word of the query occurs in one of the texts, or it is a telephone number among them,
 * however either is written. An empty query matches all.
 */
export function matchesQuery(texts: readonly (string | null)[], query: string): boolean {
  const searched = foldNames(texts.join(' '));
  const words = foldSpelling(query)
    .split(/\s+/)
    .map((word) => word.replace(COPIED_ALONG, '') || word);
  if (words.every((word) => searched.includes(word))) return true;
  const asked = numberOf(query);
  return (
    DIGITS.test(asked) &&
    texts.some((text) => text && isPhone(text) && isSameLine(numberOf(text), asked))
  );
}

/** Without what is dialled before it. */
function numberOf(phone: string): string {
  return compactPhone(phone).replace(/^(?:\+|00?)/, '');
}

/** A telephone shows the country, too, which a colleague may not have written down. */
function isSameLine(known: string, asked: string): boolean {
  return known.includes(asked) || asked.endsWith(known);
}

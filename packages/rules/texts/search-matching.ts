import { toLatinDigits, withoutDirectionMarks } from '#rules/reading/typed-digits.ts';

const ARABIC_ARTICLE = 'ال';

/**
 * Folds away what people type differently: case, accents, vowel marks, digits and letter variants.
 * So it does with the invisible marks beside a name that was copied.
 */
export function foldSpelling(text: string): string {
  return (
    toLatinDigits(withoutDirectionMarks(text))
      .toLowerCase()
      // Taking letters apart also frees alef, waw and yeh from their hamza.
      .normalize('NFKD')
      .replace(/[\u0300-\u036f]|[\u064b-\u065f]|\u0670|\u0640/g, '')
      // Phones type another apostrophe than keyboards.
      .replace(/[\u2018\u2019\u02bc]/g, "'")
      .replaceAll('ٱ', 'ا')
      .replaceAll('ى', 'ي')
      .replaceAll('ة', 'ه')
  );
}

/** Names that begin so are written in one word or in two: «عبد الله» or «عبدالله», «أبوظبي». */
export const FIRST_HALF = '(?<!\\p{L})[وف]?[لبك]?(?:عبد|ابو)';
const APART = new RegExp(`(${FIRST_HALF})\\s+(?=\\p{L}|$)`, 'gu');

/** Folded, and with such names in one word. */
export function foldNames(text: string): string {
  return foldSpelling(text).replace(APART, '$1');
}

/** Folded, with a blank for every sign that is neither letter nor digit. */
export function normalizeSearchText(text: string): string {
  return foldNames(text).replace(/[^\p{L}\p{N}\s]/gu, ' ');
}

export function containsFolded(text: string, part: string): boolean {
  return foldNames(text).includes(foldNames(part));
}

/** At the start of a word: "HR" is no part of "through". Arabic writes its small words onto the next. */
export function saysWord(text: string, word: string): boolean {
  const said = foldNames(word);
  const before = foldNames(text).split(said).slice(0, -1);
  return before.some((part) => !/^\p{Script=Latin}{2}$/u.test(part.slice(-1) + said.slice(0, 1)));
}

export function searchTerms(query: string): string[] {
  return normalizeSearchText(query).split(/\s+/).filter(Boolean).map(withoutArticle);
}

/**
 * How well a name answers a query: 0 when something typed begins none of its words, and more the
 * less else it says, above all when it starts that way. "marina" means "Marina Bay Hotels" before
 * "Marina Bay: change order" and "Call Marina".
 */
export function nameFit(name: string, query: string): number {
  const [words, typed] = [searchTerms(name), searchTerms(query)];
  const [first] = typed;
  if (!first || !typed.every((part) => words.some((word) => word.startsWith(part)))) return 0;
  return Number(words[0]?.startsWith(first)) + typed.join('').length / words.join('').length;
}

/** Keeps the order among equals. */
export function bestFirst<Item>(items: readonly Item[], fit: (item: Item) => number): Item[] {
  return items
    .map((item) => ({ item, fit: fit(item) }))
    .sort((one, other) => other.fit - one.fit)
    .map(({ item }) => item);
}

/** The best name first: among a thousand people, a short list must still hold who is meant. */
export function findByName<Item extends { name: string }>(
  items: readonly Item[],
  query: string,
): Item[] {
  const found = items.filter(({ name }) => containsFolded(name, query));
  return bestFirst(found, ({ name }) => nameFit(name, query));
}

function withoutArticle(term: string): string {
  const hasArticle = term.length > 3 && term.startsWith(ARABIC_ARTICLE);
  return hasArticle ? term.slice(ARABIC_ARTICLE.length) : term;
}

import { titleAtStart, withoutTitle } from './given-name.ts';
import { FIRST_HALF, foldNames, foldSpelling } from './search-matching.ts';

/** A place in a text that names somebody or something. */
export interface Naming<Item> {
  /** Several where the words fit them alike: then nobody is meant until somebody was asked. */
  items: Item[];
  /** Or only the first words of a longer name, as "Ben" or "Ben Garcia" of "Ben Luis Garcia". */
  isWholeName: boolean;
  /** Only «عبد» of «عبد الله», before a word that may be another's second half: one has to be asked. */
  isHalf?: boolean;
  start: number;
  end: number;
}

export interface Word {
  /** Folded, as names are compared. */
  text: string;
  start: number;
  end: number;
}

interface Fit<Item> extends Naming<Item> {
  words: number;
  weight: number;
}

/** Shorter ones are mostly "is", "an" or «من». */
const SHORTEST_IN_SENTENCE = 3;
/** "And" and "for", which Arabic writes as one with the name. */
const ATTACHED = /^(?:و?ل|و)(?=\p{L}{3})/u;
const HALF = new RegExp(`^${FIRST_HALF}$`, 'u');

/**
 * All that a sentence names, in its order. Whole names go first, then whichever takes up more of the
 * sentence: "Call the plumber" does not name "Call".
 */
export function namesIn<Item extends { name: string }>(
  sentence: string,
  items: readonly Item[],
): Naming<Item>[] {
  const words = wordsOf(sentence);
  // Once: a question may be a whole pasted letter.
  const written = writtenWords(sentence);
  const named = withWords(items);
  const taken: Fit<Item>[] = [];
  const fits = words
    .flatMap((word, at) => {
      const rest = words.slice(at);
      const bareRest = rest.with(0, bare(word));
      return (
        bestFit(rest, named) ??
        bestFit(bareRest, named) ??
        bestFit(asSubject(bareRest), named) ??
        halfFit(bare(firstHalf(word, written)), named) ??
        []
      );
    })
    .filter(({ start, end }) => end - start >= SHORTEST_IN_SENTENCE)
    .sort((a, b) => Number(b.isWholeName) - Number(a.isWholeName) || b.words - a.words);
  for (const fit of fits)
    if (taken.every(({ start, end }) => fit.end <= start || fit.start >= end)) taken.push(fit);
  return taken.sort((a, b) => a.start - b.start);
}

/** What the text begins with, as it is typed after "@": of the first word, the beginning will do. */
export function nameAtStart<Item extends { name: string }>(
  text: string,
  items: readonly Item[],
): Naming<Item> | undefined {
  const after = titleAtStart(text).length;
  const words = wordsOf(text).filter(({ start }) => start >= after);
  const [first] = words;
  if (first?.start !== after) return undefined;
  const named = withWords(items);
  const fit = bestFit(words, named) ?? bestFit(asSubject(words), named);
  if (fit) return { ...fit, start: 0, end: fit.end + signsAfter(text.slice(fit.end), fit) };
  const half = firstHalf(first, writtenWords(text));
  for (const word of [first, half]) {
    const items = begunBy(word, named);
    const isHalf = word.end < first.end;
    if (items.length > 0) return { items, isWholeName: false, isHalf, start: 0, end: word.end };
  }
  return undefined;
}

/** The end of "Villa 3 (north)" and "C++" is no word, but belongs to the name. */
function signsAfter(rest: string, { items, isWholeName }: Naming<{ name: string }>): number {
  const signs = /[^\p{L}\p{M}\p{N}\s]*$/u.exec(items[0]?.name ?? '')?.[0] ?? '';
  return isWholeName && rest.startsWith(signs) ? signs.length : 0;
}

interface Named<Item> {
  item: Item;
  words: string[];
}

function withWords<Item extends { name: string }>(items: readonly Item[]): Named<Item>[] {
  return items.map((item) => ({
    item,
    words: wordsOf(withoutTitle(item.name)).map(({ text }) => text),
  }));
}

/** Of those whose names begin with the first word, the ones that account for most words. */
function bestFit<Item>(words: readonly Word[], named: readonly Named<Item>[]) {
  let best: Fit<Item> | undefined;
  for (const { item, words: name } of named) {
    const fit = fitOf(words, name);
    if (!fit || (best && fit.weight < best.weight)) continue;
    if (best?.weight === fit.weight) best.items.push(item);
    else best = { ...fit, items: [item] };
  }
  return best;
}

/** «عبد» alone, or before a word that is nobody's other half, as in «مهام عبد المتأخرة». */
function halfFit<Item>(half: Word, named: readonly Named<Item>[]): Fit<Item> | undefined {
  const items = HALF.test(half.text) ? begunBy(half, named) : [];
  if (items.length === 0) return undefined;
  return { ...half, items, isWholeName: false, isHalf: true, words: 1, weight: 1 };
}

function begunBy<Item>({ text }: Word, named: readonly Named<Item>[]): Item[] {
  return named.filter(({ words: [name] }) => name?.startsWith(text)).map(({ item }) => item);
}

const bare = (word: Word): Word => ({ ...word, text: word.text.replace(ATTACHED, '') });

/** «أبو بكر» is written «أبي بكر» or «أبا بكر» where he is not the sentence's subject. */
function asSubject([first, second, ...others]: readonly Word[]): Word[] {
  if (!first || !second || !/^اب[اي]$/.test(first.text)) return [];
  return [{ text: `ابو${second.text}`, start: first.start, end: second.end }, ...others];
}

/** «عبد», where «عبد الله» was read as one word. */
function firstHalf(word: Word, written: readonly Word[]): Word {
  return written.find(({ start }) => start === word.start) ?? word;
}

/** Names between the first and the last are often left out. */
function fitOf(words: readonly Word[], name: readonly string[]) {
  const [first] = words;
  if (!first || first.text !== name[0]) return undefined;
  let [count, at] = [1, 1];
  for (; count < words.length; count++) {
    const next = name.indexOf(words[count]?.text ?? '', at);
    if (next < 0) break;
    at = next + 1;
  }
  const isWholeName = count === name.length;
  return {
    isWholeName,
    words: count,
    weight: count * 2 + Number(isWholeName),
    start: first.start,
    end: words[count - 1]?.end ?? first.end,
  };
}

function wordsOf(text: string): Word[] {
  const words: Word[] = [];
  for (const word of writtenWords(text)) {
    const last = words.at(-1);
    const joined = last && foldNames(`${last.text} ${word.text}`);
    if (joined && !joined.includes(' ')) Object.assign(last, { text: joined, end: word.end });
    else words.push(word);
  }
  return words;
}

/** The same, but «عبد الله» are two. */
export function writtenWords(text: string): Word[] {
  return [...text.matchAll(/[\p{L}\p{M}\p{N}]+/gu)].map(({ 0: written, index: start }) => ({
    text: foldSpelling(written),
    start,
    end: start + written.length,
  }));
}

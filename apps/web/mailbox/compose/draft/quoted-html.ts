import { escapeHtml, textToHtml } from '#mailbox/kit/text-rules.ts';

/** A stranger's mail may hold any number, and each is looked for in all of its text. */
const MOST_MARKS = 200;
const WEB_ADDRESS = /^(?:https?|mailto):/i;

/** A mail's text, whose links lead where they led in its HTML, and where an old price stays struck out. */
export function quotedHtml(text: string, html: string | null | undefined): string {
  // Nothing in a parsed document runs or loads.
  const { body } = new DOMParser().parseFromString(html ?? '', 'text/html');
  const marked = [...body.querySelectorAll<HTMLElement>('a[href], s, strike, del')];
  const pieces: string[] = [];
  let done = 0;
  let last: HTMLElement | undefined;
  for (const element of marked.slice(0, MOST_MARKS)) {
    const words = wordsOf(element);
    const place = words && !last?.contains(element) ? findWords(text, words, done) : -1;
    if (place < 0) continue;
    pieces.push(textToHtml(text.slice(done, place)), markedHtml(element, words));
    done = place + words.length;
    last = element;
  }
  return pieces.join('') + textToHtml(text.slice(done));
}

function markedHtml(element: HTMLElement, words: string): string {
  const address = element.getAttribute('href');
  if (address === null) return `<s>${textToHtml(words)}</s>`;
  if (!WEB_ADDRESS.test(address)) return textToHtml(words);
  return `<a href="${escapeHtml(address)}">${textToHtml(words)}</a>`;
}

function wordsOf(element: HTMLElement): string {
  const words = element.textContent.trim() || element.querySelector('img')?.alt || '';
  return words.replace(/\s+/g, ' ').trim();
}

/** "here" is not a part of "there". */
function findWords(text: string, words: string, from: number): number {
  const isLetter = (sign: string) => /[\p{L}\p{N}]/u.test(sign);
  let place = text.indexOf(words, from);
  while (
    place >= 0 &&
    (isLetter(text.charAt(place - 1)) || isLetter(text.charAt(place + words.length)))
  )
    place = text.indexOf(words, place + words.length);
  return place;
}

import { sanitizeMailHtml } from '#mailbox/editor/sanitize-mail-html.ts';
import { escapeHtml, textToHtml } from '#mailbox/kit/text-rules.ts';
import {
  KEPT_WHOLE,
  markLines,
  readsFromRight,
  textDirection,
} from '#rules/mailbox/line-direction.ts';

/** A stranger's mail may hold any number, and each is looked for in all of its text. */
const MOST_MARKS = 200;
const MOST_PLACES = 5000;
const BLOCK = /<(?:blockquote|br|div|h\d|li|p|pre|td|th)\b/g;

/** A mail's text, whose links lead where they led in its HTML, and where an old price stays struck out. */
export function quotedHtml(text: string, html: string | null | undefined): string {
  // Words of two cells stand apart, as in the text.
  const spaced = inOneLine(sanitizeMailHtml(html ?? '').replace(BLOCK, ' $&'));
  const lines = text.replaceAll('\r\n', '\n');
  const { body } = new DOMParser().parseFromString(spaced, 'text/html');
  if (!readsFromRight(lines)) return withMarks(lines, body, textToHtml);
  // An Arabic line that begins with a Latin name would read from the left.
  return withMarks(markLines(lines, textDirection(lines)), body, arabicToHtml);
}

function arabicToHtml(text: string): string {
  const pieces = text.split(KEPT_WHOLE).map(textToHtml);
  return pieces.map((one, place) => (place % 2 ? `<span dir="ltr">${one}</span>` : one)).join('');
}

function withMarks(text: string, source: HTMLElement, write: typeof textToHtml): string {
  // A text part is often broken into short lines, also within a link.
  const line = text.replace(/\s/g, ' ');
  const marks = [...source.querySelectorAll<HTMLElement>('a[href], s')].slice(0, MOST_MARKS);
  const pieces: string[] = [];
  let done = 0;
  let last: HTMLElement | undefined;
  const between = source.ownerDocument.createRange();
  between.selectNodeContents(source);
  for (const mark of marks) {
    if (last?.contains(mark)) continue;
    between.setEndBefore(mark);
    const words = wordsOf(mark);
    const place = placeAfter(placesOf(words, between.toString()), placesOf(words, line, done));
    if (place === undefined) continue;
    const end = place + words.length;
    const inner = withMarks(text.slice(place, end), mark, write);
    const address = mark.getAttribute('href');
    pieces.push(
      write(text.slice(done, place)),
      address ? `<a href="${escapeHtml(address)}">${inner}</a>` : `<s>${inner}</s>`,
    );
    done = end;
    last = mark;
    between.setStartAfter(mark);
  }
  return pieces.join('') + write(text.slice(done));
}

const inOneLine = (text: string) => text.replace(/\s+/g, ' ');

function wordsOf(mark: HTMLElement): string {
  return inOneLine(mark.textContent.trim() || mark.querySelector('img')?.alt || '').trim();
}

/** The same number may stand before the one that is struck out. */
function placeAfter(earlier: Iterator<number>, places: Iterable<number>): number | undefined {
  for (const place of places) if (earlier.next().done) return place;
  return undefined;
}

/** "here" is not a part of "there". */
function* placesOf(words: string, text: string, from = 0): Generator<number> {
  const isLetter = (sign: string) => /[\p{L}\p{N}]/u.test(sign);
  let place = words ? text.indexOf(words, from) : -1;
  for (let count = 0; place >= 0 && count < MOST_PLACES; count += 1) {
    const end = place + words.length;
    if (!isLetter(text.charAt(place - 1)) && !isLetter(text.charAt(end))) yield place;
    place = text.indexOf(words, end);
  }
}

import { escapeHtml, textToHtml } from '#mailbox/kit/text-rules.ts';

/** A stranger's mail may hold any number, and each is looked for in all of its text. */
const MOST_LINKS = 200;

/** A mail's text, whose links lead where they led in its HTML. */
export function quotedHtml(text: string, html: string | null | undefined): string {
  // Nothing in a parsed document runs or loads.
  const links = html ? new DOMParser().parseFromString(html, 'text/html').links : [];
  const pieces: string[] = [];
  let done = 0;
  for (const link of [...links].slice(0, MOST_LINKS)) {
    const address = link.getAttribute('href') ?? '';
    const words = wordsOf(link);
    const place = words ? findWords(text, words, done) : -1;
    if (place < 0 || !/^(?:https?|mailto):/i.test(address)) continue;
    const written = `<a href="${escapeHtml(address)}">${textToHtml(words)}</a>`;
    pieces.push(textToHtml(text.slice(done, place)), written);
    done = place + words.length;
  }
  return pieces.join('') + textToHtml(text.slice(done));
}

function wordsOf(link: HTMLElement): string {
  const words = link.textContent.trim() || link.querySelector('img')?.alt || '';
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

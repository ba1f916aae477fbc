import { parseUrl } from '#core/browser/safe-address.ts';
import { type Direction, textDirection } from '#rules/mailbox/line-direction.ts';

export type TextPiece =
  { kind: 'text'; text: string } | { kind: 'link'; text: string; href: string };

const LINK_CANDIDATE = /\b(?:https?:\/\/|mailto:)[^\s<>"']+/gi;
const CLOSING_SIGNS = '.,;:!?)]}';

export function escapeHtml(text: string): string {
  return text
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replaceAll('"', '&quot;')
    .replaceAll("'", '&#39;');
}

/** For `dir`. An answer's "Re:" is Latin, and does not turn an Arabic subject round. */
export function subjectDirection(subject: string): Direction {
  const own = subject.replace(/^(?:(?:re|fwd?):\s*)+/i, '');
  return /^\P{L}*\p{Script=Arabic}/u.test(own) ? 'rtl' : textDirection(own);
}

/** As the editor begins each line. An empty one needs a break to stand on. */
export function lineHtml(html = '<br>'): string {
  return `<div dir="auto">${html}</div>`;
}

export function textToHtml(text: string): string {
  return escapeHtml(text).replace(/\r?\n/g, '<br>');
}

export function linkifyText(text: string): TextPiece[] {
  const pieces: TextPiece[] = [];
  let done = 0;
  for (const { 0: candidate, index } of text.matchAll(LINK_CANDIDATE)) {
    const written = withoutClosingSigns(candidate);
    const url = parseUrl(written);
    if (!url) continue;
    if (index > done) pieces.push({ kind: 'text', text: text.slice(done, index) });
    pieces.push({ kind: 'link', text: written, href: url.href });
    done = index + written.length;
  }
  if (done < text.length) pieces.push({ kind: 'text', text: text.slice(done) });
  return pieces;
}

/** Without a pattern, which a stranger's long run of dots would make crawl. */
function withoutClosingSigns(text: string): string {
  let end = text.length;
  while (end > 0 && CLOSING_SIGNS.includes(text.charAt(end - 1))) end -= 1;
  return text.slice(0, end);
}

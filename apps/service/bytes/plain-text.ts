import { createRequire } from 'node:module';
import type SanitizeHtml from 'sanitize-html';

// Loaded on first use, so that starting stays quick, and at once, since a handler awaits nothing.
const load = createRequire(import.meta.url);

const HIDDEN = /display:\s*none|mso-hide:\s*all/i;
const PICTURES = /<img\b[^<>]*\balt=(?:"([^"<>]*)"|'([^'<>]*)')[^<>]*>/gi;
/** Newsletters fill their preview in the list of mails with these. */
const FILLER = /(?:[ \u00a0\u00ad\u200b\u200c\u2007\ufeff]|\u034f){2,}/g;
const ESCAPED: Record<string, string> = { '&lt;': '<', '&gt;': '>', '&quot;': '"', '&amp;': '&' };
// Where blocks begin and end. Next to each other, they are one break.
const [LINE, PARAGRAPH] = ['\ue000', '\ue001'];
const LINES =
  /<\/?(?:div|li|tr|center|hr|address|article|aside|d[dlt]|fig(?:caption|ure)|footer|header|main|nav|section|summary)\b[^<>]*>/gi;
const PARAGRAPHS = /<\/?(?:p|h\d|ul|ol|table|blockquote|pre)\b[^<>]*>/gi;

/** In a plain line, "12<sup>99</sup>" would be a hundred times as much. */
export const RAISED = /<sup\b[^<>]*>(\d+)<\/sup>/gi;
export const raised = (_tag: string, digits: string) =>
  digits.replace(/\d/g, (one) => '⁰¹²³⁴⁵⁶⁷⁸⁹'.charAt(Number(one)));

/** Where a quote begins and ends. */
const [QUOTE, UNQUOTE] = ['\ue002', '\ue003'];
const MAX_DEPTH = 20;

/** The text part of a mail that has none: for lists, quotes and searches. */
export function plainTextOf(html: string): string {
  const sanitize: typeof SanitizeHtml = load('sanitize-html');
  const marked = html
    .replace(/[\s\ue000-\ue003]+/g, ' ')
    .replace(PICTURES, ' $1$2 ')
    .replace(RAISED, raised)
    .replace(LINES, `${LINE}$&${LINE}`)
    .replace(/<blockquote\b[^<>]*>/gi, `$&${QUOTE}`)
    .replace(/<\/blockquote\b[^<>]*>/gi, `${UNQUOTE}$&`)
    .replace(PARAGRAPHS, `${PARAGRAPH}$&${PARAGRAPH}`)
    .replace(/<br\b[^<>]*>/gi, '$&\n')
    .replace(/<\/t[dh]>/gi, '$& ');
  const text = sanitize(marked, {
    allowedTags: [],
    nonTextTags: ['style', 'script', 'title', 'textarea', 'option', 'noscript'],
    transformTags: {
      '*': (tagName, attribs) => ({
        tagName: HIDDEN.test(attribs.style ?? '') ? 'noscript' : tagName,
        attribs,
      }),
    },
  });
  const lines = text
    .replace(/&(?:lt|gt|quot|amp);/g, (sign) => ESCAPED[sign] ?? sign)
    .replace(FILLER, ' ')
    .replaceAll('\u00a0', ' ')
    .replace(/\n[ \ue000]*\ue000/g, '\n')
    .replace(/[ \ue000-\ue003]*[\ue000-\ue003][ \ue000-\ue003]*/g, (edges) => {
      const quotes = edges.replace(/[ \ue000\ue001]/g, '');
      return (edges.includes(PARAGRAPH) ? '\n\n' : '\n') + quotes;
    })
    .replace(/(^-- )? *\n */gm, '$1\n')
    .replace(/(?:\n[\ue002\ue003]*){3,}/g, (gap) => `\n\n${gap.replaceAll('\n', '')}`);
  return markQuotes(lines.trim()).trim();
}

/** Else an answer between the lines would pass for the words of whom it answers. */
function markQuotes(text: string): string {
  let depth = 0;
  const mark = () => '> '.repeat(Math.min(depth, MAX_DEPTH));
  return text.replace(/(^|\n+)([\ue002\ue003]*)/g, (_, gap: string, edges: string) => {
    let between = mark();
    for (const edge of edges) {
      depth = edge === QUOTE ? depth + 1 : Math.max(depth - 1, 0);
      if (mark().length < between.length) between = mark();
    }
    return gap.length > 1 ? `\n${between.trim()}\n${mark()}` : gap + mark();
  });
}

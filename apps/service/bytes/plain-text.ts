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
const RAISED = /<sup\b[^<>]*>(\d+)<\/sup>/gi;
const raise = (digits: string) => digits.replace(/\d/g, (one) => '⁰¹²³⁴⁵⁶⁷⁸⁹'.charAt(Number(one)));

/** Those that hold no other. */
const QUOTES = /<blockquote\b[^<>]*>((?:(?!<\/?blockquote\b)[\s\S])*)<\/blockquote>/gi;
const MAX_DEPTH = 20;

/** The text part of a mail that has none: for lists, quotes and searches. */
export function plainTextOf(html: string): string {
  const sanitize: typeof SanitizeHtml = load('sanitize-html');
  const marked = markQuotes(html)
    .replace(/[\s\ue000\ue001]+/g, ' ')
    .replace(PICTURES, ' $1$2 ')
    .replace(RAISED, (_, digits) => raise(digits))
    .replace(LINES, `${LINE}$&${LINE}`)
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
  return text
    .replace(/&(?:lt|gt|quot|amp);/g, (sign) => ESCAPED[sign] ?? sign)
    .replace(FILLER, ' ')
    .replaceAll('\u00a0', ' ')
    .replace(/\n[ \ue000]*\ue000/g, '\n')
    .replace(/[ \ue000\ue001]*[\ue000\ue001][ \ue000\ue001]*/g, (edges) =>
      edges.includes(PARAGRAPH) ? '\n\n' : '\n',
    )
    .replace(/(^-- )? *\n */gm, '$1\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}

/** Else an answer between the lines would pass for the words of whom it answers. */
function markQuotes(html: string): string {
  let marked = html;
  for (let depth = 0; depth < MAX_DEPTH && marked.search(QUOTES) >= 0; depth += 1)
    marked = marked.replace(QUOTES, (_, quote) => {
      const text = plainTextOf(quote).replaceAll('&', '&amp;').replaceAll('<', '&lt;');
      return `<p>&gt; ${text.replaceAll('\n', '<br>&gt; ')}</p>`;
    });
  return marked;
}

/**
 * Cuts a text into plain and link segments whose `text` values, joined in order, give the input
 * again. Only http and https addresses become links.
 */
const ADDRESS = /\bhttps?:\/\/[^\s<>"'`]+/gi;
const CLOSING_MARKS = '.,;:!?)]}';

export type TextSegment =
  { kind: 'text'; text: string } | { kind: 'link'; text: string; href: string };

export function splitLinks(text: string): TextSegment[] {
  const segments: TextSegment[] = [];
  let taken = 0;
  for (const { 0: match, index } of text.matchAll(ADDRESS)) {
    const address = withoutClosingMarks(match);
    // Skipping leaves `taken` where it was, so the rejected address goes out with the next plain
    // segment.
    if (!URL.canParse(address)) continue;
    if (index > taken) segments.push({ kind: 'text', text: text.slice(taken, index) });
    segments.push({ kind: 'link', text: address, href: new URL(address).href });
    // Counts the trimmed address, not the whole match, so that the closing marks cut off are kept
    // as text.
    taken = index + address.length;
  }
  if (taken < text.length) segments.push({ kind: 'text', text: text.slice(taken) });
  return segments;
}

/** Not by a pattern, which a customer's long run of marks would make slow. */
function withoutClosingMarks(address: string): string {
  let end = address.length;
  while (end > 0 && CLOSING_MARKS.includes(address.charAt(end - 1))) end--;
  return address.slice(0, end);
}

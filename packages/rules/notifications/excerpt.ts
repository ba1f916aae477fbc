const EXCERPT_LENGTH = 180;

/** Of a message, on one line. No emoji is cut in half. */
export function excerptOf(text: string): string {
  return [...text.replace(/\s+/g, ' ')].slice(0, EXCERPT_LENGTH).join('');
}

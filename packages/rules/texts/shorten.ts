/** Cut by code point: half of an emoji would show as a broken character. */
export function shorten(text: string, maxLength: number): string {
  // A whole mail may be given, and a code point takes two places at most.
  const letters = [...text.slice(0, 2 * maxLength + 2)];
  if (letters.length <= maxLength) return text;
  return `${letters
    .slice(0, maxLength - 1)
    .join('')
    .trimEnd()}…`;
}

import { withoutTitle } from './given-name.ts';

const NON_JOINER = '\u200c';

export function initials(name: string): string {
  // By code point: half of an emoji would show as a broken character.
  const [first, ...others] = withoutTitle(name)
    .split(/\s+/)
    .flatMap((word) => [...word].slice(0, 1));
  return first ? joinInitials([first, ...others.slice(-1)]) : '·';
}

/** Arabic letters would join into a word. */
export function joinInitials(letters: readonly string[]): string {
  const isArabic = letters.some((letter) => /\p{Script=Arabic}/u.test(letter));
  return letters.join(isArabic ? NON_JOINER : '').toUpperCase();
}

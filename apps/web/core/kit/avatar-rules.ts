import { withoutTitle } from '#rules/texts/given-name.ts';

const PALETTE = [
  '#5b7cfa',
  '#7c5cff',
  '#0ea5a4',
  '#f59e0b',
  '#ef6f8b',
  '#22a06b',
  '#3b82f6',
  '#a855f7',
] as const;

const NON_JOINER = '\u200c';

/** The same seed gives the same colour on every surface and device. */
export function avatarColor(seed: string): string {
  let hash = 0;
  for (let index = 0; index < seed.length; index++) {
    hash = (hash * 31 + seed.charCodeAt(index)) >>> 0;
  }
  return PALETTE[hash % PALETTE.length] ?? PALETTE[0];
}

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

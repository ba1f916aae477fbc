/**
 * Reads a yes or no in many languages by looking the trimmed, lower-cased word up in two sets;
 * what neither holds gives undefined.
 */
const YES = wordsIn(
  'true 1 yes y x ✓ ✔ on ja j oui o si sí sim tak evet da да так ναι igen ano áno kyllä jah jā taip wahr vrai vero verdadero verdadeiro waar prawda doğru igaz истина sand نعم صح صحيح',
);
const NO = wordsIn(
  'false 0 no n - off nein non não nee nei nej nie ne nē nem nu ei hayır hayir нет не ні όχι falsch faux falso onwaar fałsz yanlış hamis ложь falsk لا خطأ',
);

/** What a cell of a list says, in the words of many languages. */
export function readYesNo(written: string): boolean | undefined {
  const word = written.trim().toLowerCase();
  return YES.has(word) || (NO.has(word) ? false : undefined);
}

/**
 * The words must be in small letters, one blank apart.
 */
function wordsIn(text: string): ReadonlySet<string> {
  return new Set(text.split(' '));
}

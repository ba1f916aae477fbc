const FILLERS = new Set(
  foldText(
    'a an and are can do does for how i in is it me my of on or the to we what when where with you your هل ما ماذا كيف متى أين في من إلى على عن هو هي كم',
  ).split(' '),
);

/** Without case, accents and Arabic vowel marks, which people type or leave out at will. */
export function foldText(text: string): string {
  return text
    .normalize('NFKD')
    .replace(/[\p{M}ـ]/gu, '')
    .trim()
    .toLowerCase();
}

export function languageOf(text: string): 'ar' | 'en' {
  return /\p{Script=Arabic}/u.test(text) ? 'ar' : 'en';
}

/** The words that carry a text's meaning, without the Arabic article and English endings. */
export function keywordsOf(text: string): Set<string> {
  const words = foldText(text).match(/[\p{L}\p{N}]+/gu) ?? [];
  return new Set(
    words
      .filter((word) => !FILLERS.has(word))
      .map((word) => word.replace(/^ال(?=...)|(?<=...)(ies|ing|s|y)$/g, '')),
  );
}

const ARABIC_ARTICLE = 'ال';

/** Folds away what people type differently: case, accents, vowel marks and letter variants. */
export function foldSpelling(text: string): string {
  return (
    text
      .toLowerCase()
      // Taking letters apart also frees alef, waw and yeh from their hamza.
      .normalize('NFKD')
      .replace(/[\u0300-\u036f]|[\u064b-\u065f]|\u0670|\u0640/g, '')
      .replaceAll('ٱ', 'ا')
      .replaceAll('ى', 'ي')
      .replaceAll('ة', 'ه')
  );
}

/** Folded, with a blank for every sign that is neither letter nor digit. */
export function normalizeSearchText(text: string): string {
  return foldSpelling(text).replace(/[^\p{L}\p{N}\s]/gu, ' ');
}

export function containsFolded(text: string, part: string): boolean {
  return foldSpelling(text).includes(foldSpelling(part));
}

export function searchTerms(query: string): string[] {
  return normalizeSearchText(query).split(/\s+/).filter(Boolean).map(withoutArticle);
}

function withoutArticle(term: string): string {
  const hasArticle = term.length > 3 && term.startsWith(ARABIC_ARTICLE);
  return hasArticle ? term.slice(ARABIC_ARTICLE.length) : term;
}

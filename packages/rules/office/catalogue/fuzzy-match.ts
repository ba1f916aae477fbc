import { foldNames } from '#rules/texts/search-matching.ts';

/** Whether the query's characters occur in the text in their order, whatever lies between. */
export function fuzzyMatch(query: string, text: string): boolean {
  const wanted = [...foldNames(query.trim())];
  let found = 0;
  for (const character of foldNames(text)) {
    if (character === wanted[found]) found++;
  }
  return found === wanted.length;
}

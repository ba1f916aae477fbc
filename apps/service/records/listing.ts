/** For a list in the order of saving: of two with the same time, the later saved comes first. */
export function newestFirst<Item>(items: readonly Item[], timeOf: (item: Item) => string): Item[] {
  return items
    .toReversed()
    .sort((one, other) => Date.parse(timeOf(other)) - Date.parse(timeOf(one)));
}

/** Every word of the query occurs in one of the texts. An empty query matches all. */
export function matchesQuery(texts: readonly (string | null)[], query: string): boolean {
  const searched = fold(texts.join(' '));
  return fold(query)
    .split(/\s+/)
    .every((word) => searched.includes(word));
}

/** People type without accents, vowel marks and hamzas, and write final letters either way. */
function fold(text: string): string {
  const bare = text.normalize('NFKD').replace(/[\p{M}ـ]/gu, '');
  return bare.toLowerCase().replaceAll('ة', 'ه').replaceAll('ى', 'ي');
}

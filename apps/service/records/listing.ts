import { foldNames, foldSpelling } from '#rules/texts/search-matching.ts';

/** For a list in the order of saving: of two with the same time, the later saved comes first. */
export function newestFirst<Item>(items: readonly Item[], timeOf: (item: Item) => string): Item[] {
  return items
    .toReversed()
    .sort((one, other) => Date.parse(timeOf(other)) - Date.parse(timeOf(one)));
}

/** Every word of the query occurs in one of the texts. An empty query matches all. */
export function matchesQuery(texts: readonly (string | null)[], query: string): boolean {
  const searched = foldNames(texts.join(' '));
  return foldSpelling(query)
    .split(/\s+/)
    .every((word) => searched.includes(word));
}

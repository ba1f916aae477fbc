import type { CursorPage } from './use-cursor-pages.ts';

/** All pages of a list, for choices among few and for whoever looks for one of its items. */
export async function wholeList<Item>(
  fetchPage: (cursor?: string) => Promise<CursorPage<Item>>,
): Promise<{ items: Item[] }> {
  const items: Item[] = [];
  let cursor: string | undefined;
  do {
    const page = await fetchPage(cursor);
    items.push(...page.items);
    cursor = page.nextCursor ?? undefined;
  } while (cursor);
  return { items };
}

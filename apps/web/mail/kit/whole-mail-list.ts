/*
 * Gathers a whole cursor-paged mail list into one `items` array, by giving `wholeList` a fetch
 * that asks for 200 entries a page.
 */
import type { CursorPage } from '#core/async/use-cursor-pages.ts';
import { wholeList } from '#core/async/whole-list.ts';

/** The most that the service gives at once. */
const LONGEST_PAGE = '200';

export function wholeMailList<Item>(
  fetchPage: (page: { limit: string; cursor?: string }) => Promise<CursorPage<Item>>,
): Promise<{ items: Item[] }> {
  // `wholeList` supplies the cursor. Without one the key is left out altogether, not sent as
  // undefined.
  return wholeList((cursor) => fetchPage({ limit: LONGEST_PAGE, ...(cursor && { cursor }) }));
}

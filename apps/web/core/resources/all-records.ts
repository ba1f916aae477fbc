import type { Collection } from '#contracts/records/record-lists.ts';
import type { CursorPage } from '#core/async/use-cursor-pages.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { recordPages } from './company-records.ts';
import { useResource } from './use-resource.ts';

/**
 * All of the company's records of one kind, or those that are `linkedTo` another; null unless
 * enabled. For few, such as folders: out of many one chooses with a `RecordChoice`.
 */
export function useAllRecords<Name extends Collection>(
  collection: Name,
  { enabled = true, linkedTo }: { enabled?: boolean; linkedTo?: string } = {},
) {
  const { organizationId } = useWorkspace();
  return useResource(async () => {
    if (!enabled) return null;
    return readAllPages(recordPages(organizationId, collection, { linkedTo }));
  }, [organizationId, collection, enabled, linkedTo]);
}

async function readAllPages<Item>(
  fetchPage: (cursor?: string | null) => Promise<CursorPage<Item>>,
): Promise<Item[]> {
  const items: Item[] = [];
  let cursor: string | null | undefined;
  do {
    const page = await fetchPage(cursor);
    items.push(...page.items);
    cursor = page.nextCursor;
  } while (cursor);
  return items;
}

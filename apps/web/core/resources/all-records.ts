import { cleanQuery } from '#contracts/calling/api-paths.ts';
import type { CursorPage } from '#core/async/use-cursor-pages.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { companyApi } from './company-records.ts';
import { useResource } from './use-resource.ts';

const PAGE_SIZE = 100;

/** The company's records of one kind, for a choice or to look names up; null unless enabled. */
export function useAllRecords<Item>(collection: string, enabled: boolean, maxPages = 10) {
  const { organizationId } = useWorkspace();
  return useResource(async () => {
    if (!enabled) return null;
    const items: Item[] = [];
    let cursor: string | null | undefined;
    for (let count = 0; count < maxPages; count++) {
      const path = `records/${collection}${cleanQuery({ limit: PAGE_SIZE, cursor })}`;
      const page = await companyApi(organizationId).request<CursorPage<Item>>(path);
      items.push(...page.items);
      cursor = page.nextCursor;
      if (!cursor) return { items, complete: true };
    }
    return { items, complete: false };
  }, [organizationId, collection, enabled, maxPages]);
}

import type { Collection } from '#contracts/records/record-lists.ts';
import { wholeList } from '#core/async/whole-list.ts';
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
    const { items } = await wholeList(recordPages(organizationId, collection, { linkedTo }));
    return items;
  }, [organizationId, collection, enabled, linkedTo]);
}

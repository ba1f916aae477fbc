import type { CompanyFile } from '#contracts/files/files.ts';
import type { Pager } from '#core/async/use-cursor-pages.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { filesApi } from './files-api.ts';

/** The file that the address names: a link may lead to one that the list has not reached. */
export function useOpenFile(
  id: string,
  { items, resource }: Pager<CompanyFile>,
): CompanyFile | undefined {
  const { organizationId } = useWorkspace();
  const listed = items.find((file) => file.id === id);
  const isMissing = id !== '' && !listed && resource.data !== null;
  const linked = useResource(
    async () => (isMissing ? filesApi(organizationId).get(id) : null),
    [organizationId, id, isMissing],
  );
  return listed ?? (linked.data?.id === id ? linked.data : undefined);
}

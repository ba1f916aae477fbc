import type { CompanyFile } from '#contracts/files/files.ts';
import type { Pager } from '#core/async/use-cursor-pages.ts';
import { useCompanyRecord } from '#core/resources/company-records.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

/** The file that the address names: a link may lead to one that the list has not reached. */
export function useOpenFile(
  id: string,
  { items, resource }: Pager<CompanyFile>,
): CompanyFile | undefined {
  const { organizationId } = useWorkspace();
  const listed = [...items].find((file) => file.id === id);
  const isMissing = !listed && resource.data !== null;
  const linked = useCompanyRecord(organizationId, 'files', isMissing ? id : null);
  return listed ?? linked;
}

import type { CompanyFile } from '#contracts/files/files.ts';
import type { Pager } from '#core/async/use-cursor-pages.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { useCompanyRecord } from '#core/resources/company-records.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

/**
 * The file that the address names: a link may lead to one that the list has not reached, or that
 * is closed to the reader.
 */
export function useOpenFile(
  id: string,
  { items, resource }: Pager<CompanyFile>,
): { openFile: CompanyFile | undefined; error: DisplayableError | null } {
  const { organizationId } = useWorkspace();
  const listed = [...items].find((file) => file.id === id);
  const isMissing = !listed && resource.data !== null;
  const linked = useCompanyRecord(organizationId, 'files', isMissing ? id : null);
  return { openFile: listed ?? linked.record, error: linked.error };
}

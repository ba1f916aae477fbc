/*
 * Builds paths into the mail area of the current workspace's organization.
 */
import { useCallback } from 'react';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

/** `below` is such as "campaigns/new" or "templates?tab=gallery". */
function mailAreaPath(organizationId: string, below = ''): string {
  // `campaigns/new` gives `…/mail/campaigns/new`. An empty `below` gives `…/mail` with no slash at
  // the end.
  return `${companyHomePath(organizationId)}/mail${below && `/${below}`}`;
}

/**
 * The returned function stays the same until the organization changes, so it can stand in a
 * dependency list.
 */
export function useMailPath(): (below?: string) => string {
  const { organizationId } = useWorkspace();
  return useCallback((below) => mailAreaPath(organizationId, below), [organizationId]);
}

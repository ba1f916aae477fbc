/*
 * Gives visitors pages their API, their paths and the right to manage, all taken from the current
 * workspace.
 */
import { useMemo } from 'react';
import { adminBasePath } from '#core/administration/admin-paths.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useVisitorsApi() {
  const { organizationId } = useWorkspace();
  // The same object for as long as the organization stays the same, because callers list it among
  // the dependencies of their resources.
  return useMemo(() => productApi.visitors(organizationId), [organizationId]);
}

export function useCanManageVisitors(): boolean {
  return useWorkspace().membership.permissions.includes('visitors.manage');
}

/** Turns "settings" or "events/…" into the page's full path. */
export function useVisitorsPath(): (subPath: string) => string {
  const { organizationId } = useWorkspace();
  return (subPath) => `${adminBasePath(organizationId)}/visitors/${subPath}`;
}

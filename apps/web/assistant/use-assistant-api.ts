/*
 * Gives the assistant's API for the current organization, the same object until the organization
 * changes, so hooks depending on it do not run again.
 */
import { useMemo } from 'react';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useAssistantApi() {
  const { organizationId } = useWorkspace();
  return useMemo(() => productApi.ailune(organizationId), [organizationId]);
}

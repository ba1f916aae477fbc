import { useMemo } from 'react';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export const supportApi = productApi.support;
export type SupportApi = ReturnType<typeof supportApi>;

/** The same object as long as the company is the same. */
export function useSupportApi(): SupportApi {
  const { organizationId } = useWorkspace();
  return useMemo(() => supportApi(organizationId), [organizationId]);
}

/** Kept until a send succeeds: the service stores one message for each. */
export function newClientMessageId(): string {
  return `c${crypto.randomUUID().replaceAll('-', '')}`;
}

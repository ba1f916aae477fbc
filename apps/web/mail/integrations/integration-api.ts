/*
 * Binds the integration calls to the current organization, so callers pass just an id or a body.
 */
import { useMemo } from 'react';
import type { MailIntegrationCalls } from '#contracts/mail/integrations/integration-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useIntegrationApi() {
  const { organizationId } = useWorkspace();
  // Keeps the same object until the organization changes. Callers list it as a dependency of their
  // resources, where a new object per render would count as a change.
  return useMemo(() => {
    const call = productApi.calls<MailIntegrationCalls>(organizationId);
    return {
      list: call('GET mail/integrations'),
      detail: call('GET mail/integrations/:id'),
      connectShopify: call('POST mail/integrations/shopify/connect'),
      sync: call('POST mail/integrations/:id/sync'),
      disconnect: call('POST mail/integrations/:id/disconnect'),
    };
  }, [organizationId]);
}

/*
 * Binds the five designer calls to the current organization.
 */
import { useMemo } from 'react';
import type { AiDesignerCalls } from '#contracts/mail/design/ai-designer-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useDesignerApi() {
  const { organizationId } = useWorkspace();
  // Components list this object as a dependency of their loading; a new one on each render would
  // make them load again and again.
  return useMemo(() => {
    const call = productApi.calls<AiDesignerCalls>(organizationId);
    return {
      status: call('GET mail/ai/status'),
      capabilities: call('GET mail/ai/capabilities'),
      propose: call('POST mail/ai/propose'),
      apply: call('POST mail/ai/proposals/:id/apply'),
      reject: call('POST mail/ai/proposals/:id/reject'),
    };
  }, [organizationId]);
}

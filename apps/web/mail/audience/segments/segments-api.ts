/*
 * Binds the segment endpoints to the organization of the current workspace.
 */
import { useMemo } from 'react';
import type { SegmentCalls } from '#contracts/mail/audience/segment-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useSegmentsApi() {
  const { organizationId } = useWorkspace();
  // Callers list this object among the dependencies of their requests, so it must stay the same
  // between renders; a new one each time would make them load again.
  return useMemo(() => {
    const call = productApi.calls<SegmentCalls>(organizationId);
    return {
      segments: call('GET mail/segments'),
      fields: call('GET mail/segments/fields'),
      preview: call('POST mail/segments/preview', { repeatable: true }),
      create: call('POST mail/segments'),
      save: call('PUT mail/segments/:id'),
      archive: call('POST mail/segments/:id/archive'),
      contacts: call('GET mail/segments/:id/contacts'),
    };
  }, [organizationId]);
}

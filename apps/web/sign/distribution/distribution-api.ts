/*
 * Binds the endpoints for bulk batches and public links to named functions, with their types taken
 * from `DistributionCalls`.
 */
import { useMemo } from 'react';
import type { DistributionCalls } from '#contracts/sign/distribution-calls.ts';
import { useSignApi } from '#sign/sign-api.ts';

export function useDistributionApi() {
  const api = useSignApi();
  // The object stays the same while `api` does. The links page has it as a dependency of its
  // loading, so a new object on each render would load the list again and again.
  return useMemo(() => {
    const call = api.calls<DistributionCalls>();
    return {
      batches: call('GET sign/bulk'),
      checkList: call('POST sign/bulk'),
      batch: call('GET sign/bulk/:id'),
      discard: call('POST sign/bulk/:id/cancel'),
      send: call('POST sign/bulk/:id/send'),
      remindAll: call('POST sign/bulk/:id/remind'),
      voidAll: call('POST sign/bulk/:id/void'),
      links: call('GET sign/public-links'),
      createLink: call('POST sign/public-links'),
      updateLink: call('PATCH sign/public-links/:id'),
      removeLink: call('DELETE sign/public-links/:id'),
    };
  }, [api]);
}

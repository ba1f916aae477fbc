/*
 * Provides the upload, commit and status calls of contact imports for the current organization.
 * The object stays the same until the organization changes, so hooks can depend on it.
 */
import { useMemo } from 'react';
import type { ContactImportCalls } from '#contracts/mail/audience/contact-import-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useImportApi() {
  const { organizationId } = useWorkspace();
  return useMemo(() => {
    const call = productApi.calls<ContactImportCalls>(organizationId);
    return {
      upload: call('POST mail/imports'),
      commit: call('POST mail/imports/:id/commit'),
      job: call('GET mail/imports/:id'),
    };
  }, [organizationId]);
}

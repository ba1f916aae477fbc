/*
 * Binds the service calls of these dialogs to the current organization and gives each a short
 * name.
 */
import { useMemo } from 'react';
import type { DesignCalls } from '#contracts/mail/design/design-calls.ts';
import type { SavedSectionCalls } from '#contracts/mail/design/saved-section-calls.ts';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import type { BrandCalls } from '#contracts/mail/settings/brand-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useDialogsApi() {
  const { organizationId } = useWorkspace();
  // Some dialogs list this object among the dependencies of their loading. A new object on each
  // render would look like a change to them and make them load again, so it is rebuilt only when
  // the organization changes.
  return useMemo(() => {
    const call = productApi.calls<BrandCalls & DesignCalls & SavedSectionCalls & TemplateCalls>(
      organizationId,
    );
    return {
      brand: call('GET mail/brand'),
      checkHtml: call('POST mail/html/import'),
      saveSection: call('POST mail/sections'),
      sendTest: call('POST mail/templates/:id/test-send'),
      revisions: call('GET mail/templates/:id/revisions'),
      revision: call('GET mail/templates/:id/revisions/:revision'),
      restore: call('POST mail/templates/:id/revisions/:revision/restore', { repeatable: true }),
    };
  }, [organizationId]);
}

/*
 * Binds the agreement endpoints to one organization, so that callers pass just the path values and
 * the input. The hook takes the organization from the workspace and hands out the same object
 * until that id changes.
 */
import { useMemo } from 'react';
import type { AgreementCalls } from '#contracts/sign/agreement-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function agreementsApi(organizationId: string) {
  const call = productApi.calls<AgreementCalls>(organizationId);
  return {
    overview: call('GET sign/overview'),
    list: call('GET sign/envelopes'),
    resend: call('POST sign/envelopes/:id/resend'),
    correct: call('POST sign/envelopes/:id/correct'),
    copyLink: call('POST sign/envelopes/:id/copy-link'),
    void: call('POST sign/envelopes/:id/void'),
    archive: call('POST sign/envelopes/:id/archive'),
    share: call('POST sign/envelopes/:id/share'),
    link: call('POST sign/envelopes/:id/links'),
    duplicate: call('POST sign/envelopes/:id/duplicate'),
    countersign: call('POST sign/envelopes/:id/countersign'),
    saveTemplate: call('POST sign/templates'),
    renameTemplate: call('PATCH sign/templates/:id'),
    deleteTemplate: call('DELETE sign/templates/:id'),
    draftFromTemplate: call('POST sign/templates/:id/use'),
    contracts: call('GET sign/people/:userId/contracts'),
    createContract: call('POST sign/people/:userId/contracts'),
  };
}

export function useAgreementsApi() {
  const { organizationId } = useWorkspace();
  // The id is bound into the calls, so a change of organization has to rebuild them. Without the
  // memo each render would make a new object, and effects that depend on it would run again.
  return useMemo(() => agreementsApi(organizationId), [organizationId]);
}

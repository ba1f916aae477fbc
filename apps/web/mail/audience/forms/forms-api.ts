/*
 * Gives components the calls for signup forms and contact lists, bound to the current
 * organization. The object is memoized because callers use it as a dependency for loading; a new
 * one in each render would make them load again.
 */
import { useMemo } from 'react';
import type { ContactListCalls } from '#contracts/mail/audience/contact-list-calls.ts';
import type { SignupFormCalls } from '#contracts/mail/audience/signup-form-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useFormsApi() {
  const { organizationId } = useWorkspace();
  return useMemo(() => {
    const call = productApi.calls<SignupFormCalls>(organizationId);
    return {
      forms: call('GET mail/forms'),
      create: call('POST mail/forms'),
      save: call('PUT mail/forms/:id'),
      archive: call('POST mail/forms/:id/archive'),
      submissions: call('GET mail/forms/:id/submissions'),
      lists: productApi.calls<ContactListCalls>(organizationId)('GET mail/lists'),
    };
  }, [organizationId]);
}

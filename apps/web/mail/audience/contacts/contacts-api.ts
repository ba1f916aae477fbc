/*
 * Gathers the audience requests of one organization in a single object that components get through
 * a hook. The typed calls are bound to the organization of the current workspace, so callers pass
 * only ids and bodies.
 */
import { useMemo } from 'react';
import type { ContactCalls } from '#contracts/mail/audience/contact-calls.ts';
import type { ContactListCalls } from '#contracts/mail/audience/contact-list-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useContactsApi() {
  const { organizationId } = useWorkspace();
  // The object stays the same until the organization changes. Pages name it in the dependencies of
  // useResource, and a fresh object on each render would count as a change there every time.
  return useMemo(() => {
    const call = productApi.calls<ContactCalls>(organizationId);
    const listCall = productApi.calls<ContactListCalls>(organizationId);
    return {
      contacts: call('GET mail/contacts'),
      contact: call('GET mail/contacts/:id'),
      create: call('POST mail/contacts'),
      save: call('PUT mail/contacts/:id'),
      archive: call('POST mail/contacts/:id/archive'),
      change: call('POST mail/contacts/bulk'),
      // Goes through raw with a query string built by hand; URLSearchParams does the escaping, so
      // { tag: 'a b' } becomes tag=a+b.
      exported: (filters: Record<string, string>) =>
        productApi.mail(organizationId).raw(`contacts/export?${new URLSearchParams(filters)}`),

      attributes: call('GET mail/contact-attributes'),
      addAttribute: call('POST mail/contact-attributes'),
      deleteAttribute: call('DELETE mail/contact-attributes/:id'),

      suppressions: call('GET mail/suppressions'),
      suppress: call('POST mail/suppressions'),
      liftSuppression: call('DELETE mail/suppressions/:id'),

      lists: listCall('GET mail/lists'),
      joinList: listCall('POST mail/lists/:id/members', { repeatable: true }),
      leaveList: listCall('DELETE mail/lists/:id/members', { repeatable: true }),
    };
  }, [organizationId]);
}

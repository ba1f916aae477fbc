/*
 * Binds the calls for lists, their members and the contact search to the current organization.
 */
import { useMemo } from 'react';
import type { ContactCalls } from '#contracts/mail/audience/contact-calls.ts';
import type { ContactListCalls } from '#contracts/mail/audience/contact-list-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useListsApi() {
  const { organizationId } = useWorkspace();
  // Pages use this object as a loading dependency. Without the memo it would be new on every
  // render and they would keep loading; now it changes with the organization.
  return useMemo(() => {
    const call = productApi.calls<ContactListCalls>(organizationId);
    // Adding and removing members are marked repeatable; create, save and archive are not.
    return {
      lists: call('GET mail/lists'),
      create: call('POST mail/lists'),
      save: call('PUT mail/lists/:id'),
      archive: call('POST mail/lists/:id/archive'),
      members: call('GET mail/lists/:id/members'),
      add: call('POST mail/lists/:id/members', { repeatable: true }),
      remove: call('DELETE mail/lists/:id/members', { repeatable: true }),
      findContacts: productApi.calls<ContactCalls>(organizationId)('GET mail/contacts'),
    };
  }, [organizationId]);
}

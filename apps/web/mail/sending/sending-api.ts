/*
 * Binds the mail domain and sender routes to the current workspace and gives them back as named
 * functions. Paths and their types come from SendingCalls, so a route has to be declared there
 * before it can be called here.
 */
import { useMemo } from 'react';
import type { SendingCalls } from '#contracts/mail/sending/sending-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useSendingApi() {
  const { organizationId } = useWorkspace();
  // Keeps the same functions between renders, so they can serve as effect dependencies, and builds
  // new ones when the organization changes.
  return useMemo(() => {
    const call = productApi.calls<SendingCalls>(organizationId);
    return {
      domains: call('GET mail/domains'),
      addDomain: call('POST mail/domains'),
      removeDomain: call('DELETE mail/domains/:id'),
      detect: call('POST mail/domains/detect'),
      check: call('POST mail/domains/:id/check', { repeatable: true }),
      verify: call('POST mail/domains/:id/verify', { repeatable: true }),
      share: call('POST mail/domains/:id/share'),
      authorize: call('POST mail/domains/:id/dns/authorize'),
      senders: call('GET mail/senders'),
      addSender: call('POST mail/senders'),
      removeSender: call('DELETE mail/senders/:id'),
      verifySender: call('POST mail/senders/:id/verify', { repeatable: true }),
      makeDefault: call('POST mail/senders/:id/default', { repeatable: true }),
    };
  }, [organizationId]);
}

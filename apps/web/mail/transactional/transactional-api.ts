/*
 * Gathers the calls for transactional mail, API keys, webhooks, usage and SMTP, bound to the
 * organization of the current workspace. Components take the calls they need from this one object.
 */
import { useMemo } from 'react';
import type { TransactionalCalls } from '#contracts/mail/sending/transactional-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useTransactionalApi() {
  const { organizationId } = useWorkspace();
  // Keeps the object the same between renders, since resources list it as a dependency. Another
  // organization gives a new object, and with it the resources that depend on it load again.
  return useMemo(() => {
    const call = productApi.calls<TransactionalCalls>(organizationId);
    return {
      messages: call('GET mail/transactional'),
      message: call('GET mail/transactional/:id'),
      keys: call('GET mail/api-keys'),
      createKey: call('POST mail/api-keys'),
      revokeKey: call('POST mail/api-keys/:id/revoke'),
      webhooks: call('GET mail/webhooks'),
      createWebhook: call('POST mail/webhooks'),
      updateWebhook: call('PUT mail/webhooks/:id'),
      removeWebhook: call('DELETE mail/webhooks/:id'),
      rotateSecret: call('POST mail/webhooks/:id/rotate'),
      deliveries: call('GET mail/webhooks/:id/deliveries'),
      usage: call('GET mail/usage'),
      smtp: call('GET mail/smtp'),
    };
  }, [organizationId]);
}

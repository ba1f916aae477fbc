/*
 * Gives the signing administration pages one object of named calls for settings, delivery,
 * retention and webhooks. Each entry ties a name to a method and a path, and the contract type
 * describes what they take and return.
 */
import { useMemo } from 'react';
import type { AdministrationCalls } from '#contracts/sign/administration-calls.ts';
import { useSignApi } from '#sign/sign-api.ts';

export function useAdministrationApi() {
  const api = useSignApi();
  // Pages list this object as a dependency when they load data, so it has to stay the same object
  // between renders. Built afresh each time, it would set off a new load on every render.
  return useMemo(() => {
    const call = api.calls<AdministrationCalls>();
    return {
      settings: call('GET sign/settings'),
      saveSettings: call('PUT sign/settings'),
      verification: call('GET sign/settings/verification'),
      saveVerification: call('PUT sign/settings/verification'),
      whatsappTemplates: call('GET sign/settings/verification/whatsapp-templates'),
      delivery: call('GET sign/settings/delivery'),
      saveDelivery: call('PUT sign/settings/delivery'),
      preview: call('GET sign/settings/delivery/preview'),
      retention: call('GET sign/retention'),
      saveRetention: call('PUT sign/retention'),
      placeHold: call('POST sign/retention/holds/:envelopeId'),
      releaseHold: call('DELETE sign/retention/holds/:envelopeId'),
      webhooks: call('GET sign/webhooks'),
      createWebhook: call('POST sign/webhooks'),
      updateWebhook: call('PUT sign/webhooks/:id'),
      removeWebhook: call('DELETE sign/webhooks/:id'),
      testWebhook: call('POST sign/webhooks/:id/test', { repeatable: true }),
      rotateSecret: call('POST sign/webhooks/:id/rotate-secret'),
      deliveries: call('GET sign/webhooks/:id/deliveries'),
      retryDelivery: call('POST sign/webhooks/:id/deliveries/:deliveryId/retry'),
    };
  }, [api]);
}

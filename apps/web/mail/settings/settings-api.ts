/*
 * Binds the mail settings, sender and brand endpoints to the organization of the current workspace
 * and hands them out as one object of calls.
 */
import { useMemo } from 'react';
import type { SendingCalls } from '#contracts/mail/sending/sending-calls.ts';
import type { BrandCalls } from '#contracts/mail/settings/brand-calls.ts';
import type { MailSettingsCalls } from '#contracts/mail/settings/settings-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useSettingsApi() {
  const { organizationId } = useWorkspace();
  // The object keeps its identity until the organization changes, so a loader that lists it as a
  // dependency doesn't run again on every render.
  return useMemo(() => {
    const call = productApi.calls<BrandCalls & MailSettingsCalls & SendingCalls>(organizationId);
    return {
      settings: call('GET mail/settings'),
      saveSettings: call('PUT mail/settings'),
      senders: call('GET mail/senders'),
      brand: call('GET mail/brand'),
      saveBrand: call('PUT mail/brand'),
    };
  }, [organizationId]);
}

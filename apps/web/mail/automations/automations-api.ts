/*
 * Binds the mail automation endpoints to the organization of the current workspace and returns
 * them as ready callables, some for the automations themselves and some for their runs. The
 * `MailAutomationCalls` contract types each one by its method and path.
 */
import { useMemo } from 'react';
import type { MailAutomationCalls } from '#contracts/mail/automations/automation-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useAutomationsApi() {
  const { organizationId } = useWorkspace();
  // The set keeps its identity between renders until the organization changes, so it can stand in
  // dependency lists.
  return useMemo(() => {
    const call = productApi.calls<MailAutomationCalls>(organizationId);
    return {
      automations: call('GET mail/automations'),
      automation: call('GET mail/automations/:id'),
      create: call('POST mail/automations'),
      save: call('PUT mail/automations/:id'),
      activate: call('POST mail/automations/:id/activate'),
      pause: call('POST mail/automations/:id/pause'),
      archive: call('POST mail/automations/:id/archive'),
      runs: call('GET mail/automations/:id/runs'),
      pauseRun: call('POST mail/automations/:id/runs/:runId/pause'),
      resumeRun: call('POST mail/automations/:id/runs/:runId/resume'),
      cancelRun: call('POST mail/automations/:id/runs/:runId/cancel'),
      runSteps: call('GET mail/automations/:id/runs/:runId/steps'),
    };
  }, [organizationId]);
}

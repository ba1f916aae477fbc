import { useMemo } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { formatIntegrationTime } from './integration-rules.ts';
import { INTEGRATION_TEXTS, useIntegrationText } from './integration-texts.ts';
import { integrationsApi } from './integrations-api.ts';

const describe = errorDescriber(INTEGRATION_TEXTS);

export function useIntegrationsApi() {
  const { organizationId } = useWorkspace();
  return useMemo(() => integrationsApi(organizationId), [organizationId]);
}

export const useHasPermission = useMay;

export type IntegrationRunner = ReturnType<typeof useIntegrationRunner>;

/** `busy` is the key of the running action. `run` gives its answer, or nothing when it failed. */
export function useIntegrationRunner() {
  const { run, busyKey, error, notice, clear } = useAction({ describe });
  return {
    busy: busyKey,
    error,
    notice,
    clear,
    run: <Answer>(key: string, action: () => Promise<Answer>, noticeText?: string) =>
      run(action, { key, notice: noticeText }),
  };
}

export function useIntegrationDateTime() {
  const { language } = useIntegrationText();
  return (value: string | null | undefined, fallback?: string) =>
    formatIntegrationTime(value, language, fallback);
}

/*
 * Binds the integration screens to the current workspace, its language and its error texts, so
 * components need not pass these along.
 */
import { useMemo } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { formatIntegrationTime } from './integration-rules.ts';
import { INTEGRATION_TEXTS, useIntegrationText } from './integration-texts.ts';
import { integrationsApi } from './integrations-api.ts';

const describe = errorDescriber(INTEGRATION_TEXTS);

/**
 * The API object stands in the dependencies of many resources. A new one at each render would make
 * them load again, so it changes only with the organization.
 */
export function useIntegrationsApi() {
  const { organizationId } = useWorkspace();
  return useMemo(() => integrationsApi(organizationId), [organizationId]);
}

export const useHasPermission = useMay;

export const useIntegrationRunner = () => useAction({ describe });

export function useIntegrationDateTime() {
  const { language } = useIntegrationText();
  return (value: string | null | undefined, fallback?: string) =>
    formatIntegrationTime(value, language, fallback);
}

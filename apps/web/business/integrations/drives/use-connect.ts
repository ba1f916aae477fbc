/*
 * Asks the server for an authorize address for the given ownership, opens it in a provider window
 * and then arranges for the runner's notice to be cleared on return.
 */
import { useIntegrationsApi } from '#business/integrations/integration-hooks.ts';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import { clearOnReturn } from '#business/integrations/parts/use-reload-on-return.ts';
import type {
  Ownership,
  ReturnPlace,
  StorageProvider,
} from '#contracts/integrations/integrations.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { openProviderWindow } from '#core/routes/provider-window.ts';

/** Starts a flow and leads to the provider's consent page. */
export function useConnect(runner: ActionRunner, provider: StorageProvider, returnTo: ReturnPlace) {
  const { ti } = useIntegrationText();
  const { connections } = useIntegrationsApi();
  return async (ownership: Ownership) => {
    const start = () => connections.start(provider, ownership, returnTo);
    const started = await runner.run(start, { notice: ti('redirecting') });
    // No answer means no address to open; returning here also leaves the runner's message in
    // place.
    if (!started) return;
    openProviderWindow(started.authorizeUrl);
    clearOnReturn(runner);
  };
}

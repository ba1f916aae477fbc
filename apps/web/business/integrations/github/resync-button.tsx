/*
 * Starts a GitHub sync through a runner that the parent owns and tells the parent when it has
 * ended.
 */
import { RotateCw } from 'lucide-react';
import { useIntegrationsApi } from '#business/integrations/integration-hooks.ts';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';

interface ResyncProps {
  runner: ActionRunner;
  /**
   * When left out, the request carries no project id.
   */
  projectId?: string;
  /** Also after a failure. */
  onEnded(): void;
}

export function ResyncButton({ runner, projectId, onEnded }: ResyncProps) {
  const { ti } = useIntegrationText();
  const { github } = useIntegrationsApi();
  // Compares the key because the runner is shared: another action under way on it must not make
  // this button read as syncing.
  const isSyncing = runner.busyKey === 'sync';
  const resync = () =>
    runner.run(() => github.resync(projectId), { key: 'sync', notice: ti('ghSynced') });
  return (
    <SecondaryButton
      size="sm"
      icon={<RotateCw />}
      disabled={isSyncing}
      onClick={() => resync().then(onEnded)}
    >
      {ti(isSyncing ? 'ghSyncing' : 'ghResync')}
    </SecondaryButton>
  );
}

import { RotateCw } from 'lucide-react';
import {
  type IntegrationRunner,
  useIntegrationsApi,
} from '#business/integrations/integration-hooks.ts';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';

interface ResyncProps {
  runner: IntegrationRunner;
  projectId?: string;
  /** Also after a failure. */
  onEnded(): void;
}

export function ResyncButton({ runner, projectId, onEnded }: ResyncProps) {
  const { ti } = useIntegrationText();
  const { github } = useIntegrationsApi();
  const isSyncing = runner.busy === 'sync';
  const resync = () => runner.run('sync', () => github.resync(projectId), ti('ghSynced'));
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

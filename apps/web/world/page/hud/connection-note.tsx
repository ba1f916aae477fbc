import { RefreshCw, Unplug } from 'lucide-react';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { useText } from '#core/texts/dictionary.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';

/** Without the connection one cannot walk, or walks unseen, and should know why. */
export function ConnectionNote() {
  const { t } = useText();
  const connection = useLiveStore((live) => live.connection);
  if (connection === 'failed') return <FailureNote />;
  if (connection !== 'connecting' && connection !== 'reconnecting') return null;
  return (
    <p className="vk-glass velkari-pill" role="status">
      <RefreshCw />
      {t(connection === 'connecting' ? 'liveJoining' : 'liveReconnecting')}
    </p>
  );
}

function FailureNote() {
  const { t } = useText();
  const engine = useWorldClient();
  const reason = useLiveStore(({ error }) => error);
  return (
    <div className="vk-glass velkari-pill" role="alert">
      <Unplug />
      <bdi>{reason ?? t('wsLiveFailedDetail')}</bdi>
      <SecondaryButton size="sm" onClick={() => engine.retryLive()}>
        {t('retryConnection')}
      </SecondaryButton>
    </div>
  );
}

import { RefreshCw, Unplug, UserRound } from 'lucide-react';
import type { ReactNode } from 'react';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { useInterruption } from '#core/session/interruption.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { useWorldClient, useWorldSession } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { worldText } from '#world/vocabulary/world-texts.ts';

interface ConnectionNoteProps {
  /** Out of build mode. Only there can one enter a version that was published meanwhile. */
  wayOut?: ReactNode;
}

/** Whoever cannot walk, or walks unseen, should know why, and get back to the others. */
export function ConnectionNote({ wayOut }: ConnectionNoteProps) {
  const { t } = useHudText();
  const connection = useLiveStore((live) => live.connection);
  const isSignedOut = useInterruption(({ shown }) => shown === 'sessionEnded');
  const isInOwnLayout = worldUiStore(({ stay }) => stay?.in === 'own-layout');
  if (isInOwnLayout) return <OwnLayoutNote />;
  // The frame says so, and how to go on.
  if (isSignedOut) return null;
  if (connection === 'failed') return <FailureNote wayOut={wayOut} />;
  if (connection !== 'connecting' && connection !== 'reconnecting') return null;
  return (
    <p className="vk-glass velkari-pill" role="status">
      <RefreshCw />
      {t(connection === 'connecting' ? 'liveJoining' : 'liveReconnecting')}
    </p>
  );
}

function OwnLayoutNote() {
  const { t } = useHudText();
  // Once it is published, the layout is the company's.
  const returns = worldUiStore(({ stay }) => stay?.returns);
  const engine = useWorldClient();
  return (
    <div className="vk-glass velkari-pill" role="status">
      <UserRound />
      {t(returns ? 'wsAwayWhileBuilding' : 'wsOwnLayout')}
      <SecondaryButton size="sm" onClick={() => engine.returnToCompany()}>
        {t('backToOffice')}
      </SecondaryButton>
    </div>
  );
}

function FailureNote({ wayOut }: ConnectionNoteProps) {
  const { t } = useHudText();
  const engine = useWorldClient();
  const session = useWorldSession();
  const reason = useLiveStore(({ error }) => error);
  const openDashboard = session.mode === 'member' && !wayOut && session.openDashboard;
  const toDashboard = openDashboard && (
    <SecondaryButton size="sm" onClick={() => openDashboard()}>
      {t('wsDashboard')}
    </SecondaryButton>
  );
  // Connecting again would only fail again.
  const isOvertaken = reason === worldText('liveWorldChanged');
  const onward = isOvertaken ? wayOut : reason === worldText('accessRevoked') && toDashboard;
  return (
    <div className="vk-glass velkari-pill" role="alert">
      <Unplug />
      <bdi>{reason ?? t('wsLiveFailedDetail')}</bdi>
      {onward || (
        <SecondaryButton size="sm" onClick={() => engine.retryLive()}>
          {t('retryConnection')}
        </SecondaryButton>
      )}
    </div>
  );
}

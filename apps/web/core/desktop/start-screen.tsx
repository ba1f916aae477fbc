/*
 * Fills the window while the application is not shown, telling how the start or a required update
 * is coming along. The update state in the frame's store drives the line of text, the control
 * below it and the automatic install. Pressing the button and waiting for the timer both install
 * through endInOrder.
 */
import { useEffect, useRef } from 'react';
import { useStore } from 'zustand';
import type { DesktopBridge } from '#contracts/desktop/bridge.ts';
import type { UpdateState } from '#contracts/desktop/desktop.ts';
import { BrandLogo } from '#core/kit/brand/brand-logo.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { DashboardTheme } from '#core/preferences/dashboard-theme.ts';
import { endInOrder } from './before-quit.ts';
import type { DesktopFrame } from './desktop-frame.ts';
import { useDesktopText } from './desktop-texts.ts';
import './start-screen.css';

/**
 * Time in milliseconds during which the ready line and its button stay up before the install
 * begins by itself.
 */
const INSTALL_AFTER_MS = 2500;

export function StartScreen({ frame: { store, bridge } }: { frame: DesktopFrame }) {
  const { t } = useDesktopText();
  const { update, requiredUpdate: blocked } = useStore(store);
  // These states matter only when an update is required: nothing is then under way, so a retry is
  // offered. Without that requirement the same states show the ordinary starting line and spinner.
  const hasFailed = blocked && ['error', 'none', 'disabled'].includes(update.status);
  const line = useStatusLine(update, blocked);
  useAutomaticInstall(bridge, blocked && update.status === 'ready');

  return (
    <main className="vk-app desktop-start" aria-busy={!hasFailed}>
      <DashboardTheme />
      <BrandLogo />
      <p role="status">{hasFailed ? t('desktopUpdateBlocked') : line}</p>
      {hasFailed ? (
        <PrimaryButton onClick={() => bridge.update.check()}>{t('desktopRetry')}</PrimaryButton>
      ) : (
        <UpdateProgress
          update={update}
          label={line}
          onInstall={() => endInOrder(bridge.update.install)}
        />
      )}
    </main>
  );
}

function UpdateProgress(props: { update: UpdateState; label: string; onInstall(): void }) {
  const { update, label, onInstall } = props;
  const { t } = useDesktopText();
  if (update.status === 'downloading') {
    return <progress max={100} value={Math.round(update.percent)} aria-label={label} />;
  }
  if (update.status === 'ready') {
    return <PrimaryButton onClick={onInstall}>{t('desktopRestartUpdate')}</PrimaryButton>;
  }
  return <span className="vk-spinner" aria-hidden="true" />;
}

/**
 * The order of the checks decides the wording. A required update at 41.6 percent reads
 * "Downloading the update… 42%", because progress is tested before the general line that an update
 * is needed.
 */
function useStatusLine(update: UpdateState, blocked: boolean): string {
  const { t } = useDesktopText();
  if (update.status === 'ready') return t('desktopUpdateReady', { v: update.version });
  if (update.status === 'downloading') {
    return t('desktopUpdateDownloading', { p: Math.round(update.percent) });
  }
  if (blocked) return t('desktopUpdateRequired');
  return t(update.status === 'checking' ? 'desktopChecking' : 'desktopStarting');
}

/** Once only: an installer that does not start must not be tried without end. */
function useAutomaticInstall(bridge: DesktopBridge, isDue: boolean): void {
  const hasTried = useRef(false);
  useEffect(() => {
    if (!isDue || hasTried.current) return;
    const timer = setTimeout(() => {
      // Set when the timer fires, not when it is scheduled, so a wait that was cut short does not
      // use up the attempt.
      hasTried.current = true;
      void endInOrder(bridge.update.install);
    }, INSTALL_AFTER_MS);
    // Stops the pending install if it is no longer due or the screen goes away first.
    return () => clearTimeout(timer);
  }, [bridge, isDue]);
}

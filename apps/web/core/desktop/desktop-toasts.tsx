/*
 * Shows small notices over the running application: one for an update on offer, one for a Google
 * sign-in under way or failed. Both are drawn from the frame's store, and their buttons either
 * write to that store, which hides the notice, or call the bridge. Installing goes through
 * endOrAsk instead of straight to the bridge, and is held back during a meeting.
 */
import { useState } from 'react';
import { useStore } from 'zustand';
import type { OfferedUpdate, UpdateState } from '#contracts/desktop/desktop.ts';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
import { endOrAsk } from './before-quit.ts';
import type { DesktopFrame } from './desktop-frame.ts';
import { useDesktopText } from './desktop-texts.ts';
import './desktop-toasts.css';

/**
 * The members of the update state that fit an offer; the check for a version in DesktopToasts
 * narrows to these.
 */
type Offer = Extract<UpdateState, OfferedUpdate>;

export function DesktopToasts({ frame }: { frame: DesktopFrame }) {
  const { update, putOffVersion, googleToast } = useStore(frame.store);
  // Later puts off one version, not updates as such. After putting off 1.3.0, its available,
  // downloading and ready states all stay hidden, while 1.4.0 shows again.
  const isOffered = 'version' in update && update.version !== putOffVersion;
  return (
    <div className="vk-app desktop-toasts">
      {isOffered && <UpdateToast key={update.version} frame={frame} update={update} />}
      {googleToast && <GoogleToast frame={frame} status={googleToast} />}
    </div>
  );
}

function UpdateToast({ frame: { bridge, store }, update }: { frame: DesktopFrame; update: Offer }) {
  const { t } = useDesktopText();
  const inMeeting = useStore(communicationsPanelStore, isInMeeting);
  // The toast is keyed by version, so a newer offer mounts afresh with its notes folded.
  const [showsNotes, setShowsNotes] = useState(false);
  const { status, version, notes } = update;
  // The percentage is rounded for display: 41.6 reads as 42.
  const title =
    update.status === 'downloading'
      ? t('desktopUpdateDownloading', { p: Math.round(update.percent) })
      : t(status === 'ready' ? 'desktopUpdateReady' : 'desktopUpdateAvailable', { v: version });

  // The meeting note and the disabled install button follow the same store value, so both change
  // as soon as the meeting ends, without a new update event.
  return (
    <div className="desktop-toast" role="status">
      <strong>{title}</strong>
      {status === 'ready' && inMeeting && (
        <p className="vk-note">{t('desktopUpdateAfterMeeting')}</p>
      )}
      {showsNotes && (
        <p className="desktop-toast-notes" dir="auto">
          {notes}
        </p>
      )}
      <div className="desktop-toast-actions">
        {notes && (
          <Button size="sm" aria-expanded={showsNotes} onClick={() => setShowsNotes(!showsNotes)}>
            {t('desktopReleaseNotes')}
          </Button>
        )}
        <Button size="sm" onClick={() => store.setState({ putOffVersion: version })}>
          {t('desktopLater')}
        </Button>
        {status === 'available' && (
          <SecondaryButton size="sm" onClick={() => bridge.update.download()}>
            {t('desktopDownload')}
          </SecondaryButton>
        )}
        {status === 'ready' && (
          <PrimaryButton
            size="sm"
            disabled={inMeeting}
            onClick={() => endOrAsk(bridge.update.install, { isUpdate: true })}
          >
            {t('desktopRestartUpdate')}
          </PrimaryButton>
        )}
      </div>
    </div>
  );
}

function GoogleToast({ frame, status }: { frame: DesktopFrame; status: 'waiting' | 'failed' }) {
  const { t } = useDesktopText();

  // The store is cleared first, so the toast goes at once and does not wait for the desktop
  // process. After a failure the same button dismisses the notice and sends the same call.
  function cancel() {
    frame.store.setState({ googleToast: null });
    void frame.bridge.cancelGoogleSignIn();
  }

  return (
    <div className="desktop-toast" role="status">
      <strong>{t(status === 'waiting' ? 'desktopGoogleWaiting' : 'desktopGoogleFailed')}</strong>
      <div className="desktop-toast-actions">
        <SecondaryButton size="sm" onClick={cancel}>
          {t('desktopCancel')}
        </SecondaryButton>
      </div>
    </div>
  );
}

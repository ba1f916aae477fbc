/*
 * Renders the questions that the desktop application puts to the person, each driven by a field of
 * the frame's store or of the ending store. A dialog is open for as long as its field is set, so
 * every answer has to clear the field as well as act on it. The small questions share one dialog
 * layout.
 */
import type { ReactNode } from 'react';
import { useStore } from 'zustand';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayDialog } from '#core/kit/overlay/dialog.tsx';
import { type Ending, endInOrder, endingStore } from './before-quit.ts';
import type { DesktopFrame } from './desktop-frame.ts';
import { useDesktopText } from './desktop-texts.ts';
import { navigateInApp } from './in-app-navigation.ts';
import { ScreenSourcePicker } from './screen-source-picker.tsx';

export function DesktopDialogs({ frame }: { frame: DesktopFrame }) {
  const { screenShare, isShareDenied, waitingLink } = useStore(frame.store);
  const { asked } = useStore(endingStore);
  return (
    <>
      {screenShare && (
        <ScreenSourcePicker
          key={screenShare.requestId}
          request={screenShare}
          onChoose={(sourceId, audio) => {
            // The request is cleared first, which takes the picker away at once; the bridge then
            // gets the answer under the id of the request it belongs to. The key above gives the
            // next request a picker with fresh state.
            frame.store.setState({ screenShare: null });
            void frame.bridge.chooseScreenSource(screenShare.requestId, sourceId, audio);
          }}
        />
      )}
      {isShareDenied && <ShareDeniedDialog frame={frame} />}
      {waitingLink && <OpenLinkDialog frame={frame} path={waitingLink} />}
      {asked && <EndingDialog {...asked} />}
    </>
  );
}

function ShareDeniedDialog({ frame: { bridge, store } }: { frame: DesktopFrame }) {
  const { t } = useDesktopText();
  const close = () => store.setState({ isShareDenied: false });
  // Only a Mac is offered the way to its privacy settings. Elsewhere closing is the sole button,
  // and so becomes the primary one.
  const isMac = bridge.info.platform === 'darwin';

  function openSettings() {
    bridge.openPrivacySettings('screen');
    close();
  }

  return (
    <Question title={t('desktopShareTitle')} text={t('desktopShareDenied')} onClose={close}>
      <Button variant={isMac ? 'secondary' : 'primary'} onClick={close}>
        {t('desktopCancel')}
      </Button>
      {isMac && (
        <PrimaryButton onClick={openSettings}>{t('desktopOpenSystemSettings')}</PrimaryButton>
      )}
    </Question>
  );
}

function OpenLinkDialog({ frame, path }: { frame: DesktopFrame; path: string }) {
  const { t } = useDesktopText();
  // Staying drops the link for good: nothing else keeps its path.
  const close = () => frame.store.setState({ waitingLink: null });

  function open() {
    navigateInApp(path);
    close();
  }

  return (
    <Question title={t('desktopOpenLink')} text={t('desktopLinkInMeeting')} onClose={close}>
      <SecondaryButton onClick={close}>{t('desktopStay')}</SecondaryButton>
      <PrimaryButton onClick={open}>{t('desktopOpenLink')}</PrimaryButton>
    </Question>
  );
}

/**
 * Staying only forgets the question. Going on runs endInOrder, which clears it too and then lets
 * the registered closers finish before it calls end.
 */
function EndingDialog({ losesMeeting, losesText, isUpdate, end }: Ending) {
  const { t } = useDesktopText();
  const close = () => endingStore.setState({ asked: null });
  // A loss that does not apply is false and is filtered out, so the text holds one sentence or
  // both, with a space between them.
  const losses = [losesMeeting && t('desktopQuitBody'), losesText && t('desktopQuitUnsaved')];
  const anyway = isUpdate ? 'desktopRestartAnyway' : 'desktopQuitAnyway';
  return (
    <Question
      title={t(isUpdate ? 'desktopRestartTitle' : 'desktopQuitTitle')}
      text={losses.filter(Boolean).join(' ')}
      onClose={close}
    >
      <SecondaryButton onClick={close}>{t('desktopStay')}</SecondaryButton>
      <Button variant="danger" onClick={() => endInOrder(end)}>
        {t(losesMeeting ? 'desktopQuitAction' : anyway)}
      </Button>
    </Question>
  );
}

interface QuestionProps {
  title: string;
  text: string;
  onClose(): void;
  /** The buttons that answer it. */
  children: ReactNode;
}

function Question({ title, text, onClose, children }: QuestionProps) {
  const { t } = useDesktopText();
  return (
    <OverlayDialog
      size="sm"
      title={title}
      onClose={onClose}
      closeLabel={t('desktopCancel')}
      footer={children}
    >
      <p>{text}</p>
    </OverlayDialog>
  );
}

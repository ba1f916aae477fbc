/*
 * Runs voice for one office and puts the questions about it to the visitor. `WorldVoice` joins in
 * an effect and offers an invitation to whoever holds a visit token. Accepting it calls
 * `openVoiceConsent`, while the dialog simply follows the `consentOpen` flag in `voiceStore`. The
 * dialog's answers then enable voice with or without the microphone.
 */
import { Volume2 } from 'lucide-react';
import { useEffect, useState } from 'react';
import { openVoiceConsent, spatialVoice, voiceStore } from '#communications/media/spatial-voice.ts';
import { tabStorage } from '#core/browser/web-storage.ts';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayDialog } from '#core/kit/overlay/dialog.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { VOICE_INVITE_DISMISSED_KEY } from '#world/state/voice-tables.ts';
import { joinVoice, type VoiceOffice } from './join-voice.ts';
import './voice.css';

/** Proximity voice for as long as it is mounted, with the questions that a visitor is asked. */
export function WorldVoice({ organizationId, worldId, visitToken, askOnEntry }: VoiceOffice) {
  const isAsking = voiceStore(({ consentOpen }) => consentOpen);
  // The four values are listed singly, so a new props object with equal values does not join
  // again. What `joinVoice` returns is the effect's cleanup: it runs before the next join and on
  // unmount.
  useEffect(
    () => joinVoice({ organizationId, worldId, visitToken, askOnEntry }),
    [organizationId, worldId, visitToken, askOnEntry],
  );
  return (
    <>
      {visitToken && <VoiceInvite />}
      {isAsking && <VoiceConsentDialog />}
    </>
  );
}

function VoiceInvite() {
  const { t } = useHudText();
  const isOn = voiceStore(({ enabled }) => enabled);
  const isConnected = useLiveStore(({ connection }) => connection === 'connected');
  // The lazy initialiser reads storage on mount only; from then on the state decides, and
  // `dismiss` writes both.
  const [isDismissed, setIsDismissed] = useState(
    () => tabStorage.getItem(VOICE_INVITE_DISMISSED_KEY) === '1',
  );
  // A lost connection only hides the invitation: it comes back with the connection unless it was
  // dismissed.
  if (isOn || isDismissed || !isConnected) return null;

  function dismiss() {
    setIsDismissed(true);
    tabStorage.setItem(VOICE_INVITE_DISMISSED_KEY, '1');
  }

  function accept() {
    // Accepting dismisses too, so closing the consent dialog without an answer does not bring the
    // invitation back.
    dismiss();
    openVoiceConsent();
  }

  return (
    <section className="vk-glass velkari-voice-invite" aria-label={t('voiceInviteTitle')}>
      <Volume2 />
      <p>
        <b>{t('voiceInviteTitle')}</b>
        <small className="vk-note">{t('voiceInviteLead')}</small>
      </p>
      <PrimaryButton onClick={accept}>{t('voiceInviteAction')}</PrimaryButton>
      <Button variant="tertiary" onClick={dismiss}>
        {t('voiceNotNow')}
      </Button>
    </section>
  );
}

function VoiceConsentDialog() {
  const { t } = useHudText();
  // Closing enables nothing and refuses nothing for later; it clears the flag by which
  // `WorldVoice` mounts this dialog.
  const close = () => voiceStore.setState({ consentOpen: false });
  return (
    <OverlayDialog
      size="sm"
      title={t('voiceTitle')}
      lead={t('voiceConsentLead')}
      closeLabel={t('voiceNotNow')}
      onClose={close}
      footer={
        <>
          <PrimaryButton onClick={() => void spatialVoice.enable({ publish: true })}>
            {t('voiceJoinWithMic')}
          </PrimaryButton>
          <SecondaryButton onClick={() => void spatialVoice.enable({ publish: false })}>
            {t('voiceListenOnly')}
          </SecondaryButton>
          <Button variant="tertiary" onClick={close}>
            {t('voiceNotNow')}
          </Button>
        </>
      }
    >
      <p className="vk-note">{t('voiceConsentPoints')}</p>
    </OverlayDialog>
  );
}

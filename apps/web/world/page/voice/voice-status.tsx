/*
 * Draws the status line of the voice connection: one sentence on its state, a note on what is
 * being sent, and buttons for sound, camera, screen, leaving and closing an error. Everything
 * shown derives from `voiceStore`; no state is kept here. The buttons go through `spatialVoice`,
 * except closing an error, which clears the field in the store. Two pure helpers turn the state
 * into text keys, and a separate hook answers whether the line has anything new to say.
 */
import { Mic, MicOff, PhoneOff, ScreenShare, Video, X } from 'lucide-react';
import { isAssistantCallActive, voiceSessionStore } from '#assistant/voice-store.ts';
import { spatialVoice, type VoiceState, voiceStore } from '#communications/media/spatial-voice.ts';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { type HudTextKey, useHudText } from '#world/page/hud/hud-texts.ts';
import { VOICE_ERROR_KEYS } from '#world/state/voice-tables.ts';
import './voice.css';

/** Voice is worth a line while somebody is heard, or while something needs the person's hand. */
export function useIsVoiceNews(): boolean {
  // An error counts even while voice is off; the other two reasons count only while it is on. The
  // selector comes down to a boolean, so going from one voice heard to two leaves the result as it
  // was.
  return voiceStore(
    ({ enabled, error, needsAudioGesture, hearing }) =>
      error !== null || (enabled && (needsAudioGesture || hearing.length > 0)),
  );
}

export function VoiceStatus() {
  const { t } = useHudText();
  const voice = voiceStore();
  const isTalkingToAssistant = voiceSessionStore(isAssistantCallActive);
  const { enabled, error, muted, context, hearing } = voice;
  // During a call with the assistant the line gives way entirely, errors included. Otherwise an
  // error keeps it up while voice is off. The hooks stand above this return because they must run
  // on every render.
  if (isTalkingToAssistant || (!enabled && !error)) return null;

  const errorKey = VOICE_ERROR_KEYS[error ?? ''];
  // An error code that the table does not know leaves `errorKey` undefined: with voice on no small
  // line appears, with voice off the general text stands in.
  const mainKey = enabled ? stateKey(voice) : (errorKey ?? 'voiceErrUnavailable');
  const sendingKey = sendingKeyOf(voice);
  return (
    <div className="vk-glass velkari-pill velkari-voice" role="status">
      {muted || context !== 'spatial' ? <MicOff /> : <Mic />}
      <span>
        {t(mainKey, { n: hearing.length })}
        {enabled && errorKey && <small data-tone="danger">{t(errorKey)}</small>}
        {sendingKey && <small>{t(sendingKey)}</small>}
      </span>
      {voice.needsAudioGesture && (
        <SecondaryButton size="sm" onClick={() => void spatialVoice.resumeAudio()}>
          {t('voiceEnableAudio')}
        </SecondaryButton>
      )}
      {enabled && context === 'spatial' && <VideoToggles voice={voice} />}
      {enabled && (
        <IconButton
          size="sm"
          label={t('voiceLeave')}
          icon={<PhoneOff />}
          onClick={() => void spatialVoice.disable()}
        />
      )}
      {error && (
        <IconButton
          size="sm"
          label={t('close')}
          icon={<X />}
          onClick={() => voiceStore.setState({ error: null })}
        />
      )}
    </div>
  );
}

/**
 * A switch needs the medium to be available and either somebody within hearing or the medium
 * already on. So when the last listener leaves a running camera, its button stays and can still
 * turn it off.
 */
function VideoToggles({ voice: { media, hearing, camera, screen } }: { voice: VoiceState }) {
  const { t } = useHudText();
  const hasCompany = hearing.length > 0;
  return (
    <>
      {media.camera && (hasCompany || camera) && (
        <IconButton
          size="sm"
          label={t(camera ? 'huddleCameraOff' : 'huddleCameraOn')}
          icon={<Video />}
          active={camera}
          onClick={() => void spatialVoice.setCamera(!camera)}
        />
      )}
      {media.screen && (hasCompany || screen) && (
        <IconButton
          size="sm"
          label={t(screen ? 'huddleScreenOff' : 'huddleScreenOn')}
          icon={<ScreenShare />}
          active={screen}
          onClick={() => void spatialVoice.setScreen(!screen)}
        />
      )}
    </>
  );
}

/**
 * The order is the priority, and the first match wins: muted with three people in `hearing` reads
 * 'voiceMuted'. Unmuted and connected, the same three give 'voiceHearingOther', and the caller
 * fills in n = 3.
 */
function stateKey({ context, connection, muted, hearing }: VoiceState): HudTextKey {
  if (context === 'private') return 'voicePrivate';
  if (connection === 'connecting') return 'voiceConnecting';
  if (connection === 'reconnecting') return 'voiceReconnecting';
  if (connection === 'failed') return 'voiceErrUnavailable';
  if (muted) return 'voiceMuted';
  if (hearing.length === 0) return 'voiceNobody';
  return hearing.length === 1 ? 'voiceHearingOne' : 'voiceHearingOther';
}

/**
 * Both together must be tested first, or camera and screen would be reported as the camera alone.
 */
function sendingKeyOf({ camera, screen }: VoiceState): HudTextKey | undefined {
  if (camera && screen) return 'huddleSendingBoth';
  if (camera) return 'huddleSendingCamera';
  return screen ? 'huddleSendingScreen' : undefined;
}

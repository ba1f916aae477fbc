/*
 * Shows one line about live sound and video: the voice status while voice has news, or, once a
 * meeting owns the devices, a notice for as long as something is being sent.
 */
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { useMediaState } from '#world/page/voice/media-controls.ts';
import { useIsVoiceNews, VoiceStatus } from '#world/page/voice/voice-status.tsx';

/** Who hears the person, beside the controls that decide it. */
export function MediaLine() {
  const { t } = useHudText();
  const { owner, isSending } = useMediaState();
  const isVoiceNews = useIsVoiceNews();
  if (owner !== 'meeting') return isVoiceNews && <VoiceStatus />;
  return (
    isSending && (
      <p className="vk-glass velkari-pill" role="status">
        <i className="vk-dot" data-status="meeting" />
        {t('liveMeetingDevices')}
      </p>
    )
  );
}

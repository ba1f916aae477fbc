/*
 * Checks files against the limits, hands them to the engine and turns failures into an alert.
 * Picked files and recordings pass through upload; a retry goes straight to attach. Uploads run
 * side by side, and each catches its own failure, so one can't stop another.
 */
import type { ChatEngine, ChatUpload, VoiceDetails } from '#communications/chat/chat-engine.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import type { VoiceMeta } from '#communications/messenger/voice/voice-recording.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { UnreadableFile } from '#core/browser/file-bytes.ts';
import { describeApiError } from '#core/errors/errors.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { ApiError } from '#core/service/api-error.ts';

export function useUploads(engine: ChatEngine, setAlert: (alert: string | null) => void) {
  const t = useMessengerText();
  const language = useLanguage();

  function upload(files: readonly File[], voice?: VoiceDetails) {
    // Failed uploads count as well. With a limit of 10, three pending files and one upload leave
    // room for six. A file that is too large is refused first and uses up no room.
    let room = CHAT_LIMITS.attachments - engine.pendingFiles.length - engine.uploads.length;
    setAlert(null);
    for (const file of files) {
      if (file.size > CHAT_LIMITS.fileBytes) setAlert(t('fileTooBig', { name: file.name }));
      else if (room-- <= 0) setAlert(t('tooManyFiles', { n: CHAT_LIMITS.attachments }));
      else void attach(file, file.name || 'file', voice);
    }
  }

  async function attach(file: Blob, name: string, voice?: VoiceDetails) {
    try {
      await engine.attach(file, name, voice);
    } catch (failure) {
      const { message } = describeApiError(failure, language);
      // This message stands alone, without the general sentence about a failed upload.
      if (failure instanceof UnreadableFile) return setAlert(message);
      // Only the service's own errors add a reason; for others the trim below removes the space
      // left over.
      const reason = failure instanceof ApiError ? message : '';
      setAlert(`${t('uploadFailed')} ${reason}`.trim());
    }
  }

  function uploadVoice(clip: Blob, { mimeType, durationMs, waveform }: VoiceMeta) {
    const name = `voice-${Date.now()}.${extensionOf(mimeType)}`;
    upload([new File([clip], name, { type: mimeType })], { durationMs, waveform });
  }

  function uploadAgain({ id, file, name, voice }: ChatUpload) {
    setAlert(null);
    // The new attempt takes the failed one's place, so the limits need no second check.
    engine.dropUpload(id);
    void attach(file, name, voice);
  }

  return { upload, uploadVoice, uploadAgain };
}

/**
 * Searches within the type because it may carry codecs: 'audio/ogg;codecs=opus' gives 'ogg'.
 * Unknown types end as 'webm'.
 */
function extensionOf(mimeType: string): string {
  if (mimeType.includes('ogg')) return 'ogg';
  return mimeType.includes('mp4') ? 'm4a' : 'webm';
}

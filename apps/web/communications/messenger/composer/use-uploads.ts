import { useEffect, useRef, useState } from 'react';
import type { ChatEngine, VoiceDetails } from '#communications/chat/chat-engine.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import type { VoiceMeta } from '#communications/messenger/voice/voice-recording.ts';
import { CHAT_LIMITS } from '#contracts/chat.ts';
import { ApiError } from '#core/service/api-error.ts';

export function useUploads(
  engine: ChatEngine,
  conversationId: string,
  setAlert: (alert: string | null) => void,
) {
  const t = useMessengerText();
  /** The conversation of each choice of files that is under way. */
  const [running, setRunning] = useState<{ conversationId: string }[]>([]);
  const shownId = useRef<string>(null);
  useEffect(() => {
    shownId.current = conversationId;
    return () => {
      shownId.current = null;
    };
  }, [conversationId]);

  async function upload(files: readonly File[], voice?: VoiceDetails) {
    const run = { conversationId };
    let room = CHAT_LIMITS.attachments - engine.pendingFiles.length;
    setAlert(null);
    setRunning((runs) => [...runs, run]);
    for (const file of files) {
      // The engine attaches to whatever is open: the rest must not follow into another conversation.
      if (shownId.current !== conversationId) break;
      if (file.size > CHAT_LIMITS.fileBytes) setAlert(t('fileTooBig', { name: file.name }));
      else if (room <= 0) setAlert(t('tooManyFiles', { n: CHAT_LIMITS.attachments }));
      else if (await attach(file, voice)) room--;
    }
    setRunning((runs) => runs.filter((other) => other !== run));
  }

  async function attach(file: File, voice?: VoiceDetails) {
    try {
      return await engine.attach(file, file.name || 'file', voice);
    } catch (error) {
      setAlert((error instanceof ApiError && error.message) || t('uploadFailed'));
      return null;
    }
  }

  function uploadVoice(clip: Blob, { mimeType, durationMs, waveform }: VoiceMeta) {
    const name = `voice-${Date.now()}.${extensionOf(mimeType)}`;
    return upload([new File([clip], name, { type: mimeType })], { durationMs, waveform });
  }

  return {
    isUploading: running.some((run) => run.conversationId === conversationId),
    upload,
    uploadVoice,
  };
}

function extensionOf(mimeType: string): string {
  if (mimeType.includes('ogg')) return 'ogg';
  return mimeType.includes('mp4') ? 'm4a' : 'webm';
}

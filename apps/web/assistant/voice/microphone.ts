/*
 * Gets the audio stream for a call and reports how its track is doing. A saved device is asked for
 * first, then the browser's default one. Both attempts turn a browser failure into a CallFailure,
 * and its code decides whether the second attempt is made at all.
 */
import { preferredMicrophoneId } from '#communications/media/device-preferences.ts';
import type { VoiceStats } from '#contracts/assistant/voice.ts';
import { CallFailure } from './call-failure.ts';

const PROCESSING = { echoCancellation: true, noiseSuppression: true, autoGainControl: true };

export interface CallMicrophone {
  stream: MediaStream;
  device: VoiceStats['device'];
}

/** A saved microphone that is gone gives way to the default one; a refusal stands. */
export async function openCallMicrophone(): Promise<CallMicrophone> {
  const exact = preferredMicrophoneId();
  if (exact) {
    try {
      return { stream: await open({ deviceId: { exact } }), device: 'chosen' };
    } catch (failure) {
      // MIC_MISSING and MIC_BUSY fall through to the default device below.
      if ((failure as CallFailure).code === 'MIC_DENIED') throw failure;
    }
  }
  return { stream: await open({}), device: 'default' };
}

async function open(choice: MediaTrackConstraints): Promise<MediaStream> {
  try {
    return await navigator.mediaDevices.getUserMedia({ audio: { ...PROCESSING, ...choice } });
  } catch (cause) {
    throw new CallFailure(micErrorCode(cause), { cause });
  }
}

function micErrorCode(failure: unknown): string {
  const name = (failure as Error | null)?.name ?? '';
  if (['NotFoundError', 'OverconstrainedError'].includes(name)) return 'MIC_MISSING';
  if (['NotReadableError', 'TrackStartError', 'AbortError'].includes(name)) return 'MIC_BUSY';
  // Every name not listed above counts as a refusal, so it also rules out the second attempt.
  return 'MIC_DENIED';
}

export function microphoneState({ stream }: CallMicrophone): VoiceStats['mic'] {
  const [track] = stream.getAudioTracks();
  if (!track) return 'off';
  if (track.readyState === 'ended') return 'ended';
  return track.muted || !track.enabled ? 'muted' : 'live';
}

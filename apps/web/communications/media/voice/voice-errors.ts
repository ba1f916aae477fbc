/*
 * Turns whatever capturing or connecting threw into the short codes that the voice store holds.
 * Both mappers ask `classifyCaptureFailure` first, then look at single fields, and end in a
 * general code, so even null gets an answer.
 */
import {
  type CaptureFailure,
  classifyCaptureFailure,
  failureField,
} from '#communications/media/devices/capture-failure.ts';
import type { VideoKind } from './voice-store.ts';

const QUOTA_WORDING = /limit exceeded|quota|minutes/i;

const MICROPHONE_CODES: Record<CaptureFailure, string> = {
  denied: 'mic_denied',
  missing: 'mic_missing',
  busy: 'mic_busy',
  insecure: 'insecure_context',
};

export function voiceErrorCode(failure: unknown): string {
  const known = classifyCaptureFailure(failure);
  if (known) return MICROPHONE_CODES[known];
  const isOfRoom = failureField(failure, 'name') === 'ConnectionError';
  const message = String(failureField(failure, 'message'));
  // Name and wording must both fit: an "ApiError" that says "quota" keeps its own code.
  if (isOfRoom && QUOTA_WORDING.test(message)) return 'media_quota';
  const code = failureField(failure, 'code');
  // A numeric code, such as 1, is of no use here and becomes "voice_unavailable".
  return typeof code === 'string' ? code : 'voice_unavailable';
}

export function isMicrophoneError(code: string | null): boolean {
  // Goes by the prefix alone, so "insecure_context" does not count.
  return code?.startsWith('mic_') ?? false;
}

/** Null when the person has only cancelled the screen picker. */
export function mediaErrorCode(failure: unknown, kind: VideoKind): string | null {
  const known = classifyCaptureFailure(failure);
  if (known === 'denied') return kind === 'screen' ? null : 'cam_denied';
  if (kind === 'screen' && failureField(failure, 'name') === 'AbortError') return null;
  if (known === 'missing') return 'cam_missing';
  if (known === 'busy') return 'cam_busy';
  return kind === 'screen' ? 'screen_unavailable' : 'cam_unavailable';
}

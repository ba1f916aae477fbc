import { stopStream } from '#communications/media/devices/capture.ts';
import { logger } from '#core/kit/logger.ts';
import { voiceErrorCode } from './voice-errors.ts';

export const MIC_ANSWER_MS = 20_000;

/**
 * Has the browser ask for the microphone now, not in the moment when somebody walks up. Gives the
 * code of what is wrong, or null.
 */
export async function askMicrophone(): Promise<string | null> {
  if (!navigator.mediaDevices?.getUserMedia || (await isGranted())) return null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const noAnswer = new Promise<string>((resolve) => {
    timer = setTimeout(resolve, MIC_ANSWER_MS, 'mic_no_answer');
  });
  try {
    return await Promise.race([tryMicrophone(), noAnswer]);
  } finally {
    clearTimeout(timer);
  }
}

async function tryMicrophone(): Promise<string | null> {
  try {
    stopStream(await navigator.mediaDevices.getUserMedia({ audio: true }));
    return null;
  } catch (failure) {
    return voiceErrorCode(failure);
  }
}

async function isGranted(): Promise<boolean> {
  try {
    return (await navigator.permissions.query({ name: 'microphone' })).state === 'granted';
  } catch (failure) {
    logger.debug('This browser does not tell the microphone permission', failure);
    return false;
  }
}

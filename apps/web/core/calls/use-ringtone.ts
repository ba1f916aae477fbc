import { useEffect } from 'react';
import { playTones, type Tone } from '#core/browser/tones.ts';
import { useNotificationSound } from '#core/dashboard/notifications/notification-chime.ts';
import { logger } from '#core/kit/logger.ts';
import { isToBeQuiet } from '#core/messenger/own-quiet.ts';

const RING_EVERY_MS = 3000;
const RING: Tone[] = [0, 0.18, 0.6, 0.78].map((startsAt, index) => ({
  hertz: index % 2 === 0 ? 659 : 880,
  startsAt,
  peakGain: 0.14,
  silentAfter: 0.4,
}));

/** Rings while its component is shown, unless the person wants quiet or no notification sounds. */
export function useRingtone(): void {
  const isOn = useNotificationSound();
  useEffect(() => {
    if (!isOn || isToBeQuiet()) return;
    const shown = new AbortController();
    const { signal } = shown;
    // Every open tab shows the call, and one of them rings.
    navigator.locks
      .request('velkari.ringing', { signal }, () => ring(signal))
      .catch((failure) => signal.aborted || logger.debug('The call rang in silence', failure));
    return () => shown.abort();
  }, [isOn]);
}

function ring(signal: AbortSignal): Promise<void> {
  // Its own, so that closing it silences the ring in mid-tone.
  const audio = new AudioContext();
  playTones(audio, RING);
  const timer = setInterval(() => {
    // While the browser holds sound back, rings would pile up and then sound all at once.
    if (audio.state === 'running') playTones(audio, RING);
    else audio.resume().catch((failure) => logger.debug('The call rang in silence', failure));
  }, RING_EVERY_MS);
  return new Promise((resolve) => {
    signal.addEventListener('abort', () => {
      clearInterval(timer);
      void audio.close();
      resolve();
    });
  });
}

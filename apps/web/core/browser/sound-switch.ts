import { useSyncExternalStore } from 'react';
import { logger } from '#core/kit/logger.ts';
import { playTones, type Tone } from './tones.ts';
import { deviceStorage } from './web-storage.ts';

/** A sound that is on until someone turns it off, for all tabs of this device at once. */
export function soundSwitch(storageKey: string) {
  const changes = new EventTarget();
  const isOn = () => deviceStorage.getItem(storageKey) !== 'off';

  function subscribe(onChange: () => void) {
    const listening = new AbortController();
    changes.addEventListener('change', onChange, { signal: listening.signal });
    window.addEventListener('storage', onChange, { signal: listening.signal });
    return () => listening.abort();
  }

  return {
    isOn,
    useIsOn: () => useSyncExternalStore(subscribe, isOn),
    set(on: boolean): void {
      deviceStorage.setItem(storageKey, on ? 'on' : 'off');
      // The storage event reaches only the other tabs.
      changes.dispatchEvent(new Event('change'));
    },
    /** Every tab hears of the same news: the first one chimes for all. */
    chimeFor(newsId: string, tones: readonly Tone[]): void {
      const lastKey = `${storageKey}.last`;
      if (!isOn() || deviceStorage.getItem(lastKey) === newsId) return;
      deviceStorage.setItem(lastKey, newsId);
      void playChime(tones);
    },
  };
}

let audio: AudioContext | undefined;

/** On the page's one audio context. A browser that refuses to play is no failure. */
export async function playChime(tones: readonly Tone[]): Promise<void> {
  try {
    audio ??= new AudioContext();
    playTones(audio, tones);
    if (audio.state === 'suspended') await audio.resume();
  } catch (failure) {
    logger.debug('The browser refused a chime', failure);
  }
}

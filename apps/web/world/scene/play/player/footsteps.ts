import { playTones } from '#core/browser/tones.ts';
import { logger } from '#core/kit/logger.ts';

const STEP_TONE = { hertz: 95, peakAfter: 0, silentAfter: 0.035, endGain: 0.001 };
const FULL_VOLUME_GAIN = 0.06;
const STEP_SPACING_MS = { walking: 430, running: 280 };

/** The player's footsteps. At volume 0 no audio device is ever opened. */
export class WorldTones {
  #context: AudioContext | undefined;
  #volume = 0;
  #lastStepAt = -Infinity;

  setVolume(volume: number): void {
    this.#volume = volume;
  }

  /** Browsers start sound only in answer to a key or pointer press: call it from one. */
  unlock(): void {
    if (this.#volume <= 0) return;
    this.#context ??= new AudioContext();
    this.#context.resume().catch((failure) => logger.debug('Sound stays locked', failure));
  }

  /** May be called every frame: it keeps the rhythm itself. */
  step(running: boolean): void {
    if (this.#context?.state !== 'running' || this.#volume <= 0) return;
    const now = performance.now();
    const spacing = running ? STEP_SPACING_MS.running : STEP_SPACING_MS.walking;
    if (now - this.#lastStepAt < spacing) return;
    this.#lastStepAt = now;
    playTones(this.#context, [{ ...STEP_TONE, peakGain: this.#volume * FULL_VOLUME_GAIN }]);
  }

  dispose(): void {
    this.#context?.close().catch((failure) => logger.debug('Sound was closed already', failure));
    this.#context = undefined;
  }
}

import { voiceSessionStore } from '#assistant/voice-store.ts';
import { logger } from '#core/kit/logger.ts';

const READING_MS = 200;
const HEARD_ABOVE = 0.08;
/** Even a quiet room is louder: below it the microphone is dead. */
const SILENT_BELOW = 0.00001;
const SILENT_AFTER_MS = 8000;

/** Tells the store whether the microphone picks up sound, and whether it ever has. */
export class MicMeter {
  #peak = 0;
  #peakEver = 0;

  /** Until `signal` aborts. The call goes on without a meter that cannot be built. */
  startMicMeter(stream: MediaStream, signal: AbortSignal, onSilent: () => void): void {
    try {
      const context = new AudioContext();
      signal.addEventListener('abort', () => void context.close());
      context.resume().catch((failure) => logger.debug('The meter stays suspended', failure));
      const analyser = new AnalyserNode(context, { fftSize: 1024 });
      context.createMediaStreamSource(stream).connect(analyser);
      const frame = new Float32Array(analyser.fftSize);
      const startedAt = Date.now();
      const timer = setInterval(() => {
        analyser.getFloatTimeDomainData(frame);
        const level = frame.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
        this.#note(level, Date.now() - startedAt, onSilent);
      }, READING_MS);
      signal.addEventListener('abort', () => clearInterval(timer));
    } catch (failure) {
      logger.warn('The call has no microphone meter', failure);
    }
  }

  /** The highest level since it was last taken, 0 to 128. */
  takeLevel(): number {
    const level = Math.min(128, Math.round(this.#peak * 128));
    this.#peak = 0;
    return level;
  }

  #note(level: number, elapsedMs: number, onSilent: () => void): void {
    const { muted, hearing, notice } = voiceSessionStore.getState();
    if (!muted) {
      this.#peak = Math.max(this.#peak, level);
      this.#peakEver = Math.max(this.#peakEver, level);
    }
    const hears = !muted && level > HEARD_ABOVE;
    if (hears !== hearing) voiceSessionStore.setState({ hearing: hears });

    const isSilent = this.#peakEver < SILENT_BELOW;
    if (isSilent && !muted && !notice && elapsedMs > SILENT_AFTER_MS) {
      voiceSessionStore.setState({ notice: 'MIC_SILENT' });
      onSilent();
    }
    if (!isSilent && notice === 'MIC_SILENT') voiceSessionStore.setState({ notice: null });
  }
}

import { SoundLevel } from '#communications/media/devices/sound-level.ts';

const LISTEN_EVERY_MS = 150;
const SPEECH_LEVEL = 0.01;
/** Bridges the pauses between words. */
const QUIET_READINGS_TO_END = 7;

/** Tells when the own microphone carries speech: among peers there is no server to notice it. */
export class SpeechDetector {
  readonly #onChange: () => void;
  #listening: { track: MediaStreamTrack; stop(): void } | null = null;
  #readingsLeft = 0;

  constructor(onChange: () => void) {
    this.#onChange = onChange;
  }

  get isSpeaking(): boolean {
    return this.#readingsLeft > 0;
  }

  /** Null ends the listening. */
  listenTo(track: MediaStreamTrack | null): void {
    if (track === this.#listening?.track) return;
    this.#listening?.stop();
    this.#readingsLeft = 0;
    this.#listening = track && { track, stop: this.#start(track) };
  }

  #start(track: MediaStreamTrack): () => void {
    const level = new SoundLevel(track);
    const timer = setInterval(() => this.#take(level.read()), LISTEN_EVERY_MS);
    return () => {
      clearInterval(timer);
      level.dispose();
    };
  }

  #take(level: number): void {
    const wasSpeaking = this.isSpeaking;
    this.#readingsLeft = level >= SPEECH_LEVEL ? QUIET_READINGS_TO_END : this.#readingsLeft - 1;
    if (this.isSpeaking !== wasSpeaking) this.#onChange();
  }
}

import { tolerate } from '#communications/media/tolerate.ts';

/** About a sixth of a second of sound. */
const WINDOW_SAMPLES = 8192;

/** Tells how loud a track is. It plays nothing, and leaves the track running when disposed. */
export class SoundLevel {
  readonly #context = new AudioContext();
  readonly #analyser = new AnalyserNode(this.#context, { fftSize: WINDOW_SAMPLES });
  readonly #samples = new Float32Array(WINDOW_SAMPLES);
  // Held, because a source node that nothing refers to may be collected while it is connected.
  readonly #source: MediaStreamAudioSourceNode;

  constructor(track: MediaStreamTrack) {
    this.#source = this.#context.createMediaStreamSource(new MediaStream([track]));
    this.#source.connect(this.#analyser);
  }

  /** The root mean square of the latest sound, from 0 to 1. */
  read(): number {
    this.#analyser.getFloatTimeDomainData(this.#samples);
    const energy = this.#samples.reduce((sum, sample) => sum + sample * sample, 0);
    return Math.sqrt(energy / WINDOW_SAMPLES);
  }

  dispose(): void {
    this.#source.disconnect();
    void tolerate('Closing the level meter', this.#context.close());
  }
}

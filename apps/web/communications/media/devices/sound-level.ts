import { tolerate } from '#communications/media/tolerate.ts';

/** About a sixth of a second of sound. */
const WINDOW_SAMPLES = 8192;

/** Tells how loud a track is. It plays nothing, and leaves the track running when disposed. */
export class SoundLevel {
  readonly #context = new AudioContext();
  readonly #analyser: AnalyserNode;
  readonly #samples: Float32Array<ArrayBuffer>;
  // Held, because a source node that nothing refers to may be collected while it is connected.
  readonly #source: MediaStreamAudioSourceNode;

  constructor(track: MediaStreamTrack, windowSamples = WINDOW_SAMPLES) {
    this.#analyser = new AnalyserNode(this.#context, { fftSize: windowSamples });
    this.#samples = new Float32Array(windowSamples);
    this.#source = this.#context.createMediaStreamSource(new MediaStream([track]));
    this.#source.connect(this.#analyser);
  }

  /** The root mean square of the latest sound, from 0 to 1. */
  read(): number {
    this.#analyser.getFloatTimeDomainData(this.#samples);
    const energy = this.#samples.reduce((sum, sample) => sum + sample * sample, 0);
    return Math.sqrt(energy / this.#samples.length);
  }

  dispose(): void {
    this.#source.disconnect();
    void tolerate('Closing the level meter', this.#context.close());
  }
}

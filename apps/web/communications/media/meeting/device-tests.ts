/*
 * Provides the device check with a preview of one captured stream and a short tone for the
 * speaker. The preview keeps ownership of its stream: opening another or calling `stop` ends the
 * tracks, even while they are being shown.
 */
import { routeToSpeaker } from '#communications/media/devices/audio-output.ts';
import {
  capturePreferred,
  type InputSource,
  stopStream,
} from '#communications/media/devices/capture.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { Latest } from '#core/async/latest.ts';

const TEST_TONE = { hertz: 440, gain: 0.08, seconds: 0.35 };

/** The one stream that the device check shows. */
export class DevicePreview {
  readonly #latest = new Latest();
  #stream: MediaStream | null = null;

  async open(source: InputSource, deviceId: string): Promise<MediaStream> {
    this.stop();
    const signal = this.#latest.begin();
    const stream = new MediaStream([await capturePreferred(source, deviceId)]);
    // Another `open` or a `stop` came while the device was opening. `#stream` never held this
    // stream, so it has to be stopped here or the device would stay on.
    if (signal.aborted) {
      stopStream(stream);
      throw new Error('Preview cancelled.');
    }
    this.#stream = stream;
    return stream;
  }

  stop(): void {
    this.#latest.cancel();
    if (this.#stream) stopStream(this.#stream);
    this.#stream = null;
  }
}

export async function playTestTone(speakerId: string): Promise<void> {
  const context = new AudioContext();
  try {
    await tolerate('Choosing the speaker', routeToSpeaker(context, speakerId));
    const tone = new OscillatorNode(context, { frequency: TEST_TONE.hertz });
    tone.connect(new GainNode(context, { gain: TEST_TONE.gain })).connect(context.destination);
    tone.start();
    tone.stop(context.currentTime + TEST_TONE.seconds);
    // `stop` only schedules the end, 0.35 seconds ahead; closing the context without this wait
    // would cut the tone off.
    await new Promise((resolve) => tone.addEventListener('ended', resolve));
  } finally {
    await context.close();
  }
}

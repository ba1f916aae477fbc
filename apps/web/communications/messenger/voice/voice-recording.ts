/*
 * Takes one voice clip from the request for the microphone to a playable preview, reporting every
 * step as a RecordingState. start opens the microphone and #record runs a MediaRecorder beside a
 * timer that samples the loudness for the live bars. However the recorder ends, its onstop leads
 * to #finish, which frees the microphone, decodes the clip for its duration and waveform, and
 * reports the preview. The owner must call dispose in the end, as that frees the microphone and
 * the clip's object URL.
 */
import { stopStream } from '#communications/media/devices/capture.ts';
import { SoundLevel } from '#communications/media/devices/sound-level.ts';
import { barsOfLevels, barsOfSound, flatBars, LOWEST_BAR } from './waveform.ts';

/**
 * Five minutes; it caps the elapsed time, ends the recording and limits the stored duration.
 */
const LONGEST_MS = 300_000;
const SAMPLE_EVERY_MS = 60;
const SAMPLE_WINDOW = 1024;
const TIME_SLICE_MS = 250;
/**
 * At one sample every 60 ms, 28 bars show roughly the last 1.7 seconds.
 */
const LIVE_BARS = 28;
/**
 * In order of preference. If none is supported, the recorder is given no type and the browser
 * chooses one.
 */
const PREFERRED_TYPES = ['audio/webm;codecs=opus', 'audio/ogg;codecs=opus', 'audio/mp4'];

export interface VoiceMeta {
  durationMs: number;
  waveform: number[];
  mimeType: string;
}

export interface VoiceClip {
  blob: Blob;
  /**
   * An object URL that dispose revokes, so whoever needs the sound for longer has to keep the
   * blob.
   */
  address: string;
  meta: VoiceMeta;
}

export type RecordingState =
  | { state: 'starting' | 'recording'; elapsedMs: number; bars: number[] }
  | { state: 'processing'; elapsedMs: number }
  | { state: 'preview'; clip: VoiceClip }
  | { state: 'denied' };

export const STARTING: RecordingState = {
  state: 'starting',
  elapsedMs: 0,
  bars: flatBars(LIVE_BARS),
};

/** One clip, from asking for the microphone to its preview. It reports nothing once disposed. */
export class VoiceRecording {
  readonly #report: (state: RecordingState) => void;
  readonly #pieces: Blob[] = [];
  readonly #levels: number[] = [];
  #microphone?: MediaStream;
  #recorder?: MediaRecorder;
  #meter?: SoundLevel;
  #timer?: number;
  #address?: string;
  #startedAt = 0;
  #isDisposed = false;

  constructor(report: (state: RecordingState) => void) {
    this.#report = (state) => {
      if (!this.#isDisposed) report(state);
    };
  }

  async start(): Promise<void> {
    try {
      this.#microphone = await navigator.mediaDevices.getUserMedia({ audio: true });
      // The request cannot be withdrawn, so a microphone granted after dispose is released here
      // instead of being recorded.
      if (this.#isDisposed) this.#releaseMicrophone();
      else this.#record(this.#microphone);
    } catch {
      // Refused, missing, busy or not offered by the platform: the person is told the same.
      this.#releaseMicrophone();
      this.#report({ state: 'denied' });
    }
  }

  stop(): void {
    clearInterval(this.#timer);
    // The state check makes a second stop harmless, since MediaRecorder throws when it is stopped
    // while inactive. Stopping leads to onstop, and from there to #finish.
    if (this.#recorder?.state === 'recording') this.#recorder.stop();
  }

  dispose(): void {
    // Set before stopping, because onstop fires later and must find the flag to skip #finish.
    this.#isDisposed = true;
    this.stop();
    this.#releaseMicrophone();
    if (this.#address) URL.revokeObjectURL(this.#address);
  }

  #record(microphone: MediaStream): void {
    const preferred = PREFERRED_TYPES.find((type) => MediaRecorder.isTypeSupported(type));
    const recorder = new MediaRecorder(microphone, { mimeType: preferred });
    recorder.ondataavailable = ({ data }) => {
      if (data.size > 0) this.#pieces.push(data);
    };
    // Also when the microphone is unplugged: what was said until then is kept.
    recorder.onstop = () => {
      // The type the recorder really produced comes before the one asked for. Parameters are then
      // cut off: 'audio/webm;codecs=opus' becomes 'audio/webm'.
      const type = this.#pieces[0]?.type || recorder.mimeType || preferred;
      if (!this.#isDisposed)
        void this.#finish(type?.split(';')[0]?.trim().toLowerCase() || 'audio/webm');
    };
    this.#recorder = recorder;
    this.#meter = meterOf(microphone);
    recorder.start(TIME_SLICE_MS);
    this.#startedAt = performance.now();
    // Not by animation frames: a hidden window gets none, and would record without end.
    this.#timer = window.setInterval(() => this.#sample(), SAMPLE_EVERY_MS);
    this.#sample();
  }

  #sample(): void {
    // Readings are tripled and capped at 1. A reading of 0.2 becomes 0.6, which is drawn as 4 +
    // 0.6 * 96, rounded to 62.
    if (this.#meter) this.#levels.push(Math.min(1, this.#meter.read() * 3));
    const latest = this.#levels
      .slice(-LIVE_BARS)
      .map((level) => Math.round(LOWEST_BAR + level * (100 - LOWEST_BAR)));
    // Flat bars fill the left until there are 28 samples, so the newest is at the right end.
    const bars = [...flatBars(LIVE_BARS - latest.length), ...latest];
    const elapsedMs = this.#elapsedMs();
    this.#report({ state: 'recording', elapsedMs, bars });
    // Equality is enough, because #elapsedMs never returns more than LONGEST_MS.
    if (elapsedMs === LONGEST_MS) this.stop();
  }

  async #finish(mimeType: string): Promise<void> {
    // Read before the analysis, so that the time spent decoding is not counted.
    const elapsedMs = this.#elapsedMs();
    this.#releaseMicrophone();
    this.#report({ state: 'processing', elapsedMs });
    const blob = new Blob(this.#pieces, { type: mimeType });
    const analysed = await analyseVoiceClip(blob);
    // Checked again after the wait: an object URL made after dispose would never be revoked.
    if (this.#isDisposed) return;
    // A decoded duration of 0 also falls back to the measured time, hence || and not ??.
    const durationMs = Math.min(LONGEST_MS, analysed?.durationMs || elapsedMs);
    const waveform = analysed?.waveform ?? barsOfLevels(this.#levels);
    this.#address = URL.createObjectURL(blob);
    const clip = { blob, address: this.#address, meta: { durationMs, waveform, mimeType } };
    this.#report({ state: 'preview', clip });
  }

  #elapsedMs(): number {
    return Math.min(LONGEST_MS, Math.round(performance.now() - this.#startedAt));
  }

  #releaseMicrophone(): void {
    // Needed here too, as the recorder can end without stop() being called, and a timer left
    // running would report 'recording' over the later states.
    clearInterval(this.#timer);
    this.#meter?.dispose();
    this.#meter = undefined;
    if (this.#microphone) stopStream(this.#microphone);
  }
}

/** Null when the platform cannot decode it. */
async function analyseVoiceClip(blob: Blob): Promise<Omit<VoiceMeta, 'mimeType'> | null> {
  try {
    // Used for decoding alone and never rendered, so its single channel and single frame do not
    // limit the result; decodeAudioData only takes the sample rate from it.
    const decoder = new OfflineAudioContext(1, 1, 44_100);
    const sound = await decoder.decodeAudioData(await blob.arrayBuffer());
    const channels = Array.from({ length: sound.numberOfChannels }, (_, index) =>
      sound.getChannelData(index),
    );
    return { durationMs: Math.round(sound.duration * 1000), waveform: barsOfSound(channels) };
  } catch {
    return null;
  }
}

function meterOf(microphone: MediaStream): SoundLevel | undefined {
  const [track] = microphone.getAudioTracks();
  try {
    return track && new SoundLevel(track, SAMPLE_WINDOW);
  } catch {
    return undefined; // the recording goes on without live levels
  }
}

/** One sine wave that is struck and fades. Times are seconds. */
export interface Tone {
  hertz: number;
  peakGain: number;
  startsAt?: number;
  peakAfter?: number;
  silentAfter: number;
  /** What counts as silent; above zero. */
  endGain?: number;
  stopsAfter?: number;
}

/** An exponential ramp cannot begin or end at zero. */
const SILENCE = 0.0001;

/** Schedules the tones from now on; their nodes are released when they have sounded. */
export function playTones(context: BaseAudioContext, tones: readonly Tone[]): void {
  for (const tone of tones) {
    const { hertz, peakGain, startsAt = 0, peakAfter = 0.01, silentAfter } = tone;
    const start = context.currentTime + startsAt;
    const oscillator = new OscillatorNode(context, { frequency: hertz });
    const envelope = new GainNode(context, { gain: SILENCE });
    envelope.gain
      .setValueAtTime(SILENCE, start)
      .exponentialRampToValueAtTime(Math.max(peakGain, SILENCE), start + peakAfter)
      .exponentialRampToValueAtTime(tone.endGain ?? SILENCE, start + silentAfter);
    oscillator.connect(envelope).connect(context.destination);
    oscillator.onended = () => envelope.disconnect();
    oscillator.start(start);
    oscillator.stop(start + (tone.stopsAfter ?? silentAfter));
  }
}

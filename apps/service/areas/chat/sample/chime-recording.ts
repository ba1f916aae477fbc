/**
 * Builds a short recording in memory: one fading sine tone per pitch, as 8-bit samples behind a
 * WAV header, with its duration and waveform.
 */
const SAMPLE_RATE = 8000;
const NOTE_MS = 450;
const WAVEFORM_VALUES = 40;

/** A real recording, of fading notes, with what a voice message says about itself. */
export function chimeRecording(...pitches: number[]) {
  // 8000 × 450 / 1000 gives 3600 samples for a note.
  const perNote = (SAMPLE_RATE * NOTE_MS) / 1000;
  const length = perNote * pitches.length;
  // Falls from 1 at the start of a note to about 0.05 at its end, then starts over.
  const loudnessAt = (index: number) => Math.exp((-3 * (index % perNote)) / perNote);
  const sound = Uint8Array.from({ length }, (_, index) => {
    const pitch = pitches[Math.floor(index / perNote)] ?? 0;
    // Unsigned 8-bit sound has its silence at 128. A swing of 70 stays between 58 and 198, within
    // a byte.
    return 128 + 70 * loudnessAt(index) * Math.sin((2 * Math.PI * pitch * index) / SAMPLE_RATE);
  });
  const waveform = Array.from({ length: WAVEFORM_VALUES }, (_, step) =>
    Math.round(90 * loudnessAt((step * length) / WAVEFORM_VALUES)),
  );
  const content = Buffer.concat([waveHeader(length), sound]);
  return { content, voice: { voice: true, durationMs: NOTE_MS * pitches.length, waveform } };
}

/** One channel, one byte for each sample. */
function waveHeader(length: number): Buffer {
  // The dots hold places for the numbers written below, at fixed offsets.
  const header = Buffer.from('RIFF....WAVEfmt \x10\0\0\0\x01\0\x01\0........\x01\0\x08\0data....');
  // The size leaves out the first 8 of the header's 44 bytes, hence 36.
  header.writeUInt32LE(36 + length, 4);
  header.writeUInt32LE(SAMPLE_RATE, 24);
  // Bytes per second equal samples per second, as a sample is one byte.
  header.writeUInt32LE(SAMPLE_RATE, 28);
  header.writeUInt32LE(length, 40);
  return header;
}

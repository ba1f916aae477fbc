const SAMPLES_PER_SECOND = 8000;
const LONGEST_MS = 10_000;
const HEADER_BYTES = 44;
const SILENT = 128;

/** A WAV file that plays: no sound passes through this service, so there is none to keep. */
export function silence(durationMs: number): Buffer {
  const samples = Math.ceil(Math.min(durationMs, LONGEST_MS) / 1000) * SAMPLES_PER_SECOND;
  const file = Buffer.alloc(HEADER_BYTES + samples, SILENT);
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16); // length of the format
  file.writeUInt16LE(1, 20); // uncompressed
  file.writeUInt16LE(1, 22); // channels
  file.writeUInt32LE(SAMPLES_PER_SECOND, 24);
  file.writeUInt32LE(SAMPLES_PER_SECOND, 28); // bytes a second
  file.writeUInt16LE(1, 32); // bytes a sample
  file.writeUInt16LE(8, 34); // bits a sample
  file.write('data', 36);
  file.writeUInt32LE(samples, 40);
  return file;
}

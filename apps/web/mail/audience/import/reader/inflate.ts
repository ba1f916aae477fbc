import { ImportError } from './import-error.ts';

/** Far above any sheet that a browser could hold. A small file that unpacks to more is a trap. */
const MAX_UNPACKED_BYTES = 256 * 1024 * 1024;

/** Raw DEFLATE, without a wrapper around it. */
export async function inflateRaw(packed: Uint8Array): Promise<Uint8Array> {
  const stream = new Blob([packed as BlobPart])
    .stream()
    .pipeThrough(new DecompressionStream('deflate-raw'));
  const chunks: BlobPart[] = [];
  let size = 0;
  for (const reader = stream.getReader(); ; ) {
    const { value, done } = await reader.read();
    if (done) return new Uint8Array(await new Blob(chunks).arrayBuffer());
    size += value.length;
    if (size > MAX_UNPACKED_BYTES) {
      await reader.cancel();
      throw new ImportError('IMPORT_UNREADABLE');
    }
    chunks.push(value);
  }
}

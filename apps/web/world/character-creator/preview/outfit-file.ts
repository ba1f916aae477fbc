const LARGEST_FILE_BYTES = 64 * 1024 * 1024;
const SMALLEST_FILE_BYTES = 28;
const LARGEST_JSON_BYTES = 4 * 1024 * 1024;
/** The letters "glTF". */
const MAGIC = 0x46546c67;
const JSON_LENGTH_AT = 12;
const JSON_AT = 20;

interface ModelDescription {
  buffers?: { uri?: string }[];
  images?: { uri?: string }[];
  extensionsRequired?: string[];
}

/** Throws unless the file is a binary glTF of a bearable size, with the expected digest if any. */
export async function readOutfitFile(file: Blob, expectedDigest: string | null) {
  if (file.size > LARGEST_FILE_BYTES) throw new Error('Maximum outfit size is 64 MiB.');
  const bytes = await file.arrayBuffer();
  if (bytes.byteLength < SMALLEST_FILE_BYTES || wordAt(bytes, 0) !== MAGIC) {
    throw new Error('Invalid GLB.');
  }
  const hash = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));
  const digest = Array.from(hash, (byte) => byte.toString(16).padStart(2, '0')).join('');
  if (expectedDigest && expectedDigest !== digest) {
    throw new Error('SHA256 mismatch: choose the selected version');
  }
  return { bytes, digest };
}

/** Throws for a model whose loading would fetch something: an address in it, or a decoder. */
export function checkSelfContained(bytes: ArrayBuffer): void {
  const length = wordAt(bytes, JSON_LENGTH_AT);
  if (length > LARGEST_JSON_BYTES || JSON_AT + length > bytes.byteLength) {
    throw new Error('Invalid GLB JSON.');
  }
  const json = new TextDecoder().decode(new Uint8Array(bytes, JSON_AT, length));
  const { buffers = [], images = [], extensionsRequired = [] }: ModelDescription = JSON.parse(json);
  if ([...buffers, ...images].some(({ uri }) => uri) || extensionsRequired.length > 0) {
    throw new Error('Use embedded, uncompressed GLB resources.');
  }
}

function wordAt(bytes: ArrayBuffer, offset: number): number {
  return new DataView(bytes).getUint32(offset, true);
}

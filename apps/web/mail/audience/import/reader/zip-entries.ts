/*
 * Reads a zip archive held in memory. It looks for the end record from the back, walks the
 * directory that this record points to, and maps each name to a function that unpacks the entry.
 * The walk itself unpacks nothing, and no result is kept, so a second call unpacks again.
 */
import { ImportError } from './import-error.ts';
import { inflateRaw } from './inflate.ts';

const END_SIGNATURE = 0x06054b50;
const END_LENGTH = 22;
const MAX_COMMENT_LENGTH = 0xffff;
const HEADER_SIGNATURE = 0x02014b50;
const HEADER_LENGTH = 46;
const LOCAL_HEADER_LENGTH = 30;
const STORED = 0;
const DEFLATED = 8;

export type ZipEntries = ReadonlyMap<string, () => Promise<string>>;

/** The texts in an archive by their names. Each is unpacked only when it is asked for. */
export function readZipEntries(bytes: Uint8Array): ZipEntries {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const end = findEnd(view);
  const entries = new Map<string, () => Promise<string>>();
  // Zip writes its numbers with the low byte first, hence the true in these reads.
  let at = view.getUint32(end + 16, true);
  for (let left = view.getUint16(end + 10, true); left > 0; left--) {
    if (view.getUint32(at, true) !== HEADER_SIGNATURE) throw new ImportError('IMPORT_UNREADABLE');
    const nameLength = view.getUint16(at + 28, true);
    const extraLength = view.getUint16(at + 30, true);
    const commentLength = view.getUint16(at + 32, true);
    // A constant for each turn: a closure over at would see where the walk ended.
    const entryAt = at;
    const nameAt = at + HEADER_LENGTH;
    const name = decode(bytes.subarray(nameAt, nameAt + nameLength));
    entries.set(name, () => unpack(view, entryAt));
    at = nameAt + nameLength + extraLength + commentLength;
  }
  return entries;
}

/** The archive's last record, which only a comment may follow. */
function findEnd(view: DataView): number {
  // Negative for fewer than 22 bytes; the loop then never runs and the archive is refused.
  const last = view.byteLength - END_LENGTH;
  for (let at = last; at >= Math.max(0, last - MAX_COMMENT_LENGTH); at--) {
    if (view.getUint32(at, true) === END_SIGNATURE) return at;
  }
  throw new ImportError('IMPORT_UNREADABLE');
}

/** The size comes from the directory: programs that write as they go leave it out of the header. */
async function unpack(view: DataView, entryAt: number): Promise<string> {
  const method = view.getUint16(entryAt + 10, true);
  const size = view.getUint32(entryAt + 20, true);
  const headerAt = view.getUint32(entryAt + 42, true);
  // The local header has its own name and extra lengths, which may differ from the directory's, so
  // the data's start is worked out from these.
  const nameLength = view.getUint16(headerAt + 26, true);
  const extraLength = view.getUint16(headerAt + 28, true);
  const start = headerAt + LOCAL_HEADER_LENGTH + nameLength + extraLength;
  // A window on the same memory, not a copy. Offsets count from the view's start, so its own
  // offset in the buffer is added.
  const packed = new Uint8Array(view.buffer, view.byteOffset + start, size);
  if (method === STORED) return decode(packed);
  if (method === DEFLATED) return decode(await inflateRaw(packed));
  throw new ImportError('IMPORT_UNREADABLE');
}

function decode(bytes: Uint8Array): string {
  return new TextDecoder().decode(bytes);
}

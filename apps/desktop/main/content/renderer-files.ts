/*
 * Turns a URL path into a file below one directory and answers with its bytes and a content type
 * chosen by extension. A path is first decoded and checked as text, then resolved on the disk, and
 * a failure at either stage ends as null rather than an exception. Files read with `keep` stay in
 * memory under their real path, up to a shared byte limit.
 */
import { readFile, realpath } from 'node:fs/promises';
import { extname, isAbsolute, join, posix, relative } from 'node:path';

const MEMORY_LIMIT = 96 * 1024 * 1024;

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
  '.ico': 'image/x-icon',
  '.ktx2': 'image/ktx2',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.ttf': 'font/ttf',
  '.glb': 'model/gltf-binary',
  '.gltf': 'model/gltf+json',
  '.wasm': 'application/wasm',
  '.pdf': 'application/pdf',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.wav': 'audio/wav',
  '.mp4': 'video/mp4',
  '.webm': 'video/webm',
};

/** The file that a URL path names inside the directory; null for whatever could lead out. */
function resolveLocal(directory: string, urlPath: string): string | null {
  const decoded = decodePath(urlPath);
  if (decoded === null || decoded.includes('\0') || decoded.includes('\\')) return null;
  // Decoding comes first, so that "%2e%2e" is seen as "..": "/a/%2e%2e/b.js" becomes "/b.js" here.
  const path = posix.normalize(decoded);
  if (!path.startsWith('/') || path.split('/').includes('..')) return null;
  const file = join(directory, path);
  const inside = relative(directory, file);
  return inside.startsWith('..') || isAbsolute(inside) ? null : file;
}

function decodePath(urlPath: string): string | null {
  try {
    return decodeURIComponent(urlPath);
  } catch {
    return null; // broken percent signs
  }
}

/** The web application's files that ship with the desktop application. */
export class RendererFiles {
  readonly #directory: string;
  readonly #kept = new Map<string, Buffer<ArrayBuffer>>();
  #keptBytes = 0;

  constructor(directory: string) {
    this.#directory = directory;
  }

  /** Null when there is no such file. With `keep`, it is read from the disk only once. */
  async respond(urlPath: string, headers: Record<string, string>, { keep = false } = {}) {
    const file = resolveLocal(this.#directory, urlPath);
    const bytes = file && (await this.#read(file, keep).catch(() => null));
    // An empty file still gets its answer, because a buffer of length 0 is truthy. A directory
    // fails in `readFile` and ends here as null.
    if (!file || !bytes) return null;
    return new Response(bytes, {
      headers: {
        'content-type': TYPES[extname(file).toLowerCase()] ?? 'application/octet-stream',
        'content-length': String(bytes.length),
        ...headers,
      },
    });
  }

  async #read(file: string, keep: boolean): Promise<Buffer<ArrayBuffer>> {
    const realFile = await realpath(file);
    const bytes = this.#kept.get(realFile) ?? (await readFile(realFile));
    // Asked again after the awaits: two simultaneous reads of one file would otherwise both add to
    // `#keptBytes`. Nothing is evicted, so a file that would pass the limit is served but read
    // anew next time.
    if (keep && !this.#kept.has(realFile) && this.#keptBytes + bytes.length <= MEMORY_LIMIT) {
      this.#kept.set(realFile, bytes);
      this.#keptBytes += bytes.length;
    }
    return bytes;
  }
}

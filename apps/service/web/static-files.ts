/*
 * Answers GET and HEAD requests from two folders, the built application first and the public files
 * second, and falls back to the application's page for routes. Each file found gets a tag made of
 * its size and modification time. That tag answers conditional requests and also tells whether the
 * gzipped bytes and fingerprints kept in memory still belong to the file.
 */
import { readFile, stat } from 'node:fs/promises';
import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http';
import { extname, join, sep } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { getMimeType } from 'hono/utils/mime';
import { fingerprintOf } from './fingerprint.ts';

const COMPRESSIBLE = new Set(['.html', '.js', '.css', '.json', '.svg', '.glb', '.glbs', '.light']);
/** Files in the bundle carry a hash of their content in their names. */
const BUNDLE_PREFIX = '/bundle/';

interface Folders {
  built: string;
  publicFiles: string;
}

interface FoundFile {
  path: string;
  etag: string;
}

/**
 * Serves the built web application and the public files. A route gets the application's page; a
 * missing file gets 404, because loaders would choke on a page in place of a model.
 */
export function serveStaticFiles({ built, publicFiles }: Folders): RequestListener {
  // Both maps hold one entry per path, replaced once the file's tag changes, so old versions don't
  // pile up.
  const compressed = new Map<string, { etag: string; bytes: Buffer }>();
  const fingerprints = new Map<string, { etag: string; fingerprint: string }>();

  async function compress({ path, etag }: FoundFile): Promise<Buffer> {
    const known = compressed.get(path);
    if (known?.etag === etag) return known.bytes;
    const bytes = await promisify(gzip)(await readFile(path));
    compressed.set(path, { etag, bytes });
    return bytes;
  }

  /** A page of another build asks for other content, and must not keep this under its name. */
  async function isNamedByContent(url: string, { path, etag }: FoundFile): Promise<boolean> {
    if (url.startsWith(BUNDLE_PREFIX)) return true;
    // Only "?v=" directly behind the path counts: "/chair.glb?v=abc" names "abc", while
    // "/chair.glb?x=1&v=abc" names nothing and gets the short cache time.
    const [, named] = url.split('?v=');
    if (!named) return false;
    if (fingerprints.get(path)?.etag !== etag) {
      fingerprints.set(path, { etag, fingerprint: await fingerprintOf(path) });
    }
    return fingerprints.get(path)?.fingerprint === named;
  }

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    if (request.method !== 'GET' && request.method !== 'HEAD') return refuse(response, 405);
    const path = decodedPath(request.url ?? '/');
    if (path === null) return refuse(response, 400);
    // The order decides: a built file hides a public one of the same path, and the page comes
    // last, so it never replaces a file that exists.
    const file =
      (await findFile(built, path)) ??
      (await findFile(publicFiles, path)) ??
      (isRoute(request, path) ? await findFile(built, '/index.html') : null);
    if (!file) return refuse(response, 404);

    const isLasting = await isNamedByContent(request.url ?? '/', file);
    response.setHeader('etag', file.etag);
    response.setHeader('vary', 'accept-encoding');
    response.setHeader('cache-control', cacheControl(path, file, isLasting));
    // The headers set above go out with the 304 too. The comparison is exact, so a header that
    // lists several tags gets the whole file.
    if (request.headers['if-none-match'] === file.etag) return void response.writeHead(304).end();

    const isCompressed =
      COMPRESSIBLE.has(extname(file.path)) && request.headers['accept-encoding']?.includes('gzip');
    const bytes = await (isCompressed ? compress(file) : readFile(file.path));
    if (isCompressed) response.setHeader('content-encoding', 'gzip');
    response.setHeader('content-type', getMimeType(file.path) ?? 'application/octet-stream');
    response.setHeader('content-length', bytes.length);
    response.setHeader('x-content-type-options', 'nosniff');
    response.end(bytes);
  }

  // Also catches a file that vanishes between being found and being read; otherwise the rejection
  // would go unhandled and the request unanswered.
  return (request, response) =>
    answer(request, response).catch((failure) => {
      console.error(`Could not serve ${request.url}:`, failure);
      refuse(response, 500);
    });
}

function decodedPath(url: string): string | null {
  try {
    return decodeURIComponent(url.split('?')[0] ?? '/');
  } catch {
    return null; // broken percent signs
  }
}

async function findFile(folder: string, urlPath: string): Promise<FoundFile | null> {
  const path = join(folder, urlPath);
  const isHidden = urlPath.includes('/.');
  // The separator matters: without it, a sibling such as "public-old" would pass as lying inside
  // "public".
  if (isHidden || !path.startsWith(folder + sep)) return null;
  const facts = await stat(path).catch(() => null);
  if (!facts?.isFile()) return null;
  // Weak, since the same tag stands for the plain and the gzipped bytes.
  return { path, etag: `W/"${facts.size.toString(36)}-${Math.floor(facts.mtimeMs).toString(36)}"` };
}

/**
 * "/sample/hq" has no extension and counts as a route. "/missing.glb" counts as one only if the
 * request accepts HTML, as a browser's navigation does.
 */
function isRoute(request: IncomingMessage, path: string): boolean {
  return extname(path) === '' || (request.headers.accept?.includes('text/html') ?? false);
}

function cacheControl(urlPath: string, file: FoundFile, isLasting: boolean): string {
  // Must come before the lasting case: a route below "/bundle/" falls back to index.html, and that
  // page must not be cached for good.
  if (file.path.endsWith('.html') || urlPath === '/sw.js') return 'no-cache';
  if (isLasting) return 'public, max-age=31536000, immutable';
  return 'public, max-age=300';
}

/**
 * The no-store given here replaces any cache-control set earlier, so a file that is missing now is
 * asked for again later.
 */
function refuse(response: ServerResponse, status: number): void {
  response.writeHead(status, { 'cache-control': 'no-store' }).end();
}

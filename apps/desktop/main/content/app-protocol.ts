import { DESKTOP_APP_ORIGIN } from '#contracts/desktop/desktop.ts';
import type { BuildTarget } from '#desktop/main/build-target.ts';
import type { Log } from '#desktop/main/log.ts';
import type { PageHost } from '#desktop/runtime/runtime.ts';
import type { AssetCache } from './asset-cache.ts';
import { contentSecurityPolicy } from './content-security-policy.ts';
import { plainAnswer } from './plain-answer.ts';
import { RendererFiles } from './renderer-files.ts';

export const APP_SCHEME = 'app';
const APP_HOST = 'velkari';

const API = /^\/api(?:\/|$)/;
const CACHEABLE_API = /^\/api\/v1\/product\/content\/(?:public|assets)\//;
const REMOTE_CONTENT =
  /^\/(?:assets\/(?:models|packs|thumbnails)|characters|worlds|textures|brand|fonts)\//;
const FILE_ENDING = /\.[a-z0-9]{1,8}$/i;
/** The build names these files after their content, so they never change. */
const HASHED_ASSET = /^\/bundle\/.*-[\w-]{8,}\./;

interface Parts {
  rendererDir: string;
  target: BuildTarget;
  cache: AssetCache;
  forward(request: Request, url: URL): Promise<Response>;
  log: Log;
}

/** Answers all that the page asks of its own origin. A file that we ship wins over the cache. */
export function installAppProtocol(pages: PageHost, parts: Parts): void {
  const { rendererDir, target, cache, forward, log } = parts;
  const files = new RendererFiles(rendererDir);
  // On every file, not only on routes: "/index.html" or a picture can be opened as a page too.
  const safetyHeaders = {
    'content-security-policy': contentSecurityPolicy(target),
    'x-content-type-options': 'nosniff',
    'referrer-policy': 'no-referrer',
    'permissions-policy': 'geolocation=(), usb=(), serial=(), hid=(), midi=()',
  };

  function shippedFile(path: string): Promise<Response | null> {
    const keep = HASHED_ASSET.test(path);
    const caching = keep ? 'public, max-age=31536000, immutable' : 'no-cache';
    return files.respond(path, { ...safetyHeaders, 'cache-control': caching }, { keep });
  }

  const cachedFile = async ({ pathname, search }: URL) =>
    asData(await cache.get(pathname + search));

  async function findContent(url: URL): Promise<Response | null> {
    const isRoute = !FILE_ENDING.test(url.pathname);
    const shipped = isRoute ? null : await shippedFile(url.pathname);
    if (shipped) return shipped;
    if (REMOTE_CONTENT.test(url.pathname)) return cachedFile(url);
    return isRoute ? shippedFile('/index.html') : null;
  }

  pages.serve(async (request) => {
    const { method } = request;
    const url = URL.parse(request.url);
    if (!url) return plainAnswer(400, 'Bad request');
    if (url.host !== APP_HOST) return plainAnswer(404, 'Not found');
    if (method === 'GET' && CACHEABLE_API.test(url.pathname)) return cachedFile(url);
    if (API.test(url.pathname)) return asData(await forward(request, url));
    if (method !== 'GET' && method !== 'HEAD') return plainAnswer(405, 'Method not allowed');
    return (await findContent(url)) ?? plainAnswer(404, 'Not found');
  });
  log.info('protocol', 'app protocol ready', { origin: DESKTOP_APP_ORIGIN, remote: target.remote });
}

/** Only what we ship may run as our origin, beside the bridge: not even the service's own pages. */
function asData({ body, status, statusText, headers: given }: Response): Response {
  const headers = new Headers(given);
  headers.append('content-security-policy', 'sandbox');
  headers.set('x-content-type-options', 'nosniff');
  return new Response(body, { status, statusText, headers });
}

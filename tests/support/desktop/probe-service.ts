/*
 * Puts itself in front of a running server's request listener. A request is noted first, then
 * dropped if `switches.isOffline` is set, answered here if its path is a probe's, or passed to the
 * listener that was there before. The returned object lets a test flip the switch, read the notes
 * and take hold of open streams.
 */
import { createHash } from 'node:crypto';
import { EventEmitter, once } from 'node:events';
import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http';
import { buffer } from 'node:stream/consumers';
import { gzipSync } from 'node:zlib';
import type { RunningApp } from '#tests/support/app.ts';

const PROBES = '/api/probe/';

/** Adds answers that the local service has no use for, but that the way to the page must carry. */
export function addProbes({ httpServer }: RunningApp) {
  const streams = new EventEmitter<{ opened: [ServerResponse] }>();
  const switches = { isOffline: false };
  const requested: string[] = [];

  async function probe(request: IncomingMessage, response: ServerResponse): Promise<void> {
    // The whole rest of the URL is compared, so `/api/probe/gzip?a` is no `gzip` and gets the
    // redirect.
    switch (request.url?.slice(PROBES.length)) {
      case 'gzip': {
        const bytes = gzipSync('squeezed '.repeat(500));
        const headers = { 'content-encoding': 'gzip', 'content-length': bytes.length };
        return void response.writeHead(200, headers).end(bytes);
      }
      case 'upload': {
        const digest = createHash('sha256').update(await buffer(request));
        return void response.end(digest.digest('hex'));
      }
      case 'stream':
        response.writeHead(200, { 'content-type': 'text/event-stream' }).flushHeaders();
        // The response stays open and goes to whoever awaits `nextStream`.
        return void streams.emit('opened', response);
      default:
        response.writeHead(302, { location: 'https://redirected.example/' }).end();
    }
  }

  // Taken before the removal below, which would leave nothing to pass on to.
  const [service] = httpServer.listeners('request') as RequestListener[];
  httpServer.removeAllListeners('request').on('request', (request, response) => {
    requested.push(request.url ?? '');
    if (switches.isOffline) response.destroy();
    else if (request.url?.startsWith(PROBES)) void probe(request, response);
    else service?.(request, response);
  });
  return {
    switches,
    requested,
    // Hears of later streams only, so call it before the page asks for one.
    nextStream: async (): Promise<ServerResponse> => (await once(streams, 'opened'))[0],
  };
}

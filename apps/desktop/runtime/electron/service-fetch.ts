import type { Readable } from 'node:stream';
import { type ClientRequest, type IncomingMessage, net, session } from 'electron';
import { type ServiceFetch, type ServiceRequest, WITHOUT_BODY } from '#desktop/runtime/runtime.ts';

const CHUNKS_AHEAD = 16;

/** Electron's types leave out that an answer is a readable stream. */
type Incoming = IncomingMessage & Pick<Readable, 'pause' | 'resume'>;

/** Over `net.request`, because Electron's `fetch` rejects where it should hand a redirect over. */
export const serviceFetch: ServiceFetch = (url, { method, headers, body, redirect, signal }) =>
  new Promise((resolve, reject) => {
    signal?.throwIfAborted();
    const request = net.request({
      url,
      method,
      redirect,
      headers: Object.fromEntries(headers),
      session: session.fromPartition('velkari-api', { cache: false }),
      credentials: 'omit',
      bypassCustomProtocolHandlers: true,
    });
    const fail = (reason: unknown) => {
      reject(reason);
      request.abort();
    };
    signal?.addEventListener('abort', () => fail(signal.reason));
    request.on('error', reject);
    request.on('redirect', (status, _method, _location, received) => {
      // Once somebody listens, a redirect that is not followed from within this event is cancelled.
      if (redirect === 'follow') return request.followRedirect();
      resolve(new Response(null, { status, headers: toHeaders(received) }));
      request.abort();
    });
    request.on('response', (incoming) => {
      try {
        resolve(toResponse(incoming as Incoming, request, signal));
      } catch (failure) {
        fail(failure); // A status or header that `Response` does not accept.
      }
    });
    writeBody(request, body).catch(fail);
  });

async function writeBody(request: ClientRequest, body: ServiceRequest['body']): Promise<void> {
  if (!(body instanceof ReadableStream)) return void request.end(body);
  request.chunkedEncoding = true;
  for await (const chunk of body) {
    await new Promise<void>((written) => request.write(Buffer.from(chunk), undefined, written));
  }
  request.end();
}

function toResponse(incoming: Incoming, request: ClientRequest, signal?: AbortSignal): Response {
  const { statusCode: status, statusMessage: statusText } = incoming;
  // A stream that has failed or was cancelled throws at whatever still arrives for it.
  let isOpen = true;
  const source: UnderlyingDefaultSource<Uint8Array> = {
    start(controller) {
      const fail = (failure: unknown) => {
        isOpen = false;
        controller.error(failure);
      };
      incoming.on('data', (chunk) => {
        if (!isOpen) return;
        controller.enqueue(chunk);
        if ((controller.desiredSize ?? 0) <= 0) incoming.pause();
      });
      incoming.on('end', () => isOpen && controller.close());
      incoming.on('error', fail);
      // An aborted request tells its answer nothing, whatever the types promise.
      signal?.addEventListener('abort', () => fail(signal.reason));
    },
    pull: () => void incoming.resume(),
    // The only sign that the page has given a request up.
    cancel() {
      isOpen = false;
      request.abort();
    },
  };
  const body = new ReadableStream(source, { highWaterMark: CHUNKS_AHEAD });
  const headers = toHeaders(incoming.headers);
  return new Response(WITHOUT_BODY.includes(status) ? null : body, { status, statusText, headers });
}

function toHeaders(received: Record<string, string | string[]>): Headers {
  const headers = new Headers();
  for (const [name, values] of Object.entries(received)) {
    for (const value of [values].flat()) headers.append(name, value);
  }
  return headers;
}

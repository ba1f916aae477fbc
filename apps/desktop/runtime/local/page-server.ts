import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { pipeline } from 'node:stream/promises';
import { LOCAL_HOST, LOCAL_ORIGIN, toShellUrl } from './addresses.ts';

/** A request on a custom scheme has none of these. */
const NOT_PASSED = ['cookie', 'content-length', 'accept-encoding'];

export type PageServer = Awaited<ReturnType<typeof startPageServer>>;

/**
 * Stands in for the custom scheme. The port would act for the signed-in person for any program
 * that finds it, so it answers only the browser that was given the `pass` as a cookie.
 */
export async function startPageServer(answer: (request: Request) => Promise<Response>) {
  const pass = { name: 'velkari-window', value: randomBytes(32).toString('base64url') };
  const isOurWindow = ({ headers }: IncomingMessage) =>
    headers.host === LOCAL_HOST &&
    headers.cookie?.split('; ').includes(`${pass.name}=${pass.value}`);

  const server = createServer(async (incoming, outgoing) => {
    // With a body, because the window's very first load gets this and would show an error page.
    if (!isOurWindow(incoming)) return void outgoing.writeHead(403).end(' ');
    try {
      await send(await answer(toRequest(incoming, outgoing)), outgoing);
    } catch {
      outgoing.destroy(); // To the page it is a network error, as on the real runtime.
    }
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  return {
    port: (server.address() as AddressInfo).port,
    pass,
    close() {
      server.close();
      server.closeAllConnections();
    },
  };
}

function toRequest(incoming: IncomingMessage, outgoing: ServerResponse): Request {
  const headers = new Headers();
  for (const [name, value] of Object.entries(incoming.headers)) {
    if (!NOT_PASSED.includes(name)) headers.set(name, String(value));
  }
  const givenUp = new AbortController();
  outgoing.once('close', () => outgoing.writableEnded || givenUp.abort());
  const hasBody = Number(incoming.headers['content-length']) > 0;
  const init = {
    method: incoming.method,
    headers,
    body: hasBody ? streamOf(incoming) : null,
    duplex: 'half',
    signal: givenUp.signal,
  };
  return new Request(toShellUrl(LOCAL_ORIGIN + incoming.url), init);
}

function streamOf(incoming: IncomingMessage): ReadableStream<Uint8Array> {
  const chunks = incoming[Symbol.asyncIterator]();
  return new ReadableStream({
    async pull(controller) {
      const { done, value } = await chunks.next();
      if (done) controller.close();
      else controller.enqueue(value);
    },
  });
}

async function send({ status, headers, body }: Response, outgoing: ServerResponse): Promise<void> {
  outgoing.writeHead(status, [...headers].flat());
  // An event stream's headers must not wait for its first event.
  outgoing.flushHeaders();
  if (body) await pipeline(body, outgoing);
  else outgoing.end();
}

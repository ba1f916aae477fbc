/*
 * Puts the service behind two HTTP servers on the loopback address. The first divides requests by
 * path between the service and `serveWeb`, and the second passes its requests to the service under
 * another origin; both answer 421 to a host they do not accept. Starting takes the ports, locks
 * the data directory, creates the service and only then attaches the request handlers. Closing
 * stops both servers, disposes of the service and releases the lock last.
 */
import { once } from 'node:events';
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';
import { join } from 'node:path';
import { getRequestListener } from '@hono/node-server';
import type { Clock } from './frame/clock.ts';
import { isServicePath } from './frame/pipeline/router.ts';
import type { Border } from './frame/route.ts';
import { createService, type Service } from './service.ts';
import { lockData } from './store/data-lock.ts';
import { isOwnHost } from './web/hosts.ts';
import { framingRule, type PageSurroundings, pagePolicy } from './web/page-policy.ts';

const LOOPBACK = '127.0.0.1';
const DATA_FILE = 'service.sqlite';

/**
 * `secondOrigin` is left out because it is known only once the second server has its port.
 */
export interface ServerOptions extends Omit<PageSurroundings, 'secondOrigin'> {
  /** 0 takes a free one. */
  port: number;
  dataDirectory: string;
  samplePassword: string;
  clock?: Clock | undefined;
  /** Only in tests. */
  border?: Border | undefined;
  /** Gets every request that is not the service's. */
  serveWeb: (request: IncomingMessage, response: ServerResponse) => void;
}

export interface RunningServer {
  origin: string;
  service: Service;
  httpServer: Server;
  close(): Promise<void>;
}

/** Rejects before any data is touched when the port is taken, or with `DataInUse`. */
export async function startServer(options: ServerOptions): Promise<RunningServer> {
  const { port, dataDirectory, samplePassword, clock } = options;
  const [httpServer, secondServer] = [createServer(), createServer()];
  // Made before either server listens, so that no connection escapes the tracking.
  const closers = [httpServer, secondServer].map(closerOf);
  const stopListening = () => Promise.all(closers.map((close) => close()));
  // Does nothing until the lock is held, so the catch block can call it whichever step has failed.
  let unlock = () => {};

  try {
    const origin = `http://localhost:${await listen(httpServer, port)}`;
    // Another name as well as another port, since cookies do not tell ports apart.
    const secondOrigin = `http://${LOOPBACK}:${await listen(secondServer, 0)}`;
    // Comes after both ports and before the store is opened: a taken port leaves the directory
    // unlocked, and a directory in use is never opened a second time.
    unlock = lockData(dataDirectory);
    const dataFile = join(dataDirectory, DATA_FILE);
    const service = await createService({ dataFile, origin, secondOrigin, samplePassword, clock });
    routeRequests(httpServer, service, options);
    routeSecondOrigin(secondServer, service);
    const close = async () => {
      // Requests have to stop before the service they use goes away, and the lock is held until
      // the store is closed, so that no other service opens the data too early.
      await stopListening();
      await service.dispose();
      unlock();
    };
    return { origin, service, httpServer, close };
  } catch (failure) {
    unlock();
    await stopListening();
    throw failure;
  }
}

async function listen(server: Server, port: number): Promise<number> {
  // `once` rejects when the server emits an error first, which is how a taken port reaches the
  // caller as EADDRINUSE.
  await once(server.listen(port, LOOPBACK), 'listening');
  // For port 0 this is the number that the system has picked.
  return (server.address() as AddressInfo).port;
}

function routeRequests(server: Server, service: Service, options: ServerOptions) {
  const { serveWeb, isHot, advertisingTag, border } = options;
  const serveApi = listenerOf(service, border);
  const surroundings = { secondOrigin: service.secondOrigin, isHot, advertisingTag };
  server.on('request', (request, response) => {
    // A foreign name can be made to resolve to this machine, but the browser still sends it as the
    // host, so the request is turned away before its path is looked at.
    if (!isOwnHost(service, request.headers.host)) return refuseHost(response, service.origin);
    const path = pathOf(request);
    const isOurs = isServicePath(path);
    const policy = isOurs ? framingRule(path) : pagePolicy(path, surroundings);
    // Set here for both sides, so `serveWeb` need not know the policy.
    response.setHeader('content-security-policy', policy);
    if (isOurs) void serveApi(request, response);
    else serveWeb(request, response);
  });
  server.on('upgrade', (request, socket, head) => {
    if (!isOwnHost(service, request.headers.host)) return void socket.destroy();
    const path = pathOf(request);
    const take = service.upgrades.get(path);
    // Hot reload listens on this server too, and takes its own upgrades.
    const isForOthers = !isServicePath(path) && server.listenerCount('upgrade') > 1;
    // The listener count above includes this listener, so only more than 1 means that somebody
    // else may take the socket. Without such a listener, an upgrade that nobody handles would stay
    // open.
    if (take) take(request, socket, head, border);
    else if (!isForOthers) socket.destroy();
  });
}

function routeSecondOrigin(server: Server, service: Service) {
  const serve = listenerOf(service);
  server.on('request', (request, response) => {
    // Name and port must both match, so localhost with the right port is refused here too.
    if (`http://${request.headers.host}` === service.secondOrigin) void serve(request, response);
    else refuseHost(response, service.secondOrigin);
  });
}

function listenerOf(service: Service, border?: Border) {
  // The caller's address is read from the socket, as a web `Request` does not carry it. The option
  // keeps the adapter from replacing the global `Request` and `Response` of the whole process.
  return getRequestListener(
    (request, { incoming }) =>
      service.fetch(request, { address: incoming.socket.remoteAddress, border }),
    { overrideGlobalObjects: false },
  );
}

function refuseHost(response: ServerResponse, origin: string): void {
  response.writeHead(421, { 'content-type': 'text/plain' });
  response.end(`This service does not answer to that name. Open ${origin}`);
}

/** A server closes only when its last connection has, and upgraded ones it no longer knows. */
function closerOf(server: Server): () => Promise<void> {
  const sockets = new Set<Socket>();
  server.on('connection', (socket) => {
    sockets.add(socket);
    socket.once('close', () => sockets.delete(socket));
  });
  return async () => {
    // A server that never listened has nothing to close, such as the second one when the first
    // port was taken.
    if (!server.listening) return;
    // The wait for the event begins before the sockets are destroyed, so it cannot be missed.
    const closed = once(server.close(), 'close');
    for (const socket of sockets) socket.destroy();
    await closed;
  };
}

function pathOf(request: IncomingMessage): string {
  // Drops the query: /a?b=1 gives /a.
  return request.url?.split('?')[0] ?? '/';
}

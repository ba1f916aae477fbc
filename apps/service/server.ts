import { once } from 'node:events';
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';
import { join } from 'node:path';
import { getRequestListener } from '@hono/node-server';
import type { Clock } from './frame/clock.ts';
import { isServicePath } from './frame/router.ts';
import { createService, type Service } from './service.ts';

const LOOPBACK = '127.0.0.1';
const DATA_FILE = 'service.sqlite';

export interface ServerOptions {
  /** 0 takes a free one. */
  port: number;
  dataDirectory: string;
  samplePassword: string;
  clock?: Clock | undefined;
  /** Gets every request that is not the service's. */
  serveWeb: (request: IncomingMessage, response: ServerResponse) => void;
}

export interface RunningServer {
  origin: string;
  service: Service;
  httpServer: Server;
  close(): Promise<void>;
}

/** Rejects with the system's error when the port is taken, before any data is touched. */
export async function startServer(options: ServerOptions): Promise<RunningServer> {
  const { port, dataDirectory, samplePassword, clock, serveWeb } = options;
  const httpServer = createServer();
  const stopListening = closerOf(httpServer);
  await once(httpServer.listen(port, LOOPBACK), 'listening');
  const origin = `http://localhost:${(httpServer.address() as AddressInfo).port}`;

  try {
    const dataFile = join(dataDirectory, DATA_FILE);
    const service = await createService({ dataFile, origin, samplePassword, clock });
    routeRequests(httpServer, service, serveWeb);
    const close = async () => {
      await stopListening();
      await service.dispose();
    };
    return { origin, service, httpServer, close };
  } catch (failure) {
    await stopListening();
    throw failure;
  }
}

function routeRequests(server: Server, service: Service, serveWeb: ServerOptions['serveWeb']) {
  const serveApi = getRequestListener(service.fetch, { overrideGlobalObjects: false });
  server.on('request', (request, response) => {
    if (isServicePath(pathOf(request))) void serveApi(request, response);
    else serveWeb(request, response);
  });
  server.on('upgrade', (request, socket, head) => {
    const path = pathOf(request);
    const take = service.upgrades.get(path);
    // Hot reload listens on this server too, and takes its own upgrades.
    const isForOthers = !isServicePath(path) && server.listenerCount('upgrade') > 1;
    if (take) take(request, socket, head);
    else if (!isForOthers) socket.destroy();
  });
}

/** A server closes only when its last connection has, and upgraded ones it no longer knows. */
function closerOf(server: Server): () => Promise<void> {
  const sockets = new Set<Socket>();
  server.on('connection', (socket) => {
    sockets.add(socket);
    socket.once('close', () => sockets.delete(socket));
  });
  return async () => {
    if (!server.listening) return;
    const closed = once(server.close(), 'close');
    for (const socket of sockets) socket.destroy();
    await closed;
  };
}

function pathOf(request: IncomingMessage): string {
  return request.url?.split('?')[0] ?? '/';
}

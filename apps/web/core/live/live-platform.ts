/*
 * Gathers what a live connection needs from the page into one object, which `pagePlatform` fills
 * with the real store, window, API and sockets. `openSocket` wraps a browser WebSocket, so that
 * the connection deals in text and plain callbacks instead of DOM events.
 */
import type { LiveTicket } from '#contracts/office/live.ts';
import { isDesktop, serviceOrigin } from '#core/service/desktop-bridge.ts';
import { guestLiveFetch } from '#core/service/guest-requests.ts';
import { type ProductApiClient, productApi } from '#core/service/product-api.ts';
import { type LiveStore, useLiveStore } from './live-store.ts';

export interface SocketListeners {
  onOpen(): void;
  onMessage(text: string): void;
  onError(): void;
  onClose(): void;
}

export interface LiveSocket {
  /** False when the socket is not open. */
  send(text: string): boolean;
  close(): void;
}

/** Everything outside itself that a connection touches. */
export interface LivePlatform {
  store: LiveStore;
  events: EventTarget;
  api: ProductApiClient;
  guestTicket(guestToken: string): Promise<LiveTicket>;
  openSocket(socketPath: string, protocols: string[], listeners: SocketListeners): LiveSocket;
}

export function pagePlatform(): LivePlatform {
  return {
    store: useLiveStore,
    events: window,
    api: productApi,
    guestTicket: (guestToken) => guestLiveFetch(guestToken, 'ticket', {}),
    openSocket,
  };
}

export function liveSocketUrl(socketPath: string): string {
  const url = new URL(socketPath, isDesktop ? serviceOrigin() : location.href);
  const { protocol } = isDesktop ? url : location;
  url.protocol = protocol === 'https:' ? 'wss:' : 'ws:';
  return url.href;
}

function openSocket(socketPath: string, protocols: string[], on: SocketListeners): LiveSocket {
  const socket = new WebSocket(liveSocketUrl(socketPath), protocols);
  socket.addEventListener('open', on.onOpen);
  socket.addEventListener('message', (event) => on.onMessage(String(event.data)));
  socket.addEventListener('error', on.onError);
  socket.addEventListener('close', on.onClose);
  return {
    send(text) {
      // A WebSocket throws when asked to send while connecting and silently drops text once
      // closing, so the state is checked first.
      if (socket.readyState !== WebSocket.OPEN) return false;
      socket.send(text);
      return true;
    },
    close: () => socket.close(),
  };
}

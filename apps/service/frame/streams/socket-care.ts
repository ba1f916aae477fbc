import type { WebSocket } from 'ws';
import { SECOND_MS } from '#service/frame/clock.ts';

export const PING_EVERY_MS = 10 * SECOND_MS;
const MAX_UNANSWERED_PINGS = 3;
/** Some seconds of the busiest office. */
const MAX_UNREAD_BYTES = 4 * 1024 * 1024;

/**
 * Ends a socket whose other end has gone without a word. The browser itself answers these pings,
 * also for a hidden tab whose timers hardly run. They go by real time, as the network does: a test
 * that moves the service's clock by a day must not cut everybody off.
 */
export function endWhenSilent(socket: WebSocket): void {
  let unanswered = 0;
  const timer = setInterval(() => {
    if (++unanswered > MAX_UNANSWERED_PINGS) socket.terminate();
    else socket.ping();
  }, PING_EVERY_MS).unref();
  socket.on('pong', () => {
    unanswered = 0;
  });
  socket.on('close', () => clearInterval(timer));
}

/** What the other end does not read piles up here, so such a socket is ended instead. */
export function sendOrEnd(socket: WebSocket, text: string): void {
  if (socket.readyState !== socket.OPEN) return;
  if (socket.bufferedAmount > MAX_UNREAD_BYTES) socket.terminate();
  else socket.send(text);
}

/*
 * Connects browsers' sockets to the live offices. A handshake passes if its ticket is still good,
 * but the person enters only with a `session.join`, which uses the ticket up and binds the socket
 * to a session. Later frames go through the channel to the handlers, and what the session sends
 * comes back out through the same link. A session can outlive its socket or move to another, so a
 * link acts for it only while `session.link` is that link.
 */
import { randomUUID } from 'node:crypto';
import { type WebSocket, WebSocketServer } from 'ws';
import {
  BATCH_PROTOCOL,
  type ClientPayloads,
  LIVE_PROTOCOL,
  LIVE_VERSION,
  type LiveFrame,
  type ServerFrameType,
  type ServerPayloads,
} from '#contracts/office/live.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import type { Border } from '#service/frame/route.ts';
import { endWhenSilent, sendOrEnd } from '#service/frame/streams/socket-care.ts';
import { type ClientFrame, readClientFrame } from './client-frames.ts';
import { SOCKET_PATH, TICKET_LIFETIME_MS, tickets } from './connection-tickets.ts';
import { liveChannelOf } from './live-channel.ts';
import { LiveRefusal } from './live-refusal.ts';
import type { LiveLink, LiveSession } from './live-session.ts';
import { join } from './rules/entering-office.ts';

const MAX_FRAME_BYTES = 16 * 1024;
/** What a browser sends when its tab is closed or loads another page. */
const GOING_AWAY = 1001;
const UNAUTHORIZED = 'HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n';

/**
 * The ticket alone decides who connects. No cookie counts here, so the page's origin does not
 * matter, and the desktop application's own scheme gets in like any other.
 */
export function acceptSockets(host: AreaHost): void {
  const server = new WebSocketServer({
    noServer: true,
    maxPayload: MAX_FRAME_BYTES,
    // The client offers its ticket in the same list as the protocols, so the answer is fixed to
    // the protocol's name.
    handleProtocols: () => LIVE_PROTOCOL,
  });

  // The list is read by position: protocol first, ticket second, with the batch protocol anywhere.
  // Without the header the list is empty, `protocol` is undefined and the answer is 401. `peek`
  // leaves the ticket usable for the join.
  host.onUpgrade(SOCKET_PATH, (request, stream, head, border) => {
    const offered = request.headers['sec-websocket-protocol']?.split(/\s*,\s*/) ?? [];
    const [protocol, ticket = ''] = offered;
    if (protocol !== LIVE_PROTOCOL || !tickets.peek(host, ticket)) {
      // There is no WebSocket yet, so the answer is written to the stream as plain HTTP. Without
      // the listener, an error from a client that has already gone would be thrown as an unhandled
      // event.
      stream.on('error', () => stream.destroy()).end(UNAUTHORIZED);
      return;
    }
    server.handleUpgrade(request, stream, head, (socket) => {
      const acceptsBatches = offered.includes(BATCH_PROTOCOL);
      new SocketLink(host, socket, ticket, { acceptsBatches, border }).listen();
    });
  });

  // `terminate` does not wait for the closing handshake, so a client that never answers cannot
  // hold up the shutdown.
  host.onDispose(() => {
    for (const socket of server.clients) socket.terminate();
  });
}

class SocketLink implements LiveLink {
  readonly acceptsBatches: boolean;
  readonly #context: ServiceContext;
  readonly #socket: WebSocket;
  readonly #ticket: string;
  readonly #border: Border | undefined;
  /**
   * Set by the join and never cleared, so being set does not prove that the session still belongs
   * to this socket.
   */
  #session: LiveSession | null = null;

  constructor(
    context: ServiceContext,
    socket: WebSocket,
    ticket: string,
    { acceptsBatches, border }: { acceptsBatches: boolean; border: Border | undefined },
  ) {
    this.#context = context;
    this.#socket = socket;
    this.#ticket = ticket;
    this.acceptsBatches = acceptsBatches;
    this.#border = border;
  }

  listen(): void {
    // A join does not cancel this timer, only the close does; hence the look at the session when
    // it fires.
    const stopWaiting = this.#context.clock.after(TICKET_LIFETIME_MS, () => {
      if (!this.#session) this.close(new LiveRefusal('TICKET_EXPIRED'));
    });
    endWhenSilent(this.#socket);
    this.#socket.on('message', (data) => this.#receive(String(data)));
    // An oversized or malformed frame; the close follows.
    this.#socket.on('error', () => this.#socket.terminate());
    // The room clears `session.link` before it closes a link, and a resume replaces it, so neither
    // kind of close touches the session here. Otherwise code 1001 removes the person at once,
    // while any other, such as 1006 for a lost connection, leaves them 30 seconds to resume.
    this.#socket.on('close', (code) => {
      stopWaiting();
      const session = this.#session;
      if (session?.link !== this) return;
      if (code === GOING_AWAY) session.room.remove(session);
      else session.room.drop(session);
    });
  }

  /**
   * Before the join there is no session, and `JSON.stringify` leaves the undefined `sessionId` out
   * of the frame.
   */
  send<Type extends ServerFrameType>(type: Type, payload: ServerPayloads[Type]): void {
    const frame: LiveFrame = {
      type,
      payload: this.#border?.tell(type, payload) ?? payload,
      version: LIVE_VERSION,
      requestId: randomUUID(),
      timestamp: this.#context.clock.now(),
      sessionId: this.#session?.id,
    };
    sendOrEnd(this.#socket, JSON.stringify(frame));
  }

  /**
   * The reason has to be sent first, as nothing can follow once the close has begun.
   */
  close(reason?: LiveRefusal): void {
    if (reason) this.send('server.error', { code: reason.code, message: reason.message });
    this.#socket.close();
  }

  get #isOpen(): boolean {
    return this.#socket.readyState === this.#socket.OPEN;
  }

  #receive(text: string): void {
    // A session that has ended or moved to another socket no longer speaks through this one.
    if (!this.#isOpen || (this.#session && this.#session.link !== this)) return;
    // Errors from parsing, from the join and from handlers all land here. Before the join they end
    // the connection; afterwards they are a warning and the session goes on.
    try {
      this.#take(readClientFrame(text));
    } catch (failure) {
      const refusal = asRefusal(failure);
      if (!this.#session) this.close(refusal);
      else this.send('server.warning', { code: refusal.code, message: refusal.message });
    }
  }

  #take(frame: ClientFrame): void {
    if (this.#session) liveChannelOf(this.#context).dispatch(this.#session, frame);
    else if (frame.type === 'session.join') this.#join(frame.payload);
    else throw new LiveRefusal('INVALID_MESSAGE');
  }

  /** The ticket is used up only here, so one that is withdrawn after the handshake admits nobody. */
  #join(request: ClientPayloads['session.join']): void {
    // Taken before the rules of entry are asked, so a join that they turn down has still spent its
    // ticket.
    const admission = tickets.take(this.#context, this.#ticket);
    if (!admission) throw new LiveRefusal('TICKET_EXPIRED');
    const room = liveChannelOf(this.#context).room(admission.organizationId, admission.worldId);
    this.#session = join(room, admission, request);
    room.connect(this.#session, this);
    // A publication between ticket and join was announced before this page could hear it.
    const { worldId, version } = room.layout.document;
    // With a ticket issued at version 4 and a room now at 5, the page is told of 5, right after
    // its snapshot.
    if (version > admission.worldVersion) this.send('world.published', { worldId, version });
  }
}

/**
 * An unexpected error is logged here in full, and the client learns only of `INTERNAL_ERROR`.
 */
function asRefusal(failure: unknown): LiveRefusal {
  if (failure instanceof LiveRefusal) return failure;
  console.error('A live frame failed:', failure);
  return new LiveRefusal('INTERNAL_ERROR', { cause: failure });
}

/*
 * Ties one WebSocket to at most one seat in a media room. Texts are parsed first; a join takes the
 * seat, and what follows goes to that seat's room. One timer at a time guards against silence, and
 * the socket's close event gives the seat back, whichever side ended the connection.
 */
import type { WebSocket } from 'ws';
import type {
  ClosingReason,
  PeerMessage,
  SignallingMessage,
} from '#contracts/communications/media-signalling.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { sendOrEnd } from '#service/frame/streams/socket-care.ts';
import { mediaRoomsOf, type Seat } from './media-rooms.ts';
import { readPeerMessage } from './peer-messages.ts';
import type { PeerLink } from './peer-room.ts';

const JOIN_WITHIN_MS = 30 * SECOND_MS;
/** Pages ping every few seconds, but a hidden tab may get its turn only once a minute. */
export const MAX_SILENCE_MS = 90 * SECOND_MS;
/** What a browser closes a socket with when its page goes. */
export const GOING_AWAY = 1001;

/** One page's socket. Its first message must be a join; the token in that alone admits it. */
export class PeerSocket implements PeerLink {
  readonly #context: ServiceContext;
  readonly #socket: WebSocket;
  #seat: Seat | undefined;
  /**
   * Cancels the current timer: at first the wait for a join, then the one for silence.
   */
  #stopWaiting: (() => void) | undefined;

  constructor(context: ServiceContext, socket: WebSocket) {
    this.#context = context;
    this.#socket = socket;
  }

  listen(): void {
    this.#stopWaiting = this.#context.clock.after(JOIN_WITHIN_MS, () => this.close('refused'));
    this.#socket.on('message', (data) => this.#receive(String(data)));
    // An oversized or malformed frame; the close follows.
    this.#socket.on('error', () => this.#socket.terminate());
    this.#socket.on('close', (code) => {
      this.#stopWaiting?.();
      if (!this.#seat) return;
      const rooms = mediaRoomsOf(this.#context);
      // Must come before `leave`, since a peer who is no longer in the room is not reported.
      if (code === GOING_AWAY) rooms.reportClosedPage(this.#seat);
      rooms.leave(this.#seat);
    });
  }

  send(message: SignallingMessage): void {
    sendOrEnd(this.#socket, JSON.stringify(message));
  }

  /**
   * The reason travels as a message of its own, because the socket is closed without one.
   */
  close(reason: ClosingReason): void {
    this.send({ type: 'closed', reason });
    this.#socket.close();
  }

  get #isOpen(): boolean {
    return this.#socket.readyState === this.#socket.OPEN;
  }

  #receive(text: string): void {
    // Messages can still arrive while the socket is closing; they must not take a seat or start a
    // timer.
    if (!this.#isOpen) return;
    this.#stopWaiting?.();
    this.#stopWaiting = this.#context.clock.after(MAX_SILENCE_MS, () => this.#socket.terminate());
    try {
      const message = readPeerMessage(text);
      // Unreadable text closes the socket even for somebody seated, whereas a second join goes to
      // `#take` and has no effect there.
      if (message && this.#seat) this.#take(message, this.#seat);
      else if (message?.type === 'join') {
        // No check is needed for an empty result: whoever is not let in has had the link closed
        // already.
        this.#seat = mediaRoomsOf(this.#context).enter(message.token, this, message.wishes);
      } else this.close('refused');
    } catch (failure) {
      console.error('A signalling message failed:', failure);
      this.#socket.terminate();
    }
  }

  #take(message: PeerMessage, { room, peer }: Seat): void {
    if (message.type === 'wishes') room.setWishes(peer, message.wishes);
    else if (message.type === 'signal') room.signal(peer, message.feedId, message.signal);
    else if (message.type === 'renew') room.renew(peer, message.feedId);
    else if (message.type === 'data') room.sendData(peer, message.topic, message.bytes);
    else if (message.type === 'ping') this.send({ type: 'pong' });
  }
}

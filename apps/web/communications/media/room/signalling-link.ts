import type { MediaGrant } from '#contracts/communications/media.ts';
import type {
  ClosingReason,
  PeerMessage,
  PeerWishes,
  SignallingMessage,
} from '#contracts/communications/media-signalling.ts';

const HEARTBEAT_MS = 4000;
/** Counted, not timed: a page that was busy or asleep has not been able to hear an answer. */
const MAX_SILENT_BEATS = 3;
/** For as long as the service takes somebody back. */
const RETURN_DELAYS_MS = [250, 1000, 2000, ...Array<number>(14).fill(4000)];

export type LinkEnd = ClosingReason | 'lost';

interface LinkOwner {
  wishes(): PeerWishes;
  receive(message: SignallingMessage): void;
  /** The connection is cut and the link tries to return; "joined" tells that it has. */
  interrupted(): void;
  ended(reason: LinkEnd): void;
}

/**
 * A participant's socket to the local service. The token alone admits it and no cookie counts, so
 * it works from the desktop application's own origin too.
 */
export class SignallingLink {
  readonly #url: string;
  readonly #owner: LinkOwner;
  #token: string;
  #socket: WebSocket | null = null;
  #returnDelays: number[] = [];
  #silentBeats = 0;
  #heartbeat: ReturnType<typeof setInterval> | undefined;
  #returnTimer: ReturnType<typeof setTimeout> | undefined;

  constructor({ url, token }: MediaGrant, owner: LinkOwner) {
    this.#url = url;
    this.#token = token;
    this.#owner = owner;
    this.#open();
  }

  /** Dropped while the connection is cut: the join that follows states everything anew. */
  send(message: PeerMessage): void {
    if (this.#socket?.readyState === WebSocket.OPEN) this.#socket.send(JSON.stringify(message));
  }

  close(): void {
    clearInterval(this.#heartbeat);
    clearTimeout(this.#returnTimer);
    const socket = this.#socket;
    this.#socket = null;
    if (!socket) return;
    Object.assign(socket, { onopen: null, onmessage: null, onclose: null });
    socket.close();
  }

  #open(): void {
    const socket = new WebSocket(this.#url);
    socket.onopen = () =>
      this.send({ type: 'join', token: this.#token, wishes: this.#owner.wishes() });
    socket.onmessage = ({ data }) => this.#receive(JSON.parse(data));
    socket.onclose = () => this.#lose();
    this.#socket = socket;
    this.#silentBeats = 0;
    this.#heartbeat = setInterval(() => this.#beat(), HEARTBEAT_MS);
  }

  #beat(): void {
    this.#silentBeats += 1;
    if (this.#silentBeats > MAX_SILENT_BEATS) this.#lose();
    else this.send({ type: 'ping' });
  }

  #receive(message: SignallingMessage): void {
    this.#silentBeats = 0;
    if (message.type === 'closed') {
      this.close();
      this.#owner.ended(message.reason);
      return;
    }
    if (message.type === 'joined') {
      this.#token = message.returnToken;
      this.#returnDelays = [...RETURN_DELAYS_MS];
    }
    this.#owner.receive(message);
  }

  #lose(): void {
    this.close();
    const delay = this.#returnDelays.shift();
    if (delay === undefined) {
      this.#owner.ended('lost');
      return;
    }
    this.#returnTimer = setTimeout(() => this.#open(), delay);
    this.#owner.interrupted();
  }
}

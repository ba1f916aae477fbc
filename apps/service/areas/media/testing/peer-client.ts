/*
 * Plays a page in tests: it joins with a grant and logs every message it receives. The getters
 * read the room's state and the closing reason from that log, and `caughtUp` makes sure that the
 * log is complete enough to be read.
 */
import { once } from 'node:events';
import { expect } from 'vitest';
import { WebSocket } from 'ws';
import type { MediaGrant, TrackSource } from '#contracts/communications/media.ts';
import type { PeerMessage, SignallingMessage } from '#contracts/communications/media-signalling.ts';
import { GOING_AWAY } from '#service/areas/media/peer-socket.ts';

type MessageOf<Type> = Extract<SignallingMessage, { type: Type }>;

/** A participant without media, who asks for everything and keeps to no rule by itself. */
export class PeerClient {
  readonly #socket: WebSocket;
  readonly #messages: SignallingMessage[] = [];

  /** Each track's id is `label` and its source. */
  static async join(grant: MediaGrant, label = '', ...sources: TrackSource[]): Promise<PeerClient> {
    const socket = new WebSocket(grant.url);
    const client = new PeerClient(socket);
    await once(socket, 'open');
    const tracks = sources.map((source) => ({ id: `${label} ${source}`, source, muted: false }));
    const all = { listeners: 'everybody', listensTo: 'everybody' } as const;
    client.send({ type: 'join', token: grant.token, wishes: { ...all, tracks, speaking: false } });
    // A refused join returns a client as well, as a 'closed' message also ends the wait.
    await client.caughtUp();
    return client;
  }

  constructor(socket: WebSocket) {
    this.#socket = socket.on('message', (data) => this.#messages.push(JSON.parse(String(data))));
  }

  get room() {
    // 'joined' comes once and first, so the last item of this order is the newest state, or
    // undefined before any.
    return [...this.received('joined'), ...this.received('room')].at(-1)?.room;
  }

  get closedFor() {
    return this.received('closed')[0]?.reason;
  }

  /** The ids of the tracks that it is to receive, once it has heard all there is. */
  async incoming(): Promise<string[]> {
    await this.caughtUp();
    const { identity, feeds = [] } = this.room ?? {};
    // The room's feeds include those that this participant sends.
    return feeds.filter(({ to }) => to === identity).map(({ trackId }) => trackId);
  }

  received<Type extends SignallingMessage['type']>(type: Type): MessageOf<Type>[] {
    return this.#messages.filter((message): message is MessageOf<Type> => message.type === type);
  }

  send(message: PeerMessage): void {
    this.#socket.send(JSON.stringify(message));
  }

  /**
   * With two pongs logged, it waits for a third. Messages arrive in order, so whatever the service
   * sent before that pong is logged too, but not changes that a crowded room still holds back.
   */
  async caughtUp(): Promise<void> {
    const pongs = this.received('pong').length;
    this.send({ type: 'ping' });
    const isDone = () => this.closedFor !== undefined || this.received('pong').length > pongs;
    await expect.poll(isDone, { interval: 2 }).toBe(true);
  }

  closePage(): void {
    // This code is what makes the service report a closed page.
    this.#socket.close(GOING_AWAY);
  }

  /**
   * No close frame is sent, so the service sees a lost connection and reports no closed page.
   */
  cutConnection(): void {
    this.#socket.terminate();
  }
}

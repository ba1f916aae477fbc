/*
 * Plays one person's live session over a WebSocket, so that a test can act and then look at what
 * came back. A join takes a ticket, opens a socket and asks to enter. Frames that arrive are
 * stored in order and folded into the connection state, the own player, the other players and the
 * pair for resuming. The getters read that memory without waiting, so a test first awaits `until`
 * or `caughtUp`.
 */
import { randomUUID } from 'node:crypto';
import { expect } from 'vitest';
import { WebSocket } from 'ws';
import {
  BATCH_PROTOCOL,
  type ClientFrameType,
  type ClientPayloads,
  type InteractionAction,
  type JoinAppearance,
  LIVE_PROTOCOL,
  LIVE_VERSION,
  type LiveFrame,
  type LiveSnapshot,
  type LiveTicket,
  type PlayerChange,
  type PlayerState,
  type Resume,
  type ServerFrame,
  type ServerFrameType,
  type ServerPayloads,
} from '#contracts/office/live.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';

export const BUSINESS_LOOK: JoinAppearance = {
  characterId: 'velkari-v1',
  appearanceVersion: 1,
  presetId: 'business',
};

/**
 * Takes any type and payload, so a test can also write frames that the typed `send` would not
 * compile. The timestamp is the machine's time, not that of a test's clock.
 */
export function writeFrame(type: string, payload: object): string {
  const frame: LiveFrame = {
    ...{ type, payload, version: LIVE_VERSION },
    ...{ requestId: randomUUID(), timestamp: Date.now() },
  };
  return JSON.stringify(frame);
}

/** One person in an office, over a real socket. It keeps what it hears, and comes back only when told. */
export class LiveClient {
  readonly #origin: string;
  readonly #worldId: string;
  readonly #takeTicket: () => Promise<LiveTicket>;
  /**
   * Never emptied, so `received` and `refusals` also cover the sessions before a rejoin.
   */
  readonly #frames: ServerFrame[] = [];
  readonly #players = new Map<string, PlayerState>();
  /**
   * Turns 'connected' with the frame `session.joined`, not when the socket opens.
   */
  #connection: 'offline' | 'connecting' | 'connected' = 'offline';
  #socket: WebSocket | undefined;
  #self: PlayerState | undefined;
  #resume: Resume | undefined;

  constructor(origin: string, worldId: string, takeTicket: () => Promise<LiveTicket>) {
    this.#origin = origin;
    this.#worldId = worldId;
    this.#takeTicket = takeTicket;
  }

  /** Also again: into the version of now, or to resume the session after a cut. */
  async join(): Promise<void> {
    // Taken anew for each join, and before the old socket is touched: if this fails, the old
    // connection stays as it was.
    const { ticket, socketPath, worldVersion } = await this.#takeTicket();
    // With its listener still there, the old socket's late close would mark the new connection as
    // offline.
    this.#socket?.removeAllListeners('close').close();
    this.#connection = 'connecting';
    const protocols = [LIVE_PROTOCOL, ticket, BATCH_PROTOCOL];
    // The method returns before the socket is open; `until('connected')` waits for the entry.
    this.#socket = new WebSocket(new URL(socketPath, this.#origin), protocols)
      .on('open', () =>
        this.send('session.join', {
          ...{ organizationId: SAMPLE_COMPANY_ID, worldId: this.#worldId, worldVersion },
          ...{ appearance: BUSINESS_LOOK, resume: this.#resume },
        }),
      )
      .on('message', (data) => this.#receive(JSON.parse(String(data))))
      .on('close', () => {
        this.#connection = 'offline';
      });
  }

  leave(): void {
    // `ws` throws on a send while the socket is still connecting, so the farewell needs a finished
    // join.
    if (this.isConnected) this.send('session.leave', {});
    this.#socket?.close();
  }

  get isConnected(): boolean {
    return this.#connection === 'connected';
  }

  get self(): PlayerState {
    if (!this.#self) throw new Error('This client has not joined.');
    return this.#self;
  }

  get others(): PlayerState[] {
    return [...this.#players.values()];
  }

  /** The codes of all errors and warnings so far. */
  get refusals(): string[] {
    return this.#frames.flatMap(({ type, payload }) =>
      type === 'server.error' || type === 'server.warning' ? [payload.code] : [],
    );
  }

  received<Type extends ServerFrameType>(type: Type): ServerPayloads[Type][] {
    const frames = this.#frames.filter((frame) => frame.type === type);
    return frames.map(({ payload }) => payload as ServerPayloads[Type]);
  }

  async until(connection: 'offline' | 'connected'): Promise<void> {
    await expect.poll(() => this.#connection, { interval: 5 }).toBe(connection);
  }

  /** Frames keep their order: once the pong is back, all before it has been sent and heard. */
  async caughtUp(): Promise<void> {
    // Old pongs stay in `#frames`; the random number lets only the answer to this ping end the
    // wait.
    const sentAt = Math.random();
    this.send('ping', { sentAt });
    await expect.poll(() => this.received('pong'), { interval: 2 }).toContainEqual({ sentAt });
  }

  /**
   * Resolves whether the action was accepted or refused; `self` and `refusals` tell which.
   */
  use(action: InteractionAction, entityId?: string): Promise<void> {
    this.send('interaction.request', { action, entityId });
    return this.caughtUp();
  }

  send<Type extends ClientFrameType>(type: Type, payload: ClientPayloads[Type]): void {
    this.sendRaw(writeFrame(type, payload));
  }

  sendRaw(text: string): void {
    this.#socket?.send(text);
  }

  /** As a network does it: without a word to either side. */
  cutConnection(): void {
    this.#socket?.terminate();
  }

  /** The socket stays open, and nothing that arrives is read or answered. */
  stopReading(): void {
    // `isConnected` stays true after this, but `caughtUp` fails, as its pong is never heard.
    this.#socket?.pause();
  }

  closeTab(): void {
    this.#socket?.close(1001);
  }

  #receive(frame: ServerFrame): void {
    this.#frames.push(frame);
    const { type, payload } = frame;
    switch (type) {
      case 'session.joined':
        this.#connection = 'connected';
        this.#resume = { sessionId: payload.snapshot.self.sessionId, token: payload.resumeToken };
        this.#show(payload.snapshot);
        break;
      case 'world.snapshot':
        this.#show(payload);
        break;
      case 'player.spawned':
      case 'presence.joined':
        this.#players.set(payload.sessionId, payload);
        break;
      case 'player.movement':
        this.#change([payload]);
        break;
      case 'player.movements':
        this.#change(payload.players);
        break;
      case 'player.despawned':
      case 'presence.left':
        this.#players.delete(payload.sessionId);
        break;
      case 'player.corrected':
      case 'presence.updated':
        this.#self = payload;
        break;
      case 'interaction.accepted':
        this.#self = payload.player;
        break;
      // A new version is entered afresh.
      case 'world.published':
        this.#resume = undefined;
        break;
      case 'server.error':
        // Counts as offline even while the socket is still open, and the next join starts without
        // a resume. A warning changes neither.
        this.#resume = undefined;
        this.#connection = 'offline';
    }
  }

  #show({ self, players }: LiveSnapshot): void {
    this.#self = self;
    // Emptied first, or players who left during a gap would remain.
    this.#players.clear();
    for (const player of players) this.#players.set(player.sessionId, player);
  }

  #change(changes: PlayerChange[]): void {
    for (const change of changes) {
      // A change may hold only some fields, so it is laid over the known state. For a player not
      // known yet there is nothing to lay it over, and it is skipped.
      const known = this.#players.get(change.sessionId);
      if (known) this.#players.set(change.sessionId, { ...known, ...change });
    }
  }
}

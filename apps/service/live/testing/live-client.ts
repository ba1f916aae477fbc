import { expect } from 'vitest';
import { WebSocket } from 'ws';
import type {
  InteractionAction,
  JoinAppearance,
  PlayerState,
  ServerFrame,
  ServerFrameType,
  ServerPayloads,
} from '#contracts/office/live.ts';
import { LiveConnection } from '#core/live/live-connection.ts';
import type { LivePlatform } from '#core/live/live-platform.ts';
import { createLiveStore, type LiveState } from '#core/live/live-store.ts';
import { ProductApiClient } from '#core/service/product-api.ts';
import type { TestClient } from '#service/testing/test-client.ts';

export const BUSINESS_LOOK: JoinAppearance = {
  characterId: 'velkari-v1',
  appearanceVersion: 1,
  presetId: 'business',
};

/** One page in an office: the real connection and store, over a real socket. */
export class LiveClient {
  readonly connection: LiveConnection;
  readonly #store = createLiveStore();
  readonly #frames: ServerFrame[] = [];
  #socket: WebSocket | undefined;

  constructor(origin: string, browser: TestClient, guestTicket: LivePlatform['guestTicket']) {
    this.connection = new LiveConnection({
      store: this.#store,
      events: new EventTarget(),
      api: new ProductApiClient(undefined, (url, init) => browser.send(url, init)),
      guestTicket,
      openSocket: (path, protocols, on) => {
        const socket = new WebSocket(new URL(path, origin), protocols);
        this.#socket = socket;
        socket.on('open', on.onOpen).on('error', on.onError).on('close', on.onClose);
        socket.on('message', (data) => {
          this.#frames.push(JSON.parse(String(data)));
          on.onMessage(String(data));
        });
        return {
          send(text) {
            if (socket.readyState !== WebSocket.OPEN) return false;
            socket.send(text);
            return true;
          },
          close: () => socket.close(),
        };
      },
    });
  }

  get state(): LiveState {
    return this.#store.getState();
  }

  get self(): PlayerState {
    if (!this.state.session) throw new Error('This client has not joined.');
    return this.state.session;
  }

  get others(): PlayerState[] {
    return Object.values(this.state.players);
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

  async until(connection: LiveState['connection']): Promise<void> {
    await expect.poll(() => this.state.connection, { interval: 5 }).toBe(connection);
  }

  /** Frames keep their order: once the pong is back, all before it has been sent and heard. */
  async caughtUp(): Promise<void> {
    const sentAt = Math.random();
    this.connection.send('ping', { sentAt });
    await expect.poll(() => this.received('pong'), { interval: 2 }).toContainEqual({ sentAt });
  }

  use(action: InteractionAction, entityId?: string): Promise<void> {
    this.connection.send('interaction.request', { action, entityId });
    return this.caughtUp();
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
    this.#socket?.pause();
  }

  closeTab(): void {
    this.#socket?.removeAllListeners('close').close(1001);
  }
}

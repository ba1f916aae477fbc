import {
  BATCH_PROTOCOL,
  type ClientFrameType,
  type ClientPayloads,
  type InteractionAction,
  type JoinAppearance,
  LIVE_PROTOCOL,
  type LiveSnapshot,
  type LiveTicket,
  type MovementState,
  type PlayerState,
  type Resume,
  type ServerFrame,
  type ServerPayloads,
} from '#contracts/office/live.ts';
import { classifyApiError } from '#core/errors/errors.tsx';
import { hasCode } from '#core/service/api-error.ts';
import { isSessionEnd, onInterruptionEnd, tellFrame } from '#core/session/interruption.ts';
import { worldText } from '#world/vocabulary/world-texts.ts';
import { takeEarlyTicket } from './early-ticket.ts';
import { makeCurrent, releaseCurrent } from './frame-senders.ts';
import { readFrame, writeFrame } from './frames.ts';
import { announceFrame, officeEventBuffer } from './live-events.ts';
import { type LivePlatform, type LiveSocket, pagePlatform } from './live-platform.ts';
import { type LiveStore, resetLiveStore } from './live-store.ts';
import { MovementThrottle } from './movement-throttle.ts';
import { snapshotState, storeChange } from './store-changes.ts';

const HEARTBEAT_MS = 5000;
/** A network that has gone away closes no socket; only the silence tells. */
const MAX_UNANSWERED_PINGS = 3;
const MAX_ATTEMPTS = 8;
const BACKOFF = { baseMs: 400, maxMs: 5000, jitterMs: 250 };
const TERMINAL_CODES = new Set(['SESSION_REPLACED', 'ACCESS_REVOKED', 'WORLD_VERSION_CHANGED']);

interface Target {
  org: string;
  world: string;
  version: number;
  appearance: JoinAppearance;
  guestToken?: string;
}

/** The client of an office's realtime channel. What it learns goes into the live store. */
export class LiveConnection {
  /** The service has placed the player: this state holds over whatever is on screen. */
  onCorrection: (own: PlayerState) => void = () => {};
  onInteraction: (action: InteractionAction, entityId?: string) => void = () => {};
  /** The owner answers by loading that version and calling `reenter`. */
  onPublished: (version: number) => void = () => {};

  readonly #platform: LivePlatform;
  readonly #store: LiveStore;
  readonly #throttle = new MovementThrottle();
  #target: Target | null = null;
  #resume: Resume | undefined;
  #socket: LiveSocket | null = null;
  #reconnectTimer: ReturnType<typeof setTimeout> | undefined;
  #heartbeat: ReturnType<typeof setInterval> | undefined;
  #stopped = false;
  #isSignedOut = false;
  /** Only the newest `open` may install a socket. */
  #generation = 0;
  #attempts = 0;
  #sequence = 0;
  #unansweredPings = 0;
  #unfollowInterruption = () => {};

  constructor(platform: LivePlatform = pagePlatform()) {
    this.#platform = platform;
    this.#store = platform.store;
  }

  get attached(): boolean {
    return this.#target !== null && !this.#stopped;
  }

  /** No attempt helps before somebody has signed in again. */
  get isSignedOut(): boolean {
    return this.#isSignedOut;
  }

  get version(): number | null {
    return this.#stopped ? null : (this.#target?.version ?? null);
  }

  connect(
    org: string,
    world: string,
    version: number,
    appearance: JoinAppearance,
    guestToken?: string,
  ): void {
    this.disconnect();
    makeCurrent(this);
    this.#target = { org, world, version, appearance, guestToken };
    this.#platform.events.addEventListener('online', this.#goOn);
    this.#unfollowInterruption = onInterruptionEnd(this.#goOn);
    this.retry();
  }

  /** Starts again after a failure. */
  retry(): void {
    this.#attempts = 0;
    this.#stopped = false;
    this.#hangUp();
    void this.open();
  }

  /** Joins the same world at another version. The players stay until the new snapshot comes. */
  reenter(version: number): void {
    if (!this.#target || this.#stopped || version === this.#target.version) return;
    this.#target = { ...this.#target, version };
    this.#forgetSession();
    this.retry();
  }

  disconnect(): void {
    this.#platform.events.removeEventListener('online', this.#goOn);
    this.#unfollowInterruption();
    this.#stopped = true;
    this.#isSignedOut = false;
    this.#generation += 1;
    this.send('session.leave', {});
    this.#hangUp();
    this.#forgetSession();
    this.#target = null;
    releaseCurrent(this);
    resetLiveStore(this.#store);
  }

  async memberTicket(org: string, world: string): Promise<LiveTicket> {
    const { api } = this.#platform;
    // The page may have stood open for days: its CSRF token can be out of date.
    await api.auth.session();
    return api.worlds(org).ticket(world);
  }

  async #ticketFor({ org, world, version }: Target): Promise<LiveTicket> {
    return (await takeEarlyTicket(org, world, version)) ?? this.memberTicket(org, world);
  }

  /** One attempt. It never rejects: a failure shows in the store and plans the next attempt. */
  async open(): Promise<void> {
    const target = this.#target;
    if (!target || this.#stopped) return;
    const generation = ++this.#generation;
    const isWanted = () => generation === this.#generation && !this.#stopped;
    this.#store.setState({ connection: this.#resume ? 'reconnecting' : 'connecting', error: null });
    try {
      const ticket = await (target.guestToken
        ? this.#platform.guestTicket(target.guestToken)
        : this.#ticketFor(target));
      if (!isWanted()) return;
      if (ticket.worldVersion === target.version) this.#openSocket(ticket, target);
      else this.#missedPublication(target.world, ticket.worldVersion);
    } catch (failure) {
      if (!isWanted()) return;
      if (isSessionEnd(failure)) {
        this.#waitForSignIn(failure);
        return;
      }
      // A colleague may have deleted the office meanwhile.
      if (classifyApiError(failure) === 'notPermitted' || hasCode(failure, 'NOT_FOUND')) {
        this.#store.setState({ error: worldText('accessRevoked') });
        this.#refused('ACCESS_REVOKED');
        return;
      }
      this.#store.setState({ error: String(failure) });
      this.schedule();
    }
  }

  /** Plans the next attempt after a failure or a drop. */
  schedule(): void {
    this.#hangUp();
    if (this.#stopped) return;
    this.#attempts += 1;
    if (this.#attempts > MAX_ATTEMPTS) {
      this.#store.setState({ connection: 'failed', error: worldText('liveGivenUp') });
      return;
    }
    this.#reconnectTimer = setTimeout(() => this.open(), reconnectDelayMs(this.#attempts));
    this.#store.setState({ connection: 'reconnecting' });
  }

  send<Type extends ClientFrameType>(type: Type, payload: ClientPayloads[Type]): boolean {
    const { session, messagesOut } = this.#store.getState();
    if (!this.#socket?.send(writeFrame(type, payload, session?.sessionId))) return false;
    this.#store.setState({ messagesOut: messagesOut + 1 });
    return true;
  }

  /** May be called with every drawn frame. */
  movement(state: MovementState): void {
    if (this.#store.getState().connection !== 'connected') return;
    if (!this.#throttle.admit(state, performance.now())) return;
    this.send('player.movement', { ...state, sequence: ++this.#sequence });
  }

  snapshot(snapshot: LiveSnapshot): void {
    this.#sequence = Math.max(this.#sequence, snapshot.self.sequence);
    this.#store.setState(snapshotState(snapshot));
    this.onCorrection(snapshot.self);
  }

  receive(frame: ServerFrame): void {
    // At once with its reason: that is no answer to anything that the member did.
    const isOver = frame.type === 'server.error' && TERMINAL_CODES.has(frame.payload.code);
    // Before the store says so: who hears of the end asks whether it is for good.
    this.#stopped ||= isOver;
    this.#store.setState((state) => ({
      ...storeChange(state, frame),
      ...(isOver && { connection: 'failed' }),
      messagesIn: state.messagesIn + 1,
    }));
    this.#react(frame);
    announceFrame(frame, this.#platform.events);
  }

  #react({ type, payload }: ServerFrame): void {
    switch (type) {
      case 'session.joined':
        this.#joined(payload);
        break;
      case 'pong':
        this.#unansweredPings = 0;
        break;
      case 'world.snapshot':
        this.snapshot(payload);
        break;
      case 'player.corrected':
        this.onCorrection(payload);
        break;
      case 'interaction.accepted':
        this.onCorrection(payload.player);
        this.onInteraction(payload.action, payload.entityId);
        break;
      case 'world.published':
        this.#published(payload);
        break;
      case 'server.error':
      case 'server.warning':
        this.#refused(payload.code);
        break;
    }
  }

  #openSocket({ ticket, socketPath }: LiveTicket, target: Target): void {
    const isCurrent = () => this.#socket === socket;
    const protocols = [LIVE_PROTOCOL, ticket, BATCH_PROTOCOL];
    const socket: LiveSocket = this.#platform.openSocket(socketPath, protocols, {
      onOpen: () => {
        if (isCurrent()) this.#join(target);
      },
      onMessage: (text) => {
        const frame = isCurrent() && readFrame(text);
        if (frame) this.receive(frame);
      },
      onError: () => {
        if (isCurrent()) this.#store.setState({ error: worldText('liveInterrupted') });
      },
      onClose: () => {
        if (isCurrent()) this.schedule();
      },
    });
    this.#socket = socket;
  }

  #join({ org, world, version, appearance }: Target): void {
    this.send('session.join', {
      organizationId: org,
      worldId: world,
      worldVersion: version,
      appearance,
      resume: this.#resume,
    });
  }

  #joined({ snapshot, resumeToken }: ServerPayloads['session.joined']): void {
    const socket = this.#socket;
    officeEventBuffer.length = 0;
    this.#resume = { sessionId: snapshot.self.sessionId, token: resumeToken };
    this.#attempts = 0;
    this.#isSignedOut = false;
    this.#throttle.forgetState();
    // Before anybody is told: a listener may disconnect, which must stop the heartbeat too.
    this.#startHeartbeat();
    this.snapshot(snapshot);
    if (socket !== this.#socket) return;
    this.#store.setState({ connection: 'connected', error: null });
    this.#platform.events.dispatchEvent(new CustomEvent('velkari:live-joined'));
  }

  #startHeartbeat(): void {
    clearInterval(this.#heartbeat);
    this.#unansweredPings = 0;
    let counted = this.#store.getState().messagesIn;
    this.#heartbeat = setInterval(() => {
      const { messagesIn } = this.#store.getState();
      this.#store.setState({ messagesPerSecond: (messagesIn - counted) / (HEARTBEAT_MS / 1000) });
      counted = messagesIn;
      if (++this.#unansweredPings > MAX_UNANSWERED_PINGS) this.schedule();
      else this.send('ping', { sentAt: Date.now() });
    }, HEARTBEAT_MS);
  }

  #published({ worldId, version }: ServerPayloads['world.published']): void {
    if (worldId === this.#target?.world && version > this.#target.version)
      this.onPublished(version);
  }

  /** Trying again would never help; the failure stands until the owner has caught up. */
  #missedPublication(worldId: string, version: number): void {
    this.#store.setState({ connection: 'failed', error: worldText('liveWorldChanged') });
    this.#published({ worldId, version });
  }

  /** The frame offers to sign in again, and no attempt would help before that. */
  #waitForSignIn(failure: unknown): void {
    this.#stopped = false;
    this.#isSignedOut = true;
    this.#hangUp();
    this.#store.setState({ connection: 'failed', error: worldText('sessionEnded') });
    tellFrame(failure);
  }

  /** Signing out, in another tab too, ends a member's access just as losing the right does. */
  async #askWhetherSignedOut(): Promise<void> {
    const generation = this.#generation;
    try {
      await this.#platform.api.me.get();
    } catch (failure) {
      if (generation === this.#generation && isSessionEnd(failure)) this.#waitForSignIn(failure);
    }
  }

  /**
   * With the network back, or somebody signed in again. The attempts end after half a minute, and
   * either may well take longer.
   */
  readonly #goOn = (): void => {
    if (this.attached && this.#store.getState().connection !== 'connected') this.retry();
  };

  #refused(code: string): void {
    if (code === 'RESUME_EXPIRED') {
      this.#forgetSession();
      this.schedule();
    } else if (TERMINAL_CODES.has(code)) {
      this.#stopped = true;
      this.#hangUp();
      this.#store.setState({ connection: 'failed', players: {} });
      if (code === 'ACCESS_REVOKED' && !this.#target?.guestToken) void this.#askWhetherSignedOut();
    }
  }

  #forgetSession(): void {
    this.#resume = undefined;
    this.#sequence = 0;
  }

  /** The socket is forgotten before it is closed, so that its close plans no reconnect. */
  #hangUp(): void {
    clearTimeout(this.#reconnectTimer);
    clearInterval(this.#heartbeat);
    const socket = this.#socket;
    this.#socket = null;
    socket?.close();
  }
}

function reconnectDelayMs(attempt: number): number {
  return Math.min(BACKOFF.maxMs, BACKOFF.baseMs * 2 ** attempt) + Math.random() * BACKOFF.jitterMs;
}

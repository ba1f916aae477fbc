import type {
  AiPresence,
  LiveSnapshot,
  PlayerChange,
  PlayerState,
  ServerFrameType,
  ServerPayloads,
  SharedObject,
} from '#contracts/office/live.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { type Clock, SECOND_MS } from '#service/frame/clock.ts';
import type { LiveRefusal } from './live-refusal.ts';
import type { LiveLink, LiveSession } from './live-session.ts';
import { Knocks } from './rules/knocks.ts';
import { OfficeLayout } from './rules/office-layout.ts';
import { WalkPlans } from './rules/walk-plans.ts';

export const RELAY_EVERY_MS = 50;
export const RESUME_WITHIN_MS = 30 * SECOND_MS;

export interface SessionEvent {
  /** "connected" also follows a resume; "changed" is any change of the state. */
  kind: 'connected' | 'changed' | 'dropped' | 'left';
  session: LiveSession;
  /** The state before a change; for the other kinds the present one. */
  before: Readonly<PlayerState>;
}

export interface Sight {
  /** Asked of a member and a guest, in either order. Among themselves, both see everybody. */
  ofPerson(viewer: LiveSession, seen: LiveSession): Sighting;
  /** Asked of guests. Members see every AI agent. */
  ofAgent(guest: LiveSession, agentId: string): boolean;
}

interface Sighting {
  isSeen: boolean;
  /** Shown in place of their own name. */
  alias?: string | undefined;
  hidesStatus?: boolean;
}

export const SEEN: Sighting = { isSeen: true };

/** Who is in one office right now, and telling them of each other. The rules lie in `rules/`. */
export class LiveRoom {
  readonly organizationId: string;
  readonly clock: Clock;
  readonly knocks = new Knocks();
  readonly walkPlans = new WalkPlans(this);
  #layout: OfficeLayout;
  readonly #report: (event: SessionEvent) => void;
  readonly #sight: Sight;
  readonly #sessions = new Map<string, LiveSession>();
  readonly #objects = new Map<string, SharedObject>();
  readonly #cancelExpiry = new Map<LiveSession, () => void>();
  readonly #left = new Map<string, { session: LiveSession; atMs: number }>();
  readonly #unrelayed = new Map<string, PlayerChange>();
  #cancelRelay: (() => void) | null = null;

  constructor(
    organizationId: string,
    document: WorldDocument,
    clock: Clock,
    report: (event: SessionEvent) => void,
    sight: Sight,
  ) {
    this.organizationId = organizationId;
    this.clock = clock;
    this.#layout = new OfficeLayout(document);
    this.#report = report;
    this.#sight = sight;
  }

  /** Of the published version. */
  get layout(): OfficeLayout {
    return this.#layout;
  }

  get sessions(): LiveSession[] {
    return [...this.#sessions.values()];
  }

  find(sessionId: string): LiveSession | undefined {
    return this.#sessions.get(sessionId);
  }

  othersThan(session: LiveSession): LiveSession[] {
    return this.sessions.filter((other) => other !== session);
  }

  snapshotFor(session: LiveSession): LiveSnapshot {
    const players = this.othersThan(session).flatMap((other) =>
      this.shows(session, other) ? asShownTo(session, other.state) : [],
    );
    return { self: session.state, players, objects: [...this.#objects.values()] };
  }

  broadcast<Type extends ServerFrameType>(type: Type, payload: ServerPayloads[Type]): void {
    for (const session of this.#sessions.values()) session.send(type, payload);
  }

  shows(viewer: LiveSession, seen: LiveSession): boolean {
    return !viewer.unseen.has(seen.id);
  }

  /** To everybody who sees this person. */
  tellOf<Type extends ServerFrameType>(
    seen: LiveSession,
    type: Type,
    payload: ServerPayloads[Type],
  ): void {
    for (const viewer of this.#sessions.values()) {
      if (this.shows(viewer, seen)) viewer.send(type, payload);
    }
  }

  /** To everybody who sees this agent. */
  tellOfWalk(plan: AiPresence): void {
    for (const viewer of this.#sessions.values()) this.#showWalks(viewer, [plan]);
  }

  add(session: LiveSession): void {
    for (const other of this.#sessions.values()) {
      this.#look(session, other);
      this.#look(other, session);
      if (this.shows(other, session)) other.send('player.spawned', asShownTo(other, session.state));
    }
    this.#sessions.set(session.id, session);
  }

  /** After a change of who may see whom. */
  reviewSight(): void {
    for (const viewer of this.#sessions.values()) {
      for (const seen of this.#sessions.values()) {
        if (!this.#look(viewer, seen)) continue;
        if (this.shows(viewer, seen)) viewer.send('player.spawned', asShownTo(viewer, seen.state));
        else viewer.send('player.despawned', { sessionId: seen.id });
      }
      // An agent who has come into sight may have moved while hidden.
      if (viewer.state.actorType === 'guest') this.#showWalks(viewer, this.walkPlans.current());
    }
  }

  /** Gives the session a connection, its first or a new one, and tells it all it needs. */
  connect(session: LiveSession, link: LiveLink): void {
    this.#hangUp(session);
    session.link = link;
    const { resumeToken } = session;
    session.send('session.joined', { snapshot: this.snapshotFor(session), resumeToken });
    this.#showWalks(session, this.walkPlans.current());
    this.#report({ kind: 'connected', session, before: session.state });
  }

  /** The person stays where they are, seat included, until it is too late to resume. */
  drop(session: LiveSession): void {
    this.#hangUp(session);
    const cancel = this.clock.after(RESUME_WITHIN_MS, () => this.remove(session));
    this.#cancelExpiry.set(session, cancel);
    if (!session.seat) this.update(session, { animation: 'idle' });
    this.#report({ kind: 'dropped', session, before: session.state });
  }

  /** By their own wish. Whoever puts on a new look leaves as well, and enters again at once. */
  leave(session: LiveSession): void {
    this.remove(session);
    this.#left.set(session.participant.actorId, { session, atMs: this.clock.now() });
  }

  /** The session that this person left a moment ago. Asked again, there is none. */
  takeLeft(actorId: string): LiveSession | undefined {
    const left = this.#left.get(actorId);
    this.#left.delete(actorId);
    return left && this.clock.now() - left.atMs < RESUME_WITHIN_MS ? left.session : undefined;
  }

  remove(session: LiveSession, reason?: LiveRefusal): void {
    if (!this.#sessions.delete(session.id)) return;
    this.#hangUp(session, reason);
    this.#unrelayed.delete(session.id);
    this.tellOf(session, 'player.despawned', { sessionId: session.id });
    for (const { unseen, aliases, statusless } of this.#sessions.values()) {
      unseen.delete(session.id);
      aliases.delete(session.id);
      statusless.delete(session.id);
    }
    this.#report({ kind: 'left', session, before: session.state });
  }

  /** The others hear of it with the next batch. The person is told by the caller, if at all. */
  update(session: LiveSession, change: Partial<PlayerState>): void {
    const before = session.state;
    // Clients drop a state that is not newer than the one before.
    const timestamp = Math.max(this.clock.now(), before.timestamp + 1);
    session.state = { ...before, ...change, timestamp };
    const waiting = this.#unrelayed.get(session.id);
    this.#unrelayed.set(session.id, { ...waiting, ...change, sessionId: session.id, timestamp });
    this.#cancelRelay ??= this.clock.after(RELAY_EVERY_MS, () => this.#relay());
    this.#report({ kind: 'changed', session, before });
  }

  share(object: SharedObject): void {
    this.#objects.set(object.entityId, object);
    this.broadcast('player.action', object);
  }

  /** Nobody is put out: each page enters again once it has loaded the new version. */
  publish(document: WorldDocument): void {
    this.#layout = new OfficeLayout(document);
    for (const entityId of this.#objects.keys()) {
      if (!this.#layout.findDoor(entityId)) this.#objects.delete(entityId);
    }
    this.broadcast('world.published', { worldId: document.worldId, version: document.version });
  }

  dispose(): void {
    this.walkPlans.dispose();
    this.#cancelRelay?.();
    for (const session of this.#sessions.values()) this.#hangUp(session);
    this.#sessions.clear();
  }

  /** Whether what the viewer sees has changed. */
  #look(viewer: LiveSession, seen: LiveSession): boolean {
    const areAlike = viewer.state.actorType === seen.state.actorType;
    const sighting = areAlike ? SEEN : this.#sight.ofPerson(viewer, seen);
    const { isSeen, alias, hidesStatus = false } = sighting;
    const isSame =
      isSeen === this.shows(viewer, seen) &&
      alias === viewer.aliases.get(seen.id) &&
      hidesStatus === viewer.statusless.has(seen.id);
    if (isSame) return false;
    if (isSeen) viewer.unseen.delete(seen.id);
    else viewer.unseen.add(seen.id);
    if (alias) viewer.aliases.set(seen.id, alias);
    else viewer.aliases.delete(seen.id);
    if (hidesStatus) viewer.statusless.add(seen.id);
    else viewer.statusless.delete(seen.id);
    return true;
  }

  #showWalks(viewer: LiveSession, plans: readonly AiPresence[]): void {
    const isGuest = viewer.state.actorType === 'guest';
    for (const plan of plans) {
      if (!isGuest || this.#sight.ofAgent(viewer, plan.agentId)) viewer.send('ai.presence', plan);
    }
  }

  #relay(): void {
    const changes = [...this.#unrelayed.values()];
    this.#unrelayed.clear();
    this.#cancelRelay = null;
    for (const session of this.#sessions.values()) {
      const players = changes
        .filter(({ sessionId }) => sessionId !== session.id && !session.unseen.has(sessionId))
        .map((change) => asShownTo(session, change));
      if (players.length === 0) continue;
      if (session.link?.acceptsBatches) session.send('player.movements', { players });
      else for (const player of players) session.send('player.movement', player);
    }
  }

  #hangUp(session: LiveSession, reason?: LiveRefusal): void {
    this.#cancelExpiry.get(session)?.();
    this.#cancelExpiry.delete(session);
    const { link } = session;
    session.link = null;
    link?.close(reason);
  }
}

function asShownTo<Told extends PlayerChange>(viewer: LiveSession, told: Told): Told {
  const alias = told.name && viewer.aliases.get(told.sessionId);
  const hidesStatus = told.status && viewer.statusless.has(told.sessionId);
  if (!alias && !hidesStatus) return told;
  return { ...told, ...(alias && { name: alias }), ...(hidesStatus && { status: 'online' }) };
}

import type { ClientFrameType, ClientPayloads } from '#contracts/office/live.ts';
import { publishedWorld } from '#service/areas/worlds/worlds.ts';
import { type ServiceContext, serviceContextOf } from '#service/frame/context.ts';
import { keptInMemory } from '#service/store/memory.ts';
import type { ClientFrame } from './client-frames.ts';
import { type Participant, tickets } from './connection-tickets.ts';
import { LiveRefusal } from './live-refusal.ts';
import { LiveRoom, SEEN, type SessionEvent, type Sight } from './live-room.ts';
import type { LiveSession } from './live-session.ts';

/** May throw a `LiveRefusal`, which reaches the sender as a warning. */
type FrameHandler<Type extends ClientFrameType> = (
  session: LiveSession,
  payload: ClientPayloads[Type],
) => void;

/** The way into the live offices for every area, from `mount` as well as from a route. */
export const liveChannelOf = keptInMemory((context: ServiceContext) => new LiveChannel(context));

/**
 * The live offices of one running service. An area takes part by `handle` (its frame types),
 * `watch` (who comes, moves and goes) and a session's `send`. A route that sends does so in
 * `store.afterCommit`: a frame cannot be taken back.
 */
export class LiveChannel {
  readonly #context: ServiceContext;
  readonly #rooms = new Map<string, Map<string, LiveRoom>>();
  readonly #handlers: { [Type in ClientFrameType]?: FrameHandler<Type> } = {};
  readonly #watchers = new Set<(event: SessionEvent) => void>();
  #sight: Sight = { ofPerson: () => SEEN, ofAgent: () => true };

  constructor(context: ServiceContext) {
    this.#context = serviceContextOf(context);
  }

  /** Opened at first use, and kept: doors and agents stay as they are while nobody is there. */
  room(organizationId: string, worldId: string): LiveRoom {
    const rooms = this.#rooms.get(organizationId) ?? new Map<string, LiveRoom>();
    const room = rooms.get(worldId) ?? this.#openRoom(organizationId, worldId);
    this.#rooms.set(organizationId, rooms.set(worldId, room));
    return room;
  }

  /** Everybody in the offices of one company, or of all. */
  sessions(organizationId?: string): LiveSession[] {
    return this.#roomsOf(organizationId).flatMap((room) => room.sessions);
  }

  handle<Type extends ClientFrameType>(type: Type, handler: FrameHandler<Type>): void {
    if (this.#handlers[type]) throw new Error(`"${type}" has a handler already.`);
    Object.assign(this.#handlers, { [type]: handler });
  }

  /** When its answers change, its area calls the rooms' `reviewSight`. */
  setSight(sight: Sight): void {
    this.#sight = sight;
  }

  /** Gives the way to stop watching. */
  watch(watcher: (event: SessionEvent) => void): () => void {
    this.#watchers.add(watcher);
    return () => this.#watchers.delete(watcher);
  }

  /** A sound frame that no area handles is dropped: pages send theirs without asking first. */
  dispatch<Type extends ClientFrameType>(session: LiveSession, frame: ClientFrame<Type>): void {
    this.#handlers[frame.type]?.(session, frame.payload);
  }

  /** Shows out everybody whom this sign-in or visit let in, and voids their tickets. */
  revoke(credentialId: Participant['credentialId']): void {
    tickets.revokeWhere(
      this.#context,
      (ticket) => ticket.participant.credentialId === credentialId,
    );
    for (const session of this.sessions()) {
      if (session.participant.credentialId !== credentialId) continue;
      session.room.remove(session, new LiveRefusal('ACCESS_REVOKED'));
    }
  }

  /** For an office that no longer exists: everybody inside is shown out. */
  closeRoom(organizationId: string, worldId: string): void {
    const room = this.#rooms.get(organizationId)?.get(worldId);
    if (!room) return;
    for (const session of room.sessions) room.remove(session, new LiveRefusal('ACCESS_REVOKED'));
    room.dispose();
    this.#rooms.get(organizationId)?.delete(worldId);
  }

  announcePublication(organizationId: string, worldId: string): void {
    const room = this.#rooms.get(organizationId)?.get(worldId);
    room?.publish(publishedWorld({ ...this.#context, organizationId }, worldId).snapshot);
  }

  dispose(): void {
    for (const room of this.#roomsOf()) room.dispose();
    this.#rooms.clear();
  }

  #roomsOf(organizationId?: string): LiveRoom[] {
    return [...this.#rooms]
      .filter(([id]) => organizationId === undefined || id === organizationId)
      .flatMap(([, rooms]) => [...rooms.values()]);
  }

  #openRoom(organizationId: string, worldId: string): LiveRoom {
    const { snapshot } = publishedWorld({ ...this.#context, organizationId }, worldId);
    const report = (event: SessionEvent) => {
      for (const watcher of this.#watchers) watcher(event);
    };
    const sight: Sight = {
      ofPerson: (viewer, seen) => this.#sight.ofPerson(viewer, seen),
      ofAgent: (guest, agentId) => this.#sight.ofAgent(guest, agentId),
    };
    return new LiveRoom(organizationId, snapshot, this.#context.clock, report, sight);
  }
}

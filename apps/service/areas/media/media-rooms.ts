import type { PeerWishes } from '#contracts/communications/media-signalling.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { type ServiceContext, serviceContextOf } from '#service/frame/context.ts';
import { randomSecret } from '#service/frame/secrets.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { grantTokens, type Pass, type RoomAddress, type RoomKind } from './passes.ts';
import { type Peer, type PeerLink, PeerRoom } from './peer-room.ts';

export const RETURN_WITHIN_MS = MINUTE_MS;

export interface Seat {
  room: PeerRoom;
  peer: Peer;
}

export const mediaRoomsOf = keptInMemory((context: ServiceContext) => new MediaRooms(context));

/** The media rooms of one running service. A room exists while somebody is in it. */
class MediaRooms {
  readonly #context: ServiceContext;
  readonly #kinds = new Map<string, RoomKind>();
  readonly #rooms = new Map<string, PeerRoom>();
  /** By return token: who is in a room, or was until a moment ago. */
  readonly #returns = new Map<string, { pass: Pass; link: PeerLink }>();

  constructor(context: ServiceContext) {
    this.#context = serviceContextOf(context);
  }

  define(kind: RoomKind): void {
    this.#kinds.set(kind.name, kind);
  }

  find(address: RoomAddress): PeerRoom | undefined {
    return this.#rooms.get(keyOf(address));
  }

  /** Takes a grant's token or a return token. Nothing, and a closed link, for who may not enter. */
  enter(token: string, link: PeerLink, wishes: PeerWishes): Seat | undefined {
    const returning = this.#returns.get(token);
    const pass = returning?.pass ?? grantTokens.peek(this.#context, token);
    const kind = pass && this.#kinds.get(pass.kind);
    if (!pass || !kind) {
      link.close('refused');
      return undefined;
    }
    const company = { ...this.#context, organizationId: pass.organizationId };
    const room = this.find(pass) ?? new PeerRoom(company, kind);
    const returnToken = returning ? token : randomSecret();
    const peer = room.join({ pass, link, returnToken, wishes });
    if (!peer) return undefined;
    this.#rooms.set(keyOf(pass), room);
    // A page that was cut off must not come back and push out the one that has taken over.
    this.#forgetReturns(
      (other) => keyOf(other) === keyOf(pass) && other.identity === pass.identity,
    );
    this.#returns.set(returnToken, { pass, link });
    return { room, peer };
  }

  /** For every end of a link, whichever side wanted it. */
  leave({ room, peer }: Seat): void {
    room.leave(peer);
    if (room.peers.length === 0 && this.find(peer.pass) === room)
      this.#rooms.delete(keyOf(peer.pass));
    this.#context.clock.after(RETURN_WITHIN_MS, () => {
      const hasReturned = this.#returns.get(peer.returnToken)?.link !== peer.link;
      if (!hasReturned) this.#returns.delete(peer.returnToken);
    });
  }

  /** Before `leave`. Unlike somebody who was cut off, they will not come back. */
  reportClosedPage({ room, peer }: Seat): void {
    if (!room.peers.includes(peer)) return;
    const { pass } = peer;
    const company = { ...this.#context, organizationId: pass.organizationId };
    this.#context.clock.after(0, () => this.#kinds.get(pass.kind)?.pageClosed?.(company, pass));
  }

  reviewAll(): void {
    for (const room of this.#rooms.values()) room.review();
  }

  /** Shows out everybody whom this sign-in or visit let in, and voids their grants. */
  revoke(credentialId: string): void {
    const isRevoked = (pass: Pass) => pass.credentialId === credentialId;
    grantTokens.revokeWhere(this.#context, isRevoked);
    this.#forgetReturns(isRevoked);
    for (const room of this.#rooms.values()) {
      for (const peer of room.peers) if (isRevoked(peer.pass)) room.dismiss(peer, 'removed');
    }
  }

  #forgetReturns(isVoid: (pass: Pass) => boolean): void {
    for (const [token, { pass }] of this.#returns) if (isVoid(pass)) this.#returns.delete(token);
  }
}

function keyOf({ organizationId, kind, subjectId }: RoomAddress): string {
  return `${organizationId}/${kind}/${subjectId}`;
}

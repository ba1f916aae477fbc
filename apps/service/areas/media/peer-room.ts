import { randomUUID } from 'node:crypto';
import {
  INVALIDATE_TOPIC,
  isChosen,
  type MediaPermissions,
  mayPublish,
  type TrackSource,
} from '#contracts/media.ts';
import type {
  ClosingReason,
  Feed,
  FeedSignal,
  OfferedTrack,
  PeerRoomState,
  PeerSummary,
  PeerWishes,
  SignallingMessage,
} from '#contracts/media-signalling.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { Pass, RoomKind } from './passes.ts';

/** Everybody sends to everybody, which a computer can do for only so many. */
const MAX_PEERS = 25;

export interface PeerLink {
  send(message: SignallingMessage): void;
  close(reason: ClosingReason): void;
}

export interface Peer {
  readonly pass: Pass;
  readonly link: PeerLink;
  readonly returnToken: string;
  rights: MediaPermissions;
  wishes: PeerWishes;
  /** The room as it was last stated to them; unset before the first time. */
  told?: string;
}

/**
 * One room of directly connected people. Media never passes here, but a connection comes about
 * only for a feed that this room lists, and both ends close it when it is listed no longer.
 */
export class PeerRoom {
  readonly #company: CompanyContext;
  readonly #kind: RoomKind;
  readonly #peers = new Set<Peer>();
  #feeds: Feed[] = [];

  constructor(company: CompanyContext, kind: RoomKind) {
    this.#company = company;
    this.#kind = kind;
  }

  get peers(): Peer[] {
    return [...this.#peers];
  }

  /** Nothing, and a closed link, when they may not come in. */
  join(arrival: Omit<Peer, 'rights'>): Peer | undefined {
    const rights = this.#kind.rightsOf(this.#company, arrival.pass);
    const former = this.#find(arrival.pass.identity);
    if (!rights || (!former && this.#peers.size >= MAX_PEERS)) {
      arrival.link.close(rights ? 'full' : 'refused');
      return undefined;
    }
    if (former) this.dismiss(former, 'replaced');
    const peer = { ...arrival, rights };
    this.#peers.add(peer);
    this.setWishes(peer, arrival.wishes);
    return peer;
  }

  leave(peer: Peer): void {
    if (this.#peers.delete(peer)) this.#settle();
  }

  dismiss(peer: Peer, reason: ClosingReason): void {
    peer.link.close(reason);
    this.leave(peer);
  }

  setWishes(peer: Peer, wishes: PeerWishes): void {
    // Under another's id, a track would be shown as that person's.
    const taken = this.#othersThan(peer).flatMap((other) => other.wishes.tracks);
    const tracks = wishes.tracks.filter(({ id }) => !taken.some((track) => track.id === id));
    peer.wishes = { ...wishes, tracks };
    this.#settle();
  }

  /** Asks the area's rules again. */
  review(): void {
    for (const peer of this.peers) {
      const rights = this.#kind.rightsOf(this.#company, peer.pass);
      if (rights) peer.rights = rights;
      else this.dismiss(peer, 'removed');
    }
    this.#settle();
  }

  signal(peer: Peer, feedId: string, signal: FeedSignal): void {
    const feed = this.#feedsOf(peer).find(({ id }) => id === feedId);
    if (!feed) return;
    const isSender = feed.from === peer.pass.identity;
    if (signal.kind === (isSender ? 'answer' : 'offer')) return;
    this.#find(isSender ? feed.to : feed.from)?.link.send({ type: 'signal', feedId, signal });
  }

  renew(peer: Peer, feedId: string): void {
    const failed = this.#feedsOf(peer).find(({ id }) => id === feedId);
    this.#feeds = this.#feeds.filter((feed) => feed !== failed);
    this.#settle();
  }

  sendData(peer: Peer, topic: string, bytes: number[]): void {
    if (!peer.rights.data) return;
    for (const { link } of this.#othersThan(peer)) {
      link.send({ type: 'data', from: peer.pass.identity, topic, bytes });
    }
  }

  invalidate(): void {
    for (const { link } of this.#peers) {
      link.send({ type: 'data', from: null, topic: INVALIDATE_TOPIC, bytes: [] });
    }
  }

  #settle(): void {
    this.#feeds = this.peers.flatMap((sender) =>
      this.#othersThan(sender).flatMap((listener) => this.#feedsBetween(sender, listener)),
    );
    for (const peer of this.#peers) this.#tell(peer);
  }

  /** A feed that goes on keeps its id, and with that its connection. */
  #feedsBetween(sender: Peer, listener: Peer): Feed[] {
    const [from, to] = [sender.pass.identity, listener.pass.identity];
    return sentTracks(sender)
      .filter(({ source }) => this.#carries(sender, listener, source))
      .map(({ id: trackId }) => {
        const running = this.#feeds.find((feed) => feed.trackId === trackId && feed.to === to);
        return running ?? { id: randomUUID(), trackId, from, to };
      });
  }

  #carries(sender: Peer, listener: Peer, source: TrackSource): boolean {
    return (
      listener.rights.subscribe &&
      isChosen(sender.wishes.listeners, listener.pass.identity, source) &&
      isChosen(listener.wishes.listensTo, sender.pass.identity, source) &&
      (this.#kind.carries?.(this.#company, sender.pass, listener.pass, source) ?? true)
    );
  }

  #tell(peer: Peer): void {
    const { identity, name } = peer.pass;
    const room: PeerRoomState = {
      identity,
      name,
      permissions: peer.rights,
      others: this.#othersThan(peer).map(summarize),
      feeds: this.#feedsOf(peer),
    };
    const before = peer.told;
    peer.told = JSON.stringify(room);
    if (before === undefined)
      peer.link.send({ type: 'joined', returnToken: peer.returnToken, room });
    else if (before !== peer.told) peer.link.send({ type: 'room', room });
  }

  #feedsOf({ pass }: Peer): Feed[] {
    return this.#feeds.filter(({ from, to }) => from === pass.identity || to === pass.identity);
  }

  #find(identity: string): Peer | undefined {
    return this.peers.find(({ pass }) => pass.identity === identity);
  }

  #othersThan(peer: Peer): Peer[] {
    return this.peers.filter((other) => other !== peer);
  }
}

function sentTracks({ wishes, rights }: Peer): OfferedTrack[] {
  return wishes.tracks.filter(({ source }) => mayPublish(rights, source));
}

function summarize(peer: Peer): PeerSummary {
  const { identity, name } = peer.pass;
  return { identity, name, speaking: peer.wishes.speaking, tracks: sentTracks(peer) };
}

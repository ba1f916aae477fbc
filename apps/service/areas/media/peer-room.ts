import { randomUUID } from 'node:crypto';
import {
  INVALIDATE_TOPIC,
  isChosen,
  type MediaPermissions,
  mayPublish,
  type TrackSource,
} from '#contracts/communications/media.ts';
import type {
  ClosingReason,
  Feed,
  FeedSignal,
  OfferedTrack,
  PeerRoomState,
  PeerSummary,
  PeerWishes,
  SignallingMessage,
} from '#contracts/communications/media-signalling.ts';
import { MOST_CONNECTED_DIRECTLY } from '#contracts/communications/meeting-limits.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { Pass, RoomKind } from './passes.ts';

/** In a larger room something changes all the time, so its changes are told together. */
const CROWD_SETTLES_AFTER_MS = 250;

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
  /** Those that they send or receive. */
  feeds: Feed[];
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
  /** By identity. */
  readonly #peers = new Map<string, Peer>();
  /** By `feedKey`. */
  #feeds = new Map<string, Feed>();
  #isSettleDue = false;

  constructor(company: CompanyContext, kind: RoomKind) {
    this.#company = company;
    this.#kind = kind;
  }

  get peers(): Peer[] {
    return [...this.#peers.values()];
  }

  /** Nothing, and a closed link, when they may not come in. */
  join(arrival: Omit<Peer, 'rights' | 'feeds'>): Peer | undefined {
    const rights = this.#kind.rightsOf(this.#company, arrival.pass);
    const former = this.#peers.get(arrival.pass.identity);
    const isFull = !this.#kind.neighboursOf && this.#peers.size >= MOST_CONNECTED_DIRECTLY;
    if (!rights || (!former && isFull)) {
      arrival.link.close(rights ? 'full' : 'refused');
      return undefined;
    }
    if (former) this.dismiss(former, 'replaced');
    const peer = { ...arrival, rights, feeds: [] };
    this.#peers.set(peer.pass.identity, peer);
    this.setWishes(peer, arrival.wishes);
    return peer;
  }

  leave(peer: Peer): void {
    if (this.#peers.get(peer.pass.identity) !== peer) return;
    this.#peers.delete(peer.pass.identity);
    // At once, also in a crowd: whoever comes back must not find the feeds of before.
    for (const feed of peer.feeds) this.#feeds.delete(feedKey(feed));
    this.settle();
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
    this.settle();
  }

  /** Asks the area's rules again. */
  review(): void {
    for (const peer of this.peers) {
      const rights = this.#kind.rightsOf(this.#company, peer.pass);
      if (rights) peer.rights = rights;
      else this.dismiss(peer, 'removed');
    }
    this.settle();
  }

  signal(peer: Peer, feedId: string, signal: FeedSignal): void {
    const feed = peer.feeds.find(({ id }) => id === feedId);
    if (!feed) return;
    const isSender = feed.from === peer.pass.identity;
    if (signal.kind === (isSender ? 'answer' : 'offer')) return;
    this.#peers.get(isSender ? feed.to : feed.from)?.link.send({ type: 'signal', feedId, signal });
  }

  renew(peer: Peer, feedId: string): void {
    const failed = peer.feeds.find(({ id }) => id === feedId);
    if (failed) this.#feeds.delete(feedKey(failed));
    this.settle();
  }

  sendData(peer: Peer, topic: string, bytes: number[]): void {
    if (!peer.rights.data) return;
    for (const { link } of this.#othersThan(peer)) {
      link.send({ type: 'data', from: peer.pass.identity, topic, bytes });
    }
  }

  invalidate(): void {
    for (const { link } of this.peers) {
      link.send({ type: 'data', from: null, topic: INVALIDATE_TOPIC, bytes: [] });
    }
  }

  /** Works out the feeds again, as after a change of who is whose neighbour. */
  settle(): void {
    if (this.#peers.size <= MOST_CONNECTED_DIRECTLY) this.#settleNow();
    else if (!this.#isSettleDue) {
      this.#isSettleDue = true;
      this.#company.clock.after(CROWD_SETTLES_AFTER_MS, () => {
        this.#isSettleDue = false;
        this.#settleNow();
      });
    }
  }

  #settleNow(): void {
    const circles = this.peers.map((peer) => ({ peer, neighbours: this.#neighboursOf(peer) }));
    const feeds = circles.flatMap(({ peer, neighbours }) =>
      neighbours.flatMap((listener) => this.#feedsBetween(peer, listener)),
    );
    this.#feeds = new Map(feeds.map((feed) => [feedKey(feed), feed]));
    for (const { peer } of circles) peer.feeds = [];
    for (const feed of feeds) {
      for (const end of [feed.from, feed.to]) this.#peers.get(end)?.feeds.push(feed);
    }
    for (const { peer, neighbours } of circles) this.#tell(peer, neighbours);
  }

  /** A feed that goes on keeps its id, and with that its connection. */
  #feedsBetween(sender: Peer, listener: Peer): Feed[] {
    const [from, to] = [sender.pass.identity, listener.pass.identity];
    return sentTracks(sender)
      .filter(({ source }) => this.#carries(sender, listener, source))
      .map(
        ({ id: trackId }) =>
          this.#feeds.get(feedKey({ trackId, to })) ?? { id: randomUUID(), trackId, from, to },
      );
  }

  #carries(sender: Peer, listener: Peer, source: TrackSource): boolean {
    return (
      listener.rights.subscribe &&
      isChosen(sender.wishes.listeners, listener.pass.identity, source) &&
      isChosen(listener.wishes.listensTo, sender.pass.identity, source) &&
      (this.#kind.carries?.(this.#company, sender.pass, listener.pass, source) ?? true)
    );
  }

  #tell(peer: Peer, neighbours: readonly Peer[]): void {
    const { identity, name } = peer.pass;
    const room: PeerRoomState = {
      identity,
      name,
      permissions: peer.rights,
      others: neighbours.map((other) => this.#summarize(peer, other)),
      feeds: peer.feeds,
    };
    const before = peer.told;
    peer.told = JSON.stringify(room);
    if (before === undefined)
      peer.link.send({ type: 'joined', returnToken: peer.returnToken, room });
    else if (before !== peer.told) peer.link.send({ type: 'room', room });
  }

  #summarize(viewer: Peer, seen: Peer): PeerSummary {
    const { pass, wishes } = seen;
    const name = this.#kind.aliasFor?.(this.#company, viewer.pass, pass) ?? pass.name;
    return { identity: pass.identity, name, speaking: wishes.speaking, tracks: sentTracks(seen) };
  }

  /** Sorted, so that the same people in another order are no news. */
  #neighboursOf(peer: Peer): Peer[] {
    const identities = this.#kind.neighboursOf?.(this.#company, peer.pass);
    return (
      identities?.toSorted().flatMap((id) => this.#peers.get(id) ?? []) ?? this.#othersThan(peer)
    );
  }

  #othersThan(peer: Peer): Peer[] {
    return this.peers.filter((other) => other !== peer);
  }
}

function feedKey({ trackId, to }: Pick<Feed, 'trackId' | 'to'>): string {
  return `${to}\n${trackId}`;
}

function sentTracks({ wishes, rights }: Peer): OfferedTrack[] {
  return wishes.tracks.filter(({ source }) => mayPublish(rights, source));
}

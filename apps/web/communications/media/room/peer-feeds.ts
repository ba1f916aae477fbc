/*
 * Keeps one connection for each feed that concerns this participant. `follow` takes the service's
 * full list, closes what is no longer on it and opens what is new; the sending end makes the
 * offer, and the receiving end waits for it in `receive`. What the connections have to say goes to
 * the owner as messages that carry the feed's id, and `carry` changes what is sent without
 * negotiating again.
 */
import type {
  Feed,
  FeedSignal,
  OfferedTrack,
  PeerMessage,
} from '#contracts/communications/media-signalling.ts';
import { FeedConnection } from './feed-connection.ts';

export interface OwnTrack extends OfferedTrack {
  media: MediaStreamTrack;
}

interface FeedsOwner {
  send(message: PeerMessage): void;
  changed(): void;
}

/** A participant's connections: none but those that the service has listed. */
export class PeerFeeds {
  readonly #owner: FeedsOwner;
  readonly #open = new Map<string, Feed & { connection: FeedConnection }>();

  constructor(owner: FeedsOwner) {
    this.#owner = owner;
  }

  follow(feeds: readonly Feed[], identity: string, ownTracks: readonly OwnTrack[]): void {
    this.closeWhere(({ id }) => !feeds.some((feed) => feed.id === id));
    // Feeds already open are left as they are, so the full list can be passed again and again
    // without interrupting them.
    for (const feed of feeds.filter(({ id }) => !this.#open.has(id))) {
      const own = ownTracks.find(({ id }) => id === feed.trackId);
      // A feed from here whose own track is not known opens nothing, and so is tried again at the
      // next call.
      if (feed.to === identity) this.#connect(feed);
      else if (own) this.#connect(feed).offer(own.media.kind, audible(own));
    }
  }

  receive(feedId: string, signal: FeedSignal): void {
    // A signal can arrive for a feed that has been closed meanwhile; it is dropped.
    this.#open.get(feedId)?.connection.receive(signal);
  }

  /** After an own track was muted, unmuted or replaced. */
  async carry(track: OwnTrack): Promise<void> {
    // The same track goes to each listener by a feed of its own, so three listeners mean three
    // connections to change.
    const feeds = this.#where(({ trackId }) => trackId === track.id);
    await Promise.all(feeds.map(({ connection }) => connection.carry(audible(track))));
  }

  receivedMedia(trackId: string): MediaStreamTrack | null {
    return this.#where((feed) => feed.trackId === trackId)[0]?.connection.received ?? null;
  }

  isInterruptedWith(identity: string): boolean {
    const feeds = this.#where(({ from, to }) => from === identity || to === identity);
    return feeds.some(({ connection }) => connection.isInterrupted);
  }

  closeWhere(matches: (feed: Feed) => boolean): void {
    for (const { id, connection } of this.#where(matches)) {
      connection.close();
      this.#open.delete(id);
    }
  }

  closeAll(): void {
    this.closeWhere(() => true);
  }

  #connect(feed: Feed): FeedConnection {
    const connection = new FeedConnection({
      signal: (signal) => this.#owner.send({ type: 'signal', feedId: feed.id, signal }),
      changed: () => this.#owner.changed(),
      // The connection is not repaired here. The service is asked to renew the feed, and this end
      // stays until it is closed, as when a list comes without its id.
      failed: () => this.#owner.send({ type: 'renew', feedId: feed.id }),
    });
    this.#open.set(feed.id, { ...feed, connection });
    return connection;
  }

  #where(matches: (feed: Feed) => boolean) {
    // A copy, so that `closeWhere` can delete from the map while it goes through the result.
    return [...this.#open.values()].filter(matches);
  }
}

function audible({ muted, media }: OwnTrack): MediaStreamTrack | null {
  // With null the connection stays open but sends nothing, so unmuting needs only the media put
  // back.
  return muted ? null : media;
}

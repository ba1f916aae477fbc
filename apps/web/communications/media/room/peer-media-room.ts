/*
 * Holds one participant's side of a call in which browsers connect directly while a service says
 * who is there. Local changes go into #own or the two people choices, and #stateWishes then sends
 * the complete wishes rather than a difference. Messages arrive through #receive, where a new room
 * state replaces #room and #follow makes the feeds match it. #phase moves from new through joining
 * to connected, may swing between connected and reconnecting, and stays at over, after which #emit
 * is silent. An instance can therefore be connected only once.
 */
import type {
  MediaRoom,
  RoomEvent,
  RoomOptions,
  RoomParticipant,
} from '#communications/media/media-room.ts';
import {
  isChosen,
  type MediaGrant,
  type MediaPermissions,
  mayPublish,
  type PeopleChoice,
  type TrackSource,
} from '#contracts/communications/media.ts';
import type {
  Feed,
  OfferedTrack,
  PeerRoomState,
  PeerWishes,
  SignallingMessage,
} from '#contracts/communications/media-signalling.ts';
import { type OwnTrack, PeerFeeds } from './peer-feeds.ts';
import { showVideo } from './show-video.ts';
import { type LinkEnd, SignallingLink } from './signalling-link.ts';
import { SpeechDetector } from './speech-detector.ts';

const END_MESSAGES: Record<LinkEnd | 'left', string> = {
  refused: 'The media room did not accept the grant.',
  full: 'The media room is full.',
  replaced: 'The media room was joined from another place.',
  removed: 'The media room was closed.',
  lost: 'The media room could not be reached.',
  left: 'The media room was left before it answered.',
};

type Phase =
  | { name: 'new' | 'connected' | 'reconnecting' | 'over' }
  | { name: 'joining'; resolve(): void; reject(failure: Error): void };

/** A small room whose people are connected directly, as the local service tells them. */
export class PeerMediaRoom implements MediaRoom {
  readonly #onEvent: RoomOptions['onEvent'];
  readonly #own = new Map<TrackSource, OwnTrack>();
  readonly #speech = new SpeechDetector(() => this.#stateWishes());
  readonly #feeds = new PeerFeeds({
    send: (message) => this.#link?.send(message),
    changed: () => this.#emit({ type: 'changed' }),
  });
  #phase: Phase = { name: 'new' };
  #link: SignallingLink | null = null;
  #room: PeerRoomState | null = null;
  #listeners: PeopleChoice;
  #listensTo: PeopleChoice;

  constructor({ audience, onEvent }: RoomOptions) {
    this.#onEvent = onEvent;
    this.#listeners = audience === 'open' ? 'everybody' : [];
    this.#listensTo = this.#listeners;
  }

  get self(): RoomParticipant {
    const { identity = '', name = '' } = this.#room ?? {};
    return {
      identity,
      name,
      speaking: this.#speech.isSpeaking,
      quality: this.#phase.name === 'reconnecting' ? 'poor' : 'good',
      tracks: [...this.#own.values()].map((track) => ({ ...track, identity })),
    };
  }

  get others(): RoomParticipant[] {
    return (this.#room?.others ?? []).map((other) => ({
      ...other,
      quality: this.#feeds.isInterruptedWith(other.identity) ? 'poor' : 'good',
      tracks: other.tracks.map((track) => ({
        ...track,
        identity: other.identity,
        media: this.#receivedAs(track),
      })),
    }));
  }

  get permissions(): MediaPermissions | null {
    return this.#room?.permissions ?? null;
  }

  connect(grant: MediaGrant): Promise<void> {
    if (this.#phase.name !== 'new') return Promise.reject(connectionError('left'));
    return new Promise((resolve, reject) => {
      this.#phase = { name: 'joining', resolve, reject };
      this.#link = new SignallingLink(grant, {
        wishes: () => this.#wishes(),
        receive: (message) => this.#receive(message),
        interrupted: () => this.#interrupt(),
        ended: (reason) => this.#end(reason),
      });
    });
  }

  async disconnect(): Promise<void> {
    this.#end('left');
  }

  async publish(source: TrackSource, media: MediaStreamTrack): Promise<void> {
    if (!this.permissions || !mayPublish(this.permissions, source)) {
      throw new Error('This may not be sent in this room.');
    }
    // A source that is already published keeps its id and its muted state when the media changes:
    // a muted camera that is switched to another device stays muted.
    const published = this.#own.get(source) ?? { id: crypto.randomUUID(), source, muted: false };
    await this.#offer({ ...published, media });
  }

  async unpublish(source: TrackSource): Promise<void> {
    const track = this.#own.get(source);
    if (!track) return;
    this.#own.delete(source);
    this.#feeds.closeWhere(({ trackId }) => trackId === track.id);
    this.#stateWishes();
  }

  async setMuted(source: TrackSource, muted: boolean): Promise<void> {
    const track = this.#own.get(source);
    if (track) await this.#offer({ ...track, muted });
  }

  allowListeners(choice: PeopleChoice): void {
    this.#listeners = choice;
    this.#feeds.closeWhere((feed) => this.#isBarred(feed));
    this.#stateWishes();
  }

  listenTo(choice: PeopleChoice): void {
    this.#listensTo = choice;
    this.#stateWishes();
  }

  attachVideo(trackId: string, element: HTMLVideoElement): () => void {
    const own = this.self.tracks.find(({ id }) => id === trackId);
    return showVideo(own?.media ?? this.#feeds.receivedMedia(trackId), element);
  }

  /** Always reliable: it travels through the service, which checks the sender's right. */
  async sendData(topic: string, payload: Uint8Array): Promise<void> {
    // JSON would turn a Uint8Array into an object keyed by index, so the bytes travel as a plain
    // array and #receive rebuilds them.
    this.#link?.send({ type: 'data', topic, bytes: [...payload] });
  }

  async #offer(track: OwnTrack): Promise<void> {
    this.#own.set(track.source, track);
    // The wishes go out while carry() is still running. If it fails, the caller gets the error and
    // the track stays in #own until unpublish() takes it out.
    const carried = this.#feeds.carry(track);
    this.#stateWishes();
    await carried;
  }

  /** The service ends such a feed too, but its word may be late, or lost with the connection. */
  #isBarred({ trackId, to }: Feed): boolean {
    const track = [...this.#own.values()].find(({ id }) => id === trackId);
    // Feeds of other people's tracks match nothing in #own and are never barred. With listeners [{
    // identity: 'ben', microphoneOnly: true }], the own camera feed to ben is barred and the
    // microphone feed to him is not.
    return track !== undefined && !isChosen(this.#listeners, to, track.source);
  }

  /** The service never sees what a feed carries: sound must not get in under a camera's right. */
  #receivedAs({ id, source }: OfferedTrack): MediaStreamTrack | null {
    const media = this.#feeds.receivedMedia(id);
    // Microphone and screen_audio both expect audio. An audio track that arrives for a camera
    // gives null, and so does a track that has not arrived.
    const kind = source === 'camera' || source === 'screen' ? 'video' : 'audio';
    return media?.kind === kind ? media : null;
  }

  #wishes(): PeerWishes {
    return {
      tracks: [...this.#own.values()].map(({ id, source, muted }) => ({ id, source, muted })),
      listeners: this.#listeners,
      listensTo: this.#listensTo,
      speaking: this.#speech.isSpeaking,
    };
  }

  #stateWishes(): void {
    const microphone = this.#own.get('microphone');
    // The speech detector itself calls this method when speaking starts or stops. It ignores a
    // track it already listens to, so its count of readings survives that call.
    this.#speech.listenTo(microphone && !microphone.muted ? microphone.media : null);
    // Before connect() or during a cut nothing is sent, and nothing is lost: the link asks
    // #wishes() anew whenever it joins.
    this.#link?.send({ type: 'wishes', wishes: this.#wishes() });
    this.#emit({ type: 'changed' });
  }

  #receive(message: SignallingMessage): void {
    if (message.type === 'joined') this.#join(message.room);
    else if (message.type === 'room') this.#follow(message.room);
    else if (message.type === 'signal') this.#feeds.receive(message.feedId, message.signal);
    else if (message.type === 'data') {
      const { from, topic, bytes } = message;
      this.#emit({ type: 'data', from, topic, payload: Uint8Array.from(bytes) });
    }
  }

  #join(room: PeerRoomState): void {
    const before = this.#phase;
    this.#phase = { name: 'connected' };
    // The room state is in place before connect() resolves or the return is announced, so whoever
    // waits for either can read people and permissions at once.
    this.#follow(room);
    if (before.name === 'joining') before.resolve();
    else this.#emit({ type: 'reconnected' });
  }

  #follow(room: PeerRoomState): void {
    this.#room = room;
    const own = [...this.#own.values()];
    const feeds = room.feeds.filter((feed) => !this.#isBarred(feed));
    this.#feeds.follow(feeds, room.identity, own);
    for (const { source } of own.filter((track) => !mayPublish(room.permissions, track.source))) {
      // unpublish() has no await inside, so the track is out of #own and its feeds are told to
      // close before the owner hears that it was withdrawn.
      void this.unpublish(source);
      this.#emit({ type: 'withdrawn', source });
    }
    this.#emit({ type: 'changed' });
  }

  /** The feeds could go on without the service, but nobody would learn when they must end. */
  #interrupt(): void {
    // The link calls this again after a failed attempt to return, but the owner should hear of one
    // cut only once.
    if (this.#phase.name !== 'connected') return;
    this.#phase = { name: 'reconnecting' };
    this.#feeds.closeAll();
    this.#emit({ type: 'reconnecting' });
    this.#emit({ type: 'changed' });
  }

  #end(reason: LinkEnd | 'left'): void {
    const before = this.#phase;
    // Set before anything is closed, so that changes reported by the feeds during the clean-up are
    // not passed on.
    this.#phase = { name: 'over' };
    this.#link?.close();
    this.#feeds.closeAll();
    this.#speech.listenTo(null);
    this.#own.clear();
    this.#room = null;
    // A failed join is told by the rejected promise alone. A later end is told by the event,
    // unless the person left on purpose; it bypasses #emit, which is silent in this phase.
    if (before.name === 'joining') before.reject(connectionError(reason));
    else if (reason !== 'left') this.#onEvent({ type: 'disconnected' });
  }

  #emit(event: RoomEvent): void {
    if (this.#phase.name !== 'over') this.#onEvent(event);
  }
}

function connectionError(reason: keyof typeof END_MESSAGES): Error {
  return Object.assign(new Error(END_MESSAGES[reason]), { name: 'ConnectionError' });
}

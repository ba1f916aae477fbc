/*
 * Adapts a LiveKit room to the `MediaRoom` interface. Own tracks are kept in a map by source, and
 * that map, not the library's list, says what the person wants on the air. Library events become a
 * few events of our own, most of them a bare 'changed', upon which the user of the room reads
 * `self` and `others` anew. The choices of who may listen and whom to listen to are remembered,
 * and applied again when people, tracks or the connection change. After `disconnect` a room is not
 * used again, since its abort signal stays aborted.
 */
import {
  ConnectionState,
  type LocalTrackPublication,
  type Participant,
  type RemoteParticipant,
  Room,
  RoomEvent,
  Track,
  type TrackPublication,
} from 'livekit-client';
import type {
  Delivery,
  MediaRoom,
  RoomOptions,
  RoomParticipant,
} from '#communications/media/media-room.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import {
  isChosen,
  type MediaGrant,
  type MediaPermissions,
  type PeopleChoice,
  TRACK_SOURCES,
  type TrackSource,
} from '#contracts/communications/media.ts';
import { HostedTrack } from './hosted-track.ts';
import { showHostedVideo } from './hosted-video.ts';
import { showVideo } from './show-video.ts';

/** Where an address answers "not found", the library would try again for ever. */
const CONNECT_WITHIN_MS = 30_000;

const SOURCES: Record<TrackSource, Track.Source> = {
  microphone: Track.Source.Microphone,
  camera: Track.Source.Camera,
  screen: Track.Source.ScreenShare,
  screen_audio: Track.Source.ScreenShareAudio,
};

/**
 * `TrackUnsubscribed` is not among these: it is reported a microtask later, when the library has
 * finished removing the track.
 */
const CHANGES = [
  RoomEvent.ParticipantConnected,
  RoomEvent.ParticipantDisconnected,
  RoomEvent.ParticipantPermissionsChanged,
  RoomEvent.TrackPublished,
  RoomEvent.TrackUnpublished,
  RoomEvent.TrackSubscribed,
  RoomEvent.TrackMuted,
  RoomEvent.TrackUnmuted,
  RoomEvent.LocalTrackPublished,
  RoomEvent.LocalTrackUnpublished,
  RoomEvent.ActiveSpeakersChanged,
  RoomEvent.ConnectionQualityChanged,
  RoomEvent.Reconnected,
] as const;

/** A room of a real media-room service. It only translates; it has run against a scripted one only. */
export class HostedMediaRoom implements MediaRoom {
  readonly #room: Room;
  readonly #isOpen: boolean;
  readonly #onEvent: RoomOptions['onEvent'];
  readonly #own = new Map<TrackSource, HostedTrack>();
  /**
   * Aborted once, when the room ends. It removes the `pagehide` listener and silences the tasks
   * that still wait in `#afterLibrary`.
   */
  readonly #stay = new AbortController();
  #listeners: PeopleChoice;
  #listensTo: PeopleChoice;

  constructor({ audience, onEvent }: RoomOptions) {
    this.#onEvent = onEvent;
    this.#isOpen = audience === 'open';
    // An open room starts with everybody, any other with nobody until `allowListeners` and
    // `listenTo` are called.
    this.#listeners = this.#isOpen ? 'everybody' : [];
    this.#listensTo = this.#listeners;
    this.#room = new Room({
      adaptiveStream: this.#isOpen,
      dynacast: this.#isOpen,
      stopLocalTrackOnUnpublish: false,
      // The library would leave at `beforeunload`, after which the page often stays.
      disconnectOnPageLeave: false,
      // Otherwise the library opens its connection before it is let in, and a refusal leaves it open.
      singlePeerConnection: false,
      publishDefaults: { simulcast: true, videoCodec: 'vp8' },
    });
    this.#forwardEvents();
  }

  get self(): RoomParticipant {
    const self = describe(this.#room.localParticipant);
    // Taken from the map, so a track is listed even while the library is publishing it, and with
    // the muting that the person chose. Its id is that of the media, and so changes with the
    // device.
    const tracks = [...this.#own].map(([source, { media, isMuted: muted }]) => ({
      id: media.id,
      identity: self.identity,
      source,
      muted,
      media,
    }));
    return { ...self, tracks };
  }

  get others(): RoomParticipant[] {
    return this.#remotes.map(describe);
  }

  get permissions(): MediaPermissions | null {
    const granted = this.#room.localParticipant.permissions;
    if (!granted) return null;
    const { canPublish, canPublishSources: listed, canPublishData, canSubscribe } = granted;
    // An empty list of sources means no restriction. With `canPublish` true, [] allows all three,
    // while a list of only the microphone gives audio true, and video and screen false.
    const allows = (source: TrackSource) =>
      canPublish && (listed.length === 0 || listed.includes(Track.sourceToProto(SOURCES[source])));
    return {
      audio: allows('microphone'),
      video: allows('camera'),
      screen: allows('screen'),
      data: canPublishData,
      subscribe: canSubscribe,
    };
  }

  async connect({ url, token }: MediaGrant): Promise<void> {
    const { signal } = this.#stay;
    // This leaves by the library's room and not by `this.disconnect`, which would remove the
    // listeners: so the end is still reported as 'disconnected'.
    window.addEventListener('pagehide', () => void this.#room.disconnect(false), { signal });
    // Leaving ends an attempt that is still under way, so `connect` fails instead of waiting on.
    const deadline = setTimeout(() => void this.disconnect(), CONNECT_WITHIN_MS);
    try {
      await this.#room.connect(url, token, { autoSubscribe: this.#isOpen });
    } finally {
      clearTimeout(deadline);
    }
    // Choices made before the connection are applied now, when the service can be told and the
    // others are known.
    this.allowListeners(this.#listeners);
    this.listenTo(this.#listensTo);
  }

  async disconnect(): Promise<void> {
    this.#stay.abort();
    // Removed before leaving, so that one's own `disconnect` is not reported as an event.
    this.#room.removeAllListeners();
    // The tracks are let go but not stopped: the media belongs to whoever passed it to `publish`.
    for (const own of this.#own.values()) own.dispose();
    this.#own.clear();
    await this.#room.disconnect(false);
  }

  async publish(source: TrackSource, media: MediaStreamTrack): Promise<void> {
    const before = this.#own.get(source);
    // A source has one track at most. A second device takes over the existing one, which keeps its
    // muting and needs no new publication.
    if (before) return before.replace(media);
    const own = new HostedTrack(media, () => this.#onEvent({ type: 'withdrawn', source }));
    // Entered before publishing, so that `setMuted` and `unpublish` find the track while the
    // service has not answered yet.
    this.#own.set(source, own);
    try {
      await this.#room.localParticipant.publishTrack(own.track, { source: SOURCES[source] });
      own.wasPublished = true;
    } catch (failure) {
      // Meanwhile the source may have been unpublished, and even published anew. Only the entry of
      // this very attempt may go.
      if (this.#own.get(source) === own) this.#forget(source);
      throw failure;
    }
  }

  async unpublish(source: TrackSource): Promise<void> {
    const own = this.#own.get(source);
    if (!own) return;
    // Forgotten first: the check that follows `LocalTrackUnpublished` would otherwise take this
    // for a withdrawal by the service.
    this.#forget(source);
    await this.#room.localParticipant.unpublishTrack(own.track, false);
  }

  async setMuted(source: TrackSource, muted: boolean): Promise<void> {
    // Queued before the muting is awaited, because the library may finish it only after a
    // reconnect. By the time the task runs, `isMuted` already has the new value.
    this.#afterLibrary(() => this.#onEvent({ type: 'changed' }));
    await this.#own.get(source)?.setMuted(muted);
  }

  allowListeners(choice: PeopleChoice): void {
    this.#listeners = choice;
    // Somebody who may hear only the microphone is allowed its present `trackSid`, or no track
    // while there is none. Therefore `#noticePublished` calls this again after a publication.
    const microphone = this.#room.localParticipant.getTrackPublication(SOURCES.microphone);
    const people = choice === 'everybody' ? [] : choice;
    this.#room.localParticipant.setTrackSubscriptionPermissions(
      choice === 'everybody',
      people.map(({ identity, microphoneOnly }) => ({
        participantIdentity: identity,
        ...(microphoneOnly
          ? { allowedTrackSids: microphone ? [microphone.trackSid] : [] }
          : { allowAll: true }),
      })),
    );
  }

  listenTo(choice: PeopleChoice): void {
    this.#listensTo = choice;
    for (const { identity, trackPublications } of this.#remotes) {
      for (const publication of trackPublications.values()) {
        const source = sourceOf(publication);
        // A subscription is set on each publication, so later ones need another call, which
        // `follow` makes. A track of an unknown source is never subscribed to.
        publication.setSubscribed(source !== undefined && isChosen(choice, identity, source));
      }
    }
  }

  attachVideo(trackId: string, element: HTMLVideoElement): () => void {
    // Own tracks go by the id of their media and those of others by `trackSid`, just as `self` and
    // `others` list them.
    const own = this.self.tracks.find(({ id }) => id === trackId);
    if (own) return showVideo(own.media, element);
    const publication = this.#remotes
      .flatMap((participant) => participant.getTrackPublications())
      .find(({ trackSid }) => trackSid === trackId);
    return showHostedVideo(publication?.track, element);
  }

  sendData(topic: string, payload: Uint8Array<ArrayBuffer>, delivery: Delivery): Promise<void> {
    const reliable = delivery === 'reliable';
    return this.#room.localParticipant.publishData(payload, { topic, reliable });
  }

  get #remotes(): RemoteParticipant[] {
    return [...this.#room.remoteParticipants.values()];
  }

  #forget(source: TrackSource): void {
    this.#own.get(source)?.dispose();
    this.#own.delete(source);
    this.#afterLibrary(() => this.#onEvent({ type: 'changed' }));
  }

  /** The library announces some changes before it has made them. */
  #afterLibrary(task: () => void): void {
    // The room may end between queueing and running, so the signal is checked inside the task.
    queueMicrotask(() => {
      if (!this.#stay.signal.aborted) task();
    });
  }

  /** The library takes every track off the air itself while it reconnects, and when it leaves. */
  #noticeUnpublished(): void {
    // Tracks missing during a reconnect are no withdrawal. The check runs again at `Reconnected`
    // and then finds those that did not come back.
    if (this.#room.state !== ConnectionState.Connected) return;
    const onAir = this.#room.localParticipant.getTrackPublications().map(({ track }) => track);
    for (const [source, { track, media, wasPublished }] of this.#own) {
      // Passed over are a track whose first publication is not finished, one that is on the air,
      // and one whose device has ended and is to be replaced.
      if (!wasPublished || onAir.includes(track) || media.readyState === 'ended') continue;
      // Forgotten before the event, so that whoever reads the room in answer no longer sees the
      // track as sending.
      this.#forget(source);
      this.#onEvent({ type: 'withdrawn', source });
    }
  }

  /** After a reconnect the library publishes all that it had, also what was stopped meanwhile. */
  #noticePublished({ track }: LocalTrackPublication): void {
    // A camera that was started and stopped during a reconnect is no longer in the map when its
    // publication arrives, and is taken off the air here.
    const isWanted = [...this.#own.values()].some((own) => own.track === track);
    if (isWanted) this.allowListeners(this.#listeners);
    else if (track) {
      void tolerate('Unpublishing', this.#room.localParticipant.unpublishTrack(track, false));
    }
  }

  #forwardEvents(): void {
    const onEvent = this.#onEvent;
    const room = this.#room;
    const follow = () => this.listenTo(this.#listensTo);
    const checkOwn = () => this.#afterLibrary(() => this.#noticeUnpublished());
    room
      .on(RoomEvent.ParticipantConnected, follow)
      .on(RoomEvent.TrackPublished, follow)
      .on(RoomEvent.Reconnected, follow)
      .on(RoomEvent.Reconnected, checkOwn)
      .on(RoomEvent.LocalTrackUnpublished, checkOwn)
      .on(RoomEvent.LocalTrackPublished, (publication) => this.#noticePublished(publication))
      .on(RoomEvent.TrackUnsubscribed, () => this.#afterLibrary(() => onEvent({ type: 'changed' })))
      .on(RoomEvent.DataReceived, (payload, sender, _kind, topic = '') =>
        onEvent({ type: 'data', from: sender?.identity ?? null, topic, payload }),
      )
      .on(RoomEvent.Reconnecting, () => onEvent({ type: 'reconnecting' }))
      .on(RoomEvent.Reconnected, () => onEvent({ type: 'reconnected' }))
      // A failed connect is reported as a disconnect too, so this waits for the connection.
      .once(RoomEvent.Connected, () =>
        room.once(RoomEvent.Disconnected, () => {
          // The room has ended without `disconnect` being called, so the `pagehide` listener and
          // waiting tasks are ended here.
          this.#stay.abort();
          onEvent({ type: 'disconnected' });
        }),
      );
    // Added last, so for an event that has both, `follow` has set the subscriptions before
    // 'changed' is told.
    for (const change of CHANGES) room.on(change, () => onEvent({ type: 'changed' }));
  }
}

function describe(participant: Participant): RoomParticipant {
  const { identity, name = '', isSpeaking: speaking, connectionQuality: quality } = participant;
  const tracks = participant.getTrackPublications().flatMap((publication) => {
    const { trackSid: id, isMuted: muted, track } = publication;
    const source = sourceOf(publication);
    // A publication of an unknown source is left out by the empty list. `media` is null while no
    // track is there, as before a subscription.
    return source ? { id, identity, source, muted, media: track?.mediaStreamTrack ?? null } : [];
  });
  return { identity, name, speaking, quality, tracks };
}

function sourceOf(publication: TrackPublication): TrackSource | undefined {
  return TRACK_SOURCES.find((source) => SOURCES[source] === publication.source);
}

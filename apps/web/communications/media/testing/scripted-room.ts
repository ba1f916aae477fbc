/*
 * Plays a media room in memory, so that a test decides what happens in it. The test takes each
 * room from `scriptedRooms().next()`, settles the join with `accept` or `refuse`, edits `others`
 * and `permissions`, and reports events through `emit`. What the client published can be read from
 * `self`, and the data it sent from `sent`.
 */
import type {
  MediaRoom,
  RoomEvent,
  RoomOptions,
  RoomParticipant,
  RoomTrack,
} from '#communications/media/media-room.ts';
import type { MediaGrant, MediaPermissions, TrackSource } from '#contracts/communications/media.ts';

export const ALL_RIGHTS = { audio: true, video: true, screen: true, data: true, subscribe: true };

/** A room that a test answers for. Unlike a real one it goes on talking after it was left. */
export class ScriptedRoom implements MediaRoom {
  readonly emit: (event: RoomEvent) => void;
  readonly sent: string[] = [];
  readonly grant: MediaGrant;
  readonly #tracks = new Map<TrackSource, RoomTrack>();
  readonly #connected: Promise<void>;
  others: RoomParticipant[] = [];
  permissions: MediaPermissions | null = ALL_RIGHTS;
  isLeft = false;
  accept!: () => void;
  refuse!: (failure: Error) => void;

  constructor(grant: MediaGrant, { onEvent }: RoomOptions) {
    this.grant = grant;
    this.emit = onEvent;
    // The callback runs while the promise is constructed, so `accept` and `refuse` are there
    // before anybody calls `connect`. The first of them to be called decides.
    this.#connected = new Promise((accept, refuse) => Object.assign(this, { accept, refuse }));
  }

  get self(): RoomParticipant {
    // Each read builds a new participant around the same track objects, so a later `setMuted` also
    // shows in one read earlier.
    return participant('me', [...this.#tracks.values()]);
  }

  connect(): Promise<void> {
    return this.#connected;
  }

  async disconnect(): Promise<void> {
    this.isLeft = true;
  }

  async publish(source: TrackSource, media: MediaStreamTrack): Promise<void> {
    // Publishing a source again replaces its media but keeps its mute; a first track starts
    // unmuted.
    const muted = this.#tracks.get(source)?.muted ?? false;
    this.#tracks.set(source, { id: source, identity: 'me', source, muted, media });
  }

  async unpublish(source: TrackSource): Promise<void> {
    this.#tracks.delete(source);
  }

  async setMuted(source: TrackSource, muted: boolean): Promise<void> {
    const track = this.#tracks.get(source);
    if (track) track.muted = muted;
  }

  allowListeners(): void {}

  listenTo(): void {}

  attachVideo(): () => void {
    return () => undefined;
  }

  async sendData(_topic: string, payload: Uint8Array): Promise<void> {
    this.sent.push(new TextDecoder().decode(payload));
  }
}

/** Stands in for `createMediaRoom`; `next` waits for the room that a client opens next. */
export function scriptedRooms() {
  const all: ScriptedRoom[] = [];
  let taken = 0;
  return {
    all,
    async create(grant: MediaGrant, options: RoomOptions): Promise<ScriptedRoom> {
      const room = new ScriptedRoom(grant, options);
      all.push(room);
      return room;
    },
    // Hands out rooms in the order of their opening. The wait lets an opening that is already
    // under way reach `create`.
    async next(): Promise<ScriptedRoom> {
      await nextTask();
      const room = all[taken++];
      if (!room) throw new Error('No room was opened.');
      return room;
    },
  };
}

/** After everything that is already under way, and without a timer, which a test may have faked. */
export function nextTask(): Promise<unknown> {
  // A message arrives as a task of its own, after the pending promise callbacks. Assigning
  // `onmessage` starts the port, so the message posted before is not lost.
  const { port1, port2 } = new MessageChannel();
  port2.postMessage(null);
  return new Promise((resolve) => {
    port1.onmessage = resolve;
  });
}

function participant(identity: string, tracks: RoomTrack[] = []): RoomParticipant {
  return { identity, name: '', speaking: false, quality: 'good', tracks };
}

/** A live track that needs no device. */
export function idleTrack(kind: 'audio' | 'video'): MediaStreamTrack {
  // A receiver has its track from the start, before any negotiation.
  return new RTCPeerConnection().addTransceiver(kind).receiver.track;
}

/** Somebody whose voice arrives. */
export function talking(identity: string): RoomParticipant {
  const media = idleTrack('audio');
  const track = { id: identity, identity, source: 'microphone', muted: false, media } as const;
  return participant(identity, [track]);
}

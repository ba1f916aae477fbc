import type {
  MediaGrant,
  MediaPermissions,
  PeopleChoice,
  TrackSource,
} from '#contracts/communications/media.ts';

export interface RoomTrack {
  id: string;
  /** Whose it is. */
  identity: string;
  source: TrackSource;
  muted: boolean;
  /** Null for somebody else's track that is not being received. */
  media: MediaStreamTrack | null;
}

export interface RoomParticipant {
  identity: string;
  name: string;
  speaking: boolean;
  /** "poor" stands for a weak connection. */
  quality: string;
  tracks: readonly RoomTrack[];
}

export type RoomEvent =
  /** Anything about the participants, their tracks or the own permissions: read them again. */
  | { type: 'changed' }
  /** The service has taken an own track off the air. Never the result of an own call. */
  | { type: 'withdrawn'; source: TrackSource }
  /** `from` is null for a message of the service. */
  | { type: 'data'; from: string | null; topic: string; payload: Uint8Array }
  | { type: 'reconnecting' }
  | { type: 'reconnected' }
  /** Closed by the service, or lost for good. It is the room's last event. */
  | { type: 'disconnected' };

export interface RoomOptions {
  /**
   * "open": everybody receives everything, in the quality that their views need.
   * "chosen": nothing is sent or received until `allowListeners` and `listenTo` name people.
   */
  audience: 'open' | 'chosen';
  onEvent(event: RoomEvent): void;
}

/**
 * One stay in a media room, for meetings, proximity voice and office events alike. A room carries
 * tracks and owns none: whoever captured a track stops it, and whoever wants sound plays it.
 */
export interface MediaRoom {
  readonly self: RoomParticipant;
  readonly others: readonly RoomParticipant[];
  /** Null until the service has stated them. */
  readonly permissions: MediaPermissions | null;
  /** Once for each room. Fails with an error named "ConnectionError". */
  connect(grant: MediaGrant): Promise<void>;
  /** At any time and any number of times. No event follows. */
  disconnect(): Promise<void>;
  /** A source that is published already goes on with the new track, muted if it was. */
  publish(source: TrackSource, media: MediaStreamTrack): Promise<void>;
  unpublish(source: TrackSource): Promise<void>;
  setMuted(source: TrackSource, muted: boolean): Promise<void>;
  /** Who may receive the own tracks, present and future ones. */
  allowListeners(choice: PeopleChoice): void;
  /** Whose tracks are to be received, present and future ones. */
  listenTo(choice: PeopleChoice): void;
  /** Gives the way to take the picture out of the element again. */
  attachVideo(trackId: string, element: HTMLVideoElement): () => void;
  sendData(topic: string, payload: Uint8Array<ArrayBuffer>, delivery: Delivery): Promise<void>;
}

export type Delivery = 'reliable' | 'lossy';

export function findTrack(
  participant: RoomParticipant | undefined,
  source: TrackSource,
): RoomTrack | undefined {
  return participant?.tracks.find((track) => track.source === source);
}

export function isSending(participant: RoomParticipant, source: TrackSource): boolean {
  return findTrack(participant, source)?.muted === false;
}

export function receivedTracks(room: MediaRoom): RoomTrack[] {
  return room.others.flatMap(({ tracks }) => tracks).filter(({ media }) => media !== null);
}

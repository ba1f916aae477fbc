import { resolvePreferredDevice } from '#communications/media/device-preferences.ts';
import { capturePreferred, captureScreen } from '#communications/media/devices/capture.ts';
import type { MediaRoom } from '#communications/media/media-room.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { type MediaPermissions, mayPublish } from '#contracts/communications/media.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { mediaErrorCode } from './voice-errors.ts';
import { type VideoKind, type VoiceVideo, voiceStore } from './voice-store.ts';

const KINDS = ['camera', 'screen'] as const;
const LOCAL_PREFIX = 'local:';
/** The track may be taken away a moment before the word comes that its permission is gone. */
const RECENTLY_ENDED_MS = 5000;

interface VideosOwner {
  /** Null while none is connected. */
  room(): MediaRoom | null;
  changed(): void;
}

/** One's own camera and screen in a huddle. They outlive the room and are sent into the next. */
export class OwnVideos {
  readonly #owner: VideosOwner;
  readonly #tracks = new Map<VideoKind, MediaStreamTrack>();
  readonly #opening = new Map<VideoKind, symbol>();
  readonly #endedAt = new Map<VideoKind, number>();

  constructor(owner: VideosOwner) {
    this.#owner = owner;
  }

  get videos(): VoiceVideo[] {
    const actorId = useLiveStore.getState().session?.actorId ?? '';
    const kinds = [...this.#tracks.keys()];
    return kinds.map((kind) => ({ id: LOCAL_PREFIX + kind, actorId, kind, local: true }));
  }

  has(kind: VideoKind): boolean {
    return this.#tracks.has(kind);
  }

  find(videoId: string): MediaStreamTrack | undefined {
    return [...this.#tracks].find(([kind]) => LOCAL_PREFIX + kind === videoId)?.[1];
  }

  async start(kind: VideoKind): Promise<void> {
    if (this.has(kind) || this.#opening.has(kind)) return;
    const attempt = Symbol(kind);
    const isWanted = () => this.#opening.get(kind) === attempt;
    this.#opening.set(kind, attempt);
    try {
      const track = await capture(kind);
      if (!isWanted()) track?.stop();
      else if (track) await this.#keep(kind, track);
    } catch (failure) {
      if (isWanted()) this.#fail(kind, failure);
    } finally {
      if (isWanted()) this.#opening.delete(kind);
    }
  }

  /** Also calls off a capture that is still opening. */
  stop(kind: VideoKind): void {
    const track = this.#tracks.get(kind);
    this.#opening.delete(kind);
    if (!track) return;
    track.stop();
    this.#tracks.delete(kind);
    this.#endedAt.set(kind, Date.now());
    void tolerate('Unpublishing', this.#owner.room()?.unpublish(kind));
    this.#owner.changed();
  }

  stopAll(): void {
    for (const kind of KINDS) this.stop(kind);
  }

  async publishIn(room: MediaRoom): Promise<void> {
    await Promise.all([...this.#tracks].map(([kind, track]) => room.publish(kind, track)));
  }

  followPermissions(permissions: MediaPermissions): void {
    const { media } = voiceStore.getState();
    // A track from the room before may be running although the newest grant no longer allows it.
    const held = KINDS.filter((kind) => media[kind] || this.has(kind));
    this.withdraw(held.filter((kind) => !mayPublish(permissions, kind)));
  }

  /** The person is told only when they lose something that they were using. */
  withdraw(kinds: readonly VideoKind[]): void {
    const inUse = kinds.find(
      (kind) => this.has(kind) || Date.now() - (this.#endedAt.get(kind) ?? 0) < RECENTLY_ENDED_MS,
    );
    if (inUse) voiceStore.setState({ mediaError: `${inUse}_not_allowed` });
    for (const kind of kinds) {
      voiceStore.setState(({ media }) => ({ media: { ...media, [kind]: false } }));
    }
    for (const kind of kinds) this.stop(kind);
  }

  async #keep(kind: VideoKind, track: MediaStreamTrack): Promise<void> {
    const room = this.#owner.room();
    track.addEventListener('ended', () => {
      if (this.#tracks.get(kind) === track) this.stop(kind);
    });
    this.#tracks.set(kind, track);
    this.#owner.changed();
    try {
      await room?.publish(kind, track);
    } catch (failure) {
      // When the room has gone meanwhile, the track waits for the next.
      if (room === this.#owner.room()) throw failure;
    }
  }

  #fail(kind: VideoKind, failure: unknown): void {
    voiceStore.setState({ mediaError: mediaErrorCode(failure, kind) });
    this.stop(kind);
  }
}

async function capture(kind: VideoKind): Promise<MediaStreamTrack | undefined> {
  if (kind === 'screen') return (await captureScreen({ withSound: false })).picture;
  return capturePreferred('camera', await resolvePreferredDevice('videoinput'));
}

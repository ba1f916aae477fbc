import { LocalAudioTrack, type LocalTrack, LocalVideoTrack, TrackEvent } from 'livekit-client';
import { tolerate } from '#communications/media/tolerate.ts';

/**
 * One own track in a hosted room. It is held here and not looked up, because the library does not
 * list a track while it publishes it, as after every reconnect, and muting must work then too.
 */
export class HostedTrack {
  readonly track: LocalTrack;
  /** The service has taken it at least once. */
  wasPublished = false;
  readonly #onWithdrawn: () => void;
  #isMuted = false;
  /** The library reports one's own muting and the service's alike. */
  #ownChanges = 0;

  constructor(media: MediaStreamTrack, onWithdrawn: () => void) {
    this.#onWithdrawn = onWithdrawn;
    this.track = media.kind === 'audio' ? new LocalAudioTrack(media) : new LocalVideoTrack(media);
    this.track.on(TrackEvent.Muted, this.#noticeMuted).on(TrackEvent.Unmuted, this.#noticeUnmuted);
  }

  get media(): MediaStreamTrack {
    return this.track.mediaStreamTrack;
  }

  /** As the person wants it. */
  get isMuted(): boolean {
    return this.#isMuted;
  }

  async setMuted(muted: boolean): Promise<void> {
    this.#isMuted = muted;
    this.#ownChanges += 1;
    try {
      await (muted ? this.track.mute() : this.track.unmute());
    } finally {
      this.#ownChanges -= 1;
    }
  }

  async replace(media: MediaStreamTrack): Promise<void> {
    // The library silences a new track only after it has begun to send it.
    media.enabled = !this.#isMuted;
    await this.track.replaceTrack(media, { userProvidedTrack: true });
    await this.setMuted(this.#isMuted);
  }

  dispose(): void {
    this.track
      .off(TrackEvent.Muted, this.#noticeMuted)
      .off(TrackEvent.Unmuted, this.#noticeUnmuted);
  }

  /** The library also mutes the track of an unplugged device, which its owner is replacing. */
  readonly #noticeMuted = () => {
    const isUnplugged = this.track.mediaStreamTrack.readyState === 'ended';
    if (this.#ownChanges === 0 && !isUnplugged) this.#onWithdrawn();
  };

  /** The library obeys a service that unmutes somebody. Only the person may do that. */
  readonly #noticeUnmuted = () => {
    if (this.#isMuted) void tolerate('Muting again', this.setMuted(true));
  };
}

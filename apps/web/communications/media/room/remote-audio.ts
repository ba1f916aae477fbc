import { routeToSpeaker } from '#communications/media/devices/audio-output.ts';
import { classifyCaptureFailure } from '#communications/media/devices/capture-failure.ts';
import type { RoomTrack } from '#communications/media/media-room.ts';
import { tolerate } from '#communications/media/tolerate.ts';

interface RemoteAudioOptions {
  /** Readies a new element before it plays: the headset mode finds sound by its attributes. */
  prepare(element: HTMLAudioElement, track: RoomTrack): void;
  speakerId(): string | undefined;
  /** Whether playback waits for a gesture of the person. */
  onBlocked(isBlocked: boolean): void;
}

interface Playing {
  identity: string;
  element: HTMLAudioElement;
}

/** The hidden elements that play a room's sound, one for each received audio track. */
export class RemoteAudio {
  readonly #options: RemoteAudioOptions;
  readonly #playing = new Map<MediaStreamTrack, Playing>();

  constructor(options: RemoteAudioOptions) {
    this.#options = options;
  }

  get playing(): Iterable<Playing> {
    return this.#playing.values();
  }

  /** Plays the audio among these tracks, and nothing else any more. */
  play(tracks: readonly RoomTrack[]): void {
    for (const [media, { element }] of this.#playing) {
      if (tracks.some((track) => track.media === media)) continue;
      this.#playing.delete(media);
      element.pause();
      element.srcObject = null;
      element.remove();
    }
    for (const track of tracks) {
      const { media } = track;
      if (media?.kind === 'audio' && !this.#playing.has(media)) this.#add(track, media);
    }
  }

  /** To be called in a gesture. Fails when the browser still refuses. */
  async resume(): Promise<void> {
    await Promise.all([...this.playing].map(({ element }) => this.#start(element)));
    this.#options.onBlocked(false);
  }

  setSpeaker(speakerId: string | undefined): void {
    for (const { element } of this.playing) {
      void tolerate('Choosing the speaker', routeToSpeaker(element, speakerId));
    }
  }

  clear(): void {
    this.play([]);
  }

  #add(track: RoomTrack, media: MediaStreamTrack): void {
    const element = document.createElement('audio');
    element.hidden = true;
    element.srcObject = new MediaStream([media]);
    this.#options.prepare(element, track);
    document.body.append(element);
    this.#playing.set(media, { identity: track.identity, element });
    void tolerate('Choosing the speaker', routeToSpeaker(element, this.#options.speakerId()));
    void tolerate('Playing a voice', this.#start(element));
  }

  async #start(element: HTMLAudioElement): Promise<void> {
    try {
      await element.play();
    } catch (failure) {
      // Taking an element away interrupts its start, which is no failure.
      if (!element.isConnected) return;
      if (classifyCaptureFailure(failure) === 'denied') this.#options.onBlocked(true);
      throw failure;
    }
  }
}

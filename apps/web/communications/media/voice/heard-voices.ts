/*
 * Turns the list of people one hears into sound, pictures and speaking marks. `hear` stores the
 * list, limits the room to it in both directions and ends in `sync`, which plays the matching
 * tracks and reports who speaks. `sync` has to be called again when the room's tracks or speakers
 * change, as nothing here watches the room. A timer adjusts the volumes until `dispose` stops it.
 */
import { preferredSpeakerId } from '#communications/media/device-preferences.ts';
import { type MediaRoom, receivedTracks } from '#communications/media/media-room.ts';
import { RemoteAudio } from '#communications/media/room/remote-audio.ts';
import { isGuestIdentity } from '#contracts/communications/media.ts';
import type { HearingPerson } from '#contracts/office/live.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { showVoices, type VoiceVideo, voiceStore } from './voice-store.ts';
import { nextVolume } from './volume-in-earshot.ts';

const GAIN_TICK_MS = 200;

/** What arrives from the people whom one hears: their sound by distance, and their pictures. */
export class HeardVoices {
  readonly audio = new RemoteAudio({
    prepare: (element, { identity }) => {
      element.dataset.velkariVoice = identity;
      this.#adjustVolume(element, identity);
    },
    speakerId: preferredSpeakerId,
    onBlocked: (needsAudioGesture) => voiceStore.setState({ needsAudioGesture }),
  });
  readonly #room: MediaRoom;
  /**
   * People walk without any event from the room, so distances are looked at five times a second.
   */
  readonly #gainTimer = setInterval(() => this.#adjustVolumes(), GAIN_TICK_MS);
  #people = new Map<string, HearingPerson>();

  constructor(room: MediaRoom) {
    this.#room = room;
  }

  get videos(): VoiceVideo[] {
    return receivedTracks(this.#room).flatMap(({ id, identity, source, muted }) => {
      const actorId = this.#people.get(identity)?.actorId;
      const isPicture = source === 'camera' || source === 'screen';
      // A track from somebody outside the list has no `actorId` and is dropped, as are sound and
      // muted pictures.
      return actorId && isPicture && !muted ? { id, actorId, kind: source, local: false } : [];
    });
  }

  /** Nobody else may receive anything or is listened to. With guests, only microphones pass. */
  hear(people: readonly HearingPerson[]): void {
    this.#people = new Map(people.map((person) => [person.identity, person]));
    const isGuest = isGuestIdentity(this.#room.self.identity);
    // One guest on either side is enough: if oneself is the guest, the limit applies to the whole
    // list.
    const choice = people.map(({ identity }) => ({
      identity,
      microphoneOnly: isGuest || isGuestIdentity(identity),
    }));
    this.#room.allowListeners(choice);
    this.#room.listenTo(choice);
    this.sync();
  }

  sync(): void {
    const { self, others } = this.#room;
    const tracks = receivedTracks(this.#room);
    this.audio.play(tracks.filter(({ identity }) => this.#people.has(identity)));
    // Somebody who speaks but is not in the list gives `undefined` and is skipped below.
    const speakers = others.map((other) => other.speaking && this.#people.get(other.identity));
    const speaking: Record<string, true> = {};
    for (const speaker of [self.speaking && useLiveStore.getState().session, ...speakers]) {
      if (speaker) speaking[speaker.actorId] = true;
    }
    showVoices({ speaking });
  }

  dispose(): void {
    clearInterval(this.#gainTimer);
    this.audio.clear();
  }

  #adjustVolumes(): void {
    for (const { element, identity } of this.audio.playing) this.#adjustVolume(element, identity);
  }

  /**
   * In a call, distance does not count. Otherwise the new volume builds on the element's present
   * one; without a known player it stays as it is.
   */
  #adjustVolume(element: HTMLAudioElement, identity: string): void {
    const person = this.#people.get(identity);
    const player = person && useLiveStore.getState().players[person.sessionId];
    if (person?.call) element.volume = 1;
    else if (player) {
      const distance = planarDistance(player.position, worldUiStore.getState().location.position);
      element.volume = nextVolume(element.volume, distance);
    }
  }
}

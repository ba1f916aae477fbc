import {
  resolvePreferredDevice,
  watchDeviceChanges,
  watchDevicePreference,
} from '#communications/media/device-preferences.ts';
import type { MediaRoom } from '#communications/media/media-room.ts';
import { RoomSources } from '#communications/media/room/room-sources.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { voiceStore } from './voice-store.ts';

/** The microphone of one voice room: it follows the store's `muted` and the saved device. */
export class VoiceMicrophone {
  readonly #sources: RoomSources;
  readonly #onFailure: (failure: unknown) => void;
  readonly #stopWatching: (() => void)[];
  #deviceId: string | undefined;
  #isDisposed = false;

  constructor(room: MediaRoom, onFailure: (failure: unknown) => void) {
    this.#onFailure = onFailure;
    this.#sources = new RoomSources(room, { deviceId: () => this.#deviceId, lost: onFailure });
    const followDevice = () => void tolerate('Changing the microphone', this.#followDevice());
    this.#stopWatching = [
      watchDeviceChanges(followDevice),
      watchDevicePreference('audioinput', followDevice),
      // Whatever shows the person as muted also calls off a microphone that is still opening.
      voiceStore.subscribe((now, before) => {
        if (now.muted && !before.muted) void this.followMuted();
      }),
    ];
  }

  /** Never fails: a microphone that cannot be opened is reported, and voice goes on without. */
  async followMuted(): Promise<void> {
    try {
      if (!isMuted()) await tolerate('Changing the microphone', this.#followDevice());
      await this.#sources.turn('microphone', !isMuted());
      if (this.#sources.isOn('microphone')) voiceStore.setState({ error: null });
    } catch (failure) {
      if (!this.#isDisposed) this.#onFailure(failure);
    }
  }

  release(): void {
    void this.#sources.release('microphone');
  }

  dispose(): void {
    this.#isDisposed = true;
    for (const stop of this.#stopWatching) stop();
    this.#sources.dispose();
  }

  async #followDevice(): Promise<void> {
    const preferred = await resolvePreferredDevice('audioinput');
    if (preferred === this.#deviceId) return;
    this.#deviceId = preferred;
    await this.#sources.switchDevice('microphone', preferred);
  }
}

function isMuted(): boolean {
  return voiceStore.getState().muted;
}

import {
  captureDevice,
  capturePreferred,
  captureScreen,
  type InputSource,
} from '#communications/media/devices/capture.ts';
import { isSending, type MediaRoom } from '#communications/media/media-room.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { mayPublish, type TrackSource } from '#contracts/communications/media.ts';

export type SourceKind = InputSource | 'screen';

interface SourcesOwner {
  deviceId(source: InputSource): string | undefined;
  /** A device went away and no other could take its place; its source is off now. */
  lost(failure: unknown): void;
}

/** The microphone, camera and screen that one sends into one room. They end with it. */
export class RoomSources {
  readonly #room: MediaRoom;
  readonly #owner: SourcesOwner;
  readonly #captured = new Map<TrackSource, MediaStreamTrack>();
  readonly #wanted = new Set<TrackSource>();
  readonly #turns = new Map<SourceKind, Promise<void>>();
  #isDisposed = false;

  constructor(room: MediaRoom, owner: SourcesOwner) {
    this.#room = room;
    this.#owner = owner;
  }

  isOn(kind: SourceKind): boolean {
    return isSending(this.#room.self, kind);
  }

  /**
   * Off takes effect at once, whatever is still opening. A microphone that is off stays open,
   * muted, so that the first word is not lost next time.
   */
  async turn(kind: SourceKind, on: boolean): Promise<void> {
    if (on) {
      this.#wanted.add(kind);
      return this.#inTurn(kind, () => this.#turnOn(kind));
    }
    this.#wanted.delete(kind);
    await (kind === 'microphone' ? this.#room.setMuted(kind, true) : this.release(kind));
  }

  /** When the device cannot be opened, the one before goes on. */
  switchDevice(source: InputSource, deviceId: string | undefined): Promise<void> {
    return this.#inTurn(source, async () => {
      if (!this.#captured.has(source)) return;
      await this.#send(source, await captureDevice(source, deviceId));
    });
  }

  /** Stops the capture at once, also one that is still opening, and takes it out of the room. */
  async release(source: TrackSource): Promise<void> {
    this.#wanted.delete(source);
    const sources = source === 'screen' ? (['screen', 'screen_audio'] as const) : [source];
    const unpublished = sources.map((each) => {
      this.#captured.get(each)?.stop();
      return this.#captured.delete(each) && this.#room.unpublish(each);
    });
    await tolerate('Unpublishing', Promise.all(unpublished));
  }

  releaseForbidden(): void {
    const { permissions } = this.#room;
    for (const source of this.#captured.keys()) {
      if (permissions && !mayPublish(permissions, source)) void this.release(source);
    }
  }

  dispose(): void {
    this.#isDisposed = true;
    for (const track of this.#captured.values()) track.stop();
    this.#captured.clear();
  }

  /** Opening a device takes a while, and a wish that comes meanwhile must find it open. */
  #inTurn(kind: SourceKind, change: () => Promise<void>): Promise<void> {
    const run = async () => (this.#isDisposed ? undefined : change());
    const turn = this.#turns.get(kind)?.then(run, run) ?? run();
    this.#turns.set(kind, turn);
    return turn;
  }

  async #turnOn(kind: SourceKind): Promise<void> {
    if (!this.#wanted.has(kind)) return;
    if (this.#captured.has(kind)) await this.#room.setMuted(kind, false);
    else if (kind === 'screen') await this.#shareScreen();
    else await this.#send(kind, await capturePreferred(kind, this.#owner.deviceId(kind)));
  }

  async #shareScreen(): Promise<void> {
    const { picture, sound } = await captureScreen({ withSound: true });
    try {
      if (picture) await this.#send('screen', picture);
    } finally {
      if (!this.#captured.has('screen')) sound?.stop();
    }
    if (sound?.readyState === 'live') await this.#send('screen_audio', sound);
  }

  async #send(source: TrackSource, track: MediaStreamTrack): Promise<void> {
    const isWanted = () => this.#wanted.has(source === 'screen_audio' ? 'screen' : source);
    const before = this.#captured.get(source);
    if (this.#isDisposed || !(before || isWanted())) return track.stop();
    before?.stop();
    this.#captured.set(source, track);
    track.addEventListener('ended', () => void this.#recover(source, track));
    try {
      await this.#room.publish(source, track);
      // Turned off while the room was still taking the track.
      if (this.#captured.get(source) !== track) await this.#room.unpublish(source);
      else if (!isWanted()) await this.#room.setMuted(source, true);
    } catch (failure) {
      await this.release(source);
      throw failure;
    }
  }

  /** A screen ends because the person stops sharing it; a device, because it was unplugged. */
  async #recover(source: TrackSource, ended: MediaStreamTrack): Promise<void> {
    if (this.#captured.get(source) !== ended) return;
    if (source === 'screen' || source === 'screen_audio') return this.release(source);
    try {
      await this.switchDevice(source, undefined);
    } catch (failure) {
      if (this.#isDisposed) return;
      await this.release(source);
      this.#owner.lost(failure);
    }
  }
}

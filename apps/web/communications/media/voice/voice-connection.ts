/*
 * Runs one stay in a media room. `open` fetches a grant, creates and connects the room and settles
 * in; `close` ends the stay for good, even while `open` is still waiting. The closed flag stops a
 * late `open`, and room events count only while `#inside` is set. Permissions go from the room to
 * the person's own videos, failures and drops go to the owner, and the connection state goes to
 * the voice store.
 */
import type { MediaRoom, RoomEvent } from '#communications/media/media-room.ts';
import type { createMediaRoom } from '#communications/media/room/create-media-room.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import type { TrackSource, VoiceGrant } from '#contracts/communications/media.ts';
import type { HearingPerson } from '#contracts/office/live.ts';
import { HeardVoices } from './heard-voices.ts';
import type { OwnVideos } from './own-videos.ts';
import { isMicrophoneError } from './voice-errors.ts';
import { VoiceMicrophone } from './voice-microphone.ts';
import { voiceStore } from './voice-store.ts';

interface ConnectionOwner {
  createRoom: typeof createMediaRoom;
  ownVideos: OwnVideos;
  grant(): Promise<VoiceGrant>;
  people(): readonly HearingPerson[];
  changed(): void;
  microphoneFailed(failure: unknown): void;
  /** The room was closed by the service or lost. */
  dropped(): void;
}

interface Inside {
  room: MediaRoom;
  voices: HeardVoices;
  microphone: VoiceMicrophone;
}

/** One stay in the office's media room. Once it is closed, nothing of it changes anything. */
export class VoiceConnection {
  readonly #owner: ConnectionOwner;
  #room: MediaRoom | null = null;
  #inside: Inside | null = null;
  #isClosed = false;

  constructor(owner: ConnectionOwner) {
    this.#owner = owner;
  }

  /** Null before the room has answered, and after `close`. */
  get inside(): Inside | null {
    return this.#inside;
  }

  async open(): Promise<void> {
    voiceStore.setState({ connection: 'connecting' });
    const grant = await this.#owner.grant();
    const onEvent = (event: RoomEvent) => this.#handle(event);
    const room = await this.#owner.createRoom(grant, { audience: 'chosen', onEvent });
    // A `close` during the awaits above found no room to disconnect, and this one has not been
    // connected yet.
    if (this.#isClosed) return;
    // Kept before connecting, so that a `close` during the connect can already reach the room.
    this.#room = room;
    await room.connect(grant);
    // `close` may have called disconnect while the connect was still under way, so it is repeated
    // once that is done.
    if (this.#isClosed) return tolerate('Leaving the voice room', room.disconnect());
    await this.#settleIn(room);
  }

  async close(): Promise<void> {
    this.#isClosed = true;
    this.#inside?.voices.dispose();
    this.#inside?.microphone.dispose();
    // From here on `#handle` drops events, so a "disconnected" caused by the line below does not
    // reach the owner as a drop.
    this.#inside = null;
    await tolerate('Leaving the voice room', this.#room?.disconnect());
  }

  async #settleIn(room: MediaRoom): Promise<void> {
    const voices = new HeardVoices(room);
    // The method is passed unbound, so the owner's implementation cannot rely on `this`.
    const microphone = new VoiceMicrophone(room, this.#owner.microphoneFailed);
    this.#inside = { room, voices, microphone };
    voiceStore.setState(({ error }) => ({
      connection: 'connected',
      error: isMicrophoneError(error) ? error : null,
    }));
    // Listening does not wait for the microphone, whose prompt may never be answered.
    voices.hear(this.#owner.people());
    // Changes reported before `#inside` was set were dropped, so the permissions are read once
    // here.
    this.#sync();
    // `followMuted` catches its own failures, while a video that cannot be published makes `open`
    // reject.
    await Promise.all([microphone.followMuted(), this.#owner.ownVideos.publishIn(room)]);
  }

  #handle(event: RoomEvent): void {
    if (!this.#inside) return;
    if (event.type === 'changed') this.#sync();
    else if (event.type === 'withdrawn') this.#withdraw(event.source);
    else if (event.type === 'reconnecting') voiceStore.setState({ connection: 'reconnecting' });
    else if (event.type === 'reconnected') voiceStore.setState({ connection: 'connected' });
    else if (event.type === 'disconnected') this.#owner.dropped();
  }

  #sync(): void {
    const permissions = this.#inside?.room.permissions;
    if (permissions) this.#owner.ownVideos.followPermissions(permissions);
    this.#inside?.voices.sync();
    this.#owner.changed();
  }

  #withdraw(source: TrackSource): void {
    if (source === 'camera' || source === 'screen') this.#owner.ownVideos.withdraw([source]);
    if (source !== 'microphone') return;
    this.#inside?.microphone.release();
    this.#owner.microphoneFailed(new Error('The service has muted the microphone.'));
  }
}

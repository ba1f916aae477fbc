/*
 * Runs the page's meeting media: it enters one room at a time, turns the own sources on and off,
 * plays what the others send and writes the outcome into the panel's store. Commands and room
 * events alike lead to `sync`, which reads the room afresh instead of tracking single changes. Two
 * marks tell whether work is still valid after a wait: the signal that `connect` began, and the
 * current `#stay`. A disconnect invalidates both before it tears anything down, so what resumes
 * later finds that its meeting is over.
 */
import {
  INVALIDATE_TOPIC,
  type MeetingGrant,
  REACTION_TOPIC,
} from '#contracts/communications/media.ts';
import { Latest } from '#core/async/latest.ts';
import { closeBeforeQuit } from '#core/desktop/before-quit.ts';
import {
  type PanelMeeting,
  communicationsPanelStore as panel,
} from '#world/state/communications-panel-store.ts';
import { resolvePreferredDevice, savedDevices } from './device-preferences.ts';
import { DEFAULT_DEVICE, type InputSource, mediaDevices } from './devices/capture.ts';
import { findTrack, type MediaRoom, type RoomEvent, receivedTracks } from './media-room.ts';
import { DevicePreview, playTestTone } from './meeting/device-tests.ts';
import { mediaError } from './meeting/media-error.ts';
import { meetingPeers, trackSignature } from './meeting/meeting-peers.ts';
import { MeetingReactions } from './meeting/meeting-reactions.ts';
import { announceMeeting } from './meeting/meetings-in-tabs.ts';
import { createMediaRoom } from './room/create-media-room.ts';
import { RemoteAudio } from './room/remote-audio.ts';
import { RoomSources, type SourceKind } from './room/room-sources.ts';
import { tolerate } from './tolerate.ts';

/** All that belongs to one room, so that nothing of it reaches into the next. */
interface Stay {
  room: MediaRoom;
  sources: RoomSources;
  /**
   * Kinds whose `toggle` is still running. A second toggle of the same kind is ignored until the
   * first is done.
   */
  toggling: Set<SourceKind>;
  withdrawFromQuit(): void;
}

/** Holds the page's one meeting room, and writes its state into the panel's store. */
export class MeetingMediaClient {
  readonly #createRoom: typeof createMediaRoom;
  readonly #latest = new Latest();
  readonly #preview = new DevicePreview();
  readonly #reactions = new MeetingReactions();
  /**
   * The speaker is asked for through a function because `#devices` is set up only after this
   * field, and is replaced with each entry.
   */
  readonly #audio = new RemoteAudio({
    prepare({ dataset }, { id, identity }) {
      dataset.velkariAudio = id;
      dataset.velkariIdentity = identity;
    },
    speakerId: () => this.#devices.speaker,
    onBlocked: (needsAudio) => panel.setState({ needsAudio }),
  });
  #devices = { microphone: DEFAULT_DEVICE, camera: DEFAULT_DEVICE, speaker: DEFAULT_DEVICE };
  #stay: Stay | null = null;
  /**
   * Serves `microphone` twice: as the thing to wait for, and by its identity as the mark of the
   * attempt during which the wish was made.
   */
  #entering: Promise<void> | undefined;
  #trackSignature = '';

  constructor(createRoom = createMediaRoom) {
    this.#createRoom = createRoom;
  }

  /** Leaves the room before, if any. It never tries again by itself. */
  async connect(grant: MeetingGrant<PanelMeeting>): Promise<void> {
    // Has to come before `begin`, because it cancels what `#latest` holds, and before
    // "connecting", because it writes "idle". Both happen before it first waits, so only the
    // departure from the old room is left to wait for.
    const left = this.disconnect();
    const signal = this.#latest.begin();
    const { meeting, grants } = grant;
    panel.setState({ connection: 'connecting', meeting, grants, error: null });
    const entered = left.then(() => this.#enter(grant, signal));
    this.#entering = tolerate('Entering the meeting room', entered);
    try {
      await entered;
    } catch (failure) {
      // An overtaken attempt still fails for its caller but writes nothing, since the store now
      // speaks for a later attempt or says "idle".
      if (!signal.aborted) {
        // Needs no waiting: "idle" is written before the call returns, and "failed" then replaces
        // it. In the other order the failure would be lost.
        void this.disconnect();
        panel.setState({ connection: 'failed', error: mediaError(failure) });
      }
      throw failure;
    }
  }

  sync(): void {
    if (!this.#stay) return;
    const { room } = this.#stay;
    this.#audio.play(receivedTracks(room));
    const signature = trackSignature(room);
    // A room also reports changes that leave the tracks alone, such as who is speaking. `revision`
    // then stays put, and attached pictures need not be attached again. The grants from `connect`
    // hold until the room states its own permissions.
    const hasOtherTracks = signature !== this.#trackSignature;
    this.#trackSignature = signature;
    panel.setState(({ revision, grants }) => ({
      peers: meetingPeers(room),
      revision: hasOtherTracks ? revision + 1 : revision,
      grants: room.permissions ?? grants,
    }));
  }

  async toggle(kind: SourceKind): Promise<void> {
    const stay = this.#stay;
    if (!stay || stay.toggling.has(kind)) return;
    // Switching off cannot wait for a reconnection: the others may still be receiving.
    if (panel.getState().connection !== 'connected' && !stay.sources.isOn(kind)) return;
    stay.toggling.add(kind);
    panel.setState({ busy: true, error: null });
    // `#turn` catches failures itself, so the lines below run after one as well and the kind does
    // not stay locked.
    await this.#turn(stay, kind, !stay.sources.isOn(kind));
    stay.toggling.delete(kind);
    // With camera and screen both under way, the first to finish leaves `busy` true. A stay that
    // is over must not write into the next meeting's state.
    if (stay === this.#stay) panel.setState({ busy: stay.toggling.size > 0 });
  }

  /** However quickly wishes follow each other, the microphone ends as the latest one asks. */
  async microphone(on: boolean): Promise<void> {
    const entering = this.#entering;
    await entering;
    // If another connect began during the wait, the comparison gives false; if the meeting was
    // left, `#stay` is null. Either way the wish is dropped.
    const stay = entering === this.#entering && this.#stay;
    if (stay) await this.#turn(stay, 'microphone', on);
  }

  /** Gives the way to detach. Attach again when the store's `revision` rises. */
  attach(identity: string, kind: 'camera' | 'screen', element: HTMLVideoElement): () => void {
    const room = this.#stay?.room;
    const people = room ? [room.self, ...room.others] : [];
    const person = people.find((participant) => participant.identity === identity);
    const track = findTrack(person, kind);
    // Without a track the caller still gets a function, so detaching needs no check.
    return room && track?.media ? room.attachVideo(track.id, element) : () => undefined;
  }

  resumeAudio(): Promise<void> {
    return this.#audio.resume();
  }

  async reaction(emoji: string): Promise<void> {
    if (this.#stay) await this.#reactions.send(this.#stay.room, emoji);
  }

  showReaction(identity: string, emoji: string): void {
    this.#reactions.show(identity, emoji);
  }

  testSpeaker(): Promise<void> {
    return playTestTone(this.#devices.speaker);
  }

  async devices(): Promise<MediaDeviceInfo[]> {
    return mediaDevices().enumerateDevices();
  }

  setSpeaker(id: string): void {
    this.#devices.speaker = id || DEFAULT_DEVICE;
    this.#audio.setSpeaker(this.#devices.speaker);
  }

  async selectDevice(kind: MediaDeviceKind, id: string): Promise<void> {
    if (kind === 'audiooutput') return this.setSpeaker(id);
    const source = kind === 'audioinput' ? 'microphone' : 'camera';
    // Kept even without a meeting, for device tests and sources opened later. The next entry
    // replaces it with the saved devices.
    this.#devices[source] = id;
    await this.#stay?.sources.switchDevice(source, id);
    this.sync();
  }

  testDevice(kind: InputSource): Promise<MediaStream> {
    return this.#preview.open(kind, this.#devices[kind]);
  }

  stopPreview(): void {
    this.#preview.stop();
  }

  clearElements(): void {
    this.#audio.clear();
  }

  /** The store says "idle" at once; `meeting` and `error` keep their values. */
  async disconnect(): Promise<void> {
    const stay = this.#stay;
    // Cleared before the rest is torn down, so that commands which resume later no longer take
    // this stay for the current one.
    this.#stay = null;
    this.#latest.cancel();
    this.#reactions.clear();
    this.stopPreview();
    this.clearElements();
    stay?.sources.dispose();
    stay?.withdrawFromQuit();
    const left = tolerate('Leaving the meeting room', stay?.room.disconnect());
    panel.setState({ connection: 'idle', peers: [], grants: null, needsAudio: false, busy: false });
    await left;
  }

  async #enter(grant: MeetingGrant<PanelMeeting>, signal: AbortSignal): Promise<void> {
    const onEvent = (event: RoomEvent) => {
      if (!signal.aborted) this.#handle(event);
    };
    const [room, microphone = DEFAULT_DEVICE, camera = DEFAULT_DEVICE] = await Promise.all([
      this.#createRoom(grant, { audience: 'open', onEvent }),
      resolvePreferredDevice('audioinput'),
      resolvePreferredDevice('videoinput'),
    ]);
    // Overtaken while the room was being made. It has not been connected yet, so there is nothing
    // to leave.
    if (signal.aborted) return;
    this.#devices = { microphone, camera, speaker: savedDevices().speaker || DEFAULT_DEVICE };
    // Set before connecting, so that a disconnect in the meantime can reach this room and its
    // sources.
    this.#stay = this.#beginStay(room);
    await room.connect(grant);
    // The disconnect that aborted the signal has already left this room, but perhaps before the
    // connection was complete. Leaving twice is allowed, and an overtaken `connect` ends here
    // without an error.
    if (signal.aborted) return tolerate('Leaving the meeting room', room.disconnect());
    void announceMeeting(signal);
    panel.setState({ connection: 'connected' });
    this.sync();
  }

  #beginStay(room: MediaRoom): Stay {
    return {
      room,
      sources: new RoomSources(room, {
        deviceId: (source) => this.#devices[source],
        lost: (failure) => panel.setState({ error: mediaError(failure) }),
      }),
      toggling: new Set(),
      withdrawFromQuit: closeBeforeQuit(() => this.disconnect()),
    };
  }

  async #turn(stay: Stay, kind: SourceKind, on: boolean): Promise<void> {
    try {
      await stay.sources.turn(kind, on);
      this.sync();
    } catch (failure) {
      if (stay === this.#stay) panel.setState({ error: mediaError(failure) });
    }
  }

  #handle(event: RoomEvent): void {
    if (event.type === 'changed') {
      // Comes before `sync`, so that a camera whose right has gone is already reported as off.
      this.#stay?.sources.releaseForbidden();
      this.sync();
    } else if (event.type === 'withdrawn') void this.#stay?.sources.release(event.source);
    else if (event.type === 'data') this.#receive(event);
    else if (event.type === 'reconnecting') panel.setState({ connection: 'reconnecting' });
    else if (event.type === 'reconnected') panel.setState({ connection: 'connected' });
    else void this.disconnect();
  }

  #receive({ from, topic, payload }: Extract<RoomEvent, { type: 'data' }>): void {
    // The topic alone proves nothing, as participants can send data too. A null sender marks the
    // service, the only one that may ask for a reload; a reaction, in turn, needs somebody to
    // belong to.
    if (from === null && topic === INVALIDATE_TOPIC) {
      window.dispatchEvent(new CustomEvent('velkari:communications'));
    } else if (from !== null && topic === REACTION_TOPIC) {
      this.#reactions.receive(from, payload);
    }
  }
}

/**
 * Shared by the page: two clients would overwrite each other's state in the one panel store.
 */
export const meetingMedia = new MeetingMediaClient();

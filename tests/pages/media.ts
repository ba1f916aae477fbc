// Voice, meetings and bare media rooms without any interface: a test works them through `media`.
import { devicePreferencesStore } from '#communications/media/device-preferences.ts';
import { captureDevice, type InputSource } from '#communications/media/devices/capture.ts';
import {
  type MediaRoom,
  type RoomEvent,
  type RoomOptions,
  receivedTracks,
} from '#communications/media/media-room.ts';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { createMediaRoom } from '#communications/media/room/create-media-room.ts';
import { RemoteAudio } from '#communications/media/room/remote-audio.ts';
import { spatialVoice, voiceStore } from '#communications/media/spatial-voice.ts';
import type { MediaGrant } from '#contracts/communications/media.ts';
import { closeMeetingMedia } from '#core/desktop/before-quit.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { communicationsRequest } from '#core/service/communications-requests.ts';
import { productApi } from '#core/service/product-api.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import * as census from './media/census.ts';
import * as plugs from './media/plugs.ts';
import * as walker from './media/walker.ts';

let bareRoom: MediaRoom | undefined;
const roomEvents: RoomEvent[] = [];
const roomTracks: MediaStreamTrack[] = [];
const roomAudio = new RemoteAudio({ prepare() {}, speakerId: () => undefined, onBlocked() {} });

/** Kept, because a reaction may have gone again before a test on a busy machine looks. */
const reactionsShown: object[] = [];
// The listener runs on other changes of the panel too. Without the comparison, a reaction that is
// still showing would be recorded again at each of them.
communicationsPanelStore.subscribe(({ reaction }, before) => {
  if (reaction && reaction !== before.reaction) reactionsShown.push(reaction);
});

/**
 * The `getState` entries are functions, so `media.voice()` reads the state of that moment and not
 * the one at loading.
 */
const controls = {
  ...census,
  ...plugs,
  ...walker,
  productApi,
  communicationsRequest,
  closeMeetingMedia,
  spatialVoice,
  meetingMedia,
  roomEvents,
  reactionsShown,
  voice: voiceStore.getState,
  panel: communicationsPanelStore.getState,
  live: useLiveStore.getState,
  preferences: devicePreferencesStore.getState,

  // A getter, because the room is assigned later by `joinRoom`; a plain field would keep the
  // undefined of loading.
  get room(): MediaRoom {
    if (!bareRoom) throw new Error('No room has been joined.');
    return bareRoom;
  },

  async joinRoom(grant: MediaGrant, audience: RoomOptions['audience']): Promise<void> {
    const onEvent = (event: RoomEvent) => {
      // Plain changes are left out of the record, yet they too hand the present set of received
      // tracks to the audio below.
      if (event.type !== 'changed') roomEvents.push(event);
      roomAudio.play(receivedTracks(controls.room));
    };
    // Assigned before `connect`, because the handler above reads the room through `controls.room`,
    // which throws while there is none.
    bareRoom = await createMediaRoom(grant, { audience, onEvent });
    await bareRoom.connect(grant);
  },

  async captureForRoom(source: InputSource): Promise<MediaStreamTrack> {
    const track = await captureDevice(source);
    roomTracks.push(track);
    return track;
  },

  /** Leaves as a person would. Only what the test itself has opened is closed by hand. */
  async startOver(): Promise<void> {
    walker.leave();
    // Both are left side by side. Without a bare room the second entry is undefined, which
    // Promise.all accepts.
    await Promise.all([meetingMedia.disconnect(), bareRoom?.disconnect()]);
    roomAudio.clear();
    for (const track of roomTracks) track.stop();
    // Emptied in place, because `controls` holds these same arrays; new ones would leave
    // `media.roomEvents` showing the old list.
    for (const list of [roomTracks, roomEvents, reactionsShown]) list.length = 0;
    plugs.unplug(null);
    // Comes after the disconnecting, so that connections closed by it are dropped from the census
    // as well.
    census.forgetClosedConnections();
    devicePreferencesStore.getState().clearDevices();
  },

  /** Resolves with the picture's width once a frame of it has been decoded. */
  async watch(attach: (element: HTMLVideoElement) => () => void): Promise<number> {
    const element = document.createElement('video');
    const detach = attach(element);
    // Without a stream no frame would ever be decoded, and the wait below would not end.
    if (!element.srcObject) return 0;
    await new Promise((resolve) => element.addEventListener('loadeddata', resolve));
    // Read before detaching, since an element that has lost its source no longer reports the
    // width.
    const { videoWidth } = element;
    detach();
    return videoWidth;
  },
};

declare global {
  var media: typeof controls;
}

globalThis.media = controls;

/*
 * Runs a hosted room with the real client library against a scripted service, over a whole
 * connection. `enter` connects a room, publishes the wanted sources and records what its user
 * would learn from events. The tests then let the service unpublish, demand a reconnect, send a
 * screen or close, and poll until both sides show the expected state.
 */
import { TrackSource } from '@livekit/protocol';
import { setLogLevel } from 'livekit-client';
import { expect, onTestFinished, test } from 'vitest';
import { isSending, type RoomEvent, receivedTracks } from '#communications/media/media-room.ts';
import { SCRIPTED_URL, ScriptedService } from '#communications/media/testing/scripted-service.ts';
import { HostedMediaRoom } from './hosted-media-room.ts';

setLogLevel('silent');

/**
 * Changes cross a real connection and take their time, so expectations are polled for up to 20
 * seconds.
 */
const soon = <Value>(read: () => Value) => expect.poll(read, { timeout: 20_000 });

async function capture(kind: 'audio' | 'video'): Promise<MediaStreamTrack> {
  const [track] = (await navigator.mediaDevices.getUserMedia({ [kind]: true })).getTracks();
  if (!track) throw new Error(`There is no ${kind} device.`);
  // The room does not stop media that it is given, so the test must release the device.
  onTestFinished(() => track.stop());
  return track;
}

async function enter(...sources: ('microphone' | 'camera')[]) {
  const service = new ScriptedService();
  const events: RoomEvent[] = [];
  /** What a user of the room knows: it reads the room when it is told to, and only then. */
  const seen = { microphone: false, camera: false, received: 0 };
  const room: HostedMediaRoom = new HostedMediaRoom({
    audience: 'open',
    onEvent(event) {
      // 'changed' comes often and in no fixed number, so it is not recorded; the other events can
      // then be compared as an exact list.
      if (event.type !== 'changed') events.push(event);
      // Read only inside the event. A change that the room makes without telling, or tells too
      // early, leaves a wrong value here and fails the test.
      seen.microphone = isSending(room.self, 'microphone');
      seen.camera = isSending(room.self, 'camera');
      seen.received = receivedTracks(room).length;
    },
  });
  onTestFinished(() => room.disconnect());
  await room.connect({ url: SCRIPTED_URL, token: 'token' });
  for (const source of sources) {
    await room.publish(source, await capture(source === 'camera' ? 'video' : 'audio'));
  }
  return { service, room, events, seen };
}

test('a track that the service unpublishes is withdrawn, and can be published anew', async () => {
  const { service, room, events, seen } = await enter('microphone', 'camera');
  service.unpublish(TrackSource.MICROPHONE);
  await soon(() => events).toEqual([{ type: 'withdrawn', source: 'microphone' }]);
  expect(seen).toMatchObject({ microphone: false, camera: true });
  await soon(() => service.arriving).toEqual(['video']);
  // The withdrawn track was forgotten, so this makes a new publication and does not replace the
  // media of the old one.
  await room.publish('microphone', await capture('audio'));
  // Sorted, since either track may arrive first.
  await soon(() => service.arriving.sort()).toEqual(['audio', 'video']);
});

test('during a full reconnect the microphone can be muted, and a stopped camera stays off', async () => {
  const { service, room, events, seen } = await enter('microphone', 'camera');
  const takeTracks = service.demandReconnect();
  // Both tracks have been offered again but not yet taken, which is the moment when the library
  // does not list them.
  await soon(() => service.tracks).toHaveLength(2);
  expect(seen).toMatchObject({ microphone: true, camera: true });

  // Not awaited yet, as the library may finish only once the tracks are taken. The user must see
  // both as off before that.
  const switchedOff = Promise.all([room.setMuted('microphone', true), room.unpublish('camera')]);
  await soon(() => seen).toMatchObject({ microphone: false, camera: false });
  takeTracks();
  await switchedOff;
  await soon(() => events).toEqual([{ type: 'reconnecting' }, { type: 'reconnected' }]);
  await soon(() => service.arriving).toEqual(['audio']);
  // One entry proves that the camera is gone, and its false that the microphone came back silent.
  expect(room.self.tracks.map(({ media }) => media?.enabled)).toEqual([false]);
});

test('a camera that is started and stopped during a reconnect is not left on the air', async () => {
  const { service, room, events } = await enter('microphone');
  const takeTracks = service.demandReconnect();
  await soon(() => service.tracks).toHaveLength(1);
  const published = room.publish('camera', await capture('video'));
  // This removes the camera from the room's map while its publication still waits; when that
  // completes, the room must unpublish it by itself.
  await room.unpublish('camera');
  takeTracks();
  await published;
  await soon(() => events.at(-1)).toEqual({ type: 'reconnected' });
  await soon(() => service.arriving).toEqual(['audio']);
});

test('a video outside the document is asked for, until its subscription ends', async () => {
  const { service, room, seen } = await enter();
  const endSubscription = await service.sendScreen(await capture('video'));
  await soon(() => seen.received).toBe(1);
  // The element is never put into the document, so the library would count it as unseen. The width
  // of 1920 asked for below is the size that `showHostedVideo` reports for such an element.
  room.attachVideo('TR_bob', document.createElement('video'));
  const asked = () => service.requests.findLast((request) => request.case === 'trackSetting');
  await soon(() => asked()?.value).toMatchObject({ disabled: false, width: 1920 });
  await endSubscription();
  await soon(() => seen.received).toBe(0);
});

test.each([
  { how: 'the page goes', end: () => window.dispatchEvent(new Event('pagehide')) },
  { how: 'the service closes it', end: (service: ScriptedService) => service.close() },
])('the room outlasts a question before leaving, and ends when $how', async ({ end }) => {
  const { service, room, events } = await enter();
  // The person may answer the question by staying, so the room must still be able to publish
  // afterwards.
  window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  await room.publish('microphone', await capture('audio'));
  expect(events).toEqual([]);
  end(service);
  // The exact list also proves that the end is told once only.
  await soon(() => events).toEqual([{ type: 'disconnected' }]);
});

/*
 * Drives a `MeetingMediaClient` through scripted rooms, and reads the outcome from the panel's
 * store and the room's own tracks. `enter` goes through a whole connect; tests that need one in
 * mid-air call `connect` and accept or refuse the room themselves. `holdCaptures` lets a test
 * decide when a device opens, so that a command or an event can be placed before that moment. Each
 * test has a new client, but the store belongs to the page and carries values over.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { MeetingMediaClient } from './meeting-media.ts';
import { ALL_RIGHTS, nextTask, scriptedRooms, talking } from './testing/scripted-room.ts';
import { holdCaptures } from './testing/slow-devices.ts';

const panel = communicationsPanelStore.getState;
let rooms: ReturnType<typeof scriptedRooms>;
let client: MeetingMediaClient;

function connect(id: string): Promise<void> {
  return client.connect({ url: '', token: '', meeting: { id, title: id }, grants: ALL_RIGHTS });
}

async function enter(id = 'plan') {
  // Not awaited until the room has accepted: `connect` settles only after the room's own
  // connection does, so waiting here would never end.
  const connected = connect(id);
  const room = await rooms.next();
  room.accept();
  await connected;
  return room;
}

const data = (from: string | null, topic: string, text = '') =>
  ({ type: 'data', from, topic, payload: new TextEncoder().encode(text) }) as const;

beforeEach(() => {
  rooms = scriptedRooms();
  client = new MeetingMediaClient(rooms.create);
});

afterEach(async () => {
  await client.disconnect();
  vi.useRealTimers().restoreAllMocks();
});

test('rooms that were left or overtaken change nothing', async () => {
  const first = await enter('first');
  const overtaken = connect('second');
  const second = await rooms.next();
  await enter('third');
  const before = panel();
  // The second room connects only after the third has taken over. Its entry must then leave the
  // room again without writing "connected".
  second.accept();
  await overtaken;
  for (const room of [first, second]) {
    room.others = [talking('ana')];
    for (const type of ['changed', 'reconnecting', 'disconnected'] as const) room.emit({ type });
    room.emit(data('ana', 'velkari.reaction', '👍'));
  }
  // Compares identity, since the store makes a new state object for each partial update: even
  // writing equal values would fail here.
  expect(panel()).toBe(before);
  expect(before).toMatchObject({ connection: 'connected', meeting: { id: 'third' } });
  expect(rooms.all.map(({ isLeft }) => isLeft)).toEqual([true, true, false]);
});

test('a failed connect is said and passed on', async () => {
  const connected = connect('plan');
  (await rooms.next()).refuse(new Error('No way'));
  await expect(connected).rejects.toThrow('No way');
  // `meeting` is still there because the disconnect within a failed connect does not touch it.
  // "failed" has to be written after that disconnect's "idle".
  expect(panel()).toMatchObject({ connection: 'failed', error: 'No way', meeting: { id: 'plan' } });
});

test('the revision rises with the tracks only, and blocked sound waits for a gesture', async () => {
  const room = await enter();
  const { revision } = panel();
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play');
  play.mockRejectedValue(new DOMException('', 'NotAllowedError'));
  room.others = [talking('ana')];
  room.emit({ type: 'changed' });
  // The same tracks are announced a second time. The signature has not changed, so the revision
  // rises by one in all and not by two.
  room.emit({ type: 'changed' });
  await expect(client.resumeAudio()).rejects.toThrow();
  expect(panel()).toMatchObject({
    revision: revision + 1,
    needsAudio: true,
    peers: [{ local: true }, { name: 'Participant', microphone: true }],
  });
  play.mockResolvedValue();
  await client.resumeAudio();
  expect(panel().needsAudio).toBe(false);
});

test('reactions are paced, checked, and go after a while', async () => {
  const room = await enter();
  vi.useFakeTimers();
  await client.reaction('👍');
  vi.advanceTimersByTime(799);
  await client.reaction('🎉');
  // None of these three may show: the first has no sender, the second carries an emoji that is not
  // accepted, and the third has another topic.
  room.emit(data(null, 'velkari.reaction', '☕'));
  room.emit(data('ana', 'velkari.reaction', '💣'));
  room.emit(data('ana', 'other', '☕'));
  expect([room.sent, panel().reaction?.emoji]).toEqual([['👍'], '👍']);

  // Replaces the 👍 shown 799 ms earlier, and must last its own 3500 ms: it is there after 3499 and
  // gone one later. The older reaction's time runs out in between and must not take this one with
  // it.
  room.emit(data('ana', 'velkari.reaction', '❤\uFE0F'));
  vi.advanceTimersByTime(3499);
  expect(panel().reaction?.identity).toBe('ana');
  vi.advanceTimersByTime(1);
  expect(panel().reaction).toBeNull();
});

test('only the service can ask for a reload', async () => {
  const room = await enter();
  const reload = vi.fn();
  window.addEventListener('velkari:communications', reload);
  onTestFinished(() => window.removeEventListener('velkari:communications', reload));
  room.emit(data('ana', 'velkari.invalidate'));
  expect(reload).not.toHaveBeenCalled();
  room.emit(data(null, 'velkari.invalidate'));
  expect(reload).toHaveBeenCalledOnce();
});

test.each([
  { when: 'it is turned off again', interrupt: () => client.microphone(false) },
  { when: 'the meeting is left', interrupt: () => client.disconnect() },
])('a microphone that opens after $when is never sent', async ({ interrupt }) => {
  const room = await enter();
  const answer = holdCaptures();
  void client.microphone(true);
  // Lets the call pass its wait for the entry and reach the capture. Otherwise leaving the meeting
  // would come first, and no device would be opening at all.
  await nextTask();
  await interrupt();
  // Keeping the late track out of the room is not enough: it has to be stopped too, or the
  // microphone would stay in use.
  expect((await answer())?.readyState).toBe('ended');
  expect(room.self.tracks).toEqual([]);
});

test('muting does not wait for another device that is still opening', async () => {
  const room = await enter();
  await client.microphone(true);
  const answer = holdCaptures();
  // Not awaited, because this capture stays open until `answer` is called further down.
  void client.selectDevice('audioinput', 'default');
  await client.microphone(false);
  expect(room.self.tracks).toMatchObject([{ muted: true }]);
  const other = await answer();
  // The new device's track takes the place of the old one and inherits its mute, although the mute
  // came while the device was opening.
  expect(room.self.tracks).toMatchObject([{ muted: true, media: { id: other?.id } }]);
});

test('a wish for the microphone does not reach into the next meeting', async () => {
  const overtaken = connect('first');
  const first = await rooms.next();
  // Asked while the first room is still connecting, so it waits for that entry. When it goes on,
  // the second entry has taken its place and the wish is dropped.
  const wished = client.microphone(true);
  const second = await enter('second');
  first.accept();
  await Promise.all([overtaken, wished]);
  expect(second.self.tracks).toEqual([]);
});

test('a microphone that the service has taken off does not return with a change of device', async () => {
  const room = await enter();
  await client.microphone(true);
  const answer = holdCaptures();
  void client.selectDevice('audioinput', 'default');
  await nextTask();
  room.emit({ type: 'withdrawn', source: 'microphone' });
  expect((await answer())?.readyState).toBe('ended');
  expect(room.self.tracks).toEqual([]);
});

test('a camera whose right is withdrawn is closed', async () => {
  const room = await enter();
  await client.toggle('camera');
  // Taken before the right goes, since the room may no longer list the track once it has been
  // released.
  const camera = room.self.tracks[0]?.media;
  room.permissions = { ...ALL_RIGHTS, video: false };
  room.emit({ type: 'changed' });
  expect(camera?.readyState).toBe('ended');
  expect(panel()).toMatchObject({ grants: { video: false }, peers: [{ camera: false }] });
});

test('a device test that is overtaken is cancelled, and the speaker test ends', async () => {
  const answer = holdCaptures();
  // The `catch` is attached at once, so that the rejection is handled even though it is looked at
  // only after other waits.
  const overtaken = client.testDevice('microphone').catch(String);
  const preview = client.testDevice('camera');
  // The first answer belongs to the overtaken microphone, whose track must be stopped; the second
  // one below lets the camera through.
  expect((await answer())?.readyState).toBe('ended');
  expect(await overtaken).toBe('Error: Preview cancelled.');
  await answer();
  expect((await preview).active).toBe(true);
  await client.testSpeaker();
});

test('without a device interface, the page is said to be insecure', async () => {
  // An own property hides the getter on the prototype, and deleting it afterwards uncovers the
  // real interface again.
  Object.defineProperty(navigator, 'mediaDevices', { value: undefined, configurable: true });
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'mediaDevices'));
  await expect(client.devices()).rejects.toThrow('Devices require HTTPS or localhost.');
  await expect(client.testDevice('camera')).rejects.toThrow('Devices require HTTPS or localhost.');
});

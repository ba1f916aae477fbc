/*
 * Checks how SpatialVoice follows who can be heard: it enters a scripted room when applyHearing()
 * names somebody, leaves it when the list is empty, and shows the result in voiceStore. Rooms,
 * grants and outgoing updates are replaced by recorders, and time is faked so that retries, grant
 * ages and unanswered prompts are reached by exact steps. Several tests hold something back, such
 * as a room that has not accepted or a capture that has not opened, and let it through after the
 * situation has changed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { VoiceGrant } from '#contracts/communications/media.ts';
import { makeCurrent } from '#core/live/frame-senders.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { SpatialVoice, VOICE_GRANT_REUSE_MS, VOICE_RETRY_MS, voiceStore } from './spatial-voice.ts';
import { ALL_RIGHTS, nextTask, scriptedRooms, talking } from './testing/scripted-room.ts';
import { holdCaptures } from './testing/slow-devices.ts';
import { MIC_ANSWER_MS } from './voice/ask-microphone.ts';

/**
 * Three different ids, so that a mix-up shows: the room knows ana by identity, while the live
 * players are keyed by sessionId.
 */
const ANA = { identity: 'ana', actorId: 'ana-id', sessionId: 'ana-session' };
const state = voiceStore.getState;
let rooms: ReturnType<typeof scriptedRooms>;
let voice: SpatialVoice;
let updates: object[];
let grants: number;

async function issueGrant(): Promise<VoiceGrant> {
  const media = { camera: true, screen: false };
  // The counter in the token tells which request for a grant a room was built with.
  return { url: '', token: `grant ${++grants}`, identity: 'me', media };
}

async function acceptNextRoom() {
  const room = await rooms.next();
  room.others = [talking('ana')];
  room.accept();
  await nextTask();
  return room;
}

async function listenToAna() {
  await voice.enable({ publish: false });
  voice.applyHearing([ANA], true);
  return acceptNextRoom();
}

beforeEach(() => {
  vi.useFakeTimers();
  rooms = scriptedRooms();
  voice = new SpatialVoice(rooms.create);
  updates = [];
  grants = 0;
  voice.configure(issueGrant);
  makeCurrent({ send: (_type, payload) => updates.push(payload) > 0 });
});

afterEach(async () => {
  await voice.disable();
  // Checked while the timers are still fake, as the count exists only for them: switching voice
  // off must leave neither a timer nor an audio element behind.
  expect([vi.getTimerCount(), document.querySelector('audio')]).toEqual([0, null]);
  vi.useRealTimers().restoreAllMocks();
});

test('enabled during a call, it asks nothing and waits for the next word on hearing', async () => {
  const capture = vi.spyOn(navigator.mediaDevices, 'getUserMedia');
  await voice.setPrivate(true);
  await voice.setPrivate(true, 'event');
  await voice.enable({ publish: true });
  expect(updates).toEqual([{ enabled: true, private: true }]);
  voice.applyHearing([ANA], true);
  await voice.setCamera(true);
  await voice.setPrivate(false);
  // The earlier setPrivate(true, 'event') holds: taking the privacy back without 'event' leaves
  // the context private, and the hearing list given meanwhile was ignored.
  expect(state()).toMatchObject({ context: 'private', hearing: [], mediaError: 'huddle_required' });

  await voice.setPrivate(false, 'event');
  await nextTask();
  expect(updates.at(-1)).toEqual({ enabled: true, private: false, sending: true });
  expect([state().context, rooms.all, capture.mock.calls]).toEqual(['spatial', [], []]);
});

test('an unanswered prompt leaves one listening, and a late yes opens nothing', async () => {
  const answer = holdCaptures();
  vi.spyOn(navigator.permissions, 'query').mockRejectedValue(new TypeError('Unknown'));
  const enabled = voice.enable({ publish: true });
  await nextTask();
  vi.advanceTimersByTime(MIC_ANSWER_MS);
  await enabled;
  voice.applyHearing([ANA]);
  await acceptNextRoom();
  expect(state()).toMatchObject({ connection: 'connected', muted: true, error: 'mic_no_answer' });
  // enable() has given up on the prompt by now, so a track that still arrives must be stopped, or
  // the microphone would stay open unused.
  expect((await answer())?.readyState).toBe('ended');

  updates = [];
  await Promise.all([voice.disable(), voice.disable()]);
  expect(updates).toEqual([{ enabled: false, private: false }]);
  expect(state()).toMatchObject({ enabled: false, muted: true, error: 'mic_no_answer' });
});

test('a refused grant switches voice off, for good', async () => {
  voice.configure(() => Promise.reject({ code: 'CALLS_DISABLED' }));
  await voice.enable({ publish: false });
  expect(state()).toMatchObject({ enabled: false, connection: 'failed', error: 'CALLS_DISABLED' });
  expect(vi.getTimerCount()).toBe(0);
});

test('a dropped room and a failed one are tried again later, each time with a new grant', async () => {
  (await listenToAna()).emit({ type: 'disconnected' });
  vi.advanceTimersByTime(VOICE_RETRY_MS - 1);
  // Hearing ana again one millisecond early must not bring the retry forward.
  voice.applyHearing([ANA], true);
  expect(state().connection).toBe('reconnecting');
  vi.advanceTimersByTime(1);
  (await rooms.next()).refuse(new Error('No way'));
  await nextTask();
  expect(state()).toMatchObject({ connection: 'failed', error: 'voice_unavailable' });
  vi.advanceTimersByTime(VOICE_RETRY_MS);
  const room = await acceptNextRoom();
  // Grant 1 went to the dropped room and grant 2 to the refused one; neither is used again,
  // however young.
  expect(room.grant.token).toBe('grant 3');
  expect(state()).toMatchObject({ connection: 'connected', error: null });

  room.emit({ type: 'disconnected' });
  // With nobody left to hear, the waiting retry is dropped as well.
  voice.applyHearing([], false);
  expect([state().connection, vi.getTimerCount()]).toEqual(['idle', 0]);
});

test('a grant is used again while it is young', async () => {
  await listenToAna();
  // The waits add up: the second room comes when grant 1 is VOICE_GRANT_REUSE_MS - 1 old and
  // reuses it, the third at exactly VOICE_GRANT_REUSE_MS and needs grant 2. Reuse does not make a
  // grant younger.
  for (const waitMs of [VOICE_GRANT_REUSE_MS - 1, 1]) {
    voice.applyHearing([], false);
    vi.advanceTimersByTime(waitMs);
    voice.applyHearing([ANA], true);
    await acceptNextRoom();
  }
  expect(rooms.all.map(({ grant }) => grant.token)).toEqual(['grant 1', 'grant 1', 'grant 2']);
});

test('rooms that were left or overtaken change nothing', async () => {
  const first = await listenToAna();
  voice.applyHearing([], false);
  voice.applyHearing([ANA], true);
  const overtaken = await rooms.next();
  // Not awaited: an office that is left and entered again in one go.
  void voice.disable();
  await listenToAna();
  const before = state();
  overtaken.accept();
  for (const room of [first, overtaken]) {
    // Losing the right to video can change the state of a current room, so the rooms that were
    // left report that too.
    room.permissions = { ...ALL_RIGHTS, video: false };
    for (const type of ['changed', 'reconnecting', 'disconnected'] as const) room.emit({ type });
  }
  await nextTask();
  // toBe compares the object itself: not even an equal state may have been written.
  expect(state()).toBe(before);
  expect(before).toMatchObject({ enabled: true, connection: 'connected' });
  expect(rooms.all.map(({ isLeft }) => isLeft)).toEqual([true, true, false]);
  expect(document.querySelectorAll('audio')).toHaveLength(1);
});

test('a voice fades by halves towards its distance on the plan; one in a call stays loud', async () => {
  const { position } = worldUiStore.getState().location;
  const away = { x: position.x + 3, y: 0, z: position.z };
  useLiveStore.setState({ players: { [ANA.sessionId]: Object({ position: away }) } });
  await listenToAna();
  const volume = () => document.querySelector<HTMLAudioElement>('[data-velkari-voice=ana]')?.volume;
  // Three units away the target is 0.25. From 1 the first step goes halfway, to 0.625, and the
  // next to (0.625 + 0.25) / 2 = 0.4375.
  expect(volume()).toBe(0.625);
  vi.advanceTimersByTime(200);
  expect(volume()).toBe(0.4375);
  voice.applyHearing([{ ...ANA, call: true }], true);
  vi.advanceTimersByTime(200);
  // Halfway from 0.4375 would be 0.71875, so a voice in a call does not rise by halves.
  expect(volume()).toBe(1);
});

test('enabling again to listen only silences the microphone', async () => {
  const room = await listenToAna();
  await voice.setMuted(false);
  expect(room.self.tracks).toMatchObject([{ source: 'microphone', muted: false }]);
  await voice.enable({ publish: false });
  expect(room.self.tracks).toMatchObject([{ muted: true }]);
});

// The message is for somebody who loses a camera in use or just switched off: 4999 ms after
// turning it off it still appears, at 5000 ms it no longer does.
test.each([
  { when: 'is on', offForMs: null, mediaError: 'camera_not_allowed' },
  { when: 'has just ended', offForMs: 4999, mediaError: 'camera_not_allowed' },
  { when: 'ended a while ago', offForMs: 5000, mediaError: null },
])('losing the right to a camera that $when says $mediaError', async ({ offForMs, mediaError }) => {
  const room = await listenToAna();
  await voice.setCamera(true);
  const camera = room.self.tracks[0]?.media;
  if (offForMs !== null) {
    await voice.setCamera(false);
    expect(state()).toMatchObject({ media: { camera: true }, mediaError: null });
    vi.advanceTimersByTime(offForMs);
  }
  room.permissions = { ...ALL_RIGHTS, video: false };
  room.emit({ type: 'changed' });
  expect(state()).toMatchObject({ camera: false, media: { camera: false }, mediaError });
  expect(camera?.readyState).toBe('ended');
});

test.each([
  { when: 'it is turned off again', interrupt: () => voice.setCamera(false) },
  { when: 'a call has begun', interrupt: () => voice.setPrivate(true) },
  { when: 'voice is switched off', interrupt: () => voice.disable() },
])('a camera that opens after $when is closed at once', async ({ interrupt }) => {
  await listenToAna();
  const answer = holdCaptures();
  // Not awaited, since the capture stays pending until answer() is called after the interruption.
  void voice.setCamera(true);
  await interrupt();
  expect((await answer())?.readyState).toBe('ended');
  expect(state()).toMatchObject({ camera: false, videos: [] });
});

test('a prompt that is answered after the person was shown as muted sends nothing', async () => {
  await voice.enable({ publish: false });
  const answer = holdCaptures();
  vi.spyOn(navigator.permissions, 'query').mockRejectedValue(new TypeError('Unknown'));
  void voice.setMuted(false);
  await nextTask();
  // Somebody walks up, and the room asks for the microphone too.
  voice.applyHearing([ANA], true);
  const room = await acceptNextRoom();
  await vi.advanceTimersByTimeAsync(MIC_ANSWER_MS);
  expect(state()).toMatchObject({ muted: true, error: 'mic_no_answer' });
  // Two captures are waiting, the person's own request and the one made for the room, so both get
  // their late yes.
  await answer();
  expect((await answer())?.readyState).toBe('ended');
  expect(room.self.tracks).toEqual([]);
});

test('a camera whose right went between two rooms is closed, and voice goes on', async () => {
  await listenToAna();
  await voice.setCamera(true);
  voice.applyHearing([], false);
  // Ages the old grant out; otherwise it would be used again and the new issuer would not be
  // asked.
  vi.advanceTimersByTime(VOICE_GRANT_REUSE_MS);
  voice.configure(async () => ({ url: '', token: 'without video', identity: 'me' }));
  voice.applyHearing([ANA], true);
  const room = await rooms.next();
  // Set before accepting, so the camera is already forbidden when the room would take it over.
  room.permissions = { ...ALL_RIGHTS, video: false };
  room.accept();
  await nextTask();
  expect(room.self.tracks).toEqual([]);
  expect(state()).toMatchObject({
    connection: 'connected',
    camera: false,
    mediaError: 'camera_not_allowed',
  });
});

/*
 * Runs joining, leaving, the device preview and file uploads against browser APIs, with a scripted
 * meeting service in place of the real one. The tests mostly concern timing: answers that come
 * late, calls made twice, and news from a second tab. The session and the stores are shared by the
 * whole module, so each test has to end outside any meeting.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { localMediaStore } from '#communications/meetings/media/local-media-store.ts';
import { guestMeetingApi } from '#communications/meetings/meeting-api.ts';
import { meetingUploadOf } from '#communications/meetings/room/file-upload.ts';
import { communicationsErrorCode } from '#communications/notices/notices.ts';
import type { JoinAnswer } from '#contracts/communications/meeting-calls.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { joinMeeting, leaveMeeting } from './meeting-session.ts';
import { useOtherTabs } from './use-other-tabs.ts';

/**
 * The test decides when the join is answered, by calling `answer.resolve`. Every `join` of one api
 * returns the same promise, so two calls get the same answer.
 */
function scriptedApi() {
  const answer = { resolve: (_given: JoinAnswer) => {} };
  const promise = new Promise<JoinAnswer>((resolve) => Object.assign(answer, { resolve }));
  return { answer, api: { ...guestMeetingApi, join: () => promise, act: vi.fn() } };
}

// Clears the entry, the shown meeting and the preview that a test left behind; otherwise the next
// join could fail with LEAVE_CURRENT_FIRST.
afterEach(async () => {
  await leaveMeeting(scriptedApi().api);
  vi.restoreAllMocks();
});

test('who leaves while the join is under way is not put into the room, and frees their place', async () => {
  const { api, answer } = scriptedApi();
  const connect = vi.spyOn(meetingMedia, 'connect');
  const joined = joinMeeting(api, 'plan', { microphone: true });
  // While the join is only being asked for there is no current meeting, so this call tells the
  // service nothing. The leave expected below is sent by `joinMeeting`, when its answer finds the
  // entry gone.
  await leaveMeeting(api);
  answer.resolve({ url: 'ws://nowhere', token: 'late' } as JoinAnswer);
  await joined;
  expect(connect).not.toHaveBeenCalled();
  expect(api.act).toHaveBeenCalledWith('plan', { action: 'leave' });
});

test('answering twice does not hang up', async () => {
  const { api, answer } = scriptedApi();
  // The second call finds the first still asking for the same id and returns early, so it neither
  // replaces the entry nor sends a leave.
  const joins = [joinMeeting(api, 'call', {}), joinMeeting(api, 'call', {})];
  answer.resolve({ waiting: true });
  await Promise.all(joins);
  expect(api.act).not.toHaveBeenCalled();
});

test('a waiting room counts as the one meeting', async () => {
  const { api, answer } = scriptedApi();
  answer.resolve({ waiting: true });
  await joinMeeting(api, 'plan', {});
  await expect(joinMeeting(api, 'other', {})).rejects.toMatchObject({
    code: 'LEAVE_CURRENT_FIRST',
  });
});

test('another meeting in a second tab ends the one in this, and the same one does not', async () => {
  const { api } = scriptedApi();
  await renderHook(() => useOtherTabs({ org: 'acme', userId: 'layla', api }));
  const secondTab = new BroadcastChannel('velkari-meeting:layla');
  onTestFinished(() => secondTab.close());
  const heard = new Promise((resolve) => secondTab.addEventListener('message', resolve));
  const meeting = { id: 'plan', title: 'Plan' };
  // Being in a meeting is written straight into the store, without a join; the hook then announces
  // the id on the channel.
  communicationsPanelStore.setState({ connection: 'connected', meeting });
  expect(await heard).toMatchObject({ data: 'plan' });
  // The same id comes first and must be ignored: the one expected leave is caused by `call`.
  secondTab.postMessage('plan');
  secondTab.postMessage('call');
  await expect.poll(() => api.act.mock.calls).toEqual([['plan', { action: 'leave' }]]);
  expect(communicationsPanelStore.getState().connection).toBe('idle');
});

test('the preview opens one device at a time, and drops one that arrives after the stop', async () => {
  const capture = vi.spyOn(navigator.mediaDevices, 'getUserMedia');
  const { toggle, stop } = localMediaStore.getState();
  const opening = toggle('microphone');
  // Returns without a second capture, since the microphone is still pending.
  await toggle('camera');
  stop();
  expect(localMediaStore.getState().pending).toBeNull();
  await opening;
  expect(capture).toHaveBeenCalledTimes(1);
  const stream: MediaStream = await capture.mock.results[0]?.value;
  expect(stream.active).toBe(false);

  await toggle('camera');
  // Stopping a track from code fires no `ended` event, so the loss of a device is imitated by
  // dispatching one.
  localMediaStore.getState().camera?.getTracks()[0]?.dispatchEvent(new Event('ended'));
  expect(localMediaStore.getState()).toMatchObject({ microphone: null, camera: null });

  capture.mockRejectedValue(new DOMException('Permission denied', 'NotAllowedError'));
  await toggle('camera');
  expect(communicationsErrorCode(localMediaStore.getState().error)).toBe('DEVICE_DENIED');
});

// Both edges of the size limit: exactly 10,000,000 bytes pass, one more is refused, and so is an
// empty file.
test.each([
  [10_000_000, 'application/octet-stream'],
  [10_000_001, 'FILE_TOO_LARGE'],
  [0, 'FILE_UNREADABLE'],
])('a file of %i bytes without a type gives %s', async (size, outcome) => {
  const upload = meetingUploadOf(new File([new Uint8Array(size)], 'plan'));
  expect(await upload.then(({ mimeType }) => mimeType, communicationsErrorCode)).toBe(outcome);
});

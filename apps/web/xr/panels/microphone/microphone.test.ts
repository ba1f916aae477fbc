/*
 * Checks the status, the badge and the toggle together against the real stores, with only the
 * media calls and the browser's permission answer replaced. Each test puts the stores into a
 * state, then reads micStatus() or presses through toggleMicrophone() and looks at the notice left
 * in xrStore. The mocked media calls write to the stores themselves, because the toggle judges its
 * success by reading the status again afterwards.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { spatialVoice, type VoiceState, voiceStore } from '#communications/media/spatial-voice.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { xrStore } from '#world/state/xr-store.ts';
import { micBadge } from './mic-badge.ts';
import { micStatus } from './mic-status.ts';
import { toggleMicrophone } from './toggle-microphone.ts';

const LIVE: Partial<VoiceState> = {
  enabled: true,
  context: 'spatial',
  connection: 'connected',
  muted: false,
};
const self = { identity: 'me', name: 'Me', local: true, camera: false, screen: false, quality: '' };
const t = (key: string) => key;

const notice = () => xrStore.getState().notice?.text;

function askedFor(permission: PermissionState) {
  const query = async () => ({ state: permission });
  vi.stubGlobal('navigator', { permissions: { query } });
}

beforeEach(() => {
  voiceStore.setState(voiceStore.getInitialState());
  communicationsPanelStore.setState(communicationsPanelStore.getInitialState());
  xrStore.setState({ notice: null });
  askedFor('granted');
  vi.spyOn(spatialVoice, 'available', 'get').mockReturnValue(true);
  vi.spyOn(spatialVoice, 'setMuted').mockImplementation(async (muted) => {
    voiceStore.setState({ muted });
  });
});

// Each row is merged over the initial voice state. The last two show both sides of an error that
// has no status of its own: without live voice it gives unavailable, with LIVE it is passed over
// and the status stays on.
test.each<{ when: string; voice: Partial<VoiceState>; status: string; short: string }>([
  { when: 'heard', voice: LIVE, status: 'on', short: 'micLive' },
  {
    when: 'nobody is near',
    voice: { ...LIVE, connection: 'idle' },
    status: 'alone',
    short: 'micLive',
  },
  { when: 'muted', voice: { ...LIVE, muted: true }, status: 'off', short: 'micMuted' },
  {
    when: 'in a call',
    voice: { ...LIVE, context: 'private' },
    status: 'private',
    short: 'micCheck',
  },
  { when: 'refused', voice: { ...LIVE, error: 'mic_denied' }, status: 'denied', short: 'micAllow' },
  {
    when: 'not answered',
    voice: { error: 'mic_no_answer' },
    status: 'unanswered',
    short: 'micMuted',
  },
  {
    when: 'without a room',
    voice: { error: 'voice_unavailable' },
    status: 'unavailable',
    short: 'micCheck',
  },
  {
    when: 'with a passed error',
    voice: { ...LIVE, error: 'other' },
    status: 'on',
    short: 'micLive',
  },
])('$when, the microphone is "$status"', ({ voice, status, short }) => {
  voiceStore.setState(voice);
  expect(micStatus().status).toBe(status);
  expect(micBadge({ t }).short).toBe(short);
});

test('in a meeting only its microphone counts, and a word lasts a moment', () => {
  vi.useFakeTimers();
  // An office error that would give denied, to prove that a joined meeting ignores it.
  voiceStore.setState({ error: 'mic_denied' });
  const show = (peer: { microphone: boolean; speaking: boolean }) =>
    communicationsPanelStore.setState({ connection: 'connected', peers: [{ ...self, ...peer }] });
  show({ microphone: true, speaking: true });
  expect(micStatus()).toMatchObject({
    target: 'meeting',
    status: 'on',
    speaking: true,
    text: null,
  });
  // The last speech was noted by the previous micStatus() call. At 300 ms it still counts, and one
  // more millisecond ends it.
  show({ microphone: true, speaking: false });
  vi.advanceTimersByTime(300);
  expect(micStatus().speaking).toBe(true);
  vi.advanceTimersByTime(1);
  expect(micStatus().speaking).toBe(false);
  show({ microphone: false, speaking: true });
  expect(micStatus()).toMatchObject({ status: 'off', speaking: false });
});

test('a press turns on the microphone that is in use, and says what kept it off', async () => {
  // Voice comes up enabled but muted with an error, so the status read after the press is
  // unanswered, which is a problem with a text of its own.
  const enable = vi.spyOn(spatialVoice, 'enable').mockImplementation(async () => {
    voiceStore.setState({ ...LIVE, muted: true, error: 'mic_no_answer' });
  });
  askedFor('prompt');
  const notices: Array<string | undefined> = [];
  // The second notice replaces the first in the store, so each change is collected to see both and
  // their order.
  const unsubscribe = xrStore.subscribe(() => notices.push(notice()));
  await toggleMicrophone();
  unsubscribe();
  expect(enable).toHaveBeenCalledWith({ publish: true });
  expect(notices).toEqual([
    'Answer the microphone question in the headset',
    'No answer to the microphone question. Press again',
  ]);

  // Voice is still enabled from the mock above. With the private context the toggle returns before
  // it reaches setMuted(), which is why muted stays true.
  voiceStore.setState({ context: 'private', muted: true, error: null });
  await toggleMicrophone();
  expect(notice()).toBe('Your microphone is in a call right now');
  expect(voiceStore.getState().muted).toBe(true);
});

test('in a meeting a refused microphone is explained, an old fault of the camera is not', async () => {
  const peer = { ...self, speaking: false };
  const connected = { connection: 'connected', peers: [{ ...peer, microphone: false }] } as const;
  // The error is there before the press and stays after it. As the mock turns the microphone on,
  // the toggle finds it on and shows no notice.
  communicationsPanelStore.setState({ ...connected, error: 'No matching device was found.' });
  const turn = vi.spyOn(meetingMedia, 'microphone').mockImplementation(async (microphone) => {
    communicationsPanelStore.setState({ peers: [{ ...peer, microphone }] });
  });
  await toggleMicrophone();
  expect([turn.mock.lastCall, notice()]).toEqual([[true], undefined]);

  // Puts the peer back to a microphone that is off; the error stays, since setState() merges. The
  // mock now resolves without touching the peer, so the same error is explained this time.
  communicationsPanelStore.setState(connected);
  turn.mockResolvedValue();
  await toggleMicrophone();
  expect(notice()).toBeTruthy();
});

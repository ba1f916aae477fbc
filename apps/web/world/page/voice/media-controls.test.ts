/*
 * Checks which call the media controls reach, depending on who owns the microphone: a meeting, the
 * assistant, proximity voice, a call elsewhere or nobody. Each test puts the real stores into a
 * situation, presses a control and compares the recorded device calls with what the buttons would
 * show. The device methods are replaced by recorders that leave the stores alone, so a state
 * changes only where a test or unreplaced code sets it. Joining an office through `joinVoice` is
 * covered as well.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { voiceSessionStore } from '#assistant/voice-store.ts';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { spatialVoice, voiceStore } from '#communications/media/spatial-voice.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { joinVoice } from './join-voice.ts';
import { keepMediaOff, stopAllMedia, toggleMedia } from './media-controls.ts';
import { mediaState } from './microphone-owner.ts';

const MEMBER = { isMember: true, pausedNotice: 'paused' };
const OFFICE = { organizationId: 'acme', worldId: 'hq' };
/**
 * Gives proximity voice the microphone, as long as no meeting or assistant call comes before it.
 */
const OPEN_VOICE = { enabled: true, context: 'spatial', muted: false } as const;
/**
 * `local` matters: the state of a meeting is read from the local peer alone.
 */
const self = { identity: 'me', name: 'Me', speaking: false, quality: 'good', local: true };

let calls: unknown[][];

beforeEach(() => {
  // `joinVoice` adds its listeners to `window`, for which a bare EventTarget is enough. The stores
  // are shared by all tests here, hence the resets.
  vi.stubGlobal('window', new EventTarget());
  voiceStore.setState(voiceStore.getInitialState());
  voiceSessionStore.setState(voiceSessionStore.getInitialState());
  communicationsPanelStore.setState(communicationsPanelStore.getInitialState());
  useLiveStore.setState({ connection: 'offline' });
  calls = [];
  // `setMuted(true)` is noted as ['setMuted', true], and the voice store stays unmuted.
  const noting = (name: string) => async (value: unknown) => void calls.push([name, value]);
  for (const name of ['enable', 'setMuted', 'setCamera', 'setScreen'] as const) {
    vi.spyOn(spatialVoice, name).mockImplementation(noting(name));
  }
  vi.spyOn(meetingMedia, 'toggle').mockImplementation(noting('meeting'));
});

const shown = () =>
  mediaState({
    meeting: communicationsPanelStore.getState(),
    assistant: voiceSessionStore.getState(),
    voice: voiceStore.getState(),
  });

test('in a meeting every control reaches the meeting alone', async () => {
  voiceStore.setState({ ...OPEN_VOICE, camera: true });
  voiceSessionStore.setState({ phase: 'listening' });
  const peers = [{ ...self, microphone: true, camera: false, screen: true }];
  communicationsPanelStore.setState({ connection: 'connected', peers });
  expect(shown()).toEqual({ owner: 'meeting', microphone: true, camera: false, share: true });
  await toggleMedia('camera', MEMBER);
  await stopAllMedia();
  // The camera comes from the press. Stopping then toggles only what the peer sends, microphone
  // and share, and share is called 'screen' in a meeting.
  expect(calls).toEqual(['camera', 'microphone', 'screen'].map((kind) => ['meeting', kind]));
});

test('kept off, the assistant is muted, and so is the voice that resumes after its call', async () => {
  voiceStore.setState({ ...OPEN_VOICE, context: 'private' });
  voiceSessionStore.setState({ phase: 'listening' });
  const release = keepMediaOff();
  expect(shown().microphone).toBe(false);
  await Promise.resolve();
  calls = [];
  voiceSessionStore.setState({ phase: 'ended' });
  voiceStore.setState({ context: 'spatial' });
  // `keepMediaOff` queues its check as a microtask at each store change, so both checks have run
  // after this await. Both find the voice unmuted, as the recorder changes nothing, so the call is
  // noted more than once.
  await Promise.resolve();
  expect(calls).toContainEqual(['setMuted', true]);

  release();
  calls = [];
  voiceStore.setState({ camera: true });
  await Promise.resolve();
  expect(calls).toEqual([]);
});

// Voice is muted already, so `stopAllMedia` has nothing to do and leaves the assistant's
// microphone on. The press then mutes the call in its own store, and no office call is noted.
test.each(['connecting', 'hearing', 'speaking'] as const)(
  'while a call with the assistant is %s, the button mutes the call and not the office',
  async (phase) => {
    voiceStore.setState({ enabled: true, context: 'private', muted: true });
    voiceSessionStore.setState({ phase });
    await stopAllMedia();
    expect(shown().microphone).toBe(true);
    await toggleMedia('microphone', MEMBER);
    expect([shown().microphone, calls]).toEqual([false, []]);
  },
);

// Both rows give the owner 'elsewhere': the first by the private context, the second because a
// reconnecting meeting without a local peer sends nothing.
test.each([
  { when: 'an office event', context: 'private', connection: 'idle' },
  { when: 'a meeting that reconnects', context: 'off', connection: 'reconnecting' },
] as const)('during $when a press says so and opens nothing', async ({ context, connection }) => {
  voiceStore.setState({ enabled: context !== 'off', context, muted: false });
  communicationsPanelStore.setState({ connection });
  worldUiStore.setState({ toast: null });
  await toggleMedia('microphone', MEMBER);
  expect([shown().microphone, calls, worldUiStore.getState().toast]).toEqual([false, [], 'paused']);
});

// Unlike the reconnecting row above, the local peer still has its microphone on, so the meeting
// stays the owner.
test('a meeting that reconnects may still be heard: the button says so, and mutes it', async () => {
  const peers = [{ ...self, microphone: true, camera: false, screen: false }];
  communicationsPanelStore.setState({ connection: 'reconnecting', peers });
  expect(shown().microphone).toBe(true);
  await toggleMedia('microphone', MEMBER);
  expect(calls).toEqual([['meeting', 'microphone']]);
});

test('with voice off a guest is asked, a member joins, and a failed join starts no camera', async () => {
  await toggleMedia('microphone', { ...MEMBER, isMember: false });
  expect([voiceStore.getState().consentOpen, calls]).toEqual([true, []]);
  await toggleMedia('microphone', MEMBER);
  await toggleMedia('camera', MEMBER);
  // No `setCamera` follows the second join: the recorder leaves voice disabled, and `toggleVideo`
  // stops there.
  expect(calls).toEqual([
    ['enable', { publish: true }],
    ['enable', { publish: false }],
  ]);

  // Now joining does open voice, so the share goes on to `setScreen`.
  vi.mocked(spatialVoice.enable).mockImplementation(async () => voiceStore.setState(OPEN_VOICE));
  await toggleMedia('share', MEMBER);
  expect(calls.at(-1)).toEqual(['setScreen', true]);
});

test('a member joins once and muted, a visitor never, and a running meeting keeps voice private', () => {
  const setPrivate = vi.spyOn(spatialVoice, 'setPrivate').mockResolvedValue();
  communicationsPanelStore.setState({ connection: 'connected' });
  const leave = joinVoice(OFFICE);
  expect(setPrivate).toHaveBeenLastCalledWith(true);
  // The first 'connected' uses up the single join. The second finds it spent, although voice is
  // still disabled here.
  for (const connection of ['connected', 'reconnecting', 'connected'] as const) {
    useLiveStore.setState({ connection });
  }
  leave();
  joinVoice({ ...OFFICE, visitToken: 'visit' })();
  expect(calls).toEqual([['enable', { publish: true, startMuted: true, ask: true }]]);
  expect(spatialVoice.available).toBe(false);
});

test('where the office has ended for somebody, a press says so and switches nothing on', async () => {
  const office = { org: 'acme', worldId: 'hq', name: 'HQ', version: 1, appearance: undefined };
  worldUiStore.setState({ stay: { in: 'ended', office, returns: false }, toast: null });
  // `beforeEach` does not reset this store, and an ended stay would change what presses do in
  // other tests.
  onTestFinished(() => worldUiStore.setState({ stay: null }));
  useLiveStore.setState({ error: 'Your access has ended.' });
  // Muted, so the press would switch something on. Switching off is still let through after the
  // end.
  voiceStore.setState({ ...OPEN_VOICE, muted: true });
  await toggleMedia('microphone', MEMBER);
  expect([calls, worldUiStore.getState().toast]).toEqual([[], 'Your access has ended.']);
});

/*
 * Checks the pure rules of voice with tables of cases: when a room opens or closes, how a voice
 * fades with distance, and which code a failure becomes. Each row runs as a test of its own.
 */
import { expect, test } from 'vitest';
import { mediaError } from '#communications/media/meeting/media-error.ts';
import { mediaErrorCode, voiceErrorCode } from './voice-errors.ts';
import { decideRoom, type RoomDecision, type VoiceSituation } from './voice-room-rules.ts';
import { voiceGain } from './volume-in-earshot.ts';

/**
 * On its own this gives "open"; the rows below override single fields. `hasRoom` has to stay false
 * here, as the first expectation relies on it.
 */
const TALKING: VoiceSituation = {
  enabled: true,
  isPrivate: false,
  hasGrant: true,
  hearsSomebody: true,
  isSending: true,
  serverMedia: undefined,
  hasRoom: false,
  retryInMs: 0,
};

// Hearing somebody while sending outweighs the service's word. Otherwise that word decides, and
// until it is given, hearing somebody is enough. The last row rests instead of waiting because the
// wish for a room is checked before the delay.
test.each<[string, Partial<VoiceSituation>, withoutRoom: RoomDecision, withRoom: RoomDecision]>([
  ['talking to somebody', {}, 'open', 'keep'],
  ['talking, against the word of the service', { serverMedia: false }, 'open', 'keep'],
  ['talking to nobody', { hearsSomebody: false }, 'rest', 'close'],
  ['alone, but asked to hold a room', { hearsSomebody: false, serverMedia: true }, 'open', 'keep'],
  ['muted, and the service says nothing', { isSending: false }, 'open', 'keep'],
  ['muted, and somebody sends', { isSending: false, serverMedia: true }, 'open', 'keep'],
  ['muted, and nobody sends', { isSending: false, serverMedia: false }, 'rest', 'close'],
  ['switched off', { enabled: false, serverMedia: true }, 'rest', 'close'],
  ['in a call', { isPrivate: true, serverMedia: true }, 'rest', 'close'],
  ['without a grant', { hasGrant: false, serverMedia: true }, 'rest', 'close'],
  ['just after a failure', { retryInMs: 1 }, 'wait', 'keep'],
  ['alone after a failure', { retryInMs: 1, hearsSomebody: false }, 'rest', 'close'],
])('%s', (_when, change, withoutRoom, withRoom) => {
  expect(decideRoom({ ...TALKING, ...change })).toBe(withoutRoom);
  expect(decideRoom({ ...TALKING, ...change, hasRoom: true })).toBe(withRoom);
});

// The fade runs from 1 m to 2.2 m. At 1.6 m it is half done: 0.6 / 1.2 = 0.5, and 1 - 0.75 * 0.5 =
// 0.625. Clamping keeps 0 m at 1 and 40 m at 0.25.
test.each([
  [0, 1],
  [1, 1],
  [1.6, 0.625],
  [2.2, 0.25],
  [40, 0.25],
])('a voice %d m away has the gain %d', (distance, gain) => {
  expect(voiceGain(distance)).toBeCloseTo(gain);
});

/**
 * `more` is assigned last, so it can also replace the message.
 */
const named = (name: string, more = {}) => Object.assign(new Error('its words'), { name }, more);

// A null for the screen means that nothing is reported. The `DOMException` inherits its name from
// the prototype, so its row also needs inherited fields to be read.
test.each([
  [named('NotAllowedError'), 'mic_denied', 'cam_denied', null, 'permission was denied'],
  [named('NotFoundError'), 'mic_missing', 'cam_missing', 'cam_missing', 'No matching device'],
  [named('TrackStartError'), 'mic_busy', 'cam_busy', 'cam_busy', 'busy or unavailable'],
  [named('SecurityError'), 'insecure_context', 'cam_unavailable', 'screen_unavailable', 'HTTPS'],
  [
    new DOMException('its words', 'AbortError'),
    'voice_unavailable',
    'cam_unavailable',
    null,
    'its words',
  ],
  [null, 'voice_unavailable', 'cam_unavailable', 'screen_unavailable', 'Media operation failed.'],
])('%s is %s, %s or %s', (failure, ofMicrophone, ofCamera, ofScreen, words) => {
  expect(voiceErrorCode(failure)).toBe(ofMicrophone);
  expect(mediaErrorCode(failure, 'camera')).toBe(ofCamera);
  expect(mediaErrorCode(failure, 'screen')).toBe(ofScreen);
  expect(mediaError(failure)).toContain(words);
});

// The capitals show that case does not matter in the wording.
test.each([
  [named('ConnectionError', { message: 'Monthly MINUTES used up', code: 1 }), 'media_quota'],
  [named('ConnectionError', { code: 1 }), 'voice_unavailable'],
  [named('ApiError', { message: 'quota', code: 'FORBIDDEN' }), 'FORBIDDEN'],
])('%s is %s', (failure, code) => {
  expect(voiceErrorCode(failure)).toBe(code);
});

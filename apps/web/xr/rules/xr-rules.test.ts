/*
 * Runs the rules for VR on plain data: probing the device, the session's phases, stored
 * preferences, translated refusals and the run that others see instead of a teleport. Stubs stand
 * in for the browser's WebXR object. The session and route tests carry state from step to step, so
 * the order of their lines matters.
 */
import { expect, test } from 'vitest';
import { probeWebXr } from './availability.ts';
import { translateBuildError } from './build-error-texts.ts';
import { RouteProxy } from './route-proxy.ts';
import { XR_SESSION_INITIAL, type XrSessionAction, xrSessionReducer } from './session-rules.ts';
import { sanitizeComfort, sanitizeXrPreferences } from './xr-preferences.ts';

const answering = (isSupported: boolean) => ({ isSessionSupported: async () => isSupported });
const failing = { isSessionSupported: () => Promise.reject(new Error('policy')) };

test.each([
  [{ deviceFlag: 'OFF', secure: false }, { status: 'disabled' }],
  [{ secure: false, xr: answering(true) }, { status: 'insecure' }],
  [{ secure: true }, { status: 'no_webxr' }],
  [{ secure: true, xr: answering(false) }, { status: 'no_immersive_vr' }],
  [{ secure: true, deviceFlag: 'on', xr: answering(true) }, { status: 'supported' }],
  [
    { secure: true, xr: failing },
    { status: 'error', message: 'policy' },
  ],
])('probing %j gives %j', async (surroundings, availability) => {
  // The first row is insecure and lacks WebXR as well, yet gives 'disabled', which pins the order
  // of the checks.
  expect(await probeWebXr(surroundings)).toEqual(availability);
});

test('a session that loses its context ends with the failure kept until the next request', () => {
  // Null stands for an action that must have no effect, such as a second request while starting.
  const story: [XrSessionAction, phase: string | null][] = [
    [{ type: 'started' }, null],
    [{ type: 'request' }, 'starting'],
    [{ type: 'request' }, null],
    [{ type: 'started' }, 'active'],
    [{ type: 'visibility', state: 'visible-blurred' }, 'paused'],
    [{ type: 'visibility', state: 'visible' }, 'active'],
    [{ type: 'failed', reason: 'context_lost' }, 'failed'],
    [{ type: 'exit' }, null],
    [{ type: 'ended' }, 'idle'],
  ];
  let state = XR_SESSION_INITIAL;
  for (const [action, phase] of story) {
    const next = xrSessionReducer(state, action);
    // Compares identity, not content: an equal copy would count as a change and fail the null
    // rows.
    expect(next === state ? null : next.phase).toBe(phase);
    state = next;
  }
  // 'ended' moves a failed session to idle without clearing its failure; the next request does
  // that.
  expect(state).toEqual({ phase: 'idle', failure: 'context_lost', sessions: 1 });
  expect(xrSessionReducer(state, { type: 'request' }).failure).toBeNull();
});

test.each([
  [
    { turnMode: 'snap', smoothTurnSpeed: 90 },
    { turnMode: 'smooth', smoothTurnSpeed: 60 },
  ],
  [
    { version: 2, turnMode: 'snap', smoothTurnSpeed: 200 },
    { turnMode: 'snap', smoothTurnSpeed: 120 },
  ],
  [
    { moveSpeed: 0.2, snapAngle: '45' },
    { moveSpeed: 0.6, snapAngle: 30 },
  ],
  [
    { moveSpeed: 'fast', smoothLocomotion: 0 },
    { moveSpeed: 1.8, smoothLocomotion: false },
  ],
])('stored comfort %j is read as %j', (stored, read) => {
  // Without a version the stored turning is dropped, so 'snap' reads as 'smooth'. Numbers are
  // clamped, 200 to 120 and 0.2 to 0.6, while 'fast' is no number and gets the usual 1.8. The text
  // '45' equals no snap angle, so the first one, 30, is taken.
  expect(sanitizeComfort(stored)).toMatchObject({ ...read, version: 2 });
});

test('preferences that make no sense are the defaults', () => {
  const stored = { refreshRate: '90', theme: 'Day', comfort: null, surplus: 1 };
  // Choices are compared strictly, so the text '90' is not the rate 90. The surplus field is left
  // out of the result.
  expect(sanitizeXrPreferences(stored)).toEqual(sanitizeXrPreferences(null));
  expect(sanitizeXrPreferences({ refreshRate: 90 }).refreshRate).toBe(90);
});

test.each([
  ['Overlaps a wall', 'تتداخل ويا جدار'],
  ['Overlaps Desk $& 3', 'تتداخل ويا Desk $& 3'],
  ['The entry point would be off the floor', 'نقطة الدخول راح تطلع برّا الأرضية، حرّكها أول'],
  ['Lamp would be off the floor', '«Lamp» راح يطلع برّا الأرضية، حرّكه أو شيله أول'],
  ['Unknown floor.', 'Unknown floor.'],
])('"%s" in Arabic', (sentence, arabic) => {
  // The full stop in 'Unknown floor.' defeats the anchored pattern, so that sentence stays
  // English.
  expect(translateBuildError('ar', sentence)).toBe(arabic);
  expect(translateBuildError('en', sentence)).toBe(sentence);
});

test('others see a teleport as a run along its route', () => {
  const at = (x: number, z = 0) => ({ x, y: 0, z });
  const proxy = new RouteProxy(at(0));
  proxy.follow([at(2), at(2, 2), at(4, 2)]);
  expect(proxy.update(at(4, 2), 0.5)).toBe(true);
  // At 6 m/s half a second covers 3 m: 2 m to the first corner and 1 m towards the second.
  expect(proxy).toMatchObject({ position: at(2, 1), transiting: true });
  proxy.update(at(4, 2), 0.5);
  expect(proxy).toMatchObject({ position: at(4, 2), transiting: false });
  // The height is taken over at once, but only movement across the floor counts as having moved.
  expect(proxy.update({ x: 4, y: 3, z: 2 }, 0.1)).toBe(false);

  // A second jump on the way leads nobody through the walls in between.
  proxy.follow([at(4, 5)]);
  proxy.follow([at(7, 5)]);
  proxy.update(at(7, 5), 0.25);
  // 1.5 m from z 2 towards the first target gives z 3.5. Heading straight for the second would
  // have changed x too.
  expect(proxy.position).toEqual(at(4, 3.5));
});

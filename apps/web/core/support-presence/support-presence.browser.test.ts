/*
 * Runs the heartbeat, the presence map and the support bell together in a browser page under a
 * faked clock. The clock starts at 0 for each test, so the recorded beat times read directly as
 * seconds since the heartbeat started. Map and local storage are emptied before each test, because
 * both the heartbeat and the bell leave traces there that would change the next result.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { ApiError } from '#core/service/api-error.ts';
import { endInterruption, useInterruption } from '#core/session/interruption.ts';
import {
  effectivePresence,
  presenceKey,
  setAgentPresence,
  usePresenceMap,
} from './agent-presence.ts';
import { Heartbeat } from './heartbeat.ts';
import { ringForSupportAlert, setSupportBell, shouldRingSupportBell } from './support-bell.ts';

const KEY = presenceKey('acme', 'me');
/**
 * The async variant lets promises settle between timers. A beat needs that, since it sets the next
 * timer only after its answer has arrived.
 */
const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000);
const shownPresence = () =>
  effectivePresence(null, usePresenceMap.getState()[KEY] ?? null, Date.now());

/** Each beat meets the next of the answers; the last one goes on for ever. */
function startBeating(...answers: (string | Error)[]) {
  const beatsAt: number[] = [];
  const heartbeat = new Heartbeat(KEY, async () => {
    // Read before the push below, the length is the index of the present beat: 0 for the first.
    const answer = answers[beatsAt.length] ?? answers.at(-1);
    beatsAt.push(Date.now() / 1000);
    if (typeof answer !== 'string') throw answer;
    return { status: answer, chosenStatus: answer };
  });
  heartbeat.start();
  // Disposing also takes the listeners off the window, so that an 'online' event in a later test
  // does not wake this heartbeat.
  onTestFinished(() => heartbeat.dispose());
  return { beatsAt, heartbeat };
}

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  // The true replaces the whole map; merging an empty object would keep the entries of the test
  // before.
  usePresenceMap.setState({}, true);
  localStorage.clear();
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const lost = new TypeError('offline');

// With a failing line, the beat at 60 is failure 1, so the waits of 5, 15 and 30 seconds give 65,
// 80 and 110, and after that a minute each. A plain 403 ends the beats at 60, but a 403 with
// CSRF_INVALID counts as a mere failure: 60 + 5 = 65, 65 + 15 = 80, and the answer at 80 brings
// back the minute, hence 140.
test.each([
  {
    agent: 'whose line fails',
    answers: ['online', lost],
    beats: [0, 60, 65, 80, 110, 170, 230, 290],
  },
  { agent: 'who chose to be offline', answers: ['offline', lost], beats: [0, 300] },
  {
    agent: 'who lost the right',
    answers: ['online', new ApiError('FORBIDDEN', '', 403)],
    beats: [0, 60],
  },
  {
    agent: 'who signs in again over the page',
    answers: [
      'online',
      new ApiError('SESSION_EXPIRED', '', 401),
      new ApiError('CSRF_INVALID', '', 403),
      'online',
    ],
    beats: [0, 60, 65, 80, 140, 200, 260, 320],
  },
])('an agent $agent beats at $beats', async ({ answers, beats }) => {
  const { beatsAt } = startBeating(...answers);
  await seconds(340);
  expect(beatsAt).toEqual(beats);
});

test('the end of an interruption brings the next beat at once', async () => {
  const { beatsAt } = startBeating('online', new ApiError('SESSION_EXPIRED', '', 401), 'online');
  // The failure at 60 has set the next try for 65, so a beat at 62 can come only from the end of
  // the interruption.
  await seconds(62);
  useInterruption.setState({ shown: 'sessionEnded' });
  endInterruption();
  await seconds(1);
  expect(beatsAt).toEqual([0, 60, 62]);
});

test('three minutes without an answer show an online agent as away', async () => {
  startBeating('online', lost);
  // The last good answer stays at 0, as the failed beats from 60 on do not move it; 179 is
  // therefore one second short of the three minutes.
  await seconds(179);
  expect(shownPresence()).toMatchObject({ effective: 'online', reconnecting: false });
  await seconds(1);
  expect(shownPresence()).toEqual({ chosen: 'online', effective: 'away', reconnecting: true });
});

test('a choice sets the pace anew without a beat', async () => {
  const { beatsAt } = startBeating('online');
  await seconds(10);
  // The choice made at 10 replaces the beat due at 60 with one 300 seconds later, at 310.
  setAgentPresence('acme', 'me', 'offline');
  await seconds(300);
  expect(beatsAt).toEqual([0, 310]);
});

test('a browser without network waits for it, and a late answer writes nothing', async () => {
  const isOnline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  const { beatsAt, heartbeat } = startBeating('online');
  // Without network the first beat sends nothing and sets no timer, so time alone brings no beat.
  await seconds(100);
  isOnline.mockReturnValue(true);
  dispatchEvent(new Event('online'));
  // The beat at 100 is already recorded, because the send function runs at once, but its answer is
  // still pending. The heartbeat finds itself aborted when the answer comes and leaves the map
  // empty.
  heartbeat.dispose();
  await seconds(100);
  expect(beatsAt).toEqual([100]);
  expect(usePresenceMap.getState()).toEqual({});
});

const NO_ONE = { ai: false, inbound: false, actorId: null, assigneeId: null };

test.each([
  { what: 'a customer whom nobody has', alert: { inbound: true }, rings: true },
  { what: 'my customer', alert: { inbound: true, assigneeId: 'me' }, rings: true },
  { what: 'a colleague’s customer', alert: { inbound: true, assigneeId: 'other' }, rings: false },
  { what: 'the assistant', alert: { inbound: true, ai: true }, rings: false },
  { what: 'a reply', reason: 'conversation', alert: { assigneeId: 'me' }, rings: false },
  { what: 'being assigned', alert: { assigneeId: 'me', actorId: 'other' }, rings: true },
  { what: 'taking one myself', alert: { assigneeId: 'me', actorId: 'me' }, rings: false },
  { what: 'one that falls back to the queue', alert: {}, rings: true },
  { what: 'one that a colleague gives back', alert: { actorId: 'other' }, rings: false },
])('the bell for $what: $rings', ({ reason = 'assignment', alert, rings }) => {
  // Rows name only what differs from NO_ONE. Inbound rows carry the reason 'assignment' too, which
  // does not matter to them: inbound alerts are decided before the reason is read.
  const event = { conversationId: 'c', reason, alert: { ...NO_ONE, ...alert } };
  expect(shouldRingSupportBell(event, 'me')).toBe(rings);
});

test('a conversation rings once in four seconds, and never muted or offline', async () => {
  const started = vi.spyOn(OscillatorNode.prototype, 'start');
  const rings = (conversationId: string) => {
    started.mockClear();
    const alert = { ...NO_ONE, inbound: true };
    ringForSupportAlert({ conversationId, reason: 'conversation', alert }, 'acme', 'me');
    return started.mock.calls.length > 0;
  };
  // The stored note holds just the last conversation that rang, so 'b' rings directly after 'a'.
  expect([rings('a'), rings('a'), rings('b')]).toEqual([true, false, true]);
  // At exactly 4000 ms the quiet time is over, since the comparison is a strict "less than".
  await seconds(4);
  expect(rings('b')).toBe(true);
  setSupportBell(false);
  expect(rings('c')).toBe(false);
  setSupportBell(true);
  setAgentPresence('acme', 'me', 'offline');
  expect(rings('d')).toBe(false);
});

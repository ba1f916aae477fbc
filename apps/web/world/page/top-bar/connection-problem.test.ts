/*
 * Checks which of several connection troubles is reported and which states keep quiet.
 */
import { expect, test } from 'vitest';
import { type Connections, findConnectionProblem } from './connection-problem.ts';

/**
 * Each row starts from failed voice with all else in order. A row that expects null therefore
 * shows that its change alone silences the voice problem.
 */
const voice = { enabled: true, context: 'spatial', connection: 'failed', needsAudioGesture: false };
const VOICE_FAILED: Connections = { isOnline: true, live: 'connected', meeting: 'idle', voice };

test.each<[Partial<Connections>, string | null]>([
  [{}, 'voice'],
  [{ isOnline: false, live: 'failed' }, 'offline'],
  [{ live: 'failed' }, 'live'],
  [{ live: 'reconnecting' }, null],
  [{ meeting: 'connected' }, null],
  [{ voice: { ...voice, context: 'private' } }, null],
  [{ voice: { ...voice, enabled: false } }, null],
  [{ voice: { ...voice, needsAudioGesture: true } }, null],
])('with failed voice and %j the chip shows %s', (changes, problem) => {
  expect(findConnectionProblem({ ...VOICE_FAILED, ...changes })).toBe(problem);
});

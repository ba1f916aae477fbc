/*
 * Checks how failed media requests become device states. The browser's navigator is replaced by a
 * stub whose microphone works and whose camera rejects with the name under test.
 */
import { expect, test, vi } from 'vitest';
import { checkDevices } from './microphone-and-camera.ts';

test.each([
  ['NotAllowedError', 'denied'],
  ['SecurityError', 'denied'],
  ['NotFoundError', 'missing'],
  ['OverconstrainedError', 'missing'],
  ['NotReadableError', 'unsupported'],
])('a camera that fails with %s is %s, and the microphone is let go', async (name, camera) => {
  // Expected exactly once, since only the microphone's request yields a track.
  const stop = vi.fn();
  // A bare object with a name is enough, because the check reads nothing else from a failure.
  const getUserMedia = async ({ audio }: MediaStreamConstraints) =>
    audio ? { getTracks: () => [{ stop }] } : Promise.reject({ name });
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } });
  expect(await checkDevices()).toEqual({ microphone: 'ready', camera });
  expect(stop).toHaveBeenCalledOnce();
});

test('a browser without media access supports neither', async () => {
  vi.stubGlobal('navigator', {});
  expect(await checkDevices()).toEqual({ microphone: 'unsupported', camera: 'unsupported' });
});

/*
 * Replaces `getUserMedia` with a queue, from which a test releases one call at a time to the real
 * capture.
 */
import { onTestFinished, vi } from 'vitest';
import { nextTask } from './scripted-room.ts';

/** Every capture waits, as behind a permission prompt. The function answers the oldest. */
export function holdCaptures(): () => Promise<MediaStreamTrack | undefined> {
  const devices = navigator.mediaDevices;
  // Bound before the spy is installed, so a released call reaches the real method and not the
  // queue again.
  const capture = devices.getUserMedia.bind(devices);
  const waiting: (() => Promise<MediaStream>)[] = [];
  const held = vi.spyOn(devices, 'getUserMedia').mockImplementation(
    (constraints) =>
      new Promise((resolve) => {
        waiting.push(() => {
          const opened = capture(constraints);
          resolve(opened);
          return opened;
        });
      }),
  );
  onTestFinished(() => held.mockRestore());
  return async () => {
    await nextTask();
    const stream = await waiting.shift()?.();
    await nextTask();
    return stream?.getTracks()[0];
  };
}

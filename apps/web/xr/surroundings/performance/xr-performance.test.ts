/*
 * Runs the quality control against a faked session whose frames the test sends itself, so seconds
 * of late frames pass without waiting. Each step of the run first announces a frame and then
 * reports its length. What the session and the quality override were asked for is gathered in
 * arrays, and what is reported is read from the shared store.
 */
import { Observable } from '@babylonjs/core/Misc/observable.js';
import type { WebXRSessionManager } from '@babylonjs/core/XR/webXRSessionManager.js';
import { afterEach, expect, test, vi } from 'vitest';
import { xrStore } from '#world/state/xr-store.ts';
import { XrPerformance } from './xr-performance.ts';

// The store outlives a test, so a preferred quality left in it would reach the next one.
afterEach(() => xrStore.setState(xrStore.getInitialState()));

/** A headset with two eyes that can do everything, and tells what it was asked for. */
function monitorOf(quality: 'auto' | 'balanced') {
  xrStore.setState(({ preferences }) => ({ preferences: { ...preferences, quality } }));
  const frames = new Observable<object>();
  const scales: number[] = [];
  const session = {
    onXRFrameObservable: frames,
    supportedFrameRates: new Float32Array([72, 90]),
    currentFrameRate: 90,
    isFixedFoveationSupported: true,
    fixedFoveation: 0,
    updateTargetFrameRate: vi.fn(async () => {}),
    currentFrame: { getViewerPose: () => ({ views: [{}, {}] }) },
    isViewportScaleSupported: () => true,
    requestViewportScale: (_: number, scale: number) => scales.push(scale),
  };
  const overrides: unknown[] = [];
  const access = { setQualityOverride: (fields: unknown) => overrides.push(fields) };
  const monitor = new XrPerformance(session as unknown as WebXRSessionManager, access);
  const run = (seconds: number, interval: number) => {
    for (let at = 0; at < seconds; at += interval) {
      frames.notifyObservers({});
      monitor.update(interval);
    }
  };
  return { monitor, session, scales, overrides, run };
}

test('late frames cost resolution in both eyes, and the figures say so', async () => {
  const { monitor, session, scales, overrides, run } = monitorOf('auto');
  await monitor.start();
  expect(session.updateTargetFrameRate).toHaveBeenCalledWith(72);
  expect([session.fixedFoveation, overrides]).toEqual([
    0.5,
    [{ quality: 'medium', shadows: false, antialiasing: false, renderScale: 1 }],
  ]);
  // Frames of 20 ms close a window about every 2 seconds, so three end within 6.5. The rest
  // matters too: a new scale only goes out with the next frame announced.
  run(6.5, 0.02);
  expect(scales).toEqual([0.9, 0.9]);
  expect(xrStore.getState()).toMatchObject({
    runtime: { supportedRates: [72, 90], foveation: true, viewportScale: true },
    metrics: { fps: 50, p95Ms: 20, viewportScale: 0.9, foveation: 0.5 },
  });
  monitor.dispose();
  run(0.1, 0.02);
  expect([overrides.at(-1), scales.length]).toEqual([null, 2]);
});

test('a chosen quality stays as it is', async () => {
  const { monitor, scales, run } = monitorOf('balanced');
  await monitor.start();
  // Five windows of equally late frames, yet the scale stays at 1, which counts as applied from
  // the start.
  run(10, 0.02);
  expect(scales).toEqual([]);
});

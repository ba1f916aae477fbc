/*
 * Runs the monitor against a real engine and scene while the graphics name, the navigator and,
 * where needed, the clock are replaced. `monitorOn` sets up the machine that the constructor reads
 * for its ceiling. The tests then follow the monitor's cycle: `apply` sets the resolution,
 * `update` feeds frames, and `takeChange` tells whether to apply again.
 */
import { CreateBox } from '@babylonjs/core/Meshes/Builders/boxBuilder.js';
import { afterEach, expect, test, vi } from 'vitest';
import { openCanvasStage } from '#world/scene/play/testing/canvas-stage.ts';
import { unlitMaterial } from '#world/scene/play/unlit-material.ts';
import { PerformanceMonitor } from './performance-monitor.ts';

const AUTO = { quality: 'auto', renderScale: 1 } as const;

// Restoring mocks leaves stubbed globals in place, so both calls are needed to keep one test's
// machine out of the next.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

function monitorOn(renderer: string, machine: object = {}) {
  const { engine, scene } = openCanvasStage();
  vi.spyOn(engine, 'getGlInfo').mockReturnValue({ vendor: '', renderer, version: '' });
  // This replaces the whole navigator: unless `machine` adds them, there is neither a battery nor
  // a memory size. It has to precede the monitor, whose constructor reads it.
  vi.stubGlobal('navigator', { hardwareConcurrency: 12, ...machine });
  return { engine, scene, monitor: new PerformanceMonitor(engine, scene) };
}

test('slow frames lower the resolution only under "auto", which resumes where it was', () => {
  const { engine, monitor } = monitorOn('SwiftShader');
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  const crawl = () => {
    // The clock advances 100 ms a frame while `dt` claims 50, so the governor must go by the
    // clock. Its slow windows close at 4100, 8100 and 12100 ms, within the 13 s.
    for (const end = now + 13_000; now < end; now += 100) monitor.update(0.05);
  };
  vi.stubGlobal('devicePixelRatio', 1);
  expect(monitor.apply(AUTO)).toBe('low');
  crawl();
  expect([monitor.takeChange(), monitor.takeChange()]).toEqual([true, false]);

  vi.stubGlobal('devicePixelRatio', 2);
  expect(monitor.apply({ quality: 'high', renderScale: 0.5 })).toBe('high');
  // The pixel ratio 2 is capped at 1.5 and halved by `renderScale`, so the width is 0.75 of the
  // canvas's.
  expect(engine.getRenderWidth()).toBe(600);
  crawl();
  crawl();
  expect(monitor.takeChange()).toBe(false);

  monitor.apply(AUTO);
  // The scale 1.15 from the first crawl is still there: the frames under "high" never reached the
  // governor.
  expect(engine.getHardwareScalingLevel()).toBeCloseTo((1.6 * 1.15) / 1.5);
});

test('pulling the plug lowers the tier', async () => {
  const battery = Object.assign(new EventTarget(), { charging: true });
  const { monitor } = monitorOn('GeForce RTX', { getBattery: async () => battery });
  expect(monitor.apply(AUTO)).toBe('high');
  // Lets the battery promise settle, so that the listener is attached before the event is sent.
  await new Promise((resolve) => setTimeout(resolve));

  battery.charging = false;
  battery.dispatchEvent(new Event('chargingchange'));
  expect(monitor.takeChange()).toBe(true);
  expect(monitor.apply(AUTO)).toBe('medium');
});

test('once a second it tells what the last frame drew', async () => {
  const { scene, monitor } = monitorOn('');
  const box = CreateBox('box', {}, scene);
  box.material = unlitMaterial('plain', scene);
  // A mesh whose shader is not ready is not drawn, and the counts would be 0.
  await box.material.forceCompilationAsync(box);
  scene.render();
  expect(monitor.update(0.6)).toBeNull();
  scene.render();
  expect(monitor.update(0.6)).toMatchObject({ drawCalls: 1, meshes: 1, triangles: 12 });
});

/*
 * Draws a furnished office through WebGL before and after its furniture is merged, then with a
 * table removed and put back. `drawAfter` advances the batches by some updates and reads one frame
 * back; `differing` counts the bytes in which two frames part. The frame drawn before any merging
 * is the measure for the later ones, so it has to come first.
 */
import { SceneInstrumentation } from '@babylonjs/core/Instrumentation/sceneInstrumentation.js';
import { expect, test } from 'vitest';
import { openTestOffice, testEntity } from '#world/scene/testing/test-scene.ts';
import { FurnitureBatches } from './furniture-batches.ts';

test('merged furniture looks the same in fewer calls, and comes apart when it changes', async () => {
  const { scene, world, entities, lighting, furnish } = openTestOffice({}, 'webgl');
  const engine = scene.getEngine();
  engine.setSize(240, 160);
  const inOtherColours = ['VK-LN-001', 'VK-LN-003', 'VK-LN-008', 'VK-LN-009'];
  world.entities.push(
    ...inOtherColours.map((assetId, place) =>
      testEntity(assetId, { assetId, x: 2.5 * place - 4, z: -3 }),
    ),
  );
  await furnish();
  entities.viewedFloorId = 'ground';
  const batches = new FurnitureBatches(entities, () => lighting.renewCasters());
  const counters = new SceneInstrumentation(scene);

  async function drawAfter(updates: number) {
    for (let update = 0; update < updates; update++) batches.update(0.05, true);
    await scene.whenReadyAsync();
    scene.render();
    const calls = counters.drawCallsCounter.current;
    return { calls, pixels: new Uint8Array((await engine.readPixels(0, 0, 240, 160)).buffer) };
  }
  // Counts colour channels, four to a pixel, and lets a difference of up to 12 pass.
  const differing = (a: Uint8Array, b: Uint8Array) =>
    a.filter((value, index) => Math.abs(value - (b[index] ?? 0)) > 12).length;

  // The first update only surveys the floor, so nothing is merged yet.
  const apart = await drawAfter(1);
  const meshCount = scene.meshes.length;
  // At 0.05 s each, about twelve updates pass before the 0.6 s of quiet are reached; after that
  // each one merges a single group.
  const merged = await drawAfter(60);
  expect(merged.calls).toBeLessThan(apart.calls - 5);
  expect(differing(apart.pixels, merged.pixels)).toBeLessThan(30);

  await entities.reconcile(world.entities.filter(({ id }) => id !== 'meeting-table'));
  // The removal raised the revision, so one update is enough to dissolve the batches.
  expect(differing(apart.pixels, (await drawAfter(1)).pixels)).toBeGreaterThan(300);
  await drawAfter(60);
  await entities.reconcile(world.entities);
  await furnish();
  expect(differing(apart.pixels, (await drawAfter(1)).pixels)).toBeLessThan(30);
  expect(scene.meshes).toHaveLength(meshCount);
});

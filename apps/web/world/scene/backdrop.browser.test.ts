/*
 * Checks which picture object the scene holds after each change of id or mode, and how the flat
 * picture is cropped at two screen shapes.
 */
import { expect, test } from 'vitest';
import { WorldBackdrop } from './backdrop.ts';
import { createTestScene } from './testing/test-scene.ts';

test('the picture is a layer or a dome, never both, and goes with an unknown id', () => {
  const scene = createTestScene();
  const backdrop = new WorldBackdrop(scene);
  const shown = () => [...scene.layers, ...scene.meshes].map(({ name }) => name);

  backdrop.apply('coastal-lagoon');
  // Kept to compare by identity: applying the same id again must not rebuild the layer.
  const [layer] = scene.layers;
  backdrop.apply('coastal-lagoon');
  expect(scene.layers[0]).toBe(layer);
  backdrop.setImmersive(true);
  expect(shown()).toEqual(['world-background-dome']);
  backdrop.setImmersive(false);
  expect(shown()).toEqual(['world-background']);
  backdrop.apply('no-such-place');
  expect([shown(), backdrop.hasPicture]).toEqual([[], false]);
});

test('the flat picture is cropped to fill the screen, also after a resize', async () => {
  const scene = createTestScene('webgl');
  scene.getEngine().setSize(80, 90);
  new WorldBackdrop(scene).apply('emerald-garden');
  const picture = () => scene.layers[0]?.texture;
  // 80 / 90 is half of 16 / 9, so half the width shows, and (1 - 0.5) / 2 centres it. Polled
  // because the picture loads asynchronously.
  await expect.poll(picture).toMatchObject({ uScale: 0.5, uOffset: 0.25, vScale: 1, vOffset: 0 });
  scene.getEngine().setSize(320, 90);
  // 320 / 90 is twice 16 / 9, so now the height is halved.
  expect(picture()).toMatchObject({ uScale: 1, uOffset: 0, vScale: 0.5, vOffset: 0.25 });
});

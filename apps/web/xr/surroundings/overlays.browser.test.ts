/*
 * Checks how the overlays and the lobby come and go, by reading the opacity of their meshes by
 * name. Time is passed in by hand, so each expected value follows from the seconds given to
 * update.
 */
import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { expect, test } from 'vitest';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { ComfortOverlay } from './comfort-overlay.ts';
import { LobbyDome } from './lobby-dome.ts';

/** The opacity of a mesh, rounded; nothing for one that is not drawn. */
function opacityOf(scene: Scene, name: string): number | undefined {
  const mesh = scene.getMeshByName(name);
  // Keeps a mesh that is not drawn apart from one drawn with an opacity of 0.
  if (!mesh?.isEnabled() || !mesh.isVisible) return undefined;
  return Math.round((mesh.material?.alpha ?? 0) * 1000) / 1000;
}

test('the fade closes in a ninth of a second, and a head in a wall darkens beside it', () => {
  const scene = createTestScene();
  const overlay = new ComfortOverlay(scene, new FreeCamera('head', Vector3.Zero(), scene));
  const shown = () => opacityOf(scene, 'xr:fade');

  overlay.setFade(1);
  overlay.update(0.1, 0);
  // A tenth of a second brings 0.9, a speed of nine per second, so the next hundredth completes
  // it.
  expect([overlay.faded, shown()]).toEqual([false, 0.9]);
  overlay.update(0, 0);
  expect(shown()).toBe(0.9);
  overlay.update(0.01, 0);
  expect(overlay.faded).toBe(true);

  overlay.setFade(0.85, { atOnce: true });
  overlay.setFade(0);
  overlay.inside = 0.5;
  overlay.update(0, 0);
  // With the fade at 0.85 and the wall at 0.5, the stronger one shows and the two are not added.
  expect(shown()).toBe(0.85);
  // At nine per second, 0.095 seconds takes away 0.855, enough to end the fade, so only the wall's
  // 0.5 is left.
  overlay.update(0.095, 0);
  expect(shown()).toBe(0.5);
  overlay.inside = 0;
  overlay.update(0.01, 0);
  expect(shown()).toBeUndefined();
});

test('the vignette follows the movement softly and rests when it is over', () => {
  const scene = createTestScene();
  const overlay = new ComfortOverlay(scene, new FreeCamera('head', Vector3.Zero(), scene));
  const shown = () => opacityOf(scene, 'xr:vignette');
  overlay.update(0.15, 0.75);
  // About 63 percent of the 0.75 asked for: the vignette lags behind the movement.
  expect(shown()).toBe(0.474);
  overlay.update(5, 0);
  expect(shown()).toBeUndefined();
  overlay.dispose();
  expect(scene.textures.filter(({ name }) => name.startsWith('xr:'))).toEqual([]);
});

test('the lobby fades away smoothly, or at once', () => {
  const scene = createTestScene();
  const lobby = new LobbyDome(scene);
  const shown = () => ['dome', 'floor', 'arc'].map((part) => opacityOf(scene, `xr:lobby-${part}`));
  const gone = [undefined, undefined, undefined];
  // Fading a hidden lobby must change nothing, not even report a fade.
  lobby.fadeOut();
  expect([lobby.fading, ...shown()]).toEqual([false, ...gone]);

  lobby.show(true);
  expect(shown()).toEqual([1, 0.5, 0.8]);
  lobby.fadeOut(0.4);
  // Half of the 0.4 seconds leaves 0.5, which easing does not change, so each piece shows half its
  // own opacity.
  lobby.update(0.2);
  expect(shown()).toEqual([0.5, 0.25, 0.4]);
  lobby.update(0.3);
  expect([lobby.active, ...shown()]).toEqual([false, ...gone]);

  lobby.show(true);
  // Zero seconds hides it within the call, with no update needed.
  lobby.fadeOut(0);
  expect([lobby.active, ...shown()]).toEqual([false, ...gone]);
});

/*
 * Draws two boxes with one material in a real browser, one with 16-bit and one with 32-bit
 * indices, and checks that both end up with the same compiled effect.
 */
import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CreateBox } from '@babylonjs/core/Meshes/Builders/boxBuilder.js';
import { Scene } from '@babylonjs/core/scene.js';
import { expect, onTestFinished, test } from 'vitest';
import { LeanEngine } from './lean-engine.ts';

test('meshes with narrow and with wide indices share a shader', async () => {
  const engine = new LeanEngine(document.createElement('canvas'));
  // Registered before anything can fail, so the engine is released either way.
  onTestFinished(() => engine.dispose());
  const scene = new Scene(engine);
  scene.activeCamera = new FreeCamera('eye', Vector3.Zero(), scene);
  const material = new PBRMaterial('paint', scene);
  const boxes = [Uint16Array, Uint32Array].map((Indices) => {
    const box = Object.assign(CreateBox('box', {}, scene), { material });
    box.setIndices(new Indices(box.getIndices() ?? []));
    return box;
  });
  // Shaders may compile in the background, so the draw waits for them.
  await scene.whenReadyAsync();
  scene.render();
  const [narrow, wide] = boxes.map(({ subMeshes }) => subMeshes[0]?.effect?.uniqueId);
  // Without this check, two missing effects would both be undefined and pass as equal.
  expect(narrow).toBeTypeOf('number');
  expect(wide).toBe(narrow);
});

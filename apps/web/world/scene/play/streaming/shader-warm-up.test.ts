/*
 * Checks which shaders are compiled ahead of time, and that preparing them cannot hang on a bad
 * shader or a scene that is not drawn. `workshop` gives all boxes one material, so the calls spied
 * on it show which meshes were picked to stand for a variant.
 */
import { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { CreateBox } from '@babylonjs/core/Meshes/Builders/boxBuilder.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { expect, test, vi } from 'vitest';
import { createGate } from '#world/scene/play/testing/gate.ts';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { readyMeshesInSlices, warmUpMaterials } from './shader-warm-up.ts';

function workshop() {
  const scene = createTestScene();
  const material = new StandardMaterial('wood', scene);
  const box = (name: string) => Object.assign(CreateBox(name, {}, scene), { material });
  return { scene, material, box, compile: vi.spyOn(material, 'forceCompilationAsync') };
}

test('each variant of a shader is compiled once', async () => {
  const { scene, material, box, compile } = workshop();
  box('plain');
  box('alike');
  box('shadowed').receiveShadows = true;
  // The instance is among the scene's meshes too, but leads back to its source and so adds no
  // second compilation.
  box('source').createInstance('copy');
  // A mesh without vertices has nothing to compile for.
  new Mesh('empty', scene).material = material;

  await warmUpMaterials(scene.meshes);
  expect(compile.mock.calls.map(([mesh, options]) => [mesh.name, options?.useInstances])).toEqual([
    ['plain', false],
    ['shadowed', false],
    ['source', true],
  ]);
});

test('neither a failing nor an endless compilation keeps the office shut', async () => {
  const { scene, box, compile } = workshop();
  box('plain');
  box('shadowed').receiveShadows = true;
  // The first compilation rejects and the second waits for a gate that nobody opens, so only the
  // limit of 10 ms ends the wait.
  compile.mockRejectedValueOnce(new Error('Bad shader')).mockReturnValueOnce(createGate().passed);
  await expect(warmUpMaterials(scene.meshes, 10)).resolves.toBeUndefined();
});

test('readying goes on although no frame is drawn, until it is cancelled', async () => {
  const { scene, box } = workshop();
  const asked = ['a', 'b', 'c'].map((name) => vi.spyOn(box(name), 'isReady'));
  const timesAsked = () => asked.map(({ mock }) => mock.calls.length);
  // With a slice of -1 ms every mesh is followed by a wait for a frame. None is drawn, so each
  // wait runs into its time limit. Cancelling after "b" is noticed before "c" is asked.
  await readyMeshesInSlices(scene.meshes, () => timesAsked()[1] === 1, -1);
  expect(timesAsked()).toEqual([1, 1, 0]);
});

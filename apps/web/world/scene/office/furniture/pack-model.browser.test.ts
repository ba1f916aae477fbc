/*
 * Holds `PackModel` against the engine's general loader and checks two promises besides: copies
 * cost no extra draw calls, and a broken file adds no meshes. `load` fetches a real asset and
 * builds it with `PackMaterials` of its own, while `describe` boils a mesh down to plain data that
 * can be compared. Both readers work in the same scene from the same bytes.
 */
import { SceneInstrumentation } from '@babylonjs/core/Instrumentation/sceneInstrumentation.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { expect, test } from 'vitest';
import { requireAsset } from '#rules/office/editing/entities.ts';
import { loadModelFile } from '#world/scene/model-file.ts';
import { hideSource } from '#world/scene/office/mesh-tags.ts';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { tuneMaterial } from '#world/scene/tune-material.ts';
import { PackMaterials } from './pack-materials.ts';
import { PackModel } from './pack-model.ts';

/**
 * Left out at every depth of the serialized material: ids, names and addresses may differ between
 * two materials that look the same.
 */
const LOADER_ONLY = /^(uniqueId|metadata|url|name|internalTextureLabel|base64String)$/;

function describe(mesh: Mesh) {
  // Nothing has been rendered yet, so the matrix is forced; the bounding box in world space
  // depends on it.
  const place = mesh.computeWorldMatrix(true);
  // `PackMaterials` has tuned its materials before. Doing it here for both sides puts the loader's
  // on the same footing, and expects a second round to change nothing.
  if (mesh.material) tuneMaterial(mesh.material);
  const { minimumWorld, maximumWorld } = mesh.getBoundingInfo().boundingBox;
  return {
    name: mesh.material?.name,
    material: JSON.parse(
      JSON.stringify(mesh.material?.serialize(), (key, value) =>
        LOADER_ONLY.test(key) ? undefined : value,
      ),
    ),
    vertices: Object.fromEntries(
      mesh.getVerticesDataKinds().map((kind) => [kind, mesh.getVerticesData(kind)]),
    ),
    triangles: mesh.getIndices(),
    place: place.asArray().map((value) => value.toFixed(5)),
    reach: [...minimumWorld.asArray(), ...maximumWorld.asArray()].map((value) => value.toFixed(5)),
  };
}

test.each(['VK-AR-005', 'VK-CO-006', 'VK-CF-006', 'VK-DK-001'])(
  'a model of our own pack looks as the general loader reads it: %s',
  async (assetId) => {
    const scene = createTestScene('webgl');
    const { model, bytes, url } = await load(assetId, scene);
    // The loader also yields nodes without vertices, such as its root, which have no counterpart
    // in a `PackModel`.
    const expected = (await loadModelFile(url, bytes, scene)).meshes
      .filter((mesh) => mesh instanceof Mesh)
      .filter((mesh) => mesh.getTotalVertices() > 0);
    expect(model.meshes.map(describe)).toEqual(expected.map(describe));
  },
);

test('its copies are drawn together from the first frame on', async () => {
  const scene = createTestScene('webgl');
  const { model } = await load('VK-CF-006', scene);
  for (const mesh of model.meshes) hideSource(mesh);
  for (const name of ['a', 'b', 'c']) model.copy(name, () => false);
  // Meshes whose shaders are not ready are skipped, which would make the count too low.
  await scene.whenReadyAsync();
  const { drawCallsCounter } = new SceneInstrumentation(scene);
  scene.render();
  // Three copies of each mesh go out in one call; drawn singly they would need three times as
  // many.
  expect(drawCallsCounter.current).toBe(model.meshes.length);
});

test('a file that was cut short leaves nothing in the office', async () => {
  const scene = createTestScene('webgl');
  const { bytes } = await load('VK-DK-001', scene);
  // Taken after `load`, whose intact desk is in the scene already: only additions by the cut file
  // count.
  const before = [...scene.meshes];
  // The heading survives the cut and still states the full length, which no longer matches.
  const cut = bytes.slice(0, -100);
  expect(() => new PackModel(cut, new PackMaterials(scene), scene)).toThrow('incomplete');
  expect(scene.meshes).toEqual(before);
});

async function load(assetId: string, scene: Scene) {
  const { model: url = '' } = requireAsset(assetId);
  const bytes = new Uint8Array(await (await fetch(url)).arrayBuffer());
  return { url, bytes, model: new PackModel(bytes, new PackMaterials(scene), scene) };
}

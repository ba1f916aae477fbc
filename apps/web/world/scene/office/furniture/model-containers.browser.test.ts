/*
 * Compares materials named `VK_wood` by `uniqueId`, to tell one shared object from two that merely
 * look alike.
 */
import { expect, test } from 'vitest';
import { requireAsset } from '#rules/office/editing/entities.ts';
import { modelWith } from '#world/scene/testing/test-models.ts';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { ModelContainers } from './model-containers.ts';

test("our own files share equal materials; a stranger's of the same name stays its own", async () => {
  const scene = createTestScene('webgl');
  const containers = new ModelContainers(scene);
  async function woodOf(url = '') {
    const { meshes } = await containers.get(url);
    // Undefined if no mesh wears that wood, which the type check on `desk` catches before two
    // undefined results could pass as equal.
    return meshes.find(({ material }) => material?.name === 'VK_wood')?.material?.uniqueId;
  }
  const desk = await woodOf(requireAsset('VK-DK-001').model);
  expect(desk).toBeTypeOf('number');
  expect(await woodOf(requireAsset('VK-DK-001').lod[0]?.model)).toBe(desk);
  expect(await woodOf(await modelWith({ top: 'VK_wood' }))).not.toBe(desk);
  // Three loads, two materials: the desk and its `lod` file share one.
  expect(scene.materials.filter(({ name }) => name === 'VK_wood')).toHaveLength(2);
});

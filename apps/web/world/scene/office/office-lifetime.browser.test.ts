/*
 * Opens an office stage in a real scene, closes it again, and checks that neither the scene nor
 * the engine holds more than before. All three tests read the same inventory of nodes, materials,
 * textures, geometries and observers. They differ in when the closing comes: after everything has
 * loaded, while a studio file is loading, or while furniture and light are on their way. Some
 * releases happen late, so those counts are polled rather than read once.
 */
import { Observable } from '@babylonjs/core/Misc/observable.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { expect, test, vi } from 'vitest';
import { logger } from '#core/kit/logger.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import { loadStudioFile } from '#world/scene/office/light/studio-environment.ts';
import { createOfficeStage } from '#world/scene/testing/office-stage.ts';
import { modelWith, registerTestAssets } from '#world/scene/testing/test-models.ts';
import { createTestScene, testEntity } from '#world/scene/testing/test-scene.ts';

/**
 * Mostly names instead of bare counts, so that a failed comparison shows what was left behind. The
 * lists keep the scene's own order, which matters where two inventories are compared with toEqual.
 */
function inventory(scene: Scene) {
  const engine = scene.getEngine();
  const names = (things: readonly { name: string }[]) => things.map(({ name }) => name);
  // Looks through the own fields of each owner for observables and gives the field's name once per
  // live observer: two observers on one field appear as two equal names. Babylon removes an
  // observer with a delay, so those already marked for removal are not counted.
  const observers = [scene, engine, scene.imageProcessingConfiguration]
    .flatMap((owner) => Object.entries(owner))
    .flatMap(([name, field]) =>
      field instanceof Observable
        ? field.observers.filter((observer) => !observer._willBeUnregistered).map(() => name)
        : [],
    );
  return {
    nodes: names([...scene.meshes, ...scene.transformNodes, ...scene.lights, ...scene.layers]),
    materials: names(scene.materials),
    textures: names(scene.textures),
    geometries: scene.geometries.length,
    texturesOnCard: engine.getLoadedTexturesCache().length,
    observers,
  };
}

async function busyOffice() {
  registerTestAssets({
    monitor: { model: await modelWith({ body: 'VK_oak', display: 'desk-dashboard' }) },
  });
  const world = createTestOffice();
  world.companyTheme.companyLogo = '/textures/velkari/vkOak.jpg';
  world.entities.push(
    testEntity('monitor', { entityType: 'desk', assetId: 'monitor' }),
    testEntity('brand', { assetId: 'x.VK-RC-009' }),
  );
  return world;
}

test('an office that is closed leaves nothing in the scene', async () => {
  const scene = createTestScene('webgl');
  const world = await busyOffice();
  const visit = async () => {
    const office = createOfficeStage(scene, world);
    office.geometry.build(world);
    // The rebuild comes on top of a finished build, so the pieces of the first round have to be
    // gone as well.
    office.geometry.rebuild(world);
    office.geometry.setGrid(true, world, 0.5);
    office.background.apply('emerald-garden');
    office.lighting.configure('high', true, []);
    // Both loads are finished before the office closes; closing in the middle of them is the last
    // test's subject.
    await Promise.all([office.furnish(), office.lighting.loadEnvironment()]);
    office.look.update(1);
    office.dispose();
    expect(office.collision.colliders.size).toBe(0);
    // The engine unpacks its reflectance table in its own time, through a second texture.
    await expect.poll(() => scene.environmentBRDFTexture.isReady()).toBe(true);
    await expect.poll(() => inventory(scene).texturesOnCard).toBe(1);
    return inventory(scene);
  };
  // The engine itself keeps a few things from the first use on, such as that table.
  const afterFirst = await visit();
  expect(afterFirst).toMatchObject({ nodes: [], materials: [], geometries: 0 });
  expect(afterFirst.textures.filter((name) => !name.includes('BRDF'))).toEqual([]);
  await visit();
  // The second visit may add nothing to what the first one left. Something that leaked once per
  // visit would be there twice by now.
  await expect.poll(() => inventory(scene)).toEqual(afterFirst);
});

test('a studio file that is given up while it loads does not stay on the card', async () => {
  const scene = createTestScene('webgl');
  const patience = new AbortController();
  const loading = loadStudioFile(scene, patience.signal);
  // The texture is counted as soon as loading starts, so there is something to release when the
  // signal aborts.
  expect(inventory(scene).texturesOnCard).toBe(1);
  patience.abort();
  await expect(loading).rejects.toThrow('studio.light unavailable');
  expect(inventory(scene).textures).toEqual([]);
  // The scene's list is empty at once, but the engine's cache may need a moment longer.
  await expect.poll(() => inventory(scene).texturesOnCard).toBe(0);
});

test('what arrives after the office was closed is released without a word', async () => {
  const warn = vi.spyOn(logger, 'warn');
  const scene = createTestScene('webgl');
  const world = await busyOffice();
  const office = createOfficeStage(scene, world);
  const underWay = world.entities.map((entity) => office.entities.createOrSkip(entity));
  const environment = office.lighting.loadEnvironment();
  // Nothing is awaited between the starts above and this call, so no continuation of those loads
  // can have run before the office is closed.
  office.dispose();
  await Promise.all([...underWay, environment]);
  expect(inventory(scene)).toMatchObject({ nodes: [], materials: [], geometries: 0 });
  expect([scene.environmentTexture, office.collision.colliders.size]).toEqual([null, 0]);
  expect(warn).not.toHaveBeenCalled();
});

/*
 * Checks how entities come into the scene, change and leave it: building with and without models,
 * sharing of meshes, failed loads, reconciling, lighter models and collision. Most tests open an
 * office, pass definitions to its entity manager and then inspect the entity map, the scene or the
 * colliders. Several start two operations at once on purpose, because the outcome must not depend
 * on which load ends first.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { logger } from '#core/kit/logger.ts';
import { ENTITY_TYPES } from '#rules/office/world-document.ts';
import { brokenModel, modelWith, registerTestAssets } from '#world/scene/testing/test-models.ts';
import { openTestOffice, testEntity } from '#world/scene/testing/test-scene.ts';
import { drawnMeshOf } from './furniture/model-visual.ts';
import { tagsOf } from './mesh-tags.ts';

// Gives back the real logger and clock; a clock left frozen would disturb the tests that follow.
afterEach(() => {
  vi.restoreAllMocks();
});

/**
 * Silences the warnings and returns a function, so that a test reads the messages logged up to the
 * moment it asks.
 */
function watchWarnings(): () => string[] {
  const warn = vi.spyOn(logger, 'warn').mockReturnValue();
  return () => warn.mock.calls.map(([message]) => message);
}

test('every type can be built without a model, standing on the floor and pickable', async () => {
  const { entities } = openTestOffice();
  for (const entityType of ENTITY_TYPES.filter((type) => type !== 'employee')) {
    const { root, meshes } = await entities.create(testEntity(entityType, { entityType, x: 4 }));
    const { min, max } = root.getHierarchyBoundingVectors();
    expect(Math.abs(min.y), entityType).toBeLessThan(0.1);
    // With 0 digits the middle may be up to half a metre off, which leaves room for pieces that
    // are not symmetrical.
    expect((min.x + max.x) / 2, entityType).toBeCloseTo(4, 0);
    // A mesh that cannot be picked yields `false` instead of an id, and so spoils the set compared
    // below.
    const tags = meshes.map((mesh) => mesh.isPickable && tagsOf(mesh).entityId);
    expect(new Set(tags)).toEqual(new Set([entityType]));
  }
});

test('an employee is a figure that can be picked, and goes with its entity', async () => {
  const { entities } = openTestOffice();
  const { meshes } = await entities.create(testEntity('host', { entityType: 'employee' }));
  entities.update(0.1);
  // A copy, so that the meshes can still be examined after the entity has been removed.
  const figure = [...meshes];
  expect(new Set(figure.map((mesh) => mesh.isPickable && tagsOf(mesh).entityId))).toEqual(
    new Set(['host']),
  );
  entities.remove('host');
  expect(figure.every((mesh) => mesh.isDisposed())).toBe(true);
  // A body type of 7 is refused, and `create` passes the failure on instead of showing some other
  // figure.
  const misdressed = testEntity('odd', {
    entityType: 'employee',
    properties: { appearance: { bodyType: 7 } },
  });
  await expect(entities.create(misdressed)).rejects.toThrow();
});

test('built pieces share a prototype while they are alike; a screen has its own display', async () => {
  const { entities, scene } = openTestOffice();
  await entities.reconcile([
    testEntity('a'),
    testEntity('b'),
    testEntity('red', { properties: { color: '#aa0000' } }),
    testEntity('desk', { entityType: 'desk' }),
    testEntity('wall', { entityType: 'screen', name: 'Lobby' }),
  ]);
  // Compares the meshes that do the drawing: two entities with equal names here share a prototype.
  const sources = (id: string) =>
    entities.entities.get(id)?.meshes.map((mesh) => drawnMeshOf(mesh).name);
  expect(sources('b')).toEqual(sources('a'));
  expect(sources('red')).not.toEqual(sources('a'));
  expect(sources('desk')).toHaveLength(6);
  expect(scene.getMeshByName('wall:display')?.material?.name).toBe(
    'display:Lobby:KARI Technologies',
  );
});

test('copies of a model share everything but their tint and their picture', async () => {
  const model = await modelWith({ frame: 'VK_oak', seat: 'fabric-moss', display: 'display:main' });
  registerTestAssets({ piece: { model } });
  const { entities, scene, assets } = openTestOffice();
  // All three are requested at once, yet the cache must end up with a single entry for the model.
  await Promise.all([
    entities.create(testEntity('plain', { assetId: 'piece' })),
    entities.create(
      testEntity('red', { assetId: 'piece', properties: { color: '#aa0000', width: 2 } }),
    ),
    entities.create(
      testEntity('tv', { assetId: 'piece', entityType: 'screen', properties: { title: 'Hi' } }),
    ),
  ]);
  const look = (name: string) => {
    const mesh = scene.getMeshByName(name);
    return [mesh?.material?.name, mesh?.isAnInstance ? 'shared' : 'own'];
  };
  expect(assets.cacheSize).toBe(1);
  expect(look('plain:seat')).toEqual(['fabric-moss', 'shared']);
  // Only the tinted seat gets a mesh of its own; the frame of the same piece stays shared.
  expect(look('red:seat')).toEqual(['#aa0000', 'own']);
  expect(look('red:frame')).toEqual(['VK_oak', 'shared']);
  expect(look('tv:display')).toEqual(['display:Hi:Ideas. People. Progress.', 'own']);
  expect(look('plain:display')).toEqual(['display:main', 'shared']);
  // The width of 2 becomes a scaling along x on the node that holds the model.
  expect(scene.getTransformNodeByName('red:asset-space')?.scaling.asArray()).toEqual([2, 1, 1]);
});

test.each([
  { fault: 'broken', model: brokenModel() },
  { fault: 'missing', model: '/assets/no-such-model.glb' },
])('a $fault model falls back where allowed, else its entity rests for 30 s', async ({ model }) => {
  const warnings = watchWarnings();
  registerTestAssets({ lenient: { model, procedural: true }, strict: { model } });
  const { entities, assets } = openTestOffice();
  const strict = testEntity('b', { assetId: 'strict' });

  // A prefetch that fails must not throw; the failure is dealt with when the entity is created.
  await entities.prefetch([{ entity: strict, lod: 0 }]);
  expect((await entities.create(testEntity('a', { assetId: 'lenient' }))).meshes).not.toHaveLength(
    0,
  );
  expect(await entities.createOrSkip(strict)).toBeUndefined();
  // The entity is resting by now, so this adds no second "Entity skipped" to the warnings below.
  await entities.reconcile([strict]);
  expect(warnings()).toEqual([
    'Asset lenient failed. Using procedural fallback.',
    'Entity skipped: strict',
  ]);
  // A failed load leaves nothing in the cache, so a later attempt can start afresh.
  expect([assets.cacheSize, entities.canTry('b')]).toEqual([0, false]);
  // The argument is worked out while the spy still passes calls to the real clock. From then on
  // time stands still, 30 seconds ahead.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 30_000);
  expect(entities.canTry('b')).toBe(true);
});

test('reconcile moves what moved, rebuilds what looks different and forgets what is gone', async () => {
  const { entities, collision } = openTestOffice();
  await entities.reconcile([testEntity('moved'), testEntity('dyed'), testEntity('gone')]);
  // The manager's map changes in place, so a copy is needed to reach the earlier instances.
  const before = new Map(entities.entities);
  await entities.reconcile([
    testEntity('moved', { x: 3 }),
    testEntity('dyed', { properties: { color: '#aa0000' } }),
  ]);
  // The same object as before: a change of position alone must not rebuild the entity.
  expect(entities.entities.get('moved')).toBe(before.get('moved'));
  expect(before.get('moved')?.root.position.x).toBe(3);
  expect([before.get('dyed')?.root.isDisposed(), before.get('gone')?.root.isDisposed()]).toEqual([
    true,
    true,
  ]);
  expect([...entities.entities.keys()]).toEqual(['moved', 'dyed']);
  // The collider of "gone" has to leave as well, or an invisible obstacle would remain.
  expect([...collision.colliders.keys()].sort()).toEqual(['dyed', 'moved']);
});

test('reconcile creates the viewed floor only, and tries a failed object again once it is changed', async () => {
  watchWarnings();
  const { entities } = openTestOffice();
  // The id stays the same between the two calls; only the properties differ.
  const figure = (properties: Record<string, unknown>) =>
    testEntity('host', { entityType: 'employee', properties });
  const others = [testEntity('here'), testEntity('above', { floorId: 'upper' })];
  // "host" fails because of its body type, and "above" is passed over because it belongs to
  // another floor.
  await entities.reconcile([figure({ appearance: { bodyType: 7 } }), ...others], 'ground');
  expect([...entities.entities.keys()]).toEqual(['here']);
  // The changed definition is tried at once, without waiting for the 30 seconds to pass. "host"
  // comes last, as the map keeps the order of loading.
  await entities.reconcile([figure({}), ...others], 'ground');
  expect([...entities.entities.keys()]).toEqual(['here', 'host']);
});

test('an edit wins over an older copy that was still loading', async () => {
  registerTestAssets({ piece: { model: await modelWith({ seat: 'fabric' }) } });
  const { entities, scene } = openTestOffice();
  const edited = testEntity('a', { assetId: 'piece', x: 2, properties: { color: '#aa0000' } });
  // Both calls are under way together for the same id, so the first copy may finish loading after
  // the edit has been applied.
  await Promise.all([
    entities.create(testEntity('a', { assetId: 'piece' })),
    entities.reconcile([edited]),
  ]);
  // Counts every mesh of that name in the scene, so a leftover of the older copy would show up as
  // a second entry.
  const copies = scene.meshes.filter(({ name }) => name === 'a:seat');
  expect(copies.map((mesh) => mesh.material?.name)).toEqual(['#aa0000']);
  expect(entities.entities.get('a')?.root.position.x).toBe(2);
});

test('a lighter model takes over the state of the old, unless the entity left meanwhile', async () => {
  const lod = [{ distance: 10, model: await modelWith({ light: 'VK_oak' }) }];
  registerTestAssets({ piece: { model: await modelWith({ full: 'VK_oak' }), lod } });
  const { entities, scene } = openTestOffice();
  await entities.reconcile(['kept', 'gone'].map((id) => testEntity(id, { assetId: 'piece' })));
  // Being disabled is the state that the lighter model has to take over.
  entities.entities.get('kept')?.root.setEnabled(false);
  const swaps = [entities.replaceLOD('kept', 1), entities.replaceLOD('gone', 1)];
  // Leaves while its swap is still loading; the finished model must not bring the entity back.
  entities.remove('gone');
  await Promise.all(swaps);
  // Only meshes tagged with an entity count, which leaves out those that merely serve as sources.
  const shown = scene.meshes.filter((mesh) => tagsOf(mesh).entityId);
  expect(shown.map((mesh) => [mesh.name, mesh.isEnabled()])).toEqual([['kept:light', false]]);
});

test('furniture blocks from its own floor up to 1.8 m, before anything has loaded', () => {
  const { entities, collision, world } = openTestOffice();
  // Copies the test floors to a second storey at 4 m. The spread gives new objects, so the
  // originals keep their elevation.
  world.floors.push(...world.floors.map((floor) => ({ ...floor, id: 'upper', elevation: 4 })));
  // Nothing is created first: the colliders come from the definitions alone.
  entities.registerCollisions([
    testEntity('standing'),
    testEntity('upstairs', { floorId: 'upper', y: 4 }),
    testEntity('hanging', { y: 2 }),
    testEntity('on-a-desk', { parentId: 'standing' }),
    testEntity('hidden', { visible: false }),
    testEntity('ghost', { collision: false }),
  ]);
  const blocking = [...collision.colliders.values()].filter(({ enabled }) => enabled);
  // "upstairs" stands at 4 m but at 0 above its own floor, so it blocks; "hanging" starts at 2 m,
  // above the limit of 1.8 m. The child, the hidden piece and the one without collision do not
  // block either.
  expect(blocking.map(({ id }) => id)).toEqual(['standing', 'upstairs']);
});

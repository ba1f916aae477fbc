/*
 * Checks the figure made of simple shapes, first as a bare list of shapes, then as skinned meshes
 * measured in a scene. Recipes start from one preset with a few parts swapped, and model parts are
 * registered under random ids and loaded from blobs or test helpers. The measurements apply the
 * skinning on the CPU, so an expectation reads as the height or depth of what is drawn, with y
 * upwards and z towards the front of the figure. The last two tests also count what stays in the
 * scene, which comes out at zero only when the figures before that count are disposed.
 */
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { Document, WebIO } from '@gltf-transform/core';
import { afterEach, expect, test, vi } from 'vitest';
import { logger } from '#core/kit/logger.ts';
import type { CharacterPart, CharacterRecipe, PartSlot } from '#rules/avatar/recipe.ts';
import { CharacterAssembler } from '#world/avatar/assembler.ts';
import type { CharacterVisual } from '#world/avatar/character-visual.ts';
import { characterRegistry } from '#world/avatar/registry.ts';
import { MaterialLibrary } from '#world/scene/materials.ts';
import { brokenModel, modelWith } from '#world/scene/testing/test-models.ts';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { figureOf } from './shape.ts';
import { shapesOf } from './shape-meshes.ts';

// Without this the silenced `logger.warn` of the last test would stay silent for whatever runs
// after it.
afterEach(() => vi.restoreAllMocks());

/**
 * The preset comes as a copy, and the spreads build new objects, so a test can change a recipe
 * without touching the registry. `avatarModel` is set after the preset's own value and so wins
 * over it.
 */
function recipeWith(parts: Partial<CharacterRecipe['parts']> = {}): CharacterRecipe {
  const recipe = characterRegistry.preset('iraqi');
  return { ...recipe, avatarModel: 'legacy', parts: { ...recipe.parts, ...parts } };
}

/**
 * Each call makes a scene of its own unless one is passed. Tests that put several figures side by
 * side or count leftovers have to share one.
 */
function assemble(recipe: CharacterRecipe, scene = createTestScene()) {
  return new CharacterAssembler(scene, new MaterialLibrary(scene)).assemble('host', recipe);
}

/**
 * Registers a part that is like the first of its slot except for the given fields, and returns its
 * id. The pack id is the same on each call; that works because a pack that comes again keeps its
 * older parts, and the random id cannot clash with a part of another pack.
 */
function modelPart(slot: PartSlot, fields: Partial<CharacterPart>): string {
  const id = crypto.randomUUID();
  const part = { ...characterRegistry.options(slot)[0], id, recipe: 'model', ...fields };
  characterRegistry.registerPack({ id: 'test', version: '1', parts: [part], presets: [] });
  return id;
}

/** One triangle at the height of the feet, which follows the only bone of its model. */
async function skinnedModel(boneName: string): Promise<string> {
  // Three vertices with four joint places each make the twelve zeros of JOINTS_0: all of them
  // point at joint 0, the one bone of the skin. The weights give that first place 1 and the other
  // three 0, so the triangle moves rigidly with the bone.
  const file = new Document();
  const buffer = file.createBuffer();
  const data = (
    type: 'VEC3' | 'VEC4',
    values: Float32Array<ArrayBuffer> | Uint8Array<ArrayBuffer>,
  ) => file.createAccessor().setType(type).setArray(values).setBuffer(buffer);
  const triangle = file
    .createPrimitive()
    .setAttribute('POSITION', data('VEC3', new Float32Array([0, 0, 0, 0.1, 0, 0, 0, 0.1, 0])))
    .setAttribute('JOINTS_0', data('VEC4', new Uint8Array(12)))
    .setAttribute(
      'WEIGHTS_0',
      data('VEC4', new Float32Array([1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0])),
    );
  const bone = file.createNode(boneName);
  const boot = file.createNode('boot').setMesh(file.createMesh().addPrimitive(triangle));
  boot.setSkin(file.createSkin().addJoint(bone));
  file.getRoot().setDefaultScene(file.createScene().addChild(bone).addChild(boot));
  return URL.createObjectURL(new Blob([new Uint8Array(await new WebIO().writeBinary(file))]));
}

/**
 * Shapes that a model has replaced stay in `meshes` but are disabled, so the check of `isEnabled`
 * is what tells the worn from the replaced.
 */
const shownIn = ({ meshes }: CharacterVisual, slot: string) =>
  meshes.filter((mesh) => mesh.isEnabled() && mesh.metadata.characterSlot === slot);

/** Where the skinning puts the vertices, in the scene. */
function drawnPoints(meshes: readonly Mesh[]): Vector3[] {
  // No frame is rendered in between, so the bone matrices and the world matrix are both forced to
  // be computed anew. The positions come out skinned but still local to the mesh, and the
  // placement then brings in the scale and lift of the root.
  return meshes.flatMap((mesh) => {
    mesh.skeleton?.prepare(true);
    const positions = mesh.getPositionData(true) ?? [];
    const placement = mesh.computeWorldMatrix(true);
    return Array.from({ length: positions.length / 3 }, (_, vertex) =>
      Vector3.TransformCoordinates(Vector3.FromArray(positions, vertex * 3), placement),
    );
  });
}

/**
 * With no vertices this gives Infinity, and `highest` gives -Infinity.
 */
const lowest = (meshes: readonly Mesh[], axis: 'x' | 'y' | 'z') =>
  drawnPoints(meshes).reduce((least, point) => Math.min(least, point[axis]), Infinity);
const highest = (meshes: readonly Mesh[], axis: 'x' | 'y' | 'z') =>
  drawnPoints(meshes).reduce((most, point) => Math.max(most, point[axis]), -Infinity);

/**
 * Counts meshes, transform nodes and skeletons, in that order. After disposal, [0, 0, 0] shows
 * that neither the figures nor the loaded models left any of these behind.
 */
const inventory = (scene: Scene) =>
  [scene.meshes, scene.transformNodes, scene.skeletons].map(({ length }) => length);

// Each row swaps parts in the preset and names shapes as "slot name". The rows cover how parts
// affect one another: a robe takes away the trousers, a blazer the hoodie's own chest and hood,
// and a headdress the hair.
test.each([
  { parts: {}, has: ['top collar', 'bottom waist', 'hair swept-fringe'], lacks: ['top robe'] },
  {
    parts: { top: 'top-thobe' },
    has: ['top robe', 'top robe-chest'],
    lacks: ['bottom waist', 'bottom trouser-upper', 'top collar'],
  },
  {
    parts: { top: 'top-hoodie', outerwear: 'outerwear-blazer' },
    has: ['outerwear chest', 'outerwear sleeve', 'top shirt-insert'],
    lacks: ['top chest', 'top hood'],
  },
  { parts: { headwear: 'headwear-ghutra' }, has: ['headwear agal'], lacks: ['hair hair-cap'] },
  { parts: { hair: 'hair-none' }, has: ['eyebrows brow'], lacks: ['hair hair-cap'] },
])('$parts gives $has', ({ parts, has, lacks }) => {
  const shapes = shapesOf(figureOf(recipeWith(parts))).map(({ slot, name }) => `${slot} ${name}`);
  // Other shapes may be present too. The unwanted ones are filtered out of the list and compared
  // with an empty one, so that a failure names the shapes that should be gone.
  expect(shapes).toEqual(expect.arrayContaining(has));
  expect(shapes.filter((shape) => lacks.includes(shape))).toEqual([]);
});

// `toBeCloseTo` with one digit allows a difference of less than 0.05, so the top of the skin may
// lie between 1.83 and 1.93.
test('a figure is as tall as its recipe says, in one mesh for each slot and colour', () => {
  const recipe = recipeWith();
  const figure = assemble({ ...recipe, body: { ...recipe.body, height: 1, legs: 0 } });
  expect(highest(shownIn(figure, 'skin'), 'y')).toBeCloseTo(1.88, 1);
  expect(lowest(figure.meshes, 'y')).toBeCloseTo(0, 1);
  // Slot and material name together form a key. If two meshes shared both, the set would be
  // smaller than the list.
  const coats = figure.meshes.map((mesh) => mesh.metadata.characterSlot + mesh.material?.name);
  expect(new Set(coats).size).toBe(coats.length);
  // Hips, spine and head, and six bones for each of the two sides: 3 + 2 × 6 = 15.
  expect(figure.skeleton?.bones).toHaveLength(15);
});

test('the face is free: the smile lies on it, and headphones pass it from ear to ear', () => {
  const figure = assemble(recipeWith({ accessory: 'accessory-headphones' }));
  // The smile can be found by its own name because it is the one shape of its slot and colour, and
  // a lone mesh is not merged.
  const smile = figure.meshes.filter(({ name }) => name === 'smile');
  const [mouthLow, mouthHigh] = [lowest(smile, 'y'), highest(smile, 'y')];
  // Skin vertices at the height of the mouth, without the smile itself. The smile has to reach
  // further forward than the foremost of them to be visible.
  const jaw = drawnPoints(shownIn(figure, 'skin').filter((mesh) => !smile.includes(mesh))).filter(
    ({ y }) => y > mouthLow && y < mouthHigh,
  );
  // `Math.max` of nothing is -Infinity, so the next check would hold without any jaw to compare.
  expect(jaw.length).toBeGreaterThan(0);
  expect(highest(smile, 'z')).toBeGreaterThan(Math.max(...jaw.map(({ z }) => z)));
  expect(highest(shownIn(figure, 'accessory'), 'z')).toBeLessThan(0.1);
});

test('it sits at once or by degrees, with its feet in front of it and on the floor', () => {
  const figure = assemble(recipeWith());
  const shoes = shownIn(figure, 'shoes');
  // An instant update takes the whole pose at once, so the seated depth can be read straight away.
  // It is kept in a number because the next update moves the same meshes.
  figure.update(0, 'sit', true);
  const seated = lowest(shoes, 'z');
  expect(seated).toBeGreaterThan(0.2);
  expect(Math.abs(lowest(shoes, 'y'))).toBeLessThan(0.15);

  // A twentieth of a second eases only part of the way back: the feet have left the seated place
  // but are still in front of the standing one.
  figure.update(0.05, 'idle');
  expect(lowest(shoes, 'z')).toBeLessThan(seated);
  expect(lowest(shoes, 'z')).toBeGreaterThan(0);
});

test('models replace the shapes of their slots and follow their bones', async () => {
  const model = await modelWith({ hat: 'felt' });
  const hair = modelPart('hair', { model, attachmentBone: 'head', offset: [0, 0.2, 0] });
  const shoes = modelPart('shoes', { model: await skinnedModel('footR') });
  const scene = createTestScene('webgl');
  // Both figures wear the same two models in one scene, so that a pose or a disposal of one would
  // show if it reached the other.
  const [figure, other] = [1, 2].map(() => assemble(recipeWith({ hair, shoes }), scene));
  if (!figure || !other) throw new Error('No figures');
  // A pose taken while the models load must not be baked into them.
  figure.update(0, 'sit', true);
  await Promise.all([figure.ready, other.ready]);

  // The exact list shows two things: the model's mesh has arrived, and the hair shapes it replaces
  // are no longer enabled.
  expect(shownIn(figure, 'hair').map(({ name }) => name)).toEqual([`host:character:${hair}:hat`]);
  // The boot is skinned to `footR`, so it has to be out in front with the seated foot although it
  // was attached after the pose.
  expect(lowest(shownIn(figure, 'shoes'), 'z')).toBeGreaterThan(0.2);
  figure.update(0, 'idle', true);
  // Only the first figure ever sat, yet both must stand alike now. The first is disposed before
  // the second is measured, so the second has to keep its meshes without it.
  for (const standing of [figure, other]) {
    expect(lowest(shownIn(standing, 'hair'), 'y')).toBeCloseTo(1.71, 1);
    expect(lowest(shownIn(standing, 'shoes'), 'z')).toBeCloseTo(0, 1);
    standing.dispose();
  }
  expect(inventory(scene)).toEqual([0, 0, 0]);
});

test('a model that cannot be worn leaves the shapes, and one that comes late leaves nothing', async () => {
  const warn = vi.spyOn(logger, 'warn').mockImplementation(() => undefined);
  const scene = createTestScene('webgl');
  const model = await modelWith({ boot: 'leather' });
  // Each row gives the fields of a part and a piece of the message its loading fails with: no bone
  // named, a bone the rig lacks, a skin on a bone the rig lacks, and a file that does not load.
  const failures: [Partial<CharacterPart>, string][] = [
    [{ model }, 'Unskinned part requires attachmentBone: '],
    [{ model, attachmentBone: 'tail' }, 'Unknown attachment bone: tail'],
    [{ model: await skinnedModel('paw') }, 'Character part uses an unknown bone: paw'],
    [{ model: brokenModel() }, 'Unable to load'],
  ];
  for (const [fields, message] of failures) {
    const shoes = modelPart('shoes', fields);
    const figure = assemble(recipeWith({ shoes }), scene);
    // `ready` rejects for those who await it, even though the figure itself already handles the
    // rejection.
    await expect(figure.ready).rejects.toThrow(message);
    // The spy gathers calls over all the rounds, so the last one belongs to this part.
    expect(warn.mock.lastCall?.[0]).toBe(`Character part could not load: ${shoes}`);
    expect(shownIn(figure, 'shoes')).toHaveLength(1);
    // Everything under the root is also in `meshes`, so a failed part has left no half-attached
    // mesh behind.
    expect(figure.root.getChildMeshes()).toHaveLength(figure.meshes.length);
    figure.dispose();
  }

  const shoes = modelPart('shoes', { model, attachmentBone: 'footL' });
  const gone = assemble(recipeWith({ shoes }), scene);
  // Disposed while the model is still loading. `ready` must then resolve instead of failing, and
  // the late model must add nothing to the scene.
  gone.dispose();
  await gone.ready;
  expect(inventory(scene)).toEqual([0, 0, 0]);
});

/*
 * Builds whole avatars in a real Babylon engine from the real model files and reads the result
 * back from the scene: which meshes are enabled, their colours, and where skinning puts their
 * vertices. `assemble` returns at once while pieces still load, and `dressed` waits for `ready`.
 * Each test has a fresh scene, and with it an empty model cache, since loads are kept per scene.
 * Only the tests about distance render a frame.
 */
import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { Engine } from '@babylonjs/core/Engines/engine.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import { RawTexture } from '@babylonjs/core/Materials/Textures/rawTexture.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { Scene } from '@babylonjs/core/scene.js';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { logger } from '#core/kit/logger.ts';
import type { AvatarAppearance, LookId } from '#rules/avatar/appearance.ts';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';
import type { CharacterVisual } from './character-visual.ts';
import { toCharacterRecipe } from './conversions.ts';
import { loadCharacterModel } from './rig/model-cache.ts';
import { assembleRiggedAvatar } from './rigged-avatar.ts';
import { BASE_AVATAR_FILE, loadWardrobeCatalog } from './wardrobe.ts';

const ASSISTANT = { url: '/characters/ailune-v1/Ailune_v1.glb', seatSurface: 0.39, seatBack: 0.15 };

/**
 * Shared by all tests, because a browser allows only a limited number of live graphics contexts.
 */
const engine = new Engine(document.createElement('canvas'));
let scene: Scene;

beforeEach(() => {
  scene = new Scene(engine);
});

afterEach(() => {
  scene.dispose();
  vi.restoreAllMocks();
});

afterAll(() => engine.dispose());

/**
 * The spread is shallow: passing `colors` replaces the look's whole set of colours, not single
 * entries.
 */
function assemble(look: LookId, changes: Partial<AvatarAppearance> = {}, name = 'sam') {
  return assembleRiggedAvatar(
    scene,
    name,
    toCharacterRecipe({ ...lookPresetAppearance(look), ...changes }),
  );
}

async function dressed(...choice: Parameters<typeof assemble>) {
  const visual = assemble(...choice);
  await visual.ready;
  return visual;
}

/**
 * `isEnabled` also asks the parents, so pieces count as hidden once the crowd switches off the
 * node that carries them. Until a frame is rendered, everybody is still in pieces.
 */
const shown = ({ meshes }: CharacterVisual) => meshes.filter((mesh) => mesh.isEnabled());
const shownNames = (visual: CharacterVisual) =>
  shown(visual).map(({ name }) => name.split(':').at(-1));

/**
 * Albedo is stored in linear space, so it is converted to gamma before it can be compared with a
 * chosen hex colour. The hex digits come out in capitals.
 */
function colourOf({ meshes }: CharacterVisual, meshName: string) {
  const material = meshes.find(({ name }) => name.endsWith(meshName))?.material;
  return material instanceof PBRMaterial ? material.albedoColor.toGammaSpace().toHexString() : null;
}

/** Where the skinning puts the vertices of a mesh, above the floor. */
function heightsOf({ meshes }: CharacterVisual, meshName: string): number[] {
  // Passing `true` below applies the skeleton, whose matrices are those of the shared pose, so the
  // heights follow sitting and knee lift.
  const mesh = meshes.find(({ name }) => name.endsWith(meshName)) ?? expect.unreachable();
  const world = mesh.computeWorldMatrix(true);
  // Only y goes into the transform, which gives the true height as long as the world matrix does
  // not tilt the person.
  return [...(mesh.getPositionData(true) ?? [])]
    .filter((_, index) => index % 3 === 1)
    .map((y) => Vector3.TransformCoordinates(new Vector3(0, y, 0), world).y);
}

const crownHeight = (visual: CharacterVisual) => Math.max(...heightsOf(visual, 'VLK_Body'));

const inventory = () =>
  [scene.meshes, scene.transformNodes, scene.materials, scene.skeletons, scene.geometries].map(
    ({ length }) => length,
  );

test('people wear their own colours on shared geometry, and nothing that is covered', async () => {
  const [woman, other] = await Promise.all([
    dressed('business-woman', {
      hairColor: '#a06a3a',
      colors: { outerwear: '#4a3b5c', top: '#22b8d9' },
    }),
    dressed('business-woman', { colors: { outerwear: '#e85880' } }, 'kim'),
  ]);
  expect(['Blazer', 'Hair_Bob', 'Necklace'].map((name) => colourOf(woman, name))).toEqual([
    '#4A3B5C',
    '#A06A3A',
    '#FFFFFF',
  ]);
  expect(colourOf(other, 'Blazer')).toBe('#E85880');
  // Identity, not equality: both must use the one geometry that the surface's keeper holds.
  expect(woman.meshes[0]?.geometry).toBe(other.meshes[0]?.geometry);
  expect(shownNames(woman)).toEqual(expect.arrayContaining(['VLK_Hair_Bob', 'VLK_BlouseFront']));
  for (const hidden of [
    'VLK_Hair_Sweep',
    'VLK_Arms',
    'VLK_BaseTop',
    'VLK_ShirtSleeves',
    'VLK_Tie',
  ]) {
    expect(shownNames(woman)).not.toContain(hidden);
  }
});

test.each([
  { look: 'developer', changes: {}, hair: ['VLK_Hair_Short', 'VLK_Crop'] },
  { look: 'casual', changes: { hairItemId: 'hair-short' }, hair: ['VLK_Crop'] },
  { look: 'gulf', changes: {}, hair: [] },
  { look: 'gulf', changes: { outfitId: 'velkari-green-outfit' }, hair: [] },
  { look: 'gulf-abaya', changes: { outfitId: 'velkari-green-outfit' }, hair: [] },
  {
    look: 'developer',
    changes: { outfitId: 'velkari-green-outfit' },
    hair: ['VLK_Hair_Short', 'VLK_Crop'],
  },
  { look: 'reception', changes: { outfitId: 'velkari-green-outfit' }, hair: ['VLK_Hair_Bob'] },
] as const)('$look with $changes shows the hair $hair', async ({ look, changes, hair }) => {
  const meshes = shown(await dressed(look, changes)).filter(
    ({ metadata }) => metadata.characterSlot === 'hair',
  );
  expect(meshes.map(({ name }) => name.split(':').at(-1))).toEqual(hair);
});

test('the complete outfit takes the place of the abaya, and the hijab stays on', async () => {
  const names = shownNames(await dressed('gulf-abaya', { outfitId: 'velkari-green-outfit' }));
  expect(names).toEqual(expect.arrayContaining(['VLK_Hijab', 'VLK_Blazer']));
  // Joined into one string, this looks for a part of any name; on the array it would only match a
  // whole name.
  expect(names.join()).not.toContain('Abaya');
});

test('a hairstyle that is not worn hides no ears', async () => {
  expect(shownNames(await dressed('business'))).toContain('VLK_Ears');
});

test('a piece that fails to load leaves the person dressed, and is tried again later', async () => {
  const warn = vi.spyOn(logger, 'warn').mockImplementation(() => {});
  // Taken before the spy is installed, or the replacement would call itself without end.
  const open = XMLHttpRequest.prototype.open;
  const outage = vi.spyOn(XMLHttpRequest.prototype, 'open').mockImplementation(function (
    this: XMLHttpRequest,
    method,
    url,
  ) {
    // The request succeeds but brings JSON where a model is expected, so the hoodie fails while
    // everything else loads.
    open.call(
      this,
      method,
      String(url).replace('wardrobe/top-hoodie.glb', 'wardrobe/index.json'),
      true,
    );
  });
  const first = await dressed('casual');
  expect(warn).toHaveBeenCalledWith(
    'Wardrobe item top-hoodie could not be worn',
    expect.anything(),
  );
  expect(shownNames(first)).toEqual(expect.arrayContaining(['VLK_BaseTop', 'VLK_Jeans']));
  outage.mockRestore();
  // Same scene, same address: this works only because a failed load is removed from the cache.
  expect(shownNames(await dressed('casual'))).toContain('VLK_Hood');
});

test('the last choice wins over one whose pieces arrive after it, which leaves nothing', async () => {
  const last = await dressed('cafe', {}, 'last');
  // With the body's model and the catalogue already loaded, only the pieces of `earlier` are left
  // to wait for.
  await loadWardrobeCatalog();
  const earlier = assemble('gulf', {}, 'earlier');
  // Its body is there at once; its pieces are still being fetched.

  await new Promise((resolve) => setTimeout(resolve));
  expect(earlier.meshes).not.toEqual([]);
  earlier.dispose();
  // After a dispose, `ready` must still settle, and without an error.
  await earlier.ready;
  const everything = [
    ...scene.meshes,
    ...scene.materials,
    ...scene.transformNodes,
    ...scene.skeletons,
  ];
  expect(everything.filter(({ name }) => name.startsWith('earlier'))).toEqual([]);
  expect(shownNames(last)).toContain('VLK_TeeFront');
});

test('coming and going leaves the scene as it was, whenever the person goes', async () => {
  const base = await loadCharacterModel(scene, BASE_AVATAR_FILE);
  // Textures on the shared materials make the count below notice a copy left behind or a shared
  // one released with a person.
  for (const material of base.materials.filter((each) => each instanceof PBRMaterial)) {
    material.albedoTexture = RawTexture.CreateRGBATexture(new Uint8Array(4), 1, 1, scene);
  }
  // The first visit fills the caches, which outlive the person; counted only afterwards, they do
  // not look like leftovers.
  (await dressed('executive')).dispose();
  const before = [...inventory(), scene.textures.length];

  const atOnce = assemble('executive');
  atOnce.dispose();
  await atOnce.ready;
  const later = await dressed('executive');
  later.dispose();
  // A second dispose and a late update must both do nothing.
  later.dispose();
  later.update(1, 'walk');
  expect([...inventory(), scene.textures.length]).toEqual(before);
});

test('loading fails when the scene closes or the model cannot move', async () => {
  const character = { ...ASSISTANT, url: '/characters/velkari-v1/wardrobe/top-tee.glb' };
  const still = assembleRiggedAvatar(scene, 'ai', toCharacterRecipe({ presetId: 'cafe' }), {
    character,
  });
  // The piece has no clips, so the search for required ones stops at the first name.
  await expect(still.ready).rejects.toThrow('Velkari avatar is missing animation: VLK_Idle');
  const loading = loadCharacterModel(scene, BASE_AVATAR_FILE);
  // No await comes between, so the load cannot finish before the scene closes.
  scene.dispose();
  await expect(loading).rejects.toThrow('Avatar scene was closed during loading');
});

test('a seat taken while loading is kept, and sitting moves nobody else', async () => {
  const sitter = assemble('business', { height: 0.5 });
  sitter.update(0, 'sit', true, 0.5);
  const [stander] = await Promise.all([dressed('business', {}, 'kim'), sitter.ready]);
  expect(sitter.root.position.y).toBeCloseTo(0.5 - 0.286 * 1.1);
  expect(sitter.root.position.z).toBeCloseTo(0.121);
  expect(sitter.eyeHeight).toBeCloseTo(1.288);
  // One digit tolerates 0.05 either way, well under the 0.2 between sitting and standing.
  expect(crownHeight(sitter)).toBeCloseTo(1.3, 1);
  expect(crownHeight(stander)).toBeCloseTo(1.5, 1);
  sitter.reset();
  expect(sitter.eyeHeight).toBeCloseTo(1.375);
  expect(crownHeight(sitter)).toBeCloseTo(1.5, 1);
});

test.each([
  { seatHeight: 0.46, height: 0.5 },
  { seatHeight: 0.46, height: 1 },
  { seatHeight: 0.4, height: 0.5 },
  { seatHeight: 0.4, height: 1 },
])(
  'at height $height on a seat of $seatHeight m the shoes stay on the floor',
  async ({ seatHeight, height }) => {
    const sitter = await dressed('business', { height });
    for (let step = 0; step < 6; step++) {
      sitter.update(0.2, 'sit', false, seatHeight);
      // Checked after every update, so the soles may neither sink nor float by 1.5 cm at any of
      // the six moments.
      expect(Math.abs(Math.min(...heightsOf(sitter, 'VLK_FormalShoes')))).toBeLessThan(0.015);
    }
  },
);

test('far away a person is one light mesh, and nearby their pieces again', async () => {
  const visual = await dressed('gulf');
  // The first camera becomes the active one. With the default field of view, the view is about 25
  // m high at 30 m, so 1.5 m fills 0.06 of it, below the 0.14 limit. From 3 m it is about 0.56,
  // which brings the pieces back.
  const camera = new FreeCamera('camera', new Vector3(0, 1, -30), scene);
  scene.render();
  expect(shownNames(visual)).toEqual(['stand-in']);
  expect(shown(visual)[0]?.getTotalIndices()).toBeLessThan(3 * 6000);
  camera.position.z = -3;
  scene.render();
  expect(shownNames(visual)).toContain('VLK_Ghutra');
  expect(shownNames(visual)).not.toContain('stand-in');
});

test('in a crowd those nearby are one full mesh each, built one a frame', async () => {
  // One more than may be drawn in pieces, so those nearby switch to the fine mesh.
  const crowd = await Promise.all(Array.from({ length: 17 }, () => dressed('cafe')));
  const inPieces = crowd.map((visual) =>
    shown(visual).reduce((sum, mesh) => sum + mesh.getTotalIndices(), 0),
  );
  // The camera faces away from the crowd, which does not matter: detail goes by distance alone.
  scene.activeCamera = new FreeCamera('camera', new Vector3(0, 1, 3), scene);
  scene.render();
  scene.render();
  const merged = crowd.map(shown).filter((meshes) => meshes.length === 1);
  // Two frames build two figures. The submesh's count is what gets drawn, and it would fall short
  // if the coarse range of triangles had been kept.
  expect(merged.map(([mesh]) => mesh?.subMeshes[0]?.indexCount)).toEqual(inPieces.slice(0, 2));
});

test('the assistant keeps her own clothes and thins out with distance', async () => {
  const visual = assembleRiggedAvatar(scene, 'ai', toCharacterRecipe({ presetId: 'business' }), {
    character: ASSISTANT,
  });
  await visual.ready;
  expect(visual.meshes).toHaveLength(3);
  const levels = visual.meshes[0]
    ?.getLODLevels()
    .map((level) => [level.distanceOrScreenCoverage, level.mesh?.name]);
  // Levels are sorted from the farthest; the one without a mesh means that nothing is drawn beyond
  // 70.
  expect(levels).toEqual([
    [70, undefined],
    [22, 'ai:ALN_Figure_LOD2'],
    [9, 'ai:ALN_Figure_LOD1'],
  ]);
});

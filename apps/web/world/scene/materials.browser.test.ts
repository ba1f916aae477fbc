/*
 * Checks how a name becomes a finished material, how signs and texts are sized, shared and
 * painted, and that the rounded box is sound geometry. The expected finishes are those after every
 * step of `MaterialLibrary.get`, tuning included, so they can differ from the numbers in
 * `applyFinish`. Tests that depend on canvas size or rendered pixels ask for the 'webgl' scene.
 */
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CreatePlane } from '@babylonjs/core/Meshes/Builders/planeBuilder.js';
import { expect, test } from 'vitest';
import { MaterialLibrary } from './materials.ts';
import { createRoundedBox } from './rounded-box.ts';
import { createTestScene } from './testing/test-scene.ts';
import { tuneMaterial } from './tune-material.ts';

/**
 * Albedo colours are held in linear space, so they go back to gamma space before they are compared
 * as hex text.
 */
function finishOf(material: PBRMaterial) {
  const { roughness, metallic, alpha, environmentIntensity } = material;
  return {
    colour: material.albedoColor.toGammaSpace().toHexString().toLowerCase(),
    texture: material.albedoTexture?.name,
    sheen: material.sheen.isEnabled,
    roughness,
    metallic,
    alpha,
    environmentIntensity,
  };
}

test('a name decides colour, texture and finish', () => {
  const materials = new MaterialLibrary(createTestScene(), '#123456');
  // `applyFinish` gives glass a roughness of 0.12 and a metallic of 0.08; the values here hold
  // only because `tuneMaterial` runs after it.
  const glass = { colour: '#eef3f1', alpha: 0.12, roughness: 0.03, metallic: 0 };
  // The `constructor` row guards against a lookup in a plain object, where that name would find an
  // inherited function instead of no colour.
  const expected = {
    '#AaBbCc': { colour: '#aabbcc', roughness: 0.9, environmentIntensity: 2.1 },
    constructor: { colour: '#87968b', roughness: 0.83, environmentIntensity: 1 },
    brand: { colour: '#123456' },
    metalSilver: { metallic: 0.25, roughness: 0.46 },
    metalBlack: { colour: '#2a2d2b', metallic: 0.55, roughness: 0.38 },
    glassClear: glass,
    glassTinted: glass,
    concrete: { colour: '#d9d1c5' },
    floor: { colour: '#ffffff', texture: '/textures/velkari/floorStone.webp', roughness: 0.34 },
    vkOak: { texture: '/textures/velkari/floorOak.webp', roughness: 0.46 },
    vkTerrazzo: { texture: '/textures/velkari/vkTerrazzo.jpg', roughness: 0.34 },
    carpetBlue: { colour: '#ffffff', texture: 'pattern:carpetBlue', sheen: true },
  };
  for (const [name, finish] of Object.entries(expected)) {
    expect(finishOf(materials.get(name)), name).toMatchObject(finish);
  }
  // Compares the texture objects: two names with the same picture must share one loaded copy.
  expect(materials.get('vkMarble').albedoTexture).toBe(materials.get('floor').albedoTexture);
});

test("a model's material is tuned once, by what follows its last colon; an avatar's never", () => {
  const scene = createTestScene();
  // The name begins with 'glass', yet alpha must stay 1, since only 'VK_Oak_Seat' counts. The
  // material goes through the loop twice, and the expected numbers are those of a single pass.
  const oak = new PBRMaterial('glass-desk:VK_Oak_Seat', scene);
  const lens = new PBRMaterial('player:VLK_Glasses', scene);
  for (const material of [oak, oak, lens]) tuneMaterial(material);
  expect([oak.albedoColor.r, oak.roughness, oak.alpha]).toEqual([1.1, 0.52, 1]);
  expect(lens.alpha).toBe(1);
});

test('a very wide sign keeps a readable height, and equal keys share a material', () => {
  const materials = new MaterialLibrary(createTestScene('webgl'));
  // 1024 / 20 rounds to 51 pixels, which is raised to the minimum of 96.
  const sign = materials.sign('hall', 'Hall', 20);
  expect(sign.diffuseTexture?.getSize()).toMatchObject({ width: 1024, height: 96 });
  expect(materials.sign('hall', 'Hall', 20)).toBe(sign);
});

test('a sign is painted for the frame that first shows it', async () => {
  const scene = createTestScene('webgl');
  const wall = CreatePlane('wall', { size: 40 }, scene);
  // Without title and subtitle only the blue background is left to read.
  wall.material = new MaterialLibrary(scene).text('blue', '', '', '#0000ff');
  // A mesh whose shader is not ready is left out of a frame, and only one frame is rendered here.
  await wall.material.forceCompilationAsync(wall);
  scene.render();
  const { buffer } = await scene.getEngine().readPixels(48, 32, 1, 1);
  const [red, , blue = 0] = new Uint8Array(buffer);
  expect([red, blue > 128]).toEqual([0, true]);
});

test('a rounded box has the size asked for and faces outwards', () => {
  const mesh = createRoundedBox('top', 0.5, 0.06, 0.4, 0.045, createTestScene());
  const { extendSize } = mesh.getBoundingInfo().boundingBox;
  // `extendSize` holds half of each side: 0.5, 0.06 and 0.4 become 0.25, 0.03 and 0.2.
  expect(extendSize.equalsWithEpsilon(new Vector3(0.25, 0.03, 0.2), 1e-6)).toBe(true);
  const points = mesh.getVerticesData('position') ?? [];
  const normals = mesh.getVerticesData('normal') ?? [];
  expect(points).toHaveLength(64 * 3);
  for (let at = 0; at < points.length; at += 3) {
    // For a box around the origin, a normal that faces outwards makes an acute angle with its
    // corner's position, hence a positive product.
    expect(Vector3.FromArray(points, at).dot(Vector3.FromArray(normals, at))).toBeGreaterThan(0);
  }
});

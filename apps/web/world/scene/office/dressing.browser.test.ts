/*
 * Checks what the dressing adds to an office: contact shadows, lamplight, darkened windows, props,
 * logos, plants and screens. Each test opens a small office, furnishes it and then looks up meshes
 * or materials by name, so those names are part of what is tested. Where something may happen only
 * once, `furnish` runs twice.
 */
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { expect, test } from 'vitest';
import { createTestOffice } from '#rules/office/test-office.ts';
import { modelWith, registerTestAssets } from '#world/scene/testing/test-models.ts';
import { openTestOffice, testEntity } from '#world/scene/testing/test-scene.ts';
import { drawnMeshOf } from './furniture/model-visual.ts';

test('contact shadows lie under what stands on the floor, and go with it', async () => {
  const { scene, entities, look, furnish } = openTestOffice({
    entities: [
      testEntity('plant', { entityType: 'plant', x: 2 }),
      testEntity('raised', { entityType: 'plant', y: 0.75 }),
      testEntity('tree', { entityType: 'plant', assetId: 'x.VK-TR-001', x: 5 }),
      testEntity('rug', { entityType: 'rug' }),
      testEntity('partition', { assetId: 'x.VK-WL-001' }),
      testEntity('sofa', { entityType: 'sofa', x: -3 }),
    ],
  });
  // A missing or hidden mesh counts as no patches. Otherwise element 12 of a world matrix is the x
  // position, and element 0 the width as long as the patch is not turned.
  const patches = (shape: string) => {
    const mesh = scene.getMeshByName(`contact-shadows-${shape}`);
    if (!(mesh instanceof Mesh) || !mesh.isVisible) return [];
    return mesh.thinInstanceGetWorldMatrices().map(({ m }) => ({ x: m[12], width: m[0] }));
  };
  await furnish();
  // The raised plant, the rug and the partition are left out: only the plant at 2 and the tree at
  // 5 have a round shadow.
  expect(patches('round')).toEqual([
    { x: 2, width: 1 },
    { x: 5, width: expect.closeTo(1.1) },
  ]);
  expect(patches('rect')).toEqual([{ x: -3, width: expect.closeTo(2.988) }]);
  entities.remove('sofa');
  // The shadows follow the removal at the next sync, not by themselves.
  look.sync(entities.entities);
  expect(patches('rect')).toEqual([]);
});

test('under a low sun lamps light the floor and windows darken; by day neither', async () => {
  const { scene, world, entities, look, furnish } = openTestOffice({
    entities: [testEntity('lamp', { entityType: 'lamp' }), testEntity('desk', { x: 3 })],
  });
  // No window is loaded here; a material with this name is enough to see the darkening.
  const view = new PBRMaterial('VK_paint_sky', scene);
  const shineTowards = (y: number) => {
    // With x = 1, a y of -0.2 is a sun about 11 degrees above the horizon, and a y of -1 one at 45
    // degrees.
    look.setWorld({ ...world, lighting: { ...world.lighting, direction: { x: 1, y, z: 0 } } });
    look.sync(entities.entities);
  };
  await furnish();
  shineTowards(-0.2);
  // One patch of light for the one lamp; the desk adds none.
  expect(scene.getMeshByName('lamplight-floor')).toMatchObject({ thinInstanceCount: 1 });
  expect(view.albedoColor.r).toBeLessThan(0.5);
  shineTowards(-1);
  // By day the mesh is gone, not merely hidden.
  expect(scene.getMeshByName('lamplight-floor')).toBeNull();
  expect(view.albedoColor.r).toBe(1);
});

test('props follow from ids and the height of the top, and are laid once', async () => {
  registerTestAssets({ 'x.VK-TB-011': { properties: { surfaceHeight: 0.38 } } });
  // Covers each source of the height: the default for "abc", the entity's own for "abd" and the
  // asset's for "low". The asset of "bare" has no kit.
  const { scene, furnish } = openTestOffice({
    entities: [
      testEntity('abc', { assetId: 'x.VK-DK-015' }),
      testEntity('abd', { assetId: 'x.VK-DK-001', properties: { surfaceHeight: 1.05 } }),
      testEntity('bare', { assetId: 'x.VK-DK-016' }),
      testEntity('low', { assetId: 'x.VK-TB-011' }),
    ],
  });
  await furnish();
  await furnish();
  // The hidden source meshes carry the same prefix, so only visible ones count as props.
  const props = scene.meshes.filter((mesh) => mesh.name.startsWith('desk-props') && mesh.isVisible);
  expect(props.map((mesh) => [mesh.parent?.name, drawnMeshOf(mesh).name])).toEqual([
    ['abc', 'desk-props:desk-b:0.75'],
    ['abd', 'desk-props:desk-a:1.05'],
    ['low', 'desk-props:coffee:0.38'],
  ]);
});

// A browser reads a backslash after the first slash like a second slash, so the last two addresses
// lead to another host just as the full one does.
test.each([
  { companyLogo: '/textures/velkari/vkOak.jpg', isShown: true },
  { companyLogo: 'https://other.invalid/logo.png', isShown: false },
  { companyLogo: '//other.invalid/logo.png', isShown: false },
  { companyLogo: '/\\other.invalid/logo.png', isShown: false },
])('the logo $companyLogo is on the brand wall: $isShown', async ({ companyLogo, isShown }) => {
  const { scene, furnish } = openTestOffice({
    companyTheme: { ...createTestOffice().companyTheme, companyLogo },
    entities: [testEntity('wall', { assetId: 'x.VK-RC-009' })],
  });
  await furnish();
  expect(scene.getMeshByName('brand-wall-logo:Velkari') !== null).toBe(isShown);
});

test('a wide logo keeps its shape', async () => {
  const companyLogo = '/brand/velkari-horizontal-520.webp';
  const companyTheme = { ...createTestOffice().companyTheme, companyLogo };
  const entities = [testEntity('wall', { assetId: 'x.VK-RC-009' })];
  const { scene, furnish } = openTestOffice({ companyTheme, entities }, 'webgl');
  await furnish();
  const logo = scene.getMeshByName('brand-wall-logo:Velkari');
  // The shape is known only once the picture has loaded, hence the polling. Factors of 2 and 0.5
  // belong to a picture four times as wide as it is high.
  await expect.poll(() => logo?.scaling.asArray()).toEqual([2, 0.5, 1]);
});

test('a potted plant gets its turn and size from its id, once', async () => {
  // The plant needs a model here, since one built from shapes is not varied.
  registerTestAssets({ 'x.VK-PL-001': { model: await modelWith({ pot: 'VK_paint' }) } });
  const { scene, furnish } = openTestOffice({
    entities: [testEntity('abc', { assetId: 'x.VK-PL-001' })],
  });
  await furnish();
  await furnish();
  // "abc" hashes to 96354: 40 + 280 × 0.354 degrees, and 0.9 + 0.22 × 0.094.
  const model = scene.getTransformNodeByName('abc:asset-space');
  // A second round of variation would give 278.24 degrees and a size of about 0.848, so these
  // values also prove that it ran once.
  expect(model?.rotation.y).toBeCloseTo((139.12 * Math.PI) / 180, 5);
  expect(model?.scaling.y).toBeCloseTo(0.92068, 5);
});

test('desks take turns among the pictures; screens and the reception have their own', async () => {
  registerTestAssets({ monitor: { model: await modelWith({ display: 'desk-dashboard' }) } });
  const types = [
    ...Array.from({ length: 7 }, () => 'desk' as const),
    'screen',
    'reception',
  ] as const;
  const { entities, furnish } = openTestOffice({
    entities: types.map((entityType, index) =>
      testEntity(`piece-${index}`, { entityType, assetId: 'monitor' }),
    ),
  });
  await furnish();
  // Materials are named like "office-screen:code"; the part after the colon is the kind.
  const kinds = [...entities.entities.values()].map(
    ({ meshes }) => meshes[0]?.material?.name.split(':')[1],
  );
  // The seventh desk starts the rotation again, and the last two pieces take their fixed kinds.
  expect(kinds.join(' ')).toBe('code dashboard mail chat kanban sign code call welcome');
});

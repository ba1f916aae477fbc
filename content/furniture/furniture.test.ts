/*
 * Checks the committed furniture files against the catalogue that describes them. Most tests read
 * the stored models through modelOf, which keeps each result so that several tests can share one
 * reading. The tests of seats and table tops instead assemble the piece again and drop rays on it,
 * and the last test produces a few pieces anew and compares them with the stored bytes. A change
 * to a design therefore needs its files and records to be generated again before these tests
 * agree.
 */
import { readFile } from 'node:fs/promises';
import { NodeIO } from '@gltf-transform/core';
import { validateBytes } from 'gltf-validator';
import { expect, test } from 'vitest';
import { remembered } from '#content/furniture/kit/lists.ts';
import { MATERIALS } from '#content/furniture/kit/materials.ts';
import { boundsOf } from '#content/furniture/kit/mesh.ts';
import { RayTree } from '#content/furniture/output/ray-tree.ts';
import { publicPath } from '#content/shared/public-folder.ts';
import { distance, scale, type Vec2 } from '#content/shared/vector.ts';
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import RECORDS from '#rules/office/catalogue/furniture-assets.generated.json' with { type: 'json' };
import { assemble, materialBudget, WALL_FACE_Z } from './assembly.ts';
import { addressesOf, PACK_ID } from './asset-record.ts';
import { CATALOGUE } from './catalogue.ts';
import type { Piece } from './piece.ts';
import { produce } from './produce.ts';

/**
 * Limits for a single piece; the test of the whole pack sets lower ones for the mean.
 */
const MAX_TRIANGLES = 10_000;
const MAX_BYTES = 200_000;

const ASSETS = assetRegistry.search({ packId: PACK_ID });

const committed = async (address = '') => new Uint8Array(await readFile(publicPath(address)));

/**
 * Throws on an unknown id, so that a record without a design fails by name and not through an
 * undefined value later on.
 */
function pieceOf(id: string): Piece {
  const piece = CATALOGUE.find((candidate) => candidate.id === id);
  if (!piece) throw new Error(`The catalogue has no piece ${id}`);
  return piece;
}

/** What a file says of itself, in the office's own frame. */
const modelOf = remembered(async (address: string | undefined) => {
  const bytes = await committed(address);
  const { json } = await new NodeIO().binaryToJSON(bytes);
  const primitives = json.meshes?.flatMap((mesh) => mesh.primitives) ?? [];
  // Positions are stored as whole numbers up to 32767 and the node's scale brings them back to
  // size: with a scale of 2, a stored 16384 is about 1 metre. Only the first node is read, so this
  // holds while all nodes share its scale and none is moved.
  const metres = (json.nodes?.[0]?.scale?.[0] ?? 1) / 32767;
  const corners = primitives.flatMap(({ attributes }) => {
    const { min = [], max = [] } = json.accessors?.[attributes.POSITION ?? -1] ?? {};
    // The file's x runs opposite to the office's. Negating it swaps least and greatest, so the
    // bounds are taken afresh from both corners.
    return [min, max].map(([x = 0, y = 0, z = 0]) => scale([-x, y, z], metres));
  });
  return {
    bytes,
    bounds: boundsOf(corners),
    triangles: primitives.reduce(
      (sum, { indices = -1 }) => sum + (json.accessors?.[indices]?.count ?? 0) / 3,
      0,
    ),
    materials: json.materials?.map(({ name }) => name) ?? [],
    nodes: json.nodes?.map(({ name }) => name),
  };
});

/** The height of the first thing below a point a little above `expected`. */
function heightProbe({ id }: CatalogAsset) {
  // The ray starts 0.12 above the expected height, so things standing there are found too. With
  // 0.75 expected it starts at 0.87: a bare top is hit after 0.12 and gives 0.75, a box 0.05 high
  // after 0.07 and gives 0.8. The shift of 0.1 mm keeps the ray off edges that lie on round
  // coordinates.
  const tree = new RayTree(assemble(pieceOf(id)).full);
  return (x: number, z: number, expected: number) =>
    expected + 0.12 - Math.abs(tree.cast([x + 1e-4, expected + 0.12, z + 1e-4], [0, -1, 0], 2));
}

test('the office knows all 280 pieces, each under names of its own', () => {
  // Compares whole lists, so the order has to agree as well as the names.
  expect(ASSETS.map(({ id, name, nameAr }) => [id, name, nameAr])).toEqual(
    CATALOGUE.map(({ id, name, nameAr }) => [id, name, nameAr]),
  );
  for (const field of ['id', 'name', 'nameAr'] as const)
    expect(new Set(ASSETS.map((asset) => asset[field])).size).toBe(280);
});

test.each(ASSETS)('$id is sound and as the catalogue describes it', async (asset) => {
  const { bytes, bounds, triangles, materials, nodes } = await modelOf(asset.model);
  const { width, height, depth } = asset.dimensions;
  // The length of the difference over all three axes together, so small errors in several
  // directions add up towards the 2 mm.
  expect(distance(bounds.size, [width, height, depth])).toBeLessThan(0.002);
  // The lowest point may float by less than 3 mm but may not sink below the floor.
  expect(bounds.min[1]).toBeLessThan(0.003);
  expect(bounds.min[1]).toBeGreaterThanOrEqual(0);
  // A wall piece must reach the wall with its back. Other pieces that block the way, and bring no
  // colliders of their own, must be centred near the origin.
  if (asset.placement.wall) expect(Math.abs(bounds.max[2] - WALL_FACE_Z)).toBeLessThan(0.012);
  else if (asset.collision && !asset.properties.colliders)
    expect(Math.hypot(bounds.centre[0], bounds.centre[2])).toBeLessThan(0.12);

  expect(triangles).toBeLessThan(MAX_TRIANGLES);
  expect(bytes.length).toBeLessThan(MAX_BYTES);
  expect(materials.length).toBeLessThanOrEqual(materialBudget(pieceOf(asset.id)));
  // Reads from right to left: each material in the file must be one of the known names, as the
  // office picks materials by name.
  expect(Object.keys(MATERIALS)).toEqual(expect.arrayContaining(materials));
  if (asset.entityType === 'screen') expect(nodes).toContain('display');
  expect((await committed(asset.thumbnail)).length).toBeGreaterThan(1000);

  for (const file of [
    bytes,
    ...(await Promise.all(asset.lod.map(({ model }) => committed(model)))),
  ]) {
    // Severity 0 is an error in the glTF validator; warnings and hints pass.
    const { issues } = await validateBytes(file);
    expect(issues.messages.filter(({ severity }) => severity === 0)).toEqual([]);
  }
});

test('the pack is light on average, and no two pieces differ by colour alone', async () => {
  const models = await Promise.all(ASSETS.map(({ model }) => modelOf(model)));
  const mean = (values: number[]) => values.reduce((sum, value) => sum + value) / values.length;
  expect(mean(models.map(({ triangles }) => triangles))).toBeLessThan(4000);
  expect(mean(models.map(({ bytes }) => bytes.length))).toBeLessThan(60_000);
  // Size and triangle count serve as a fingerprint without colour. Two pieces that share both make
  // the set smaller than the list.
  expect(new Set(models.map(({ bounds, triangles }) => `${bounds.size} ${triangles}`)).size).toBe(
    models.length,
  );
});

test.each(ASSETS.filter(({ interactions }) => interactions.includes('sit')))(
  'whoever sits on $id rests on its seat',
  (asset) => {
    // A missing sit point becomes NaN and not 0, so the probe cannot pass by testing the origin
    // instead.
    const { x = Number.NaN, z = Number.NaN } = asset.anchors.sitPoint?.position ?? {};
    const seatHeight = Number(asset.properties.seatHeight);
    expect(Math.abs(heightProbe(asset)(x, z, seatHeight) - seatHeight)).toBeLessThan(0.025);
  },
);

/**
 * Places as x and z in the piece's own frame, measured from its origin.
 */
const DESK_SPOTS: Vec2[] = [
  [0.52, -0.2],
  [-0.52, -0.2],
  [0.42, -0.17],
  [-0.42, -0.17],
  [0.66, 0.2],
];

// The first pattern covers desks up to DK-015. RC-003 appears twice because it has tops at two
// heights, 0.75 and 1.08.
test.each<{ ids: RegExp; height: number; spots: Vec2[] }>([
  { ids: /DK-0(0\d|1[0-5])/, height: 0.75, spots: DESK_SPOTS },
  {
    ids: /TB-006/,
    height: 0.75,
    spots: [
      [0.46, -0.08],
      [0.15, 0.52],
      [-0.34, 0.38],
    ],
  },
  {
    ids: /TB-010/,
    height: 0.75,
    spots: [
      [-0.5, -0.05],
      [0.1, -0.18],
      [0.8, 0.2],
    ],
  },
  {
    ids: /TB-011/,
    height: 0.38,
    spots: [
      [0.12, 0.1],
      [0, -0.22],
    ],
  },
  {
    ids: /RC-003/,
    height: 0.75,
    spots: [
      [0.4, 0.25],
      [0.75, 0.4],
    ],
  },
  { ids: /RC-003/, height: 1.08, spots: [[-0.95, -0.2]] },
])('the props of $ids find a free top at $height m', ({ ids, height, spots }) => {
  const assets = ASSETS.filter(({ id }) => ids.test(id));
  // Without this a pattern that matches nothing would pass, as the loop would never run.
  expect(assets).not.toEqual([]);
  for (const asset of assets) {
    const heightAt = heightProbe(asset);
    // Three digits allow less than half a millimetre, so even a thin object on the spot fails.
    for (const [x, z] of spots) expect(heightAt(x, z, height), asset.id).toBeCloseTo(height, 3);
  }
});

test('the logo wall ends just behind the logo', async () => {
  const { bounds } = await modelOf(addressesOf('VK-RC-009').model);
  expect(bounds.max[2]).toBeCloseTo(0.1, 3);
});

test.each(['VK-DK-001', 'VK-SE-004', 'VK-PL-014'])(
  '%s is made anew with the same bytes',
  { timeout: 60_000 },
  async (id) => {
    // Holds only while production is repeatable: an unseeded random number or a changed order of
    // vertices alters the bytes.
    const { asset, files } = await produce(pieceOf(id));
    expect(RECORDS).toContainEqual(asset);
    for (const [address, bytes] of files)
      expect(Buffer.compare(bytes, await committed(address)), address).toBe(0);
  },
);

/*
 * Checks where a person sits on a seat, how high, and how far away its footprint is, using one
 * sofa that is moved, turned and stretched.
 */
import { expect, test } from 'vitest';
import { catalogAssetSchema } from '#rules/office/catalogue/asset-pack.ts';
import { anAsset, anEntity, at, posed } from '#rules/office/testing/fixtures.ts';
import { near } from '#rules/office/testing/near.ts';
import { distanceToFootprint, seatAnchor, seatHeight } from './seat-anchors.ts';

const transform = posed(at(5, 5, 3), 90, { x: 2, y: 2, z: 1 });
const sofa = (properties = {}) => anEntity('sofa', { entityType: 'sofa', transform, properties });
const asset = catalogAssetSchema.parse(
  anAsset('sofa', {
    anchors: { sitPoint: { position: at(0.5, 0.2, 0.1), rotation: { x: 0, y: 180, z: 0 } } },
    properties: { seatHeight: 0.5 },
  }),
);

test('the anchor is scaled and turned with the seat; without one the seat itself counts', () => {
  // Scaled, the sit point lies at x 1, y 0.2, z 0.2; the quarter turn makes that x 0.2, z -1, and
  // the yaws add up: 90 + 180.
  expect(seatAnchor(sofa(), asset)).toEqual({ position: near(at(5.2, 4, 3.2)), yaw: 270 });
  expect(seatAnchor(sofa(), undefined)).toEqual({ position: at(5, 5, 3), yaw: 90 });
});

test('the height comes from the object, its asset or its type', () => {
  expect(seatHeight(sofa({ seatHeight: 0.3 }), asset)).toBe(0.6);
  expect(seatHeight(sofa(), asset)).toBe(1);
  expect(seatHeight(sofa(), undefined)).toBe(0.84);
  // A text does not fall back to the asset's 0.5, which would give 1 at the vertical scale of 2.
  expect(seatHeight(sofa({ seatHeight: 'low' }), asset)).toBe(0.92);
});

test('reach is measured to the turned footprint, on its own level', () => {
  const distanceFrom = (x: number, z: number, y = 3) =>
    distanceToFootprint(at(x, z, y), sofa(), asset);
  expect(distanceFrom(5, 5.9)).toBe(0);
  // Stretched and turned, the 1 × 1 m asset reaches 0.5 along x and 1 along z, so this point is
  // 0.3 and 0.4 outside.
  expect(distanceFrom(5.8, 6.4)).toBeCloseTo(0.5);
  expect(distanceFrom(5, 5, 3.7)).toBe(Infinity);
});

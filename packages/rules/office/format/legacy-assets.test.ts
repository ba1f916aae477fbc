/*
 * Checks how retired objects are refitted or removed, using a small table of its own because the
 * converter's default one has no rows. Targets measure 1 m each way, so an expected scale is the
 * old size after limits and rounding.
 */
import { expect, test } from 'vitest';
import { anEntity, at, posed } from '#rules/office/testing/fixtures.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import {
  convertLegacyAssets,
  isLegacyAssetId,
  type LegacyTable,
  type LegacyTarget,
} from './legacy-assets.ts';

const target = (fit: string, fields: Partial<LegacyTarget> = {}): LegacyTarget => ({
  assetId: `new-${fit}`,
  entityType: 'decoration',
  fit,
  width: 1,
  depth: 1,
  height: 1,
  properties: {},
  interactions: [],
  collision: true,
  ...fields,
});

const TABLE: LegacyTable = {
  assets: {
    gone: 0,
    rug: ['floor', 3, 2, 1],
    divider: ['panel', 3, 1, 2],
    clock: ['wall', 2, 1, 1],
    chair: ['even', 2, 0.9, 1],
  },
  targets: {
    floor: target('floor'),
    panel: target('panel'),
    wall: target('wall', { properties: { mountHeight: 1.8 } }),
    even: target('even', {
      entityType: 'seat',
      properties: { seatHeight: 0.5, label: 'new' },
      interactions: ['sit', 'screen'],
      collision: false,
    }),
  },
};

/**
 * Takes unknown values, because the converter runs before validation and must cope with malformed
 * entries.
 */
const convert = (...entities: unknown[]) => convertLegacyAssets({ entities }, TABLE).entities;

// The rows cover default sizes, limits and bad input. A 20 m rug stops at 6, a negative scale
// counts as 1, and a chair of 2 × 0.9 takes the smaller ratio. A clock at exactly 0.3 m keeps its
// height.
test.each<[string, Partial<WorldEntity>, object]>([
  ['rug', {}, { scale: { x: 3, y: 1, z: 2 } }],
  ['rug', { properties: { width: 20, depth: 0.1 } }, { scale: { x: 6, y: 1, z: 0.25 } }],
  [
    'rug',
    { properties: { width: 'wide' }, transform: posed(at(0, 0), 0, { x: 1 / 9, y: 1, z: -1 }) },
    { scale: { x: 0.333, y: 1, z: 2 } },
  ],
  ['divider', {}, { scale: { x: 3, y: 1.5, z: 1 } }],
  ['clock', {}, { scale: { x: 1.6, y: 1.6, z: 1.6 }, position: { y: 1.8 } }],
  ['clock', { transform: posed(at(0, 0, 0.3)) }, { position: { y: 0.3 } }],
  ['chair', {}, { scale: { x: 0.9, y: 0.9, z: 0.9 } }],
])('a retired %s with %j is fitted', (assetId, fields, transform) => {
  expect(convert(anEntity('a', { assetId, ...fields }))).toMatchObject([{ transform }]);
});

test('a refitted object keeps what is its own and loses what described the old model', () => {
  // The colour and seat height described the old model and give way; the label is the object's own
  // and beats the target's.
  const properties = { color: 'red', seatHeight: 0.2, label: 'mine' };
  expect(
    convert(
      anEntity('a', { assetId: 'chair', properties, interactions: ['door', 'profile', 'screen'] }),
    ),
  ).toEqual([
    expect.objectContaining({
      assetId: 'new-even',
      entityType: 'seat',
      collision: false,
      interactions: ['sit', 'screen', 'profile'],
      properties: { seatHeight: 0.5, label: 'mine', legacyAssetId: 'chair' },
    }),
  ]);
});

test('a removed object takes its whole subtree along; what is malformed is left to validation', () => {
  const kept = anEntity('desk');
  // Listed before its ancestors on purpose: removal must not depend on order.
  const entities = convert(
    anEntity('grandchild', { parentId: 'child' }),
    anEntity('child', { parentId: 'old' }),
    anEntity('old', { assetId: 'gone' }),
    kept,
    anEntity('rug-on-desk', { assetId: 'rug', parentId: 'desk' }),
    null,
  );
  expect(entities).toEqual([kept, null]);
  // Every plain object inherits this name, so only the table's own keys may count.
  expect(isLegacyAssetId('constructor', TABLE)).toBe(false);
});

/*
 * Checks registering, replacing, refusing and searching packs on a small registry, and then the
 * shared registry with its built-in packs. Each test that changes or searches the small one builds
 * it afresh, so no order among the tests matters.
 */
import { expect, test } from 'vitest';
import { anAsset, aPack } from '#rules/office/testing/fixtures.ts';
import { assetPackSchema } from './asset-pack.ts';
import { type AssetFilter, AssetRegistry, assetRegistry } from './asset-registry.ts';
import { FURNITURE_PACK } from './built-in-packs.ts';

const idsOf = (items: readonly { id: string }[]) => items.map(({ id }) => id);

/**
 * Holds d1, old and c1, in that order. They differ in width, style, variants and rooms so that one
 * search condition can tell them apart, and old carries the legacy tag that keeps it out of
 * searches.
 */
function stockedRegistry(): AssetRegistry {
  const registry = new AssetRegistry();
  registry.registerPack(
    aPack('one', [
      anAsset('d1', {
        name: 'Oak desk',
        nameAr: 'مكتب',
        category: 'desks',
        dimensions: { width: 2, height: 1, depth: 1 },
        metadata: { rooms: ['focus'] },
      }),
      anAsset('old', { tags: ['legacy'] }),
    ]),
  );
  registry.registerPack(
    aPack('two', [
      anAsset('c1', {
        name: 'Chair',
        styles: ['cafe'],
        variants: [{ id: 'wool', name: 'Moss', color: '#aabbcc' }],
      }),
    ]),
  );
  return registry;
}

test('a pack registered again replaces its assets and keeps its place', () => {
  const registry = stockedRegistry();
  registry.registerPack(aPack('one', [anAsset('d1')]));
  // Both assets of the first pack are deleted before d1 is added again, so d1 now follows c1 and
  // old is gone. The pack itself keeps its key in the map, and with it its place.
  expect(idsOf(registry.values())).toEqual(['c1', 'd1']);
  expect(idsOf(registry.getPacks())).toEqual(['one', 'two']);
});

// In the third row x is acceptable and only the second asset is refused, which shows that nothing
// is stored until the whole pack has been checked. The last row already fails in the schema.
test.each([
  [aPack('one', [anAsset('x'), anAsset('x')]), 'Duplicate asset ID in one: x'],
  [{ ...aPack('one', []), assets: [anAsset('x')] }, 'Asset pack ownership mismatch: x'],
  [aPack('one', [anAsset('x'), anAsset('c1')]), 'Asset ID already owned by another pack: c1'],
  [{ ...aPack('one', []), version: '2' }, 'Expected a version'],
])('a refused pack changes nothing (%#)', (pack, message) => {
  const registry = stockedRegistry();
  expect(() => registry.registerPack(pack)).toThrow(message);
  expect(idsOf(registry.values())).toEqual(['d1', 'old', 'c1']);
});

// Conditions add up, so the category of one pack with the id of another finds nothing. "wool" is
// the id of a variant: it counts as a material but not as a colour, which is looked up in the
// variant's colour and name.
test.each<[AssetFilter, string[]]>([
  [{ query: '', maxWidth: 0 }, ['d1', 'c1']],
  [{ query: '  DSK ' }, ['d1']],
  [{ query: 'ksk d d' }, []],
  [{ query: 'مكتب' }, ['d1']],
  [{ category: 'desks', packId: 'two' }, []],
  [{ style: 'modern' }, ['d1']],
  [{ material: 'WOOL' }, ['c1']],
  [{ color: 'wool' }, []],
  [{ color: '#AABBCC' }, ['c1']],
  [{ room: 'focus' }, ['d1']],
  [{ room: 'cafe' }, ['c1']],
  [{ maxWidth: 1 }, ['c1']],
])('a search for %j finds %j', (filter, ids) => {
  expect(idsOf(stockedRegistry().search(filter))).toEqual(ids);
});

test('the system pieces are there from the start, but never offered', () => {
  expect(assetRegistry.get('portal')?.interactions).toEqual(['portal']);
  expect(assetRegistry.search({ packId: 'kari.core' })).toEqual([]);
});

test('our own furniture is as sound and complete as checking would leave it', () => {
  // This pack enters the registry without the schema. Parsing would fill in missing defaults and
  // drop unknown keys, so equality shows that neither was needed.
  expect(assetPackSchema.parse(FURNITURE_PACK)).toEqual(FURNITURE_PACK);
});
